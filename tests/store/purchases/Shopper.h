// One run of the game on one phone, as far as buying goes: the phone's inventory, the whole purchase flow, and a buyer
// who answers the store as he is told.
#pragma once
#include "economy/inventory/Phone.h"
#include "store/purchases/LocalStore.h"
#include "store/purchases/PlatformIAP_PaymentProvider.h"
#include "store/purchases/PurchaseClaims.h"

class Shopper {
 public:
  static constexpr int kCoins = 100;  // that every purchase grants, with one of the goods that it was made for
  static inline const std::vector<std::string> kGoods{"pack", "offer"};

  Shopper(services::Server& server, std::filesystem::path home, const std::string& player, const std::string& token)
      : phone(server, std::move(home), player, token),
        m_claims(*phone.store, server.Url("/purchases/finalize"), Web()) {
    VexoPaymentProvider::Services services{
        .registrationURL = server.Url("/purchases/register"),
        .cancellationURL = server.Url("/purchases/cancel"),
        .unclaimedPurchasesURL = server.Url("/purchases/unclaimed"),
        .validationURL = server.Url("/purchases/validate"),
        .webInterface = Web(),
        .GetProducts = &Catalogue,
        .GrantRewards = [this](auto& paid) { return Grant(paid.m_transactionID, paid.m_customPayload.reference); },
        .FindObstacle = [this](auto& payload) -> std::optional<VexoPurchaseResult> {
          if (m_claims.CanGrant({"coins", payload.reference})) return {};
          return VexoPurchaseResult::NotDeliverable;
        },
        .IsGranted = [this](auto& id) { return m_claims.IsGranted(id); },
        .IsGameReady = [this] { return isReady; }};
    auto store = std::make_unique<LocalStore>(server.Url("/platformstore"), Web(),
                                              [this](auto&, auto onAnswer) { onAnswer(answer); });
    provider = std::make_unique<PlatformIAP_PaymentProvider>(std::move(services), std::move(store),
                                                             VexoPurchasePlatform::Android);
    m_claims.Expect({"coins", "", kGoods[0], kGoods[1]});  // one row of the tables names nothing
  }

  // As the game does on its loading screen, up to the lobby.
  void Load() {
    phone.Connect([this](bool) { provider->QueryServer([this](bool) { isReady = true; }); });
  }
  using Things = std::optional<engine::OrderedMap<std::string, int>>;
  void Buy(int product, const std::string& goods = kGoods[0], const Things& things = {}) {
    provider->Purchase("lumora.price_" + std::to_string(product), {.items = things, .reference = goods},
                       [this](auto result, auto*, auto) { results.push_back(result); });
  }
  void OpenLobby() { provider->ProcessNewReceipts(); }
  void OpenStore() {
    for (auto& [id, purchase] : VexoPaymentProvider::Purchases(provider->GetUnclaimedPurchases()))
      if (Grant(id, purchase.m_customPayload->reference)) provider->ClaimPurchase(id);
  }
  void Step(float seconds) {
    phone.Step(seconds);
    if (phone.isDead) return;
    provider->Update(seconds);
    if (phone.store->IsReadyForUse()) m_claims.Update(seconds);
  }

  Phone phone;
  std::unique_ptr<PlatformIAP_PaymentProvider> provider;
  LocalStore::Answer answer = LocalStore::Answer::Buy;
  std::vector<VexoPurchaseResult> results;
  bool isReady = false;

 private:
  WebSend Web() {
    return [this](auto request) {
      if (!request->OnComplete) request->OnComplete = [](auto&, auto&) {};
      phone.Send(std::move(request));
    };
  }
  static VexoPaymentProvider::Products Catalogue() {
    VexoPaymentProvider::Products products;
    for (int number = 1; number <= 3; ++number)
      products.push_back(
          {.m_vendorID = "lumora.price_" + std::to_string(number), .m_currencyCode = "USD", .m_currencyCost = 1});
    return products;
  }
  std::optional<VexoPaymentProvider::Rewards> Grant(const std::string& id, const std::string& goods) {
    const auto grant = [&] { phone.store->Transaction({{"coins", kCoins}, {goods, 1}}, "store_purchase", id); };
    if (!m_claims.Claim(id, {"coins", goods}, grant)) return {};
    return VexoPaymentProvider::Rewards();
  }

  PurchaseClaims m_claims;
};

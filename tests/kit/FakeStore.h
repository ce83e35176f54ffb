// A store that sells everything in the tables, when the test says so:
//
//   FakeStore store(*game.game);
//   game.Tap("Buy");
//   store.Finish(VexoPurchaseResult::Cancelled);
#pragma once
#include "core/CasualGame.h"
#include "core/web/WebRequest.h"
#include "store/catalogue/IAPProducts.h"
#include "store/purchases/VexoPaymentProvider.h"

class FakeStore : public VexoPaymentProvider {
 public:
  explicit FakeStore(CasualGame& game)
      : VexoPaymentProvider({.registrationURL = "register",
                             .cancellationURL = "",
                             .unclaimedPurchasesURL = "",
                             .validationURL = "validate",
                             .webInterface =
                                 [](auto request) {
                                   const std::string valid = R"({"valid_receipt": "valid"})";
                                   request->OnComplete(WebResponse(true, valid, valid), *request);
                                 },
                             .GetProducts = [&game] { return game.m_IAPProducts->GetAllIAPProducts(); },
                             .GrantRewards =
                                 [&game](auto& paid) {
                                   RewardGroup group;
                                   for (auto& [item, quantity] : *paid.m_customPayload.items)
                                     group.AddReward(item, quantity);
                                   return game.Transaction(group, "store_purchase", paid.m_customPayload.reference);
                                 },
                             .FindObstacle = [](auto&) { return std::nullopt; },
                             .IsGranted = [](auto&) { return false; },
                             .IsGameReady = [] { return true; }}) {
    InitializeIAPs(m_services.GetProducts());
    game.m_paymentProvider = this;
  }
  void Finish(VexoPurchaseResult result) { OnPurchaseProcessed(result); }
  const VexoPaymentProduct* GetPending() const { return m_pendingPurchase ? &*m_pendingPurchase : nullptr; }

 protected:
  bool PurchaseInternal(VexoPaymentProduct&) override { return true; }
  Products GetUnvalidatedPurchases(const engine::JsonValue&) override { return {}; }
};

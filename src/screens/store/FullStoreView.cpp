#include "screens/store/FullStoreView.h"

#include <algorithm>

#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "economy/vip/VIPController.h"
#include "events/boxes/GachaEvents.h"
#include "refdata/rewards/Currencies.h"
#include "screens/base/LMCasualViewController.h"

COMPONENT_FIELDS(StoreTabButton, m_titleText)
COMPONENT_FIELDS(FullStoreView, m_tabTemplate, m_itemStoreTemplate, m_gachaStoreTemplate, m_vipStoreTemplate, m_tabs,
                 m_tabContainer, m_storeContainer, m_adjustButton, m_titleText, m_storeAdView, m_loyaltyCard, m_arrival)

static constexpr float kArrival = 2;  // seconds

void StoreTabButton::Initialize(const std::string& tabText, std::function<void()> onClick) {
  for (auto& text : m_titleText)
    if (text) text->SetText(tabText, true);
  SetFocus(false);
  GetClick().AddListener(std::move(onClick));
}

void FullStoreView::Setup(LMCasualViewController& controller, LumoraGame& game, const StoreOrder& order) {
  m_controller = &controller;
  m_refreshTopBar = order.refreshTopBar;
  m_onPurchase = order.onPurchase;
  std::vector<std::shared_ptr<const Store>> stores;
  for (auto& reference : order.storeRefs)
    if (auto store = game.m_stores->Get(reference)) stores.push_back(std::move(store));
  if (order.storeRefs.empty()) stores = game.m_stores->GetTabs();
  for (auto& store : stores) {
    auto* page = engine::Object::Copy(*m_itemStoreTemplate, m_storeContainer.Get())->Get<StoreView>();
    page->Setup(game, *game.m_stores->GetPageBehind(store),
                engine::Bind(this, [this](const StoreItem& item, const RewardGroup& rewards) {
                  PurchaseStoreItem(item, rewards);
                }));
    AddPage(store->m_store->name, store->reference(), *page);
  }
  if (order.storeRefs.empty()) {
    auto* page = engine::Object::Copy(*m_gachaStoreTemplate, m_storeContainer.Get())->Get<GachaStoreView>();
    page->Setup(
        controller, game, game.m_gachaEvents->GetActiveGachas(),
        [refreshTopBar = order.refreshTopBar, onNewDaubers = order.onNewDaubers] {
          onNewDaubers();
          refreshTopBar();
        },
        engine::Bind(this, [this](const std::string& currency) {
          if (currency == kHardCurrency) SwitchPanel("gem_store");
        }));
    AddPage("Daubers", "Daubers", *page);
  }
  if (game.m_vipController->IsEnabled() && order.storeRefs.empty()) {
    auto* page = engine::Object::Copy(*m_vipStoreTemplate, m_storeContainer.Get())->Get<VIPStoreView>();
    page->Setup(game);
    AddPage("VIP", "VIP", *page);
  }
  SwitchPanel(order.entryTab);
  const auto onPaid = engine::Bind(this, [this] { ShowArrival(); });
  m_storeAdView->Setup(controller, game, onPaid);
  m_loyaltyCard->Setup(game, onPaid);
}

void FullStoreView::AddPage(const std::string& name, const std::string& reference, CasualView& page) {
  auto* tab = engine::Object::Copy(*m_tabTemplate, m_tabContainer.Get())->Get<StoreTabButton>();
  tab->Initialize(name, engine::Bind(this, [this, reference] { SwitchPanel(reference); }));
  RegisterPanel(reference, &page, tab, false);
}

void FullStoreView::SetTitle(const std::string& title) {
  m_tabs->SetActive(false);
  m_titleText->GetObject().GetParent()->SetActive(true);
  m_titleText->SetText(title, true);
}

void FullStoreView::ShowAdjustButton(std::function<void()> callback) {
  m_adjustCallback = std::move(callback);
  m_adjustButton->SetActive(true);
  m_loyaltyCard->GetObject().SetActive(false);
}

void FullStoreView::PurchaseStoreItem(const StoreItem& item, const RewardGroup& rewards) {
  // Once the purchase has begun, the window that waits for it keeps all other taps away.
  auto succeeded = std::make_shared<bool>(false);
  const bool hasCoins =
      std::ranges::any_of(rewards.Rewards, [](auto& reward) { return reward.ItemName == kSoftCurrency; });
  m_controller->StartPurchaseFlow(
      item, rewards,
      [succeeded, refresh = m_refreshTopBar, onPurchase = m_onPurchase, reference = item.reference()](
          bool success, StorePurchaseResult) {
        *succeeded = success;
        if (!success) refresh();
        if (onPurchase) onPurchase(reference);
      },
      engine::Bind(this, [this, succeeded, hasCoins] {
        if (*succeeded && hasCoins) return ShowArrival();
        if (*succeeded) m_refreshTopBar();
      }));
}

void FullStoreView::ShowWhatCameLate(const std::vector<FinalizedReward>& rewards) {
  m_controller->ShowPurchaseResultPopup(StorePurchaseResult::Success, engine::Bind(this, [this] { ShowArrival(); }),
                                        ListBoughtThings(rewards));
}

void FullStoreView::ShowArrival() {
  m_refreshTopBar();
  m_arrival->SetActive(true);
  VexoTimer::SetTimeout(this, kArrival, [this] { m_arrival->SetActive(false); });
}

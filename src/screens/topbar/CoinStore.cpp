// The store below the top bar, whose arrow closes it.
#include "analytics/CasualTallix.h"
#include "analytics/records/StoreRecords.h"
#include "core/LumoraGame.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/store/FullStorePopup.h"
#include "screens/topbar/HUDMenuView.h"

// An empty onClick is allowed and keeps the buttons hidden, since RefreshStoreButtons asks for the
// callback too.
void HUDMenuView::ShowStoreButtons(std::function<void(const std::string&)> onClick) {
  m_onStoreClick = std::move(onClick);
  RefreshStoreButtons(true);
}

void HUDMenuView::RefreshStoreButtons(bool visible) {
  // Either button may be missing from a bar, hence the test.
  for (auto& button : {m_moreCoins, m_moreGems})
    if (button) button->SetActive(visible && m_onStoreClick);
}

// Opens the store and turns the bar's back button into its closing button. It returns null without
// a connection or when no popup was made; the bar is changed only after both checks, so it then
// stays as it was.
FullStorePopup* HUDMenuView::ShowStorePopup(LMCasualViewController& controller, engine::Object& parent,
                                            StoreOrder order) {
  if (!CheckNetworkConnection(&controller, &controller.GetObject(), {}, "Feature requires a network connection.", "OK"))
    return nullptr;
  // These two replace whatever the caller has put into the order; onClose is wrapped instead, so
  // the caller's still runs.
  order.refreshTopBar = engine::Bind(this, [this] { RefreshInventoryData(); });
  order.onNewDaubers = [] { HasNewProfileStuff = true; };
  // The bar is held by a handle because it may be gone when the store closes. The caller's onClose
  // is called even then, after the store buttons are back.
  order.onClose = [bar = engine::Handle(this), onClose = std::move(order.onClose)] {
    if (bar) bar->RefreshStoreButtons(true);
    if (onClose) onClose();
  };
  auto* popup = FullStorePopup::Create(controller, parent, order);
  if (!popup) return nullptr;
  RefreshStoreButtons(false);
  ShowBackButton([popup = engine::Handle(popup)] {
    if (popup) popup->ClosePopup();
  });
  return popup;
}

// Offers coins to a player who lacks them for his bet. On closing, one of the two callbacks is
// run: adjustCallback if he chose to adjust, else closeCallback.
void HUDMenuView::ShowCoinStorePopup(LMCasualViewController& controller, engine::Object& parent, Callback closeCallback,
                                     Callback adjustCallback) {
  auto log = [](const char* selection) {
    LumoraGame::Get()->m_tallixController->LogGenericEvent("out_of_coins", "pop_up", LMLogWindowOpen(selection));
  };
  // Shared, since the adjust button sets it and onClose reads it later, each from its own copy of
  // the pointer.
  auto isAdjusting = std::make_shared<bool>(false);
  auto* popup = ShowStorePopup(controller, parent,
                               {.entryTab = "coin_store_ref",
                                .storeRefs = {"coin_store_ref"},
                                .refreshTopBar = {},
                                .onNewDaubers = {},
                                .onPurchase = [log](auto&) { log("purchase_iap"); },
                                .onClose =
                                    [=] {
                                      log(*isAdjusting ? "adjust_bet" : "back_button");
                                      auto& next = *isAdjusting ? adjustCallback : closeCallback;
                                      if (next) next();
                                    }});
  if (!popup) return;
  popup->GetStoreView().SetTitle("Buy Coins To Play");
  // Without an adjustCallback there is no such button, so the flag stays false and closing counts
  // as going back.
  if (adjustCallback)
    popup->GetStoreView().ShowAdjustButton(engine::Bind(this, [this, isAdjusting] {
      *isAdjusting = true;
      // Leaves by way of the back button. The flag has to be set before, or onClose would log and
      // call the wrong one.
      OnBackButtonClicked();
    }));
}

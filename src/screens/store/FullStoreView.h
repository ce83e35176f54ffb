// The store's pages, one for each store of the catalogue, one for surprise boxes and one for the VIP tiers, and what
// stands below all of them.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "screens/boxes/GachaStoreView.h"
#include "screens/store/LoyaltyCardView.h"
#include "screens/store/StoreOfferBannerView.h"
#include "screens/store/StoreView.h"
#include "screens/store/VIPStoreView.h"
#include "ui/views/CasualTabbedView.h"
#include "ui/widgets/LMButton.h"

class LMCasualViewController;

// How the store is opened.
struct StoreOrder {
  std::string entryTab;                                     // the page that is open at first
  std::vector<std::string> storeRefs;                       // none: all there are
  std::function<void()> refreshTopBar;                      // the wallet may have changed
  std::function<void()> onNewDaubers;                       // there is something to see in the profile
  std::function<void(const std::string& item)> onPurchase;  // after each, whatever came of it
  std::function<void()> onClose;
};

class StoreTabButton : public LMTabButton {
  COMPONENT(StoreTabButton, LMTabButton)
 public:
  void Initialize(const std::string& tabText, std::function<void()> onClick);

 private:
  std::vector<engine::Handle<LMText>> m_titleText;  // one for each look
};

class FullStoreView : public CasualTabbedView<StoreTabButton> {
  COMPONENT(FullStoreView, CasualView)
  HANDLERS(FullStoreView, OnAdjustClicked)
 public:
  void Setup(LMCasualViewController& controller, LumoraGame& game, const StoreOrder& order);
  void SetTitle(const std::string& title);  // in the place of the tabs
  void ShowAdjustButton(std::function<void()> callback);
  void OnAdjustClicked() { m_adjustCallback(); }
  void ShowWhatCameLate(const std::vector<FinalizedReward>& rewards);  // of purchases whose buyer had to wait

 private:
  void AddPage(const std::string& name, const std::string& reference, CasualView& page);
  void PurchaseStoreItem(const StoreItem& item, const RewardGroup& rewards);
  void ShowArrival();  // coins that were paid for or won come into sight

  engine::Template m_tabTemplate, m_itemStoreTemplate, m_gachaStoreTemplate, m_vipStoreTemplate;
  engine::Linked<engine::Object> m_tabs, m_tabContainer, m_storeContainer;
  engine::Linked<engine::Object> m_adjustButton;
  engine::Linked<LMText> m_titleText;
  engine::Linked<StoreOfferBannerView> m_storeAdView;
  engine::Linked<LoyaltyCardView> m_loyaltyCard;
  engine::Linked<engine::Object> m_arrival;  // coins, for a moment
  engine::Handle<LMCasualViewController> m_controller;
  std::function<void()> m_refreshTopBar, m_adjustCallback;
  std::function<void(const std::string&)> m_onPurchase;
};

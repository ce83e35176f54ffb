// A page of the store: one card for each thing that it sells.
#pragma once
#include <functional>

#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "screens/store/TreatView.h"
#include "store/catalogue/Stores.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"

class LumoraGame;

class StoreItemView : public engine::Component {
  COMPONENT(StoreItemView, engine::Component)
  HANDLERS(StoreItemView, OnPurchaseButtonClicked)
 public:
  using OnClick = std::function<void(const StoreItem& item, const RewardGroup& rewards)>;
  void Setup(LumoraGame& game, std::shared_ptr<const StoreItem> storeItem, OnClick onClick);
  void OnPurchaseButtonClicked() { m_onClickCallback(*m_storeItem, m_rewards); }

 protected:
  void OnFrame(float seconds) override;  // the player's VIP tier may change, and with it the amounts

 private:
  void ShowRewards(RewardGroup rewards);

  engine::Linked<engine::Image> m_rewardImage;
  engine::Linked<LMText> m_rewardAmountText, m_VIPAmount, m_priceText, m_bonusText;
  engine::Linked<engine::Object> m_VIPImage, m_bonusDisplay;  // seen where there are VIP points, and a word to say
  engine::Handle<TreatView> m_treat;                          // where each day brings other things
  engine::Handle<LumoraGame> m_game;
  std::shared_ptr<const StoreItem> m_storeItem;
  RewardGroup m_goods;    // as the page was opened with them, without the VIP tier's bonus
  RewardGroup m_rewards;  // as they are shown, and sold
  float m_untilRefresh = 0;
  OnClick m_onClickCallback;
};

class StoreView : public CasualView {
  COMPONENT(StoreView, CasualView)
 public:
  void Setup(LumoraGame& game, const Store& store, StoreItemView::OnClick onClick);

 private:
  engine::Template m_storeItemTemplate, m_bestItemTemplate;  // the second for the last card
  engine::Template m_treatTemplate, m_bestTreatTemplate;     // the same for what is drawn anew each day
  engine::Linked<engine::Object> m_storeItemContainer;
};

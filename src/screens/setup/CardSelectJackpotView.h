// The stage's jackpots with their growing values. Each has a lock until the bet is high enough.
#pragma once
#include "screens/jackpots/JackpotItem.h"

class StageData;

class CardSelectJackpotItem : public JackpotItem {
  COMPONENT(CardSelectJackpotItem, JackpotItem)
 public:
  void Setup(std::shared_ptr<Jackpot> jackpot, int maxBetPerRound, int betTier);
  void BetTierChanged(int betTier);

 private:
  std::shared_ptr<Jackpot> m_source;
  int m_betTier = -1;
};

class CardSelectJackpotView : public engine::Component {
  COMPONENT(CardSelectJackpotView, engine::Component)
 public:
  void Setup(const StageData& stageData, int betTier);
  void BetTierChanged(int betTier);

 private:
  engine::Linked<CardSelectJackpotItem> jackpotItemTemplate;
  engine::Linked<engine::Object> jackpotItemParent;
  std::vector<engine::Handle<CardSelectJackpotItem>> m_jackpotItems;
};

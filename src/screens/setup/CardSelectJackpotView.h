// The stage's jackpots with their growing values. Each has a lock until the bet is high enough, and says on which level
// the player may bet that much.
#pragma once
#include "screens/jackpots/JackpotItem.h"

class StageData;

class CardSelectJackpotItem : public JackpotItem {
  COMPONENT(CardSelectJackpotItem, JackpotItem)
 public:
  void Setup(std::shared_ptr<Jackpot> jackpot, int maxBetPerRound, int betTier);
  void BetTierChanged(int betTier);
  void ShowLevel(int level);

 private:
  engine::Handle<LMText> m_level;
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
  engine::Template m_laterTemplate;  // for those that no bet of the player's level can win
  engine::Linked<engine::Object> jackpotItemParent;
  std::vector<engine::Handle<CardSelectJackpotItem>> m_jackpotItems;
};

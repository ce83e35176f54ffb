// What the ranks of a board bring.
#pragma once
#include "engine/draw/Image.h"
#include "refdata/rewards/RewardScaleSet.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"

class LeaderboardPrizeObject : public engine::Component {
  COMPONENT(LeaderboardPrizeObject, engine::Component)
 public:
  void Setup(const Reward& prize);

 private:
  engine::Linked<engine::Image> m_itemIcon;
  engine::Linked<LMText> m_itemQuantity;
};

// Some ranks with the same prizes.
class LeaderboardPrizeContainer : public engine::Component {
  COMPONENT(LeaderboardPrizeContainer, engine::Component)
 public:
  void Setup(const RewardScaleSetEntry& bracket);

 private:
  engine::Template m_PrizeObjectTemplate;
  engine::Linked<engine::Object> m_prizes;
  engine::Linked<LMText> m_RankRequirement;
  engine::Linked<engine::Image> m_medal;  // in place of the number, for the first ranks
  std::vector<engine::Sprite> m_medals;
};

class LeaderboardPrizeListView : public CasualView {
  COMPONENT(LeaderboardPrizeListView, CasualView)
 public:
  void PopulateRewards(const std::optional<RewardScaleSet>& prizes);

 private:
  engine::Template m_PrizeContainerTemplate;
  engine::Linked<engine::Object> m_rows;
};

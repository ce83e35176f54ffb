// What the ranks of a board bring.
#pragma once
#include "engine/draw/Image.h"
#include "refdata/rewards/RewardScaleSet.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/RewardAmount.h"

class LeaderboardPrizeObject : public RewardAmount {
  COMPONENT(LeaderboardPrizeObject, RewardAmount)
 public:
  void Setup(const std::string& prize, int quantity) { Show(prize, quantity); }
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

#include "screens/leaderboard/LeaderboardPrizeListView.h"

#include "core/CasualGame.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(LeaderboardPrizeObject, m_itemIcon, m_itemQuantity)
COMPONENT_FIELDS(LeaderboardPrizeContainer, m_PrizeObjectTemplate, m_prizes, m_RankRequirement, m_medal, m_medals)
COMPONENT_FIELDS(LeaderboardPrizeListView, m_PrizeContainerTemplate, m_rows)

void LeaderboardPrizeObject::Setup(const Reward& prize) {
  ShowReward(m_itemIcon, *m_itemQuantity, prize.ItemName, prize.GetQuantity());
}

void LeaderboardPrizeContainer::Setup(const RewardScaleSetEntry& bracket) {
  const int first = bracket.m_lowerRank, last = bracket.m_upperRank;
  const bool hasMedal = first == last && first > 0 && first <= int(m_medals.size());
  m_medal->GetObject().SetActive(hasMedal);
  if (hasMedal) m_medal->SetSprite(m_medals[std::size_t(first - 1)]);
  std::string ranks = hasMedal ? "" : std::to_string(first);
  if (first != last) ranks += "-" + std::to_string(last);
  m_RankRequirement->ShowWords(ranks);
  for (auto& prize : bracket.m_rewardGroup.GetRewards())
    engine::Object::Copy(*m_PrizeObjectTemplate, m_prizes.Get())->Get<LeaderboardPrizeObject>()->Setup(prize);
}

void LeaderboardPrizeListView::PopulateRewards(const std::optional<RewardScaleSet>& prizes) {
  for (auto* row : m_rows->GetAllInChildren<LeaderboardPrizeContainer>()) row->GetObject().Destroy();
  if (!prizes) return;
  for (auto& bracket : prizes->GetEntriesSortedLowToHigh())
    engine::Object::Copy(*m_PrizeContainerTemplate, m_rows.Get())->Get<LeaderboardPrizeContainer>()->Setup(bracket);
}

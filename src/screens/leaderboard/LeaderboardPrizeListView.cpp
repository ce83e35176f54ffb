/*
 * Builds the list of prizes, one row for each bracket of ranks. PopulateRewards clears the old
 * rows and copies the template once per bracket, in the order the scale set sorts them; Setup then
 * writes the medal or ranks of that row and its prizes.
 */
#include "screens/leaderboard/LeaderboardPrizeListView.h"

#include "engine/base/Log.h"
#include "ui/widgets/OfRank.h"

COMPONENT_FIELDS(LeaderboardPrizeObject)
COMPONENT_FIELDS(LeaderboardPrizeContainer, m_PrizeObjectTemplate, m_prizes, m_RankRequirement, m_medal, m_medals)
COMPONENT_FIELDS(LeaderboardPrizeListView, m_PrizeContainerTemplate, m_rows)

void LeaderboardPrizeContainer::Setup(const RewardScaleSetEntry& bracket) {
  const int first = bracket.m_lowerRank, last = bracket.m_upperRank;
  const bool hasMedal = ShowOfRank(*m_medal, m_medals, first == last ? first : 0);
  // Ranks 4 to 10 read "4-10" and a single rank 4 reads "4"; a medal takes the place of the
  // number.
  std::string ranks = hasMedal ? "" : std::to_string(first);
  if (first != last) ranks += "-" + std::to_string(last);
  m_RankRequirement->ShowWords(ranks);
  const auto prizes = bracket.m_rewardGroup.GetRewards();
  if (prizes.empty()) engine::LogWarning("No rewards available");
  RewardAmount::ShowAll(*m_prizes, m_PrizeObjectTemplate, prizes);
}

void LeaderboardPrizeListView::PopulateRewards(const std::optional<RewardScaleSet>& prizes) {
  // This comes before the check for null, so a board without prizes doesn't keep the rows of the
  // last one.
  for (auto* row : m_rows->GetAllInChildren<LeaderboardPrizeContainer>()) row->GetObject().Destroy();
  if (!prizes) return engine::LogWarning("Null leaderboard data");
  for (auto& bracket : prizes->GetEntriesSortedLowToHigh())
    engine::Object::Copy(*m_PrizeContainerTemplate, m_rows.Get())->Get<LeaderboardPrizeContainer>()->Setup(bracket);
}

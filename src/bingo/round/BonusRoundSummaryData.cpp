/*
 * Gathers what a bonus game brings as sums by item, then pays them in one go. AddReward opens
 * boxes into their content before adding, so the sums hold what the boxes gave. PayoutGameWinnings
 * needs the summary of the round before and doesn't clear the sums, so it is to be called once.
 */
#include "bingo/round/BonusRoundSummaryData.h"

#include "bingo/games/MysteryBoxItems.h"
#include "bingo/round/LMGameSummaryData.h"
#include "core/LumoraGame.h"
#include "core/VexoMath.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemView.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Log.h"
#include "refdata/rewards/Currencies.h"

void BonusRoundSummaryData::AddReward(const std::string& item, int quantity) {
  if (item.empty()) return engine::LogError("Invalid item");
  auto add = [this](const std::string& what, int howMany) { VexoMath::AddTo(m_summarizedRewards, what, howMany); };
  if (!m_game.m_mysteryBoxes->GetMysteryBox(item)) return add(item, quantity);
  // The content is added as it is: a box found inside a box is not opened.
  if (const auto content = OpenMysteryBox(item, quantity))
    for (auto& reward : content->Rewards) add(reward.ItemName, reward.GetQuantity());
}

static int PayoutOf(const BonusRoundSummaryData& summary, std::string_view item) {
  auto* quantity = summary.m_summarizedRewards.Find(item);
  // An item that was never won counts as 0.
  return quantity ? *quantity : 0;
}
int BonusRoundSummaryData::GetCoinPayout() const { return PayoutOf(*this, kSoftCurrency); }
int BonusRoundSummaryData::GetXPPayout() const { return PayoutOf(*this, kExperience); }
int BonusRoundSummaryData::GetGemPayout() const { return PayoutOf(*this, kHardCurrency); }

void BonusRoundSummaryData::PayoutGameWinnings() const {
  if (!m_game.m_lastGameSummary) {
    return engine::LogError("LMBonusRoundSummaryData: Invalid Game Summary, cannot process bonus rewards");
  }
  auto& round = *m_game.m_lastGameSummary;
  // Read before the transaction, because experience among the rewards can raise the level.
  // PayLevelsAbove needs the old one to compare with.
  const int levelBefore = m_game.m_inventory->GetUserLevel();
  m_game.Transaction(round.ConvertRoundRewardsToRewardGroup(m_summarizedRewards), "bonus_game_reward",
                     round.m_lastGameConfig->m_roundIdentifier);
  round.PayLevelsAbove(levelBefore);
  round.TellWinnings(0);
  m_game.m_inventory->SendInventory();
}

std::optional<RewardGroup> BonusRoundSummaryData::OpenMysteryBox(const std::string& mysteryBoxRef, int quantity) const {
  const auto box = m_game.m_mysteryBoxes->GetMysteryBox(mysteryBoxRef);
  if (!box) {
    engine::LogError("OpenMysteryBox: Invalid mystery box reference");
    return {};
  }
  RewardGroup content(GrantMethod::All);
  // No boxes give an empty group, which differs from none, the answer on an error.
  if (quantity <= 0) return content;
  const auto rewards = m_game.m_rewardGroups->Get(box->rewardGroup);
  if (!rewards) {
    engine::LogError("Invalid Mystery Box rewards: reward group must be of random type");
    return {};
  }
  // The rewards are asked for anew for each box, so 3 boxes make 3 draws instead of one draw times
  // 3.
  for (int i = 0; i < quantity; ++i)
    for (auto& reward : rewards->GetRewards()) content.AddReward(reward);
  return content;
}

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
  if (!LumoraGame::Get()->m_mysteryBoxes->GetMysteryBox(item)) return add(item, quantity);
  if (const auto content = OpenMysteryBox(item, quantity))
    for (auto& reward : content->Rewards) add(reward.ItemName, reward.GetQuantity());
}

static int PayoutOf(const BonusRoundSummaryData& summary, std::string_view item) {
  auto* quantity = summary.m_summarizedRewards.Find(item);
  return quantity ? *quantity : 0;
}
int BonusRoundSummaryData::GetCoinPayout() const { return PayoutOf(*this, kSoftCurrency); }
int BonusRoundSummaryData::GetXPPayout() const { return PayoutOf(*this, kExperience); }
int BonusRoundSummaryData::GetGemPayout() const { return PayoutOf(*this, kHardCurrency); }

void BonusRoundSummaryData::PayoutGameWinnings() const {
  const auto game = LumoraGame::Get();
  if (!game->m_lastGameSummary) {
    return engine::LogError("LMBonusRoundSummaryData: Invalid Game Summary, cannot process bonus rewards");
  }
  auto& round = *game->m_lastGameSummary;
  game->Transaction(round.ConvertRoundRewardsToRewardGroup(m_summarizedRewards), "bonus_game_reward",
                    round.m_lastGameConfig->m_roundIdentifier);
  game->m_inventory->SendInventory();
}

std::optional<RewardGroup> BonusRoundSummaryData::OpenMysteryBox(const std::string& mysteryBoxRef, int quantity) {
  const auto game = LumoraGame::Get();
  const auto box = game->m_mysteryBoxes->GetMysteryBox(mysteryBoxRef);
  if (!box) {
    engine::LogError("OpenMysteryBox: Invalid mystery box reference");
    return {};
  }
  RewardGroup content(GrantMethod::All);
  if (quantity <= 0) return content;
  const auto rewards = game->m_rewardGroups->Get(box->rewardGroup);
  if (!rewards) {
    engine::LogError("Invalid Mystery Box rewards: reward group must be of random type");
    return {};
  }
  for (int i = 0; i < quantity; ++i)
    for (auto& reward : rewards->GetRewards()) content.AddReward(reward);
  return content;
}

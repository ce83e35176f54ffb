// How a round is paid.
#include <algorithm>
#include <cmath>

#include "analytics/attribution/LMAdjust.h"
#include "bingo/round/BonusRoundSummaryData.h"
#include "bingo/round/LMGameSummaryData.h"
#include "core/LumoraGame.h"
#include "core/VexoMath.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemView.h"
#include "economy/items/RewardTables.h"
#include "economy/levels/LevelNews.h"
#include "economy/levels/LevelUpBonuses.h"
#include "economy/signals/GameFinishedSignal.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "economy/wallet/PlayerItems.h"
#include "economy/wallet/UserController.h"
#include "engine/base/Log.h"
#include "events/clubs/ClubPoints.h"
#include "events/leagues/LeaguesController.h"
#include "refdata/rewards/Currencies.h"

// Returns what was really granted, so that the caller can show it; a level without a reward group
// gives an empty list.
static std::vector<FinalizedReward> GrantLevelUpRewards(LumoraGame& game, int level) {
  const std::string reference = game.m_levelUpBonuses->GetBonusRefAtLevel(level);
  const auto rewards = game.m_rewardGroups->Get(reference);
  return rewards ? game.Transaction(*rewards, "level_up_reward", reference) : std::vector<FinalizedReward>();
}

void LMGameSummaryData::PayoutGameWinnings() {
  if (!m_bDataFinalized) {
    return engine::LogError("LMGameSummaryData: Attempting to payout before data is finalized!");
  }
  if (m_bPayoutFinalized) return;
  auto& game = m_lastGameConfig->m_game;
  // Set before anything is paid, so that a further call, even one made during the payout, returns
  // above.
  m_bPayoutFinalized = true;

  auto& inventory = *game.m_inventory;
  // These must be read before the conversion below, which may itself pay for extra mastery pieces,
  // and before the transaction. The old level is also what PayLevelsAbove starts from and what
  // GetLeaguePoints takes the highest bet for.
  m_prevCoins = inventory.QuantityOfItem(kSoftCurrency);
  m_prevGems = inventory.QuantityOfItem(kHardCurrency);
  m_prevXp = inventory.QuantityOfItem(kExperience);
  m_userLevelBefore = inventory.GetUserLevel();
  game.Transaction(ConvertRoundRewardsToRewardGroup(GetRoundRewards()), "bingo_game_reward",
                   m_lastGameConfig->m_sStageRef);
  PayLevelsAbove(m_userLevelBefore);
  m_userLevelAfter = inventory.GetUserLevel();
  if (m_userLevelAfter == 3 && game.m_adjust) {
    game.m_adjust->SendAdjustEvent(int(LMAdjustEvent::EVENT_PLAYER_HIT_LEVEL_3));
  }
  game.m_clubPoints->Add(GetLeaguePoints());
  // Has to follow the conversion, which fills the m_masteryProgressData that the pieces are read
  // from.
  TellWinnings(GetTotalCoinsWon());
  // Saves the levels together with what they bring, and the coins with what they count for: nobody reaches a level
  // twice, and no round is paid that is missing on the boards.
  inventory.SendInventory();
}

void LMGameSummaryData::PayLevelsAbove(int levelBefore) {
  auto& game = m_lastGameConfig->m_game;
  std::vector<FinalizedReward> paid;
  int level = levelBefore;
  // The level is read anew on each pass. From level 4 with experience for 6, levels 5 and 6 are
  // paid; if the reward of 6 brings level 7, that is paid as well.
  while (level < game.m_inventory->GetUserLevel())  // a level may pay experience, and so bring the next one
    for (auto& reward : GrantLevelUpRewards(game, ++level)) paid.push_back(std::move(reward));
  if (level == levelBefore) return;
  const auto items = GetGrantedItems(paid);
  // Created only once, so that a later call adds to the rewards of earlier levels instead of
  // replacing them.
  if (!paid.empty() && !m_levelUpRewards) m_levelUpRewards.emplace();
  for (auto& [item, quantity] : items) m_levelUpRewards->AddReward(item, quantity);
  LevelNews::Add({game.GetUserID(), levelBefore, level, items});
}

// What counts is how boldly somebody plays for his level: the highest bet that he may place brings the same on all
// levels, and a quarter of it brings half of that. So a club does well to have newcomers, too.
int LMGameSummaryData::GetLeaguePoints() const {
  constexpr float kAtHighestBet = 100;
  const auto& config = *m_lastGameConfig;
  const auto league = config.m_game.m_leagues->GetCurrentLeague(EntityType::Club);
  const int stake = config.TotalCurrencyCost();
  if (!league || stake <= 0) return 0;
  // Never below the stake, so the ratio of the two stays at 1 or less. Before the payout
  // m_userLevelBefore is still 0, hence the lower limit of 1.
  const int highest = std::max(stake, config.m_stage->GetMaxBetPerRound(std::max(m_userLevelBefore, 1)));
  // Stake times scalar is 100 times the root of stake / highest. With a highest bet of 400, a
  // stake of 400 gives 0.25 and so 100, a stake of 100 gives 0.5 and so 50.
  const float scalar = kAtHighestBet / std::sqrt(float(stake) * float(highest));
  int points = 0, bingos = 0;
  for (int tier = 0; tier < m_MaxBingoCount; ++tier) {
    const int cards = GetBingoTierCount(tier);
    bingos += cards;
    points += league->GetLeaguePointsAmount(tier + 1, stake, scalar * float(cards) / float(config.m_totalCards));
  }
  // A round with a counted bingo brings at least one point, even if its share came to 0.
  return std::max(points, std::min(bingos, 1));
}

// The progress data holds running totals, so only the difference to m_toldPieces is sent: after 3
// common pieces were told, a total of 5 sends 2. The new totals are stored in the same step.
void LMGameSummaryData::TellWinnings(int coins) {
  std::array<int, 5> won{};
  for (auto& [item, progress] : m_masteryProgressData)
    if (const auto rarity = std::size_t(progress.rarity); rarity < won.size()) won[rarity] += progress.totalPieces;
  const auto [common, uncommon, rare, epic, legendary] = std::exchange(m_toldPieces, won);
  m_lastGameConfig->m_game.m_signalsAndStorageController->BroadcastSignal(
      GameFinishedSignal(m_lastGameConfig->m_sStageRef, coins, won[0] - common, won[1] - uncommon, won[2] - rare,
                         won[3] - epic, won[4] - legendary));
}

void LMGameSummaryData::Announce() {
  if (std::exchange(m_isAnnounced, true)) return;
  OnTotalWinningsFinalized();
  DispatchGameScoreboardEvents(*m_lastGameConfig->m_game.m_scoreboardEventController);
}

void LMGameSummaryData::OnTotalWinningsFinalized() const {
  auto& game = m_lastGameConfig->m_game;
  std::int64_t total = GetTotalCoinsWon();
  // The game keeps the last bonus summary, which may stem from an earlier round, so it counts only
  // if this round triggered a bonus.
  if (m_bonusTriggered && game.m_lastBonusRoundSummary) total += game.m_lastBonusRoundSummary->GetCoinPayout();
  // Coins for extra pieces were paid in transactions of their own and are not part of
  // GetTotalCoinsWon.
  for (auto& [item, progress] : m_masteryProgressData)
    total += std::int64_t(progress.GetCoinPerExtraPiece()) * progress.extraPieces;
  if (const auto player = game.m_user->GetPlayerData()) {
    player->UpdatePlayerWinnings(VexoMath::ToInt(total));
    player->IncrementStagePlayed(m_lastGameConfig->m_sStageRef);
  }
}

// More than a conversion: for mastery items it pays extra pieces and tracks events, so converting
// the same rewards twice would pay those twice.
RewardGroup LMGameSummaryData::ConvertRoundRewardsToRewardGroup(const Rewards& rewards) {
  RewardGroup group(GrantMethod::All);
  for (auto& [item, quantity] : rewards) {
    Reward reward{.ItemName = item, .QuantityMin = quantity, .QuantityMax = quantity};
    const auto* object = m_lastGameConfig->m_stage->m_stageMastery.GetMasteryItem(item);
    group.AddReward(object ? ConvertMasteryPieces(std::move(reward), *object) : std::move(reward));
  }
  return group;
}

Reward LMGameSummaryData::ConvertMasteryPieces(Reward reward, const StageMastery::MasteryObject& object) {
  auto& game = m_lastGameConfig->m_game;
  const int pieces = reward.QuantityMin, owned = game.m_inventory->QuantityOfItem(object.ItemReference);
  // With 10 pieces in the tier, 8 owned and 5 won, 2 are missing and 3 are extra. If more are
  // owned than the tier needs, missing stays at 0 and every piece is extra.
  const int missing = std::max(object.tier.totalPieces - owned, 0), extra = std::max(pieces - missing, 0);
  auto& progress = m_masteryProgressData[object.ItemReference];
  if (progress.tierReference.empty()) {
    progress.tierReference = object.ItemReference;
    progress.rarity = object.tier.rarity;
    progress.extraPieceReward = game.m_rewardGroups->Get(object.tier.extraPieceReward);
  }

  if (pieces >= missing) {
    if (object.tier.rarity != StageMastery::ItemRarity::Mastery)
      TrackScoreboardEventProgress(EventType::CompleteStageMastery, 1);
    game.LogEvent("daily_bonus_increase", object.tier.completionReward, {});
  }
  progress.totalPieces += pieces;
  progress.extraPieces += extra;
  for (int i = 0; i < extra && progress.extraPieceReward; ++i)
    game.Transaction(*progress.extraPieceReward, "extra_mastery_piece", object.ItemReference);

  const int rarity = int(object.tier.rarity);
  // Relies on the piece events standing in EventType in the same order as the rarities, beginning
  // with CommonMasteryPieces. Extra pieces count here too.
  if (rarity <= int(StageMastery::ItemRarity::Legendary))
    TrackScoreboardEventProgress(EventType(int(EventType::CommonMasteryPieces) + rarity), pieces);
  // The extra pieces have been dealt with above, so only those that still fit go into the
  // inventory.
  reward.SetQuantity(pieces - extra);
  return reward;
}

// What a round collects, and what it is worth. Payout.cpp pays it.
#include "bingo/round/LMGameSummaryData.h"

#include <algorithm>
#include <cmath>

#include "analytics/records/RoundRecords.h"
#include "bingo/round/Autoplay.h"
#include "core/LumoraGame.h"
#include "core/VexoMath.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"
#include "refdata/rewards/Currencies.h"

// ---------- while the round runs

void LMGameSummaryData::AddToSummarizedRewards(const std::string& item, int quantity) {
  VexoMath::AddTo(m_cellRewards, item, quantity);
}

// A tile counts once by its type and then by each of its rewards, so one tile can raise several
// tallies: a DaubTile that gives experience raises both m_totalDaubRewards and m_totalDaubs.
void LMGameSummaryData::AddCardCellRewards(int /*cardIndex*/, const CellRewards& tiles) {
  for (auto& tile : tiles) {
    const auto rewards = tile->m_rewards.GetRewards();
    if (tile->m_type == CardCellReward::DaubTile) ++m_totalDaubRewards;
    if (tile->m_type == CardCellReward::MasteryTile) ++m_masteryPieceFromTiles;
    if (tile->m_type == CardCellReward::BonusRoundTile) ++m_bonusPointTiles;
    if (tile->m_type == CardCellReward::CollectionTile) {
      ++m_numCollectionTiles;
      if (m_collectionImage.empty()) m_collectionImage = tile->m_IconPath;
      // Each item is noted once, since GetCollectionPoints adds the whole quantity of every name
      // in this list; a name listed twice would count its points twice.
      for (auto& reward : rewards)
        if (std::find(m_collectionPointItems.begin(), m_collectionPointItems.end(), reward.ItemName) ==
            m_collectionPointItems.end())
          m_collectionPointItems.push_back(reward.ItemName);
    }
    for (auto& reward : rewards) {
      if (reward.ItemName == kSoftCurrency) ++m_numCoinTiles;
      if (reward.ItemName == kHardCurrency) ++m_numGemTiles;
      if (reward.ItemName == kExperience) {
        if (tile->m_type == CardCellReward::DaubTile) {
          ++m_totalDaubs;
        } else if (tile->m_type == CardCellReward::PowerupTile) {
          ++m_numXPTiles;
        } else {
          // Only the tally is missing here: the experience still goes into m_cellRewards below and
          // is paid.
          engine::LogError("Error untracked XP Source! : {}", int(tile->m_type));
        }
      }
      AddToSummarizedRewards(reward.ItemName, reward.GetQuantity());
    }
  }
}

// The coins are replaced, not added up, so only the last jackpot reached is paid. With three
// jackpots, a count of 1 to 3 picks entry 0 to 2; any other count leaves the coins as they are.
void LMGameSummaryData::RecordJackpotTile(int count) {
  m_JackpotTileCount += count;
  auto& jackpots = m_lastGameConfig->m_jackpots;
  if (m_JackpotTileCount < 1 || m_JackpotTileCount > int(jackpots.size())) return;
  m_JackpotTotalCoins = jackpots[m_JackpotTileCount - 1]->GetCurrentJackpotValue(m_lastGameConfig->m_jackpotBet);
}

std::string LMGameSummaryData::GetJackpotName() const {
  auto& jackpots = m_lastGameConfig->m_jackpots;
  const int paid = std::min(m_JackpotTileCount, int(jackpots.size()));
  return paid > 0 ? jackpots[std::size_t(paid - 1)]->m_jackpot->name : "";
}

// A base of 0.5, a bet of 100 and a multiplier of 2 give 100 experience. The amount goes into
// m_cellRewards, which is paid; m_bonusXP only notes how much of that came from clicks and must
// not be paid again. A level without a multiplier counts neither experience nor click.
void LMGameSummaryData::AwardClickReward(int level) {
  const auto multiplier = m_lastGameConfig->m_clickableMultipliers.find(level);
  const float base = m_lastGameConfig->m_baseClickableMultiplier;
  if (multiplier == m_lastGameConfig->m_clickableMultipliers.end() || base <= 0) return;
  const int experience = engine::RoundToInt(base * float(m_lastGameConfig->m_currentBetPerCard) * multiplier->second);
  AddToSummarizedRewards(kExperience, experience);
  m_bonusXP = VexoMath::Sum(m_bonusXP, experience);
  ++m_balloons;
}

void LMGameSummaryData::TrackScoreboardEventProgress(EventType type, int delta) {
  VexoMath::AddTo(m_pendingRoundScoreboardEventProgress, type, delta);
}

// ---------- figures

int LMGameSummaryData::GetBingoTierCount(int tier) const {
  // Tiers start at 0, bingos at 1. Since m_bingoCounts holds the latest total of a card, a card
  // with three bingos counts in tier 2 only, not in tiers 0 and 1 as well.
  return int(
      std::count_if(m_bingoCounts.begin(), m_bingoCounts.end(), [&](auto& card) { return card.second == tier + 1; }));
}

int LMGameSummaryData::GetBingoTierPayout(int tier) const {
  auto& multipliers = m_lastGameConfig->m_payoutMultipliers;
  if (tier < 0 || tier >= int(multipliers.size())) return 0;
  // Rounded down for one card before the cards are counted: a multiplier of 1.5 and a bet of 5 pay
  // 7 a card, so three cards bring 21 and not 22. The product is formed as a double, so that it
  // cannot overflow an int before ToInt gets it.
  const float perCard = std::floor(multipliers[tier] * float(m_lastGameConfig->m_currentBetPerCard));
  return VexoMath::ToInt(double(perCard) * GetBingoTierCount(tier));
}

int LMGameSummaryData::GetTotalBingoPayout() const {
  int total = 0;
  for (int tier = 0; tier < m_MaxBingoCount; ++tier) total = VexoMath::Sum(total, GetBingoTierPayout(tier));
  return total;
}

int LMGameSummaryData::GetFromTiles(std::string_view item) const {
  auto* quantity = m_cellRewards.Find(item);
  return quantity ? *quantity : 0;
}

int LMGameSummaryData::GetTotalCoinsWon() const {
  // The three parts do not overlap: m_cellRewards holds only the coins of tiles, while bingos are
  // worked out from the cards and the jackpot has its own field.
  return VexoMath::Sum(VexoMath::Sum(GetTotalBingoPayout(), GetFromTiles(kSoftCurrency)), m_JackpotTotalCoins);
}

int LMGameSummaryData::GetCollectionPoints() const {
  int points = 0;
  for (auto& item : m_collectionPointItems) points = VexoMath::Sum(points, GetFromTiles(item));
  return points;
}

// ---------- the end of the round

void LMGameSummaryData::FinalizeRoundData() {
  // Without this check a second call would draw mastery pieces again and count the events twice.
  // The scoreboard step comes last because it reads m_cellRewards, to which FinalizeMasteryData
  // still adds.
  if (m_bDataFinalized) return;
  CheckForbonus();
  FinalizeMasteryData();
  FinalizePowerupData();
  LogBasicScoreboardEvents();
  m_bDataFinalized = true;
}

bool LMGameSummaryData::HasPointsForBonus() const {
  const float needed = m_lastGameConfig->m_pointsNeededForBonus;
  // The sign is tested first, since even 0 points would reach a threshold of -1 and start a bonus
  // game that the stage does not have.
  return needed >= 0 && m_totalBonusPoints >= needed;
}

// Decided only now, since the last balls can be daubed for as long as the cards are seen.
void LMGameSummaryData::CheckForbonus() {
  m_bonusTriggered = HasPointsForBonus();
  engine::LogInfo("{}", m_bonusTriggered ? "Bonus triggered" : "Not enough points For Bonus, or no bonus available");
}

void LMGameSummaryData::FinalizeMasteryData() {
  // During the round the tiles are only counted; which items their pieces belong to is settled
  // here, in one draw for all of them.
  auto& mastery = m_lastGameConfig->m_stage->m_stageMastery;
  for (auto& [item, pieces] : mastery.RandomMasteryPieces(m_masteryPieceFromTiles))
    AddToSummarizedRewards(item, pieces);
}

void LMGameSummaryData::FinalizePowerupData() {
  auto& powerups = m_lastGameConfig->m_purchasedPowerups;
  for (auto [type, event] : {std::pair(PowerupType::DoubleDaub, EventType::DoubleDaubPowerups),
                             std::pair(PowerupType::InstantBingo, EventType::InstantBingoPowerups)}) {
    const auto count = std::count_if(powerups.begin(), powerups.end(),
                                     [type = type](auto& powerup) { return powerup.m_powerupType == type; });
    // Progress is the number of power-ups bought of that type: two of DoubleDaub add 2, and none
    // adds no entry at all.
    if (count > 0) TrackScoreboardEventProgress(event, int(count));
  }
  if (m_lastGameConfig->m_isMaximumBet) TrackScoreboardEventProgress(EventType::PlayMaxBet, 1);
}

void LMGameSummaryData::LogBasicScoreboardEvents() {
  auto trackSome = [&](EventType type, int count) {
    if (count > 0) TrackScoreboardEventProgress(type, count);
  };
  trackSome(EventType::CoinWinnings, GetTotalCoinsWon());
  // Asks whether experience was collected at all, not whether it is above 0 as trackSome does, so
  // an entry of 0 is passed on too.
  if (m_cellRewards.contains(kExperience)) TrackScoreboardEventProgress(EventType::EarnXp, GetFromTiles(kExperience));
  trackSome(EventType::SingleBingos, GetBingoTierCount(0));
  trackSome(EventType::DoubleBingos, GetBingoTierCount(1));
  trackSome(EventType::TripleBingos, GetBingoTierCount(2));
  trackSome(EventType::MegaBingos, GetBingoTierCount(3));
  trackSome(EventType::CollectionEventItems, GetCollectionPoints());
  trackSome(EventType::DaubNumbers, m_totalDaubRewards);
}

LMGameSummaryData::Rewards LMGameSummaryData::GetRoundRewards() const {
  if (!m_bDataFinalized) {
    engine::LogWarning("Summary data not finalized yet");
    return {};
  }
  auto rewards = m_cellRewards;
  // Overwritten rather than added to, because the total already includes the coins of tiles: 50
  // from tiles, 200 from bingos and 100 from a jackpot make 350, where adding would make 400. The
  // work is done on a copy, so m_cellRewards keeps the tile coins alone and the figures stay right
  // afterwards.
  rewards[kSoftCurrency] = GetTotalCoinsWon();
  return rewards;
}

CasualTallixData LMGameSummaryData::GetAnalyticsData() const {
  if (!m_bDataFinalized) {
    engine::LogWarning("Summary data not finalized yet");
    return {};
  }
  auto& config = *m_lastGameConfig;
  auto powerup = [&](std::size_t reel) {
    // A round may have fewer than three power-ups; the places left over are reported as empty
    // names.
    return reel < config.m_purchasedPowerups.size() ? config.m_purchasedPowerups[reel].m_powerupItemName : "";
  };
  MatchRoundEnd round{.baseGameIdentifier = config.m_roundIdentifier,
                      .currentBetPerCard = config.m_currentBetPerCard,
                      .totalCards = config.m_totalCards,
                      .matchCost = config.TotalCurrencyCost(),
                      .stageRef = config.m_sStageRef,
                      .singleBingos = GetBingoTierCount(0),
                      .doubleBingos = GetBingoTierCount(1),
                      .tripleBingos = GetBingoTierCount(2),
                      .megaBingos = GetBingoTierCount(3),
                      .softCurrencySingleBingos = GetBingoTierPayout(0),
                      .softCurrencyDoubleBingos = GetBingoTierPayout(1),
                      .softCurrencyTripleBingos = GetBingoTierPayout(2),
                      .softCurrencyMegaBingos = GetBingoTierPayout(3),
                      .speedUpCount = m_SpeedUpCount,
                      .bonusXP = m_bonusXP,
                      .balloons = m_balloons,
                      .jackpotTileCount = m_JackpotTileCount,
                      .jackpotTotalCoins = m_JackpotTotalCoins,
                      .coinsFromBingos = GetTotalBingoPayout(),
                      .coinsFromTiles = GetFromTiles(kSoftCurrency),
                      .powerup1 = powerup(0),
                      .powerup2 = powerup(1),
                      .powerup3 = powerup(2),
                      .totalDaubs = m_totalDaubs,
                      .totalDaubRewards = m_totalDaubRewards,
                      .masteryPieceFromTiles = m_masteryPieceFromTiles,
                      .bonusTiles = m_bonusPointTiles,
                      .bonusTriggered = m_bonusTriggered,
                      .autoReplayRound = Autoplay::IsOn(config),
                      .manualDaub = !config.m_bEnableAutoDaub};
  // Coins appear here as the full total, beside their parts in coinsFromBingos, coinsFromTiles and
  // jackpotTotalCoins.
  for (auto& [item, quantity] : GetRoundRewards()) round.rewards["total_" + item] = quantity;
  return LMLogMatchRoundEnd(round);
}

void LMGameSummaryData::DispatchGameScoreboardEvents(ScoreboardEventBusController& bus) {
  // The table is emptied as it is handed over, so a second call has nothing to repeat, and
  // progress tracked later starts from zero.
  bus.DispatchEvents(std::exchange(m_pendingRoundScoreboardEventProgress, {}));
}

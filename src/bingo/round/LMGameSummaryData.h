#pragma once
#include <array>
#include <map>
#include <optional>

#include "bingo/round/LMGameLogicConfig.h"
#include "bingo/rules/GameSummaryData.h"
#include "competition/bus/ScoreboardEventBusController.h"

// What a round has brought. It is written while the round runs, finalised once when the round is left, paid out once,
// and then read by the bonus game and the summary screen.
class LMGameSummaryData : public GameSummaryData {
 public:
  using Rewards = engine::OrderedMap<std::string, int>;  // by item
  using EventType = ScoreboardEventBusController::EventType;
  static constexpr int m_MaxBingoCount = 4;  // cards are paid by their bingos, 1 to 4: tiers 0 to 3

  explicit LMGameSummaryData(std::shared_ptr<const LMGameLogicConfig> config) : m_lastGameConfig(std::move(config)) {}
  const std::shared_ptr<const LMGameLogicConfig> m_lastGameConfig;

  // ---------- while the round runs
  void AddCardCellRewards(int cardIndex, const CellRewards& rewards) override;
  void UpdateTotalBingos(int cardIndex, int totalBingos) override { m_bingoCounts[cardIndex] = totalBingos; }
  void RecordJackpotTile(int count) override;
  int GetJackpotTileCount() override { return m_JackpotTileCount; }
  std::string GetJackpotName() const;  // of the one that is paid; mostly none
  void AwardBonusPoints(float points) override { m_totalBonusPoints += points; }
  float GetBonusPoints() const override { return m_totalBonusPoints; }
  bool HasPointsForBonus() const;
  void AwardClickReward(int level);  // the player clicked an object that came with so many bingos
  void IncrementReelSkip() { ++m_SpeedUpCount; }
  void TrackScoreboardEventProgress(EventType type, int delta);

  // ---------- figures, right at any time
  int GetBingoTierCount(int tier) const;
  int GetBingoTierPayout(int tier) const;  // coins of all its cards
  int GetTotalBingoPayout() const;
  int GetFromTiles(std::string_view item) const;
  int GetTotalCoinsWon() const;
  int GetCollectionPoints() const;
  int GetLeaguePoints() const;  // for the player's club

  const std::map<int, int>& GetAllBingos() const { return m_bingoCounts; }  // by card

  // ---------- after the round
  void FinalizeRoundData();
  Rewards GetRoundRewards() const;  // empty before the round is finalised, like the next one
  CasualTallixData GetAnalyticsData() const;
  void PayoutGameWinnings();
  void PayLevelsAbove(int levelBefore);  // up to the one that the player has now, and notes them as news
  // What the player gets for these rewards. Pieces that a mastery object has no place for are paid at once.
  RewardGroup ConvertRoundRewardsToRewardGroup(const Rewards& rewards);
  // Tells goals and boards of the coins, and of the pieces that have come since the last time.
  void TellWinnings(int coins);
  // Tells the player's record of the round; once, whichever way the player takes from here.
  void Announce();
  void OnTotalWinningsFinalized() const;  // into the player's record, with what the bonus game brought
  // What the round has to tell: so many bingos, so many coins. It is sent once.
  const auto& GetPendingScoreboardEvents() const { return m_pendingRoundScoreboardEventProgress; }
  void ClearPendingScoreboardEvents() { m_pendingRoundScoreboardEventProgress.clear(); }
  void DispatchGameScoreboardEvents(ScoreboardEventBusController& bus);

  // ---------- tallies
  bool m_bonusTriggered = false;
  int m_JackpotTileCount = 0;
  int m_JackpotTotalCoins = 0;  // of the last jackpot reached
  int m_numCoinTiles = 0, m_numXPTiles = 0, m_numGemTiles = 0, m_numCollectionTiles = 0;
  int m_totalDaubRewards = 0, m_totalDaubs = 0;
  int m_masteryPieceFromTiles = 0;
  int m_bonusPointTiles = 0;
  int m_SpeedUpCount = 0;             // reels that the player cut short
  int m_balloons = 0, m_bonusXP = 0;  // objects clicked, and what they gave
  std::string m_collectionImage;
  engine::OrderedMap<std::string, MasteryTierProgressData> m_masteryProgressData;  // by item, after the payout

  // ---------- the player before and after the payout
  int m_prevXp = 0, m_prevCoins = 0, m_prevGems = 0;
  int m_userLevelBefore = 0, m_userLevelAfter = 0;
  std::optional<RewardGroup> m_levelUpRewards;  // what all new levels have paid

 private:
  void AddToSummarizedRewards(const std::string& item, int quantity);
  void CheckForbonus();
  void FinalizeMasteryData();
  void FinalizePowerupData();
  void LogBasicScoreboardEvents();
  Reward ConvertMasteryPieces(Reward reward, const StageMastery::MasteryObject& object);

  float m_totalBonusPoints = 0;
  Rewards m_cellRewards;
  std::map<int, int> m_bingoCounts;
  std::vector<std::string> m_collectionPointItems;
  ScoreboardEventBusController::Events m_pendingRoundScoreboardEventProgress;
  std::array<int, 5> m_toldPieces{};  // from common to legendary
  bool m_bDataFinalized = false;
  bool m_bPayoutFinalized = false;
  bool m_isAnnounced = false;
};

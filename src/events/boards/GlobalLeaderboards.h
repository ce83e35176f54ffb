// The boards for all players: who has won the most coins in rounds, today and this week.
#pragma once
#include "events/boards/LeaderboardController.h"
#include "events/boards/PrizedLeaderboard.h"
#include "refdata/LMDepotController.h"
#include "refdata/records/CompetitionRecords.h"

class CasualGame;

class GlobalLeaderboards : public LMDepotController<RDGlobalLeaderboard>, public ISignalsAndStorageListener {
 public:
  static constexpr const char* Daily = "global_daily_coin_leaderboard";
  static constexpr const char* Weekly = "global_weekly_coin_leaderboard";
  static constexpr const char* Source = "global";

  GlobalLeaderboards(CasualGame& game, LMDataStoreController* dataStoreController);
  std::optional<PrizedLeaderboard> Get(const std::string& reference) const;
  std::vector<PrizedLeaderboard> GetAll() const;  // the daily one first
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override;

 private:
  bool CanPostToGlobalLeaderboards() const;
  CasualGame& m_game;
};

// What a finished round adds to each of these boards.
std::vector<BatchableOperation> PostCoinsTo(const std::vector<PrizedLeaderboard>& leaderboards, CasualGame& game,
                                            int coins);

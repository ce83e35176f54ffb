#pragma once

#include "economy/signals/SignalsAndStorageController.h"
#include "events/boards/Leaderboard.h"
#include "events/boards/PrizedLeaderboard.h"
#include "refdata/LMDepotController.h"
#include "stages/StageData.h"

class StageMasteries;

// All stages. Each is built when it is first asked for and then stays as it is until the game ends, also when newer
// data comes: ask for none before the first data from the network is in.
class StagesController : public LMDepotController<RDStage>, public ISignalsAndStorageListener {
 public:
  StagesController(LumoraGame& game, LMDataStoreController* dataStoreController, const StageMasteries* stageMasteries);

  // None when a record of the stage is missing; the log says which.
  std::shared_ptr<StageData> Get(const std::string& reference);
  std::vector<std::shared_ptr<StageData>> GetAllStages();    // in the order of the table
  std::shared_ptr<StageData> GetStageUnlockedAt(int level);  // none that waits for its event

  // A shape by its name: what it is called, and each of its placements on a card.
  std::shared_ptr<const RDBingoPattern> GetPatternByRef(const std::string& patternRef) const;
  // All placements of each shape. Those that don't exist are left out and named in the log.
  std::vector<std::vector<std::string>> ExpandBingoPatternData(const std::vector<std::string>& references) const;
  // The chances that a card of this player gets 1, 2, 3 or 4 bingos; none when no record is for that level.
  std::vector<float> GetDefaultBingoRates(const StageData& stage, int userLevel) const;

  // Who has won the most on a stage, today and this week, in the order of its record.
  std::vector<PrizedLeaderboard> GetLeaderboards(const StageData& stage) const;
  // As they stand now, the shortest period first; nothing when there is no answer.
  void GetLeaderboardViewData(const StageData& stage,
                              std::function<void(const std::vector<Leaderboard>& boards)> onComplete) const;
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override;  // rounds count on the boards

 private:
  void PayPrize(const LeaderboardDefinition& leaderboard, int rank);
  std::shared_ptr<StageData> Build(const std::string& reference) const;
  LumoraGame& m_game;
  const StageMasteries* const m_stageMasteries;
  Kept<StageData, ForGood> m_cachedStages;
};

// What counts, and how much:
//
//   auto filter = missions->CreateMissionFilter("earn_coins");
//   int coins = filter ? filter(signal) : 0;
#pragma once
#include <functional>
#include <optional>

#include "economy/signals/Signal.h"
#include "refdata/DepotController.h"
#include "refdata/records/GoalRecords.h"

// How much a signal is worth; 0 for those that don't matter, less when currency was spent.
using MissionFilter = std::function<int(const Signal& signal)>;

// Counts up to what its record requires.
class Mission {
 public:
  Mission(std::shared_ptr<const RDMission> record, MissionFilter filter, int progress)
      : m_missionData(std::move(record)), m_missionFilter(std::move(filter)), m_currentProgress(progress) {}
  // Both answer what was added in the end.
  int ProcessSignal(const Signal& signal);
  int AddProgress(int amount);
  bool IsComplete() const { return m_currentProgress >= m_missionData->RequiredProgress; }
  void Reset() { m_currentProgress = 0; }

 private:
  const std::shared_ptr<const RDMission> m_missionData;
  const MissionFilter m_missionFilter;
  int m_currentProgress;
};

class MissionController : public DepotController {
 public:
  // Actions of this game, beside those that any game has.
  enum LMMissionActionEnum {
    EarnCoinsOnStage,
    EarnCommonMasteryOnStage,
    EarnUncommonMasteryOnStage,
    EarnRareMasteryOnStage,
    EarnEpicMasteryOnStage,
    EarnLegendaryMasteryOnStage
  };
  explicit MissionController(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDMission>) {}
  MissionFilter CreateMissionFilter(const std::string& missionReference) const;  // none without such a mission
  std::optional<Mission> CreateMission(const std::string& missionReference, int missionProgress) const;
};

/*
 * Turns mission records into missions that measure their progress from signals. CreateMission
 * joins a record with a filter, a function that gives the amount a signal is worth, and
 * ProcessSignal passes that amount to AddProgress. Signals of a type the filter doesn't listen for
 * are worth 0.
 */
#include "events/goals/Missions.h"

#include "core/VexoMath.h"
#include "economy/signals/GameFinishedSignal.h"
#include "engine/base/Log.h"
#include "refdata/rewards/Currencies.h"

int Mission::ProcessSignal(const Signal& signal) { return m_missionFilter ? AddProgress(m_missionFilter(signal)) : 0; }

// Returns what was really added, not what was offered: at 8 of 10, an amount of 5 stops at 10 and
// returns 2. With AllOrNothing a signal has to reach the demand at once or it leaves no trace:
// from 0, 7 of 10 returns 0 and 12 returns 10.
int Mission::AddProgress(int amount) {
  const int required = m_missionData->RequiredProgress, reached = VexoMath::Sum(m_currentProgress, amount);
  if (amount == 0 || (m_missionData->AllOrNothing && reached < required)) return 0;
  // Negative amounts lower the progress, but not below 0. The inner max keeps the upper bound from
  // falling under the lower one, for which clamp is undefined.
  const int before = std::exchange(m_currentProgress, std::clamp(reached, 0, std::max(0, required)));
  return m_currentProgress - before;
}

namespace {

template <class Heard, class Measure>
MissionFilter Hear(Measure measure) {
  return [measure](const Signal& signal) {
    const auto* heard = dynamic_cast<const Heard*>(&signal);
    return heard ? measure(*heard) : 0;
  };
}

// The filter keeps views of the names, not copies, so the names have to outlive it.
MissionFilter CountCurrencies(std::vector<std::string_view> currencies) {
  return Hear<InventoryUpdatedSignal>([currencies](auto& change) {
    const bool counts = std::ranges::find(currencies, change.m_itemName) != currencies.end();
    // Spending counts against the mission: going from 120 to 100 gives -20.
    return counts ? change.m_currentQuantity - change.m_previousQuantity : 0;
  });
}

MissionFilter CountOnStages(const Refs<RDStage>& stages, const int GameFinishedSignal::*earned) {
  return Hear<GameFinishedSignal>([stages, earned](auto& round) {
    // An empty list of stages means that a round on whichever stage counts.
    const bool counts = stages.empty() || std::ranges::find(stages, round.m_stageCompleted) != stages.end();
    return counts ? round.*earned : 0;
  });
}

}  // namespace

MissionFilter MissionController::CreateMissionFilter(const std::string& missionReference) const {
  const auto record = Data().Missions()->Get(missionReference);
  if (!record) return {};
  auto& stages = record->ReferencesForMission;
  switch (record->Action) {
    case RDMission::AnyWalletAmount:
      return CountCurrencies({kSoftCurrency, kHardCurrency});
    case RDMission::SoftWalletAmount:
      return CountCurrencies({kSoftCurrency});
    case RDMission::HardWalletAmount:
      return CountCurrencies({kHardCurrency});
    case RDMission::LevelUp:
      return Hear<LevelUpSignal>([](auto& levelUp) { return levelUp.m_currentLevel - levelUp.m_previousLevel; });
    case RDMission::RedeemCollectionPoints:
      return Hear<AddedToCollectionSignal>([](auto& added) { return added.m_amountAdded; });
    case EarnCoinsOnStage:
      return CountOnStages(stages, &GameFinishedSignal::m_coinsEarned);
    case EarnCommonMasteryOnStage:
      return CountOnStages(stages, &GameFinishedSignal::m_commonMasteryEarned);
    case EarnUncommonMasteryOnStage:
      return CountOnStages(stages, &GameFinishedSignal::m_uncommonMasteryEarned);
    case EarnRareMasteryOnStage:
      return CountOnStages(stages, &GameFinishedSignal::m_rareMasteryEarned);
    case EarnEpicMasteryOnStage:
      return CountOnStages(stages, &GameFinishedSignal::m_epicMasteryEarned);
    case EarnLegendaryMasteryOnStage:
      return CountOnStages(stages, &GameFinishedSignal::m_legendaryMasteryEarned);
    // The empty filter makes ProcessSignal return 0, so CreateMission still gives such a mission,
    // but signals don't move it.
    default:
      engine::LogError("Error unsupported mission type in {}", missionReference);
      return {};
  }
}

std::optional<Mission> MissionController::CreateMission(const std::string& missionReference,
                                                        int missionProgress) const {
  const auto record = Data().Missions()->Get(missionReference);
  if (!record) return {};
  return Mission(record, CreateMissionFilter(missionReference), missionProgress);
}

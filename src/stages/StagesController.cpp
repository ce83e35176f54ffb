/*
 * Joins the stage, asset, mode and mastery records into StageData objects, which Get keeps for
 * later calls. It also resolves bingo patterns and rates, and runs the leaderboards of the stages.
 * GetLeaderboards is the root of that part: a finished round posts its coins to the boards it
 * returns, the view asks for their entries, and PayPrize looks there for the board whose prize is
 * due. The constructor registers for both the signals and the prizes.
 */
#include "stages/StagesController.h"

#include "core/LumoraGame.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"
#include "economy/signals/GameFinishedSignal.h"
#include "engine/base/Log.h"
#include "events/boards/GlobalLeaderboards.h"
#include "events/boards/LeaderboardPrizes.h"
#include "events/schedules/EventSchedules.h"
#include "refdata/records/PatternRecords.h"
#include "stages/StageMasteries.h"

StagesController::StagesController(LumoraGame& game, LMDataStoreController* dataStoreController,
                                   const StageMasteries* stageMasteries)
    : LMDepotController(dataStoreController), m_game(game), m_stageMasteries(stageMasteries) {
  game.m_signalsAndStorageController->RegisterListener(this);
  game.m_leaderboardController->RegisterListener(engine::Bind(
      this, [this](const LeaderboardDefinition& leaderboard, int rank, auto&) { PayPrize(leaderboard, rank); }));
}

std::shared_ptr<StageData> StagesController::Get(const std::string& reference) {
  return m_cachedStages.Get(reference, [&] { return Build(reference); });
}

// The stage record names the other two, so it comes first. Without the stage, its assets or its
// mode there is no StageData, whereas a missing pattern or mastery record doesn't stop the build.
std::shared_ptr<StageData> StagesController::Build(const std::string& reference) const {
  auto& data = Data();
  auto stage = data.Stages_2_1->Get(reference);
  if (!stage) {
    engine::LogError("error invalid stage data:{}", reference);
    return {};
  }
  auto assets = data.StageAssets_2_1->Get(stage->assetDataRef);
  if (!assets) {
    engine::LogError("error invalid stage asset:{}", stage->assetDataRef);
    return {};
  }
  auto mode = data.StageModes_2_4->Get(stage->mode);
  if (!mode) {
    engine::LogError("error invalid stage mode:{} on {}", stage->mode, reference);
    return {};
  }
  for (auto& shape : mode->bingoShapes)
    if (!GetPatternByRef(shape)) engine::LogError("Invalid pattern reference in : {} modeRef: {}", reference, shape);

  // Has to come before the next line, which moves the stage record away.
  auto mastery = m_stageMasteries->Get(mode->masteryReference, *stage);
  return std::make_shared<StageData>(m_game, std::move(stage), std::move(mode), std::move(assets), std::move(mastery));
}

// Stages that can't be built are left out, so the list may be shorter than the table. The rest
// come from Get and are the same objects that other callers hold.
std::vector<std::shared_ptr<StageData>> StagesController::GetAllStages() {
  std::vector<std::shared_ptr<StageData>> stages;
  for (auto& record : Data().Stages_2_1->GetDocuments())
    if (auto stage = Get(record->reference)) stages.push_back(std::move(stage));
  return stages;
}

// The level must match exactly, and the first match in the table wins when several stages open on
// it. GetUnlockLevel includes the modifier in force, so the answer can change with an event.
std::shared_ptr<StageData> StagesController::GetStageUnlockedAt(int level) {
  for (auto& stage : GetAllStages())
    if (stage->GetUnlockLevel() == level && (!stage->IsStageEventRoom() || stage->ActiveByEvent())) return stage;
  return {};
}

std::shared_ptr<const RDBingoPattern> StagesController::GetPatternByRef(const std::string& patternRef) const {
  return Data().BingoPatterns_2_1->Get(patternRef);
}

// Unknown and empty patterns are skipped, so a position in the result need not match the one in
// the references.
std::vector<std::vector<std::string>> StagesController::ExpandBingoPatternData(
    const std::vector<std::string>& references) const {
  std::vector<std::vector<std::string>> patterns;
  for (auto& reference : references) {
    const auto pattern = GetPatternByRef(reference);
    if (!pattern) {
      engine::LogWarning("Invalid pattern: {}", reference);
    } else if (pattern->pattern.empty()) {
      engine::LogWarning("Pattern \"{}\" is invalid", reference);
    } else {
      patterns.push_back(pattern->pattern);
    }
  }
  return patterns;
}

// Picks the record with the lowest maxLevel that still covers the player, in whatever order they
// are listed: with 10, 25 and 50, level 12 gets the one for 25.
std::vector<float> StagesController::GetDefaultBingoRates(const StageData& stage, int userLevel) const {
  std::shared_ptr<const RDBingoRateConfig> best;
  for (auto& name : stage.m_mode->bingoRateConfigs) {
    auto rates = Data().BingoRateConfigs_2_1->Get(name);
    if (rates && rates->maxLevel >= userLevel && (!best || rates->maxLevel < best->maxLevel)) best = std::move(rates);
  }
  if (best) return best->bingoRates;
  engine::LogError("ERROR MISSING BINGO RATES FOR STAGE: {}", stage.reference());
  return {};
}

// ---------- leaderboards

static constexpr const char* kSource = "stage_user";

// Built anew on each call with the player's present level, so the rewards grow with him even while
// a board is running.
std::vector<PrizedLeaderboard> StagesController::GetLeaderboards(const StageData& stage) const {
  std::vector<PrizedLeaderboard> leaderboards;
  for (auto& record : stage.m_stage->stageLeaderboards) {
    const auto schedule = m_game.m_schedules->Get(record.leaderboardSchedule);
    const std::string key = LeaderboardDefinition::RepeatingScheduleName(*schedule);
    // The key tells one board of the stage from another, and PayPrize finds the board by it. A
    // schedule that yields none can't have a board here.
    if (key.empty()) {
      engine::LogError("Stage: {}, does not have a repeating schedule for leaderboard schedule: {}.", stage.reference(),
                       record.leaderboardSchedule);
      continue;
    }
    auto rewards = m_game.m_rewardScaleSets->Get(record.leaderboardRewardGroup);
    const auto byLevel = m_game.m_scaleSets->Get(record.levelScaleSet);
    const float forLevel = byLevel.GetScalarForBoundsValue(m_game.m_inventory->GetUserLevel(), 1);
    // Both factors multiply: a reward scale of 2 and a level scalar of 1.5 give three times the
    // entries.
    if (rewards) rewards->ScaleAllEntries(record.leaderboardRewardScale * forLevel);
    // A board whose reward group is missing is still listed, with null rewards. It can be shown
    // and collects coins, but PayPrize passes over it.
    leaderboards.push_back({{stage.reference(), key, kSource, schedule.get()}, std::move(rewards)});
  }
  return leaderboards;
}

// Without boards onComplete runs before this returns, otherwise when the query answers. Callers
// must be ready for both.
void StagesController::GetLeaderboardViewData(
    const StageData& stage, std::function<void(const std::vector<Leaderboard>& boards)> onComplete) const {
  LeaderboardController::Definitions boards;
  for (auto& board : GetLeaderboards(stage)) boards.push_back(board.m_leaderboard);
  if (boards.empty()) return onComplete({});
  const std::string userID = m_game.GetUserID();
  // The lambda owns its copies of the user ID and the callback and doesn't hold the stage, so it
  // doesn't depend on the caller's objects when the answer comes.
  m_game.m_leaderboardController->QueryEntriesForLeaderboards(
      boards, {userID}, [userID, onComplete = std::move(onComplete)](auto& results) {
        const auto found = results.find(userID);
        if (found == results.end()) return onComplete({});
        auto sorted = found->second;
        // Sorts by the length of the period, so a board of one day comes before one of seven.
        std::ranges::stable_sort(sorted, {}, [](auto& board) { return (board.EndTime - board.StartTime).ticks; });
        onComplete(sorted);
      });
}

// Only a finished round that earned coins on a known stage counts. The operations are returned for
// the broadcaster to carry out with its own.
std::vector<BatchableOperation> StagesController::SignalBroadcasted(const Signal& signal) {
  const auto* round = dynamic_cast<const GameFinishedSignal*>(&signal);
  if (!round || round->m_coinsEarned <= 0) return {};
  const auto stage = Get(round->m_stageCompleted);
  if (!stage) return {};
  return PostCoinsTo(GetLeaderboards(*stage), m_game, round->m_coinsEarned);
}

// The stage and its rewards are looked up again here, so the prize follows the level at payment
// and not the one at which the coins were won. If the stage no longer has a board with this key,
// nothing is paid.
void StagesController::PayPrize(const LeaderboardDefinition& leaderboard, int rank) {
  // The listener is also told of boards that don't belong to stages; the source set in
  // GetLeaderboards tells them apart.
  if (leaderboard.Source() != kSource) return;
  const auto stage = Get(leaderboard.ParentReference());
  if (!stage) return;
  for (auto& board : GetLeaderboards(*stage)) {
    if (board.m_leaderboard.Key() != leaderboard.Key() || !board.m_rewards) continue;
    // Returns after the first match, so one result pays one prize.
    return PayLeaderboardPrize(m_game, leaderboard, rank, *board.m_rewards,
                               {"{0} Leaderboard prize!", {stage->m_stage->name}});
  }
}

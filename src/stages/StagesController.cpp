#include "stages/StagesController.h"

#include "engine/base/Log.h"
#include "refdata/records/PatternRecords.h"
#include "stages/StageMasteries.h"

std::shared_ptr<StageData> StagesController::Get(const std::string& reference) {
  return m_cachedStages.Get(reference, [&] { return Build(reference); });
}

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

  auto mastery = m_stageMasteries->Get(mode->masteryReference, *stage);
  return std::make_shared<StageData>(std::move(stage), std::move(mode), std::move(assets), std::move(mastery));
}

std::vector<std::shared_ptr<StageData>> StagesController::GetAllStages() {
  std::vector<std::shared_ptr<StageData>> stages;
  for (auto& record : Data().Stages_2_1->GetDocuments())
    if (auto stage = Get(record->reference)) stages.push_back(std::move(stage));
  return stages;
}

std::shared_ptr<StageData> StagesController::GetStageUnlockedAt(int level) {
  for (auto& stage : GetAllStages())
    if (stage->GetUnlockLevel() == level) return stage;
  return {};
}

std::shared_ptr<const RDBingoPattern> StagesController::GetPatternByRef(const std::string& patternRef) const {
  return Data().BingoPatterns_2_1->Get(patternRef);
}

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

#include "screens/mastery/MasteryProgress.h"

#include <algorithm>
#include <cmath>

#include "screens/mastery/MasteryMeter.h"
#include "stages/StageData.h"
#include "ui/colors/ColorHelper.h"

COMPONENT_FIELDS(MasteryProgress, PercentComplete, MasteryProgressMeter, MasteryProgressMeterEdgeTriangle,
                 ParticleSystems)

void MasteryProgress::Setup(const StageData& stageData) {
  const float mastery = stageData.m_stageMastery.GetStageMastery();
  // In single precision 0.4 makes 40; in double it would be a little more, and 41 on the tile.
  const float percent = std::clamp(mastery * 100.f, 0.f, 100.f);
  PercentComplete->ShowWords(std::to_string(int(std::ceil(percent))) + "%");
  FillAcross(MasteryProgressMeter->GetObject(), mastery);
  PaintMeter(ColorHelper::HexToRGB(stageData.m_assets->stagePrimaryColorHex), mastery, *MasteryProgressMeter,
             MasteryProgressMeterEdgeTriangle, ParticleSystems);
}

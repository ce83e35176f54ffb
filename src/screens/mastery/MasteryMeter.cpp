#include "screens/mastery/MasteryMeter.h"

void FillAcross(engine::Object& filling, float share) {
  auto& place = filling.MakeRect();
  place.SetAnchorMax({share, 1});
  place.SetSizeDelta({});
}

void PaintMeter(engine::Color stageColor, float share, engine::Image& meter,
                const engine::Handle<engine::Image>& edgeTriangle,
                const std::vector<engine::Handle<engine::ParticleSystem>>& particles) {
  meter.SetColor(stageColor);
  if (edgeTriangle) edgeTriangle->SetColor(stageColor);
  for (auto& system : particles) {
    if (!system) continue;
    system->SetColor(stageColor * engine::Color{2, 2, 2, 1});
    system->SetRateMultiplier(system->GetRateMultiplier() * share);
  }
}

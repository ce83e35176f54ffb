// How much of a stage's mastery the player has, on the stage's tile.
#pragma once
#include <vector>

#include "engine/draw/Image.h"
#include "engine/motion/ParticleSystem.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"

class StageData;

class MasteryProgress : public engine::Component {
  COMPONENT(MasteryProgress, engine::Component)
 public:
  void Setup(const StageData& stageData);

 private:
  engine::Linked<LMText> PercentComplete;
  engine::Linked<engine::Image> MasteryProgressMeter;
  engine::Handle<engine::Image> MasteryProgressMeterEdgeTriangle;
  std::vector<engine::Handle<engine::ParticleSystem>> ParticleSystems;
};

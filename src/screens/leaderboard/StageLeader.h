// The face of a stage's best player today, where he has one.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"

class StageData;

class StageLeader : public engine::Component {
  COMPONENT(StageLeader, engine::Component)
 public:
  void Setup(const StageData& stageData);

 private:
  void Show(const std::string& entityId);
  engine::Linked<engine::Image> m_face;
};

// The face of a stage's best player today, where he has one.
#pragma once
#include "ui/widgets/Face.h"

class StageData;

class StageLeader : public engine::Component {
  COMPONENT(StageLeader, engine::Component)
 public:
  void Setup(const StageData& stageData);

 private:
  void Show(const std::string& entityId);
  engine::Linked<Face> m_face;
};

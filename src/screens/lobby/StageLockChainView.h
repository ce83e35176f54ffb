// A chain from the rim of a stage's tile to its padlock. Its middle follows the ends with a delay, so that it swings
// when the padlock moves.
#pragma once
#include "engine/scene/SceneFile.h"

class StageLockChainView : public engine::Component {
  COMPONENT(StageLockChainView, engine::Component)
 protected:
  void OnStart() override;
  void OnLateFrame(float seconds) override;

 private:
  static constexpr float middleNodeFollowSpeed = 10;
  void HideChain();

  engine::Linked<engine::Object> StartNode, MiddleNode, EndNode;
  bool WillTheLockLookDumbIfThisChainIsHidden = true;  // else every second one is, by chance
  bool m_isHanging = false;
  engine::Vec2 m_start, m_middle, m_end;  // where they were, seen from this object
};

#include "screens/lobby/StageLockChainView.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"

using engine::Object;
using engine::Vec2;

COMPONENT_FIELDS(StageLockChainView, StartNode, MiddleNode, EndNode, WillTheLockLookDumbIfThisChainIsHidden)

// Turns the object's right side into that direction.
static void PointAlong(Object& object, Vec2 way) {
  object.SetRotation({0, 0, std::atan2(way.y, way.x) * 180 / float(M_PI)});
}

void StageLockChainView::OnStart() {
  if (!WillTheLockLookDumbIfThisChainIsHidden && engine::TheRandom().Int(0, 2) == 1) HideChain();
}

void StageLockChainView::HideChain() {
  for (auto& node : {StartNode, MiddleNode, EndNode}) node->SetActive(false);
}

void StageLockChainView::OnLateFrame(float seconds) {
  const auto place = [this](const Object& node) { return GetObject().ToLocal(node.GetPosition()).Flat(); };
  const Vec2 start = place(*StartNode), end = place(*EndNode), rest = (start + end) * 0.5f;
  const auto isStill = [](Vec2 from, Vec2 to) { return (to - from).Length() < 0.05f; };
  // What doesn't move isn't painted anew.
  if (isStill(m_start, start) && isStill(m_end, end) && isStill(m_middle, rest)) return;
  m_middle = m_isHanging ? engine::Lerp(m_middle, rest, std::min(middleNodeFollowSpeed * seconds, 1.f)) : rest;
  m_isHanging = true;
  m_start = start;
  m_end = end;
  PointAlong(*StartNode, m_middle - start);
  PointAlong(*EndNode, m_middle - end);
  PointAlong(*MiddleNode, start - end);
  MiddleNode->SetLocalPosition({m_middle.x, m_middle.y, 0});
}

#include "ui/widgets/LMScrollSnap.h"

#include "engine/scene/World.h"

using engine::Vec2;

COMPONENT_FIELDS(LMScrollSnap, TargetScrollRect, ScrollContent, speedThresholdToSnap, AutoScrollSpeed, snapForwardOnly,
                 snapForwardSpeedThreshold, PixelSnapForwardThreshold, snapEnabled, PixelThreshold, OnSnapTriggered)

void LMScrollSnap::OnDragBegin(const engine::PointerEvent&) {
  isSnapping = false;
  isDragging = true;
}

void LMScrollSnap::OnDragEnd(const engine::PointerEvent&) {
  isDragging = false;
  if (!snapEnabled) return void(isSnapping = false);
  OnSnapTriggered.Raise();
  FindClosestObject(0);
}

void LMScrollSnap::FindClosestObject(float xOffset) {
  if (TargetScrollRect->GetVelocity().Length() > speedThresholdToSnap) return;
  const Vec2 place = ScrollContent->GetLocalPosition().Flat() + Vec2{xOffset, 0};
  const engine::Object* closest = nullptr;
  float least = 0;
  for (int i = 0; i < ScrollContent->GetChildCount(); ++i) {
    const engine::Object& child = *ScrollContent->GetChild(i);
    const Vec2 offset = place + child.GetLocalPosition().Flat();
    if (!child.IsActive() || !ShouldSnapToVector(offset)) continue;
    if (closest && offset.Length() >= least) continue;
    closest = &child;
    least = offset.Length();
  }
  if (closest) CenterOn(*closest);
}

bool LMScrollSnap::ShouldSnapToVector(Vec2 offset) const {
  if (!snapForwardOnly) return true;
  const Vec2 velocity = TargetScrollRect->GetVelocity();
  const bool isFast = velocity.Length() > snapForwardSpeedThreshold;
  const bool isHorizontal = TargetScrollRect->IsHorizontal(), isVertical = TargetScrollRect->IsVertical();
  if (isHorizontal && std::abs(offset.x) < PixelSnapForwardThreshold) return true;
  if (isVertical && std::abs(offset.y) < PixelSnapForwardThreshold) return true;
  if (isHorizontal && isFast && (velocity.x >= 0) == (offset.x >= 0)) return false;
  return !(isVertical && isFast && (velocity.y >= 0) == (offset.y >= 0));
}

void LMScrollSnap::CenterOn(const engine::Object& child) {
  const Vec2 now = ScrollContent->GetLocalPosition().Flat();
  Vec2 goal = child.GetLocalPosition().Flat() * -1;
  if (!TargetScrollRect->IsHorizontal()) goal.x = now.x;
  if (!TargetScrollRect->IsVertical()) goal.y = now.y;
  if (IsTargetSnapBeyondBounds(goal)) return void(isSnapping = false);
  goalDestination = goal;
  const float step = std::max(AutoScrollSpeed.x, AutoScrollSpeed.y) * engine::World::Get().GetFrameTime();
  if ((goal - now).Length() >= step) isSnapping = true;
}

Vec2 LMScrollSnap::GetViewSize() const {
  const auto* view = TargetScrollRect->GetViewport() ? TargetScrollRect->GetViewport() : &TargetScrollRect->GetObject();
  return view->GetRect()->GetSize();
}

bool LMScrollSnap::IsTargetSnapBeyondBounds(Vec2 goal) const {
  const Vec2 view = GetViewSize(), content = ScrollContent->GetRect()->GetSize();
  float share = 0;
  if (TargetScrollRect->IsHorizontal()) {
    share = (view.x * 0.5f + goal.x) / (content.x - view.x);
  } else if (TargetScrollRect->IsVertical()) {
    share = (goal.y - view.y * 0.5f) / (content.y - view.y);
  }
  return share < -1.0001f || share > 0.0001f;
}

void LMScrollSnap::OnFrame(float seconds) {
  if (!snapEnabled) return void(isSnapping = false);
  if (!isDragging) FindClosestObject(0);
  if (!isSnapping) return;
  const engine::Vec3 now = ScrollContent->GetLocalPosition();
  const Vec2 way = goalDestination - now.Flat();
  const float distance = way.Length();
  const Vec2 step = distance > 0 ? way * (1 / distance) * AutoScrollSpeed * seconds : Vec2();
  const bool arrives = distance <= std::max(PixelThreshold, step.Length());
  const Vec2 next = arrives ? goalDestination : now.Flat() + step;
  ScrollContent->SetLocalPosition({next.x, next.y, now.z});
  if (!arrives) return;
  isSnapping = false;
  TargetScrollRect->SetVelocity({});
}

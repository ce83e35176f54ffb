#include "ui/widgets/LMScrollPanel.h"

#include <algorithm>

#include "engine/scene/World.h"

COMPONENT_FIELDS(LMScrollPanel, scrollSnap, autoScrollTime)

void LMScrollPanel::SetAutoScrollTarget(float x, float y, bool isInstant) {
  targetPosition = {x, y};
  if (isInstant) return GetContent()->GetRect()->SetAnchoredPosition(targetPosition);
  if (scrollSnap) {
    scrollSnap->snapEnabled = false;
    shouldReenableSnap = true;
  }
  autoScrollArriveTime = engine::World::Get().GetTime() + autoScrollTime;
  isAutoScrolling = true;
}

engine::Vec2 LMScrollPanel::GetPixelCoords() const {
  const auto& content = *GetContent()->GetRect();
  const engine::Vec2 seen = GetNormalizedPosition();
  return {std::clamp(seen.x, 0.f, 1.f) * content.GetWidth(), std::clamp(seen.y, 0.f, 1.f) * content.GetHeight()};
}
engine::Vec2 LMScrollPanel::GetNormalizedCoords(float x, float y) const {
  const auto& content = *GetContent()->GetRect();
  return {x / content.GetWidth(), y / content.GetHeight()};
}

void LMScrollPanel::OnFrame(float) {
  if (!isAutoScrolling) return;
  auto& content = *GetContent()->GetRect();
  const double now = engine::World::Get().GetTime();
  const float passed = float((now - (autoScrollArriveTime - autoScrollTime)) / autoScrollTime);
  content.SetAnchoredPosition(engine::Lerp(content.GetAnchoredPosition(), targetPosition, passed));

  const engine::Vec2 seen = GetNormalizedPosition();
  const float along = std::round((IsHorizontal() ? seen.x : seen.y) * 100) / 100;
  const bool isThere = content.GetAnchoredPosition() == targetPosition;
  if (along >= 0 && along <= 1 && now <= autoScrollArriveTime && !isThere) return;
  content.SetAnchoredPosition(targetPosition);
  if (std::exchange(shouldReenableSnap, false) && scrollSnap) scrollSnap->snapEnabled = true;
  isAutoScrolling = false;
}

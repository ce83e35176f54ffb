// Lets a list come to rest on one of its children once the player has let go and the list has slowed down.
#pragma once
#include "engine/ui/ScrollView.h"

class LMScrollSnap : public engine::Component, public engine::DragListener {
  COMPONENT(LMScrollSnap, engine::Component)
 public:
  void OnDragBegin(const engine::PointerEvent&) override;
  void OnDragEnd(const engine::PointerEvent&) override;

  void SnapToOffset(float xOffset) { FindClosestObject(xOffset); }  // as if the content stood that much further along
  void CenterOn(const engine::Object& child);

  bool snapEnabled = true;

 protected:
  void OnFrame(float seconds) override;

 private:
  void FindClosestObject(float xOffset);
  bool ShouldSnapToVector(engine::Vec2 offset) const;
  bool IsTargetSnapBeyondBounds(engine::Vec2 goal) const;
  engine::Vec2 GetViewSize() const;

  engine::Linked<engine::ScrollView> TargetScrollRect;
  engine::Linked<engine::Object> ScrollContent;
  float speedThresholdToSnap = 600;        // faster lists go on
  engine::Vec2 AutoScrollSpeed{150, 150};  // units a second
  bool snapForwardOnly = true;             // on to what lies ahead, not back
  float snapForwardSpeedThreshold = 20, PixelSnapForwardThreshold = 40;
  float PixelThreshold = 5;  // so near is there
  engine::Event<> OnSnapTriggered;

  engine::Vec2 goalDestination;
  bool isSnapping = false, isDragging = false;
};

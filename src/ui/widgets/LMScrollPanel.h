// A scroll view that can glide to a place by itself.
#pragma once
#include "ui/widgets/LMScrollSnap.h"

class LMScrollPanel : public engine::ScrollView {
  COMPONENT(LMScrollPanel, engine::ScrollView)
 public:
  void SetAutoScrollTarget(float x, float y, bool isInstant);  // of the content's anchored position
  engine::Vec2 GetPixelCoords() const;                         // how far the content is scrolled
  engine::Vec2 GetNormalizedCoords(float x, float y) const;    // pixels of the content as shares of its size
  bool IsAutoScrolling() const { return isAutoScrolling; }

 protected:
  void OnFrame(float seconds) override;

 private:
  engine::Handle<LMScrollSnap> scrollSnap;  // rests while the panel glides
  float autoScrollTime = 0.8f;

  engine::Vec2 targetPosition;
  bool isAutoScrolling = false, shouldReenableSnap = false;
  double autoScrollArriveTime = 0;
};

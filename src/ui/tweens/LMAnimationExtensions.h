// A bounce in two steps: up to the peak and back.
#pragma once
#include "ui/tweens/VexoAnim.h"

struct BounceScaleOptions {
  VexoAnimBase::Callback onComplete;
  float startDelay = 0;
  VexoAnimEaseType UpCurveType = VexoAnimEaseType::Linear;
  VexoAnimEaseType SettleCurveType = VexoAnimEaseType::Linear;
  VexoAnimBase::Callback OnStart;
};

class LMAnimationExtensions {
 public:
  // The running chain; skip it to end the bounce at the normal scale.
  static std::shared_ptr<VexoAnimChain> BounceScale(VexoAnim& anim, VexoAnim::ObjectRef ob, engine::Vec3 NormalScale,
                                                    engine::Vec3 PeakScale, float StartDuration, float SettleDuration,
                                                    BounceScaleOptions options = {});
};

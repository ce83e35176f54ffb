/*
 * Builds a bounce as a chain of two scale tweens and sets it running. The start call belongs to
 * the way up and the completion call to the way back, so each comes once per bounce. The delay
 * belongs to the chain, so it comes before both steps.
 */
#include "ui/tweens/LMAnimationExtensions.h"

std::shared_ptr<VexoAnimChain> LMAnimationExtensions::BounceScale(VexoAnim& anim, VexoAnim::ObjectRef ob,
                                                                  engine::Vec3 NormalScale, engine::Vec3 PeakScale,
                                                                  float StartDuration, float SettleDuration,
                                                                  BounceScaleOptions options) {
  auto chain = std::make_shared<VexoAnimChain>(0.f, options.startDelay);
  chain->Append(anim.GenerateScale(ob, NormalScale, PeakScale, StartDuration,
                                   {.curveType = options.UpCurveType, .onStart = std::move(options.OnStart)}));
  chain->Append(
      anim.GenerateScale(ob, PeakScale, NormalScale, SettleDuration,
                         {.onComplete = std::move(options.onComplete), .curveType = options.SettleCurveType}));
  anim.AddAnimation(chain);
  return chain;
}

// Easing curves: how a value gets from its start to its end. Each is told the time since the start `t`, the start value
// `b`, the change `c` and the duration `d`.
#pragma once
#include "engine/base/Record.h"

enum class VexoAnimEaseType : int {
  Linear,
  EaseInQuad,
  EaseOutQuad,
  EaseInOutQuad,
  BounceOut,
  BounceIn,
  EaseInExp,
  EaseOutExp,
  EaseInOutExp,
  EaseInCubic,
  EaseOutCubic,
  EaseInOutCubic,
  EaseInElastic,
  EaseOutElastic,
  EaseInOutElastic,
  Punch,
  EaseInSin,
  EaseOutSin,
  EaseInOutSin,
  EaseInBack,  // this one and the next two are for EaseForType only; a tween moves linearly instead
  EaseOutBack,
  EaseInOutBack,
  count
};
JSON_ENUM(VexoAnimEaseType, Linear, EaseInQuad, EaseOutQuad, EaseInOutQuad, BounceOut, BounceIn, EaseInExp, EaseOutExp,
          EaseInOutExp, EaseInCubic, EaseOutCubic, EaseInOutCubic, EaseInElastic, EaseOutElastic, EaseInOutElastic,
          Punch, EaseInSin, EaseOutSin, EaseInOutSin, EaseInBack, EaseOutBack, EaseInOutBack, count)

class VexoAnimEase {
 public:
  using Function = float (*)(float t, float b, float c, float d);

  static float Linear(float t, float b, float c, float d);
  static float EaseInQuad(float t, float b, float c, float d);
  static float EaseOutQuad(float t, float b, float c, float d);
  static float EaseInOutQuad(float t, float b, float c, float d);
  static float BounceOut(float t, float b, float c, float d);
  static float BounceIn(float t, float b, float c, float d);
  static float BounceInOut(float t, float b, float c, float d);
  static float EaseInExp(float t, float b, float c, float d);
  static float EaseOutExp(float t, float b, float c, float d);
  static float EaseInOutExp(float t, float b, float c, float d);
  static float EaseInCubic(float t, float b, float c, float d);
  static float EaseOutCubic(float t, float b, float c, float d);
  static float EaseInOutCubic(float t, float b, float c, float d);
  static float EaseInElastic(float t, float b, float c, float d);
  static float EaseOutElastic(float t, float b, float c, float d);
  static float EaseInOutElastic(float t, float b, float c, float d);
  static float Punch(float t, float b, float c, float d);  // swings around 0 and dies away; never adds the start value
  static float EaseInSin(float t, float b, float c, float d);
  static float EaseOutSin(float t, float b, float c, float d);
  static float EaseInOutSin(float t, float b, float c, float d);
  static float EaseInBack(float t, float b, float c, float d);
  static float EaseOutBack(float t, float b, float c, float d);
  static float EaseInOutBack(float t, float b, float c, float d);

  static Function ForType(VexoAnimEaseType type);  // EaseInOutBack for what is none of them
  static float EaseForType(float t, float b, float c, float d, VexoAnimEaseType type) {
    return ForType(type)(t, b, c, d);
  }
};

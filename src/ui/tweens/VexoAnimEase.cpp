/*
 * Turns the time since the start into a value, without any state. Every curve but Punch goes from
 * `b` at time 0 to `b + c` at time `d`. All of them divide by `d`, so it must not be 0;
 * VexoAnimBase::EaseTime returns before the call in that case. ForType picks the function for an
 * enum value.
 */
#include "ui/tweens/VexoAnimEase.h"

#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr float kPi = std::numbers::pi_v<float>;
// With this value EaseInBack dips about a tenth of `c` below the start, near x = 0.42, before it
// rises.
constexpr float kBack = 1.70158f;

// The waves of an elastic curve; `period` is a share of the duration, as is x.
float Swing(float x, float period) { return std::sin((x - period / 4) * 2 * kPi / period); }

}  // namespace

float VexoAnimEase::Linear(float t, float b, float c, float d) { return b + c * (t / d); }

float VexoAnimEase::EaseInQuad(float t, float b, float c, float d) {
  float x = t / d;
  return b + c * x * x;
}
float VexoAnimEase::EaseOutQuad(float t, float b, float c, float d) {
  float x = t / d;
  return b - c * x * (x - 2);
}
float VexoAnimEase::EaseInOutQuad(float t, float b, float c, float d) {
  // `u` runs from 0 to 2, one unit for each half, and both formulas give `b + c / 2` at 1. At
  // three quarters of the time `u` is 1.5 and the value `b + 0.875 * c`.
  float u = t / (d / 2);
  return u < 1 ? b + c / 2 * u * u : b - c / 2 * ((u - 1) * (u - 3) - 1);
}

float VexoAnimEase::BounceOut(float t, float b, float c, float d) {
  float x = t / d;
  // A parabola with its lowest point at `middle`. 7.5625 is 2.75 squared, so the first arc reaches
  // exactly 1 at x = 1 / 2.75; the second falls to 0.75 and is back at 1 at x = 2 / 2.75.
  auto arc = [&](float middle, float height) { return b + c * (7.5625f * (x - middle) * (x - middle) + height); };
  if (x < 1 / 2.75) return arc(0, 0);
  if (x < 2 / 2.75) return arc(1.5f / 2.75f, 0.75f);
  if (x < 2.5 / 2.75) return arc(2.25f / 2.75f, 0.9375f);
  return arc(2.625f / 2.75f, 0.984375f);
}
// BounceOut with both time and value turned round.
float VexoAnimEase::BounceIn(float t, float b, float c, float d) { return b + c - BounceOut(d - t, 0, c, d); }
float VexoAnimEase::BounceInOut(float t, float b, float c, float d) {
  if (t < d / 2) return b + (c - BounceOut(d - 2 * t, 0, c, d)) / 2;
  return b + c / 2 + BounceOut(2 * t - d, 0, c, d) / 2;
}

float VexoAnimEase::EaseInExp(float t, float b, float c, float d) {
  // The power is still 1/1024 at time 0, so without this case the curve would start slightly off
  // `b`.
  return t == 0 ? b : b + c * std::exp2(10 * (t / d - 1));
}
float VexoAnimEase::EaseOutExp(float t, float b, float c, float d) {
  return t == d ? b + c : b + c * (1 - std::exp2(-10 * (t / d)));
}
float VexoAnimEase::EaseInOutExp(float t, float b, float c, float d) {
  if (t == 0) return b;
  if (t == d) return b + c;
  float u = t / (d / 2);
  return u < 1 ? b + c / 2 * std::exp2(10 * (u - 1)) : b + c / 2 * (2 - std::exp2(-10 * (u - 1)));
}

float VexoAnimEase::EaseInCubic(float t, float b, float c, float d) {
  float x = t / d;
  return b + c * x * x * x;
}
float VexoAnimEase::EaseOutCubic(float t, float b, float c, float d) {
  // `y` runs from -1 to 0; halfway it is -0.5, which gives 1 - 0.125 = 0.875 of the change.
  float y = t / d - 1;
  return b + c * (y * y * y + 1);
}
float VexoAnimEase::EaseInOutCubic(float t, float b, float c, float d) {
  float u = t / (d / 2), w = u - 2;
  return u < 1 ? b + c / 2 * u * u * u : b + c / 2 * (w * w * w + 2);
}

float VexoAnimEase::EaseInElastic(float t, float b, float c, float d) {
  float x = t / d, y = x - 1;
  if (t == 0) return b;
  // Swing is -1 at y = 0, so the minus sign makes the wave arrive at `b + c`.
  return x == 1 ? b + c : b - c * std::exp2(10 * y) * Swing(y, 0.3f);
}
float VexoAnimEase::EaseOutElastic(float t, float b, float c, float d) {
  float x = t / d;
  if (t == 0) return b;
  return x == 1 ? b + c : b + c + c * std::exp2(-10 * x) * Swing(x, 0.3f);
}
float VexoAnimEase::EaseInOutElastic(float t, float b, float c, float d) {
  float u = t / (d / 2), y = u - 1;
  if (t == 0) return b;
  if (u == 2) return b + c;
  if (u < 1) return b - c / 2 * std::exp2(10 * y) * Swing(y, 0.45f);
  return b + c + c / 2 * std::exp2(-10 * y) * Swing(y, 0.45f);
}

float VexoAnimEase::Punch(float t, float /*b*/, float c, float d) {
  float x = t / d;
  // The first peak is near x = 0.075, at about 0.59 of `c`. The end is set to 0 by hand, as the
  // sine isn't 0 there.
  return t == 0 || x == 1 ? 0 : c * std::exp2(-10 * x) * std::sin(2 * kPi * x / 0.3f);
}

float VexoAnimEase::EaseInSin(float t, float b, float c, float d) { return b + c - c * std::cos(t / d * (kPi / 2)); }
float VexoAnimEase::EaseOutSin(float t, float b, float c, float d) { return b + c * std::sin(t / d * (kPi / 2)); }
float VexoAnimEase::EaseInOutSin(float t, float b, float c, float d) { return b - c / 2 * (std::cos(kPi * t / d) - 1); }

float VexoAnimEase::EaseInBack(float t, float b, float c, float d) {
  float x = t / d;
  return b + c * x * x * ((kBack + 1) * x - kBack);
}
float VexoAnimEase::EaseOutBack(float t, float b, float c, float d) {
  float y = t / d - 1;
  return b + c * (y * y * ((kBack + 1) * y + kBack) + 1);
}
float VexoAnimEase::EaseInOutBack(float t, float b, float c, float d) {
  // Each half covers only half of the change, so the larger factor keeps the dip at about a tenth
  // of `c`.
  constexpr float s = kBack * 1.525f;
  float u = t / (d / 2), w = u - 2;
  return u < 1 ? b + c / 2 * (u * u * ((s + 1) * u - s)) : b + c / 2 * (w * w * ((s + 1) * w + s) + 2);
}

VexoAnimEase::Function VexoAnimEase::ForType(VexoAnimEaseType type) {
  // The order must match the enum, since the value is the index. An enumerator added without a
  // function here would leave a null pointer at the end.
  static constexpr std::array<Function, std::size_t(VexoAnimEaseType::count)> kFunctions{
      Linear,        EaseInQuad,     EaseOutQuad,      EaseInOutQuad, BounceOut,    BounceIn,
      EaseInExp,     EaseOutExp,     EaseInOutExp,     EaseInCubic,   EaseOutCubic, EaseInOutCubic,
      EaseInElastic, EaseOutElastic, EaseInOutElastic, Punch,         EaseInSin,    EaseOutSin,
      EaseInOutSin,  EaseInBack,     EaseOutBack,      EaseInOutBack};
  // A negative value becomes a huge index in the cast, so it takes the fallback too.
  return std::size_t(type) < kFunctions.size() ? kFunctions[std::size_t(type)] : EaseInOutBack;
}

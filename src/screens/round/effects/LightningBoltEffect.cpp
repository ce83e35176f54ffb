/*
 * Draws a bolt as a chain of image segments between two places in the world, shaken anew each
 * frame. Setup makes the segments once, Play stores the ends, and OnFrame places everything again
 * before the base class checks the lifetime.
 */
#include "screens/round/effects/LightningBoltEffect.h"

#include <cmath>
#include <numbers>

#include "engine/base/Random.h"

COMPONENT_FIELDS(LightningBoltEffect, m_SegmentTemplate, m_SegmentCount, m_NoiseAmount, m_Width, m_WidthCurve,
                 m_TextureFrameRows)

namespace {
constexpr float kRadian = 180 / std::numbers::pi_v<float>;
}

void LightningBoltEffect::Setup(VFXController& vfxController, engine::Object& parent) {
  for (int i = 0; i < m_SegmentCount; ++i)
    m_segmentImages.push_back(engine::Object::Copy(*m_SegmentTemplate, &GetObject()));
  m_SegmentTemplate->GetObject().SetActive(false);
  VisualEffect::Setup(vfxController, parent);
}

void LightningBoltEffect::Play(engine::Vec3 start, engine::Vec3 end) {
  Play();
  m_startPos = start;
  m_endPos = end;
  // Placed at once, so the bolt doesn't show its last path until the next frame.
  PlaceSegments();
}

void LightningBoltEffect::OnFrame(float seconds) {
  PlaceSegments();
  VisualEffect::OnFrame(seconds);
}

void LightningBoltEffect::PlaceSegments() {
  // Converted on each pass, so the ends stay put in the world even if this object moves.
  const engine::Vec3 start = GetObject().ToLocal(m_startPos), end = GetObject().ToLocal(m_endPos);
  const float count = float(m_segmentImages.size()), half = count / 2;
  auto& random = engine::TheRandom();
  for (float i = 0; auto& segment : m_segmentImages) {
    auto& object = segment->GetObject();
    // The turn from the last pass gives the direction across the segment, along which it is pushed
    // aside.
    const float turn = object.GetRotation().z / kRadian;
    // Nothing at the start, most in the middle: of seven segments number 0 gets 0, number 3 about
    // 0.86 and number 6 about 0.29 of the noise.
    const float aside = (half - std::abs(i - half)) / half * random.Float(-m_NoiseAmount, m_NoiseAmount);
    object.SetLocalPosition(engine::Lerp(start, end, i / count) +
                            engine::Vec3{std::cos(turn) * aside, std::sin(turn) * aside, 0});
    ++i;
  }
  // A second pass, because each segment reaches to the next one's final place.
  for (std::size_t i = 0; i < m_segmentImages.size(); ++i) {
    auto& object = m_segmentImages[i]->GetObject();
    const bool isLast = i + 1 == m_segmentImages.size();
    const engine::Vec3 next = isLast ? end : m_segmentImages[i + 1]->GetObject().GetLocalPosition();
    const engine::Vec2 way = (next - object.GetLocalPosition()).Flat();
    // A segment points up when unturned, hence the 90 degrees off. A way to the right gives -90,
    // stored as 270.
    const float turn = std::atan2(way.y, way.x) * kRadian - 90;
    object.SetRotation({0, 0, turn < 0 ? turn + 360 : turn});
    object.GetRect()->SetSize({m_Width * m_WidthCurve.At(float(i) / count), way.Length()});
    const float frame = float(random.Int(0, m_TextureFrameRows)), share = 1 / float(m_TextureFrameRows);
    m_segmentImages[i]->SetPart({frame * share, 0, share, 1});
  }
}

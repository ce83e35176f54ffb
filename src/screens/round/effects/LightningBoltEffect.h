#pragma once
#include "engine/draw/Image.h"
#include "engine/motion/Curve.h"
#include "engine/scene/SceneFile.h"
#include "screens/round/effects/VisualEffect.h"

// A flickering line of segments, pinned at its start and wildest in the middle.
class LightningBoltEffect : public VisualEffect {
  COMPONENT(LightningBoltEffect, VisualEffect)
 public:
  void Setup(VFXController& vfxController, engine::Object& parent) override;
  using VisualEffect::Play;
  void Play(engine::Vec3 start, engine::Vec3 end);  // places in the world

 protected:
  void OnFrame(float seconds) override;

 private:
  void PlaceSegments();

  engine::Linked<engine::RawImage> m_SegmentTemplate;  // stands on its lower edge
  int m_SegmentCount = 7;
  float m_NoiseAmount = 50, m_Width = 100;
  engine::AnimationCurve m_WidthCurve{1};
  int m_TextureFrameRows = 1;  // pictures side by side, of which every segment shows a random one
  std::vector<engine::Handle<engine::RawImage>> m_segmentImages;
  engine::Vec3 m_startPos, m_endPos;
};

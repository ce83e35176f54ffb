// A smooth line along objects: every four of them are one curve, whose first and last it passes.
#pragma once
#include "engine/draw/Graphic.h"
#include "engine/motion/Curve.h"
#include "engine/scene/SceneFile.h"

class LMUILineRenderer : public engine::Graphic {
  COMPONENT(LMUILineRenderer, engine::Graphic)
 public:
  float GetVisibleFraction() const { return m_VisibleFraction; }
  void SetVisibleFraction(float fraction);
  const std::vector<engine::Handle<engine::Object>>& GetLinePositions() const { return m_LinePositions; }
  engine::Vec3 GetPlaceAt(float share) const;  // in the world; none but its own place without a line
  bool IsControlPoint(int i) const { return i % 4 == 0 || i % 4 == 3; }
  void AdjustedLine(int i);  // after anchor i has been moved: takes its neighbour along, where two curves meet

 protected:
  void OnFillMesh(engine::Mesh& mesh) override;

 private:
  std::vector<engine::Vec3> GetPoints() const;  // none when one of them is gone
  engine::Color GetLineColor(float t) const { return m_UseGradient ? m_Gradient.At(t) : m_color; }

  float m_LineWidth = 4;
  float m_LineSegments = 5;
  std::vector<engine::Handle<engine::Object>> m_LinePositions;
  bool m_SnapTogetherControlPoints = false;
  engine::ColorGradient m_Gradient;
  bool m_UseGradient = false;
  engine::AnimationCurve m_SizeCurve;
  bool m_UseSizeCurve = false;
  float m_VisibleFraction = 1;
};

/*
 * Draws a curve through anchor objects as a strip of four-cornered pieces. GetPoints collects the
 * anchors' local positions, which OnFillMesh and GetPlaceAt both read as places in the line's own
 * space. A change of the visible part or of an anchor only marks the mesh, which is filled again
 * later.
 */
#include "ui/texts/LMUILineRenderer.h"

#include "engine/base/Log.h"
#include "ui/tweens/VexoAnimTraversal.h"

using engine::Vec2;
using engine::Vec3;

COMPONENT_FIELDS(LMUILineRenderer, m_LineWidth, m_LineSegments, m_LinePositions, m_SnapTogetherControlPoints,
                 m_Gradient, m_UseGradient, m_SizeCurve, m_UseSizeCurve, m_VisibleFraction)

void LMUILineRenderer::SetVisibleFraction(float fraction) {
  if (std::exchange(m_VisibleFraction, fraction) != fraction) MarkForRebuilding();
}

void LMUILineRenderer::AdjustedLine(int i) {
  int last = int(m_LinePositions.size()) - 1;
  // Curves meet between anchors 3 and 4, 7 and 8, and so on: moving 3 takes 4 along, and the other
  // way round. Anchor 0 gets -1 and the last one a number past the end, so the check below leaves
  // both alone.
  int neighbour = i % 4 == 3 ? i + 1 : i % 4 == 0 ? i - 1 : -1;
  if (m_SnapTogetherControlPoints && i >= 0 && i <= last && neighbour >= 0 && neighbour <= last) {
    m_LinePositions[std::size_t(neighbour)]->SetPosition(m_LinePositions[std::size_t(i)]->GetPosition());
  }
  MarkForRebuilding();
}

std::vector<Vec3> LMUILineRenderer::GetPoints() const {
  std::vector<Vec3> points;
  for (auto& anchor : m_LinePositions) {
    if (!anchor) return engine::LogWarning("Found null LinePosition!"), std::vector<Vec3>();
    points.push_back(anchor->GetLocalPosition());
  }
  return points;
}

Vec3 LMUILineRenderer::GetPlaceAt(float share) const {
  const auto points = GetPoints();
  return points.size() < 4 ? GetObject().GetPosition()
                           : GetObject().ToWorld(VexoAnimTraversal::BezierSplineVector(points, share));
}

void LMUILineRenderer::OnFillMesh(engine::Mesh& mesh) {
  if (m_LinePositions.size() <= 2) return Graphic::OnFillMesh(mesh);
  const auto points = GetPoints();
  if (points.empty() || !(m_LineSegments > 0)) return;
  float step = 1 / m_LineSegments;
  auto place = [&](float t) { return VexoAnimTraversal::BezierSplineVector(points, t).Flat(); };
  auto normal = [&](float t, Vec2 from) {
    // The direction is taken half a step ahead, turned by a right angle and cut to half the width.
    // Width 4 and a way of (3, 4) give (-1.6, 1.2). Without a direction the width is zero, which
    // avoids dividing by zero.
    Vec2 way = place(t + step / 2) - from;
    float length = way.Length(), width = m_LineWidth / 2 * (m_UseSizeCurve ? m_SizeCurve.At(t) : 1);
    return length > 0 ? Vec2{-way.y, way.x} * (width / length) : Vec2();
  };
  for (int k = 0; float(k) < m_LineSegments; ++k) {
    // Pieces beyond the visible part shrink to nothing. With 5 segments and a fraction of 0.5, the
    // third runs from 0.4 to 0.5 and the fourth from 0.5 to 0.5.
    float t0 = std::clamp(float(k) * step, 0.f, m_VisibleFraction);
    float t1 = std::clamp(float(k + 1) * step, 0.f, m_VisibleFraction);
    Vec2 p0 = place(t0), p1 = place(t1), n0 = normal(t0, p0), n1 = normal(t1, p1);
    engine::Color c0 = GetLineColor(t0), c1 = GetLineColor(t1);
    int a = mesh.AddVertex(p0 - n0, {}, c0);
    mesh.AddVertex(p0 + n0, {}, c0);
    mesh.AddVertex(p1 + n1, {}, c1);
    mesh.AddVertex(p1 - n1, {}, c1);
    mesh.AddTriangle(a, a + 1, a + 2);
    mesh.AddTriangle(a, a + 2, a + 3);
  }
}

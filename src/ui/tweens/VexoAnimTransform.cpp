/*
 * Moves, scales and turns one target from a single eased progress. The setters store their values
 * through Go, which keeps at most one way for each part. Update advances the base tween and hands
 * the eased progress to Write, which computes a value for each stored way and sets it on the
 * target. The target has to be set before the setters that start from the current place.
 */
#include "ui/tweens/VexoAnimTransform.h"

using engine::Vec3;

void VexoAnimTransform::SetTransform(const engine::Handle<engine::Object>& object) {
  // A target without a rectangle is turned into none, because TranslateAnchored and Write use
  // GetRect() unchecked.
  m_target = object && object->GetRect() ? object : nullptr;
}

void VexoAnimTransform::Go(Part part, Way way, VexoAnimTraversalType traversalType) {
  // This applies to ways stored earlier as well: ScaleLocal after a Bezier path sets the whole
  // tween to Linear.
  SetTraversalMethod(traversalType);
  std::erase_if(m_ways, [&](auto& own) { return own.first == part; });
  // Inserting behind the last smaller part keeps the list sorted, so a Scale added to Local and
  // Rotation lands between them.
  m_ways.insert(std::ranges::upper_bound(m_ways, part, {}, &std::pair<Part, Way>::first), {part, std::move(way)});
}

void VexoAnimTransform::TranslateLocal(Vec3 goalPosition) {
  if (m_target) TranslateLocal(m_target->GetLocalPosition(), goalPosition);
}
void VexoAnimTransform::TranslateAnchored(Vec3 goalPosition) {
  if (!m_target) return;
  auto from = m_target->GetRect()->GetAnchoredPosition();
  Go(Anchored, {{{from.x, from.y}, goalPosition}, {}});
}
void VexoAnimTransform::TranslateLocal(Vec3 fromPosition, Vec3 goalPosition) {
  Go(Local, {{fromPosition, goalPosition}, {}});
}
void VexoAnimTransform::TranslateLocal(std::vector<Vec3> path, VexoAnimTraversalType traversalType) {
  Go(Local, {{}, std::move(path)}, traversalType);
}
void VexoAnimTransform::TranslateAnchored(std::vector<Vec3> path, VexoAnimTraversalType traversalType) {
  Go(Anchored, {{}, std::move(path)}, traversalType);
}
void VexoAnimTransform::ScaleLocal(Vec3 startingScale, Vec3 endingScale) {
  Go(Scale, {{startingScale, endingScale}, {}});
}
void VexoAnimTransform::RotateLocal(Vec3 fromEulerRotation, Vec3 toEulerRotation) {
  if (m_target) Go(Rotation, {{fromEulerRotation, toEulerRotation}, {}});
}

bool VexoAnimTransform::Update(float deltaTime) {
  if (!VexoAnimBase::Update(deltaTime)) return false;
  if (!m_target) {
    // Without a target the tween ends here; OnFinalize then skips its write and runs only the base
    // part.
    OnFinalize();
    return false;
  }
  Write(EaseTime(GetCurrentTime(), 0, 1, GetDuration()));
  return true;
}

void VexoAnimTransform::OnFinalize() {
  // The object comes to rest at the end progress, whatever the last frame wrote.
  if (m_target) Write(GetEndProgress());
  VexoAnimBase::OnFinalize();
}

void VexoAnimTransform::Write(float progress) const {
  engine::Object& object = *m_target;
  for (auto& [part, way] : m_ways) {
    // Without a path the two ends serve as a list of two points, so both cases take the same
    // route.
    Vec3 value = TraversePoints(way.path.empty() ? std::span<const Vec3>(way.ends) : way.path, progress);
    switch (part) {
      case Local:
        object.SetLocalPosition(value);
        break;
      case Anchored:
        object.GetRect()->SetAnchoredPosition(value.Flat());
        break;
      case Scale:
        object.SetScale(value);
        break;
      default:
        object.SetRotation(value);
    }
  }
}

// Moves, scales and turns an object that is laid out on a screen. One tween may do several of these at once.
#pragma once
#include <vector>

#include "engine/scene/Object.h"
#include "ui/tweens/VexoAnimBase.h"

class VexoAnimTransform : public VexoAnimBase {
 public:
  using Vec3 = engine::Vec3;
  using VexoAnimBase::VexoAnimBase;

  void SetTransform(const engine::Handle<engine::Object>& object);  // none when it has no rectangle

  // From where it is now; these need the object first.
  void TranslateLocal(Vec3 goalPosition);
  void TranslateAnchored(Vec3 goalPosition);
  void TranslateLocal(Vec3 fromPosition, Vec3 goalPosition);
  // Along at least one point. The way in which points are followed is one for the whole tween, the one set last.
  void TranslateLocal(std::vector<Vec3> path, VexoAnimTraversalType traversalType);
  void TranslateAnchored(std::vector<Vec3> path, VexoAnimTraversalType traversalType);
  void ScaleLocal(Vec3 startingScale, Vec3 endingScale);
  void RotateLocal(Vec3 fromEulerRotation, Vec3 toEulerRotation);  // degrees, as they are: 0 to 720 turns twice

  bool Update(float deltaTime) override;
  void OnFinalize() override;

 private:
  enum Part { Local, Anchored, Scale, Rotation, PartCount };
  struct Way {
    Vec3 ends[2];
    std::vector<Vec3> path;  // empty: straight from end to end
  };
  void Go(Part part, Way way, VexoAnimTraversalType traversalType = VexoAnimTraversalType::Linear);
  void Write(float progress) const;

  engine::Handle<engine::Object> m_target;
  std::vector<std::pair<Part, Way>> m_ways;  // in the order of the parts
};

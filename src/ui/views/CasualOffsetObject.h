// Moves a view to a stored place when it is set up, for screens whose shape asks for it.
#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Geometry.h"
#include "engine/scene/SceneFile.h"

class CasualViewBase;

class CasualOffsetObject : public engine::Component {
 public:
  enum class AdjustmentMode { None, iPhoneX };

 private:
  COMPONENT(CasualOffsetObject, engine::Component)
 public:
  void Setup(CasualViewBase& parent);
  void SetTargetParameters();  // stores the place where the object is now

 private:
  AdjustmentMode m_adjustmentMode = AdjustmentMode::None;
  engine::Vec2 m_AnchoredPosition, m_SizeDelta;
  engine::Vec3 m_LocalPosition;
  engine::Handle<CasualViewBase> m_parent;
};
JSON_ENUM(CasualOffsetObject::AdjustmentMode, None, iPhoneX)

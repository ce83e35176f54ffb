/*
 * SetTargetParameters captures an object's place and size, and Setup writes them back when the
 * mode is iPhoneX.
 */
#include "ui/views/CasualOffsetObject.h"

#include "engine/scene/Object.h"
#include "ui/views/CasualViewBase.h"

COMPONENT_FIELDS(CasualOffsetObject, m_adjustmentMode, m_AnchoredPosition, m_SizeDelta, m_LocalPosition)

void CasualOffsetObject::Setup(CasualViewBase& parent) {
  // The parent is remembered in both modes, before the mode is checked.
  m_parent = &parent;
  if (m_adjustmentMode != AdjustmentMode::iPhoneX) return;
  if (auto* rect = GetObject().GetRect()) {
    rect->SetAnchoredPosition(m_AnchoredPosition);
    rect->SetSizeDelta(m_SizeDelta);
  }
  // An object without a rectangle gets only this value.
  GetObject().SetLocalPosition(m_LocalPosition);
}

void CasualOffsetObject::SetTargetParameters() {
  if (auto* rect = GetObject().GetRect()) {
    m_AnchoredPosition = rect->GetAnchoredPosition();
    m_SizeDelta = rect->GetSizeDelta();
  }
  m_LocalPosition = GetObject().GetLocalPosition();
}

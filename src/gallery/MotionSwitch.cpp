/*
 * Drives the "Visible" flag and "Jump" trigger of its object's animator, and raises the flag again
 * on enabling while m_visible holds.
 */
#include "gallery/MotionSwitch.h"

COMPONENT_FIELDS(MotionSwitch, m_visible)

void MotionSwitch::OnEnable() {
  if (m_visible) GetObject().Get<engine::Animator>()->SetBool("Visible", true);
}
void MotionSwitch::Flip() { GetObject().Get<engine::Animator>()->SetBool("Visible", m_visible = !m_visible); }
void MotionSwitch::Jump() { GetObject().Get<engine::Animator>()->SetTrigger("Jump"); }

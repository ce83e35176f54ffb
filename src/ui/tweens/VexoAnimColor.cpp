/*
 * Writes an eased colour, and for images also a fill, into an image, outline or text. The shared
 * class does the sums and reaches the object through the small virtuals of each kind. SetFill and
 * the SetColor with one colour read the present value, so without a target they change nothing.
 */
#include "ui/tweens/VexoAnimColor.h"

#include "engine/base/Log.h"

using engine::Color;

// ---------- what the kinds share

void VexoAnimColor::SetColor(Color destinationColor) {
  if (HasTarget()) SetColor(GetTargetColor(), destinationColor);
}
void VexoAnimColor::SetColor(Color beginColor, Color destinationColor) {
  m_start = beginColor;
  // May be negative: red from 1 to 0.25 gives -0.75, so halfway on a linear curve it is 0.625.
  m_change = destinationColor - beginColor;
  m_destination = destinationColor;
  m_changesColor = true;
}

void VexoAnimColor::WarnOfNoTarget() const {
  engine::LogWarning("VexoAnim{0} trying to animate null {0}: {1}", GetTargetKind(), m_assetName);
}

bool VexoAnimColor::Update(float deltaTime) {
  if (!VexoAnimBase::Update(deltaTime)) return false;
  if (!HasTarget()) {
    // This marks the tween as skipped, on which a VexoAnimChain ends as a whole.
    SkipAnimation();
    return false;
  }
  if (m_changesColor) {
    auto ease = [&](float Color::*part) {
      return EaseTime(GetCurrentTime(), m_start.*part, m_change.*part, GetDuration());
    };
    SetTargetColor({ease(&Color::r), ease(&Color::g), ease(&Color::b), ease(&Color::a)});
  }
  return true;
}

void VexoAnimColor::OnFinalize() {
  if (m_changesColor) HasTarget() ? SetTargetColor(m_destination) : WarnOfNoTarget();
  VexoAnimBase::OnFinalize();
}

// ---------- images

void VexoAnimImage::SetImageTarget(const engine::Handle<engine::Image>& image) {
  if (!image) return WarnOfNoTarget();
  m_target = image;
  m_assetName = image->GetObject().GetName();
}

void VexoAnimImage::SetFill(float fill) {
  if (!m_target) return;
  m_changesFill = true;
  m_startFill = m_target->GetFill();
  m_endFill = fill;
}

bool VexoAnimImage::Update(float deltaTime) {
  // True means that the shared Update has just found the target, so it isn't checked again below.
  if (!VexoAnimColor::Update(deltaTime)) return false;
  if (m_changesFill) m_target->SetFill(EaseTime(GetCurrentTime(), m_startFill, m_endFill - m_startFill, GetDuration()));
  return true;
}

void VexoAnimImage::OnFinalize() {
  // Written before the shared part, which ends in the completion callback.
  if (m_changesFill && m_target) m_target->SetFill(m_endFill);
  VexoAnimColor::OnFinalize();
}

// ---------- outlines and texts

void VexoAnimOutline::SetOutlineTarget(const engine::Handle<engine::Outline>& outline) {
  if (!outline) return WarnOfNoTarget();
  m_target = outline;
  m_assetName = outline->GetObject().GetName();
}

void VexoAnimText::SetTextTarget(const engine::Handle<engine::Text>& text) {
  if (!text) return WarnOfNoTarget();
  m_target = text;
  m_assetName = text->GetObject().GetName();
}

// Without a target, OnFinalize is called directly and HasBeenSkipped stays false, so a chain goes
// on to its next member.
bool VexoAnimText::Update(float deltaTime) {
  if (m_target) return VexoAnimColor::Update(deltaTime);
  // A text that is gone ends its own tween only, not the chain around it.
  if (VexoAnimBase::Update(deltaTime)) OnFinalize();
  return false;
}

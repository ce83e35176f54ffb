#include "screens/round/LMClickableBonus.h"

#include <cmath>

#include "core/VexoTimer.h"
#include "engine/base/Random.h"
#include "engine/scene/World.h"
#include "screens/round/LMClickableBonusController.h"
#include "ui/texts/TextHelper.h"

COMPONENT_FIELDS(LMClickableBonus, m_Button, m_Animator, m_SkinnableImage, m_XPValue, m_Colors)

void LMClickableBonus::SetupClickable(LMClickableBonusController& controller, int bingoLevel, int value) {
  auto& random = engine::TheRandom();
  m_parent = &controller;
  m_bingoLevel = bingoLevel;
  m_XPValue->SetText(TextHelper::AddThousandsSeperators(value));
  if (bingoLevel >= 1 && bingoLevel <= int(m_Colors.size()))
    m_SkinnableImage->SetColor(m_Colors[std::size_t(bingoLevel - 1)]);
  m_active = true;
  SetTouchable(true);
  m_horizontalMultiplier = 1;
  m_driftOffset = float(random.Int(0, 360));
  m_speed += random.Float(-m_speedHalfChange, m_speedHalfChange);
  VexoTimer::SetTimeout(this, 0.1f, [this] { m_Animator->SetBool("IsVisible", true); });
}

void LMClickableBonus::SetTouchable(bool touchable) {
  m_Button->SetInteractable(touchable);
  m_SkinnableImage->SetTouchable(touchable);
}

void LMClickableBonus::OnFrame(float seconds) {
  if (!m_active) return;
  m_lifeTime -= seconds;
  const float swing = std::sin(float(engine::World::Get().GetSceneTime()) + m_driftOffset);
  auto place = GetObject().GetLocalPosition();
  place.x += kDrift * swing * m_horizontalMultiplier * seconds;
  place.y += m_speed * seconds;
  GetObject().SetLocalPosition(place);
  if (place.y > CANVASHEIGHT && m_lifeTime <= 0) KillBalloon();
}

void LMClickableBonus::KillBalloon() {
  m_active = false;
  m_parent->ReturnClickableToPool(*this);
}

void LMClickableBonus::OnBonusClicked() {
  SetTouchable(false);
  m_Animator->SetBool("IsVisible", false);
  m_horizontalMultiplier = 0;
  m_lifeTime = std::max(m_lifeTime, 0.f) + 2;
  m_parent->OnClickableCollected(m_bingoLevel);
}

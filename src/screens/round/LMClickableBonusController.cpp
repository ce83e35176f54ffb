#include "screens/round/LMClickableBonusController.h"

#include "engine/base/Random.h"
#include "screens/round/LMGameViewController.h"

COMPONENT_FIELDS(LMClickableBonusController, m_ClickableBonusTemplate)

void LMClickableBonusController::Setup(LMGameViewController& viewController, bool enableClickables) {
  m_gameViewController = &viewController;
  m_ClickableBonusTemplate->GetObject().SetActive(false);
  m_clickablesEnabled = enableClickables;
  m_inactiveBonusObjects.clear();
}

void LMClickableBonusController::QueueUpClickableBonus(int bingoLevel) {
  if (!m_clickablesEnabled) return;
  auto& random = engine::TheRandom();
  auto& balloon = *GetBonusObject();
  auto& object = balloon.GetObject();
  const float aside = float(random.Int(-400, 400)), below = float(random.Int(-99, 1));
  object.SetLocalPosition(object.GetLocalPosition() + engine::Vec3{aside, below, 0});
  object.SetActive(true);
  balloon.SetupClickable(*this, bingoLevel, m_gameViewController->GetConfig().GetClickableReward(bingoLevel));
}

LMClickableBonus* LMClickableBonusController::GetBonusObject() {
  const auto& original = m_ClickableBonusTemplate->GetObject();
  if (m_inactiveBonusObjects.empty()) return engine::Object::Copy(*m_ClickableBonusTemplate, original.GetParent());
  auto balloon = m_inactiveBonusObjects.front();
  m_inactiveBonusObjects.pop_front();
  balloon->GetObject().SetLocalPosition(original.GetLocalPosition());
  return balloon.Get();
}

void LMClickableBonusController::ReturnClickableToPool(LMClickableBonus& balloon) {
  balloon.GetObject().SetActive(false);
  m_inactiveBonusObjects.push_back(&balloon);
}

void LMClickableBonusController::OnClickableCollected(int bingoLevel) {
  m_gameViewController->OnXPObjectClicked(bingoLevel);
}

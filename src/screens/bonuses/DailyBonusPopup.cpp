/*
 * Shows the amount of the next daily bonus and lets the player claim it once. A successful claim
 * starts the celebration effect and hides the popup after kCelebration seconds; a refused one
 * hides it at once or after an error popup has been confirmed. Whichever way it goes,
 * OnHideFinished is where the creator's callback runs.
 */
#include "screens/bonuses/DailyBonusPopup.h"

#include "core/VexoTimer.h"
#include "ui/popups/OkPopup.h"

COMPONENT_FIELDS(DailyBonusPopup, m_bonusAmountText, m_bonusCelebrationEffect)

static constexpr float kCelebration = 2;  // seconds

DailyBonusPopup* DailyBonusPopup::Create(CasualViewController* controller, engine::Object* parent,
                                         std::shared_ptr<DailyBonus> dailyBonus, Done collectCallback,
                                         bool manualShow) {
  auto* popup = PopupView::Create<DailyBonusPopup>("DailyBonusPopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->m_collectCallback = std::move(collectCallback);
  popup->Setup(std::move(dailyBonus));
  if (!manualShow) popup->Show();
  return popup;
}

void DailyBonusPopup::Setup(std::shared_ptr<DailyBonus> dailyBonus) {
  m_dailyBonus = std::move(dailyBonus);
  m_bonusAmountText->ShowNumber(m_dailyBonus->GetNextBonusAmount());
  m_bonusCelebrationEffect->SetActive(false);
}

void DailyBonusPopup::OnDailyBonusCollectButtonClicked() {
  // Set only by a successful claim, so a second tap during the celebration does nothing, while a
  // tap after a refusal may try again.
  if (m_isCollected) return;
  if (m_dailyBonus->ClaimBonus()) {
    m_isCollected = true;
    m_bonusCelebrationEffect->SetActive(true);
    return VexoTimer::SetTimeout(this, kCelebration, [this] { Hide(); });
  }
  // A refusal while the bonus is still available just closes the popup. Otherwise the network
  // message comes first, and its OK hides this popup.
  if (m_dailyBonus->IsAvailable()) return Hide();
  OkPopup::CreateWithOk(GetParentController(), GetObject().GetParent(), "Network connection not found",
                        "PopupContents/NetworkErrorContent", engine::Bind(this, [this] { Hide(); }), "OK");
}

void DailyBonusPopup::OnHideFinished(Done onHideComplete) {
  // The callback is taken out before it runs, so it can't be called twice.
  if (auto callback = std::exchange(m_collectCallback, {})) callback();
  PopupView::OnHideFinished(std::move(onHideComplete));
}

/*
 * Offers a reward for watching a video, and credits it when the video was watched to its end.
 * Create fills in the texts and shows the popup; the button starts the video, whose answer either
 * hides the popup at once or celebrates first. Each way of hiding ends in OnHideFinished, which
 * calls back the opener.
 */
#include "screens/bonuses/AdBonusPopup.h"

#include "core/LumoraGame.h"
#include "core/TemplateText.h"
#include "core/VexoTimer.h"
#include "economy/inventory/InventoryController.h"
#include "economy/player/UserSegments.h"
#include "store/videos/AdsController.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/TextHelper.h"

COMPONENT_FIELDS(AdBonusPopup, m_title, m_message, m_bonusAmount, m_okButton, m_okButtonText, m_cancelButtonText,
                 m_bonusCelebrationEffect)

static constexpr float kCelebration = 2;  // seconds

// When this returns null, onHideComplete is never called, so the caller has to go on by itself.
AdBonusPopup* AdBonusPopup::Create(CasualViewController* controller, engine::Object* parent,
                                   const std::string& rewardType, int rewardQty, Done onHideComplete) {
  auto game = LumoraGame::Get();
  if (!game->m_userSegments->Evaluate("daily_bonus_ad_segment")) return nullptr;
  auto* popup = PopupView::Create<AdBonusPopup>("AdBonusPopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->m_rewardType = rewardType;
  popup->m_rewardQty = rewardQty;
  popup->m_onHideComplete = std::move(onHideComplete);
  auto& texts = *game->m_localization;
  const std::string quantity = TextHelper::AddThousandsSeperators(rewardQty),
                    text = texts.TranslateString("AdBonusText");
  popup->m_title->ShowWords(texts.TranslateString("AdBonusTitle"));
  // If the template can't be filled, the text is shown as it is, rather than nothing.
  popup->m_message->ShowWords(FillTemplate(text, {quantity, rewardType}).value_or(text));
  popup->m_bonusAmount->ShowWords(quantity);
  popup->m_okButtonText->ShowWords(texts.TranslateString("AdBonusConfirm"));
  popup->m_cancelButtonText->ShowWords(texts.TranslateString("AdBonusSkip"));
  popup->Show();
  return popup;
}

void AdBonusPopup::OnOkButtonPressed() {
  // One popup pays once, however long it celebrates.
  m_okButton->SetInteractable(false);
  auto game = LumoraGame::Get();
  game->m_adController->DisplayVideoAd(
      [game, popup = engine::Handle(this)](AdsController::AdShowState state, const std::string& item, int amount) {
        const bool isWatched = state == AdsController::AdShowState::Finished;
        // The credit comes before the look at the popup, so a player who has watched the video
        // gets it even if the popup has gone meanwhile. Item and amount are those that the video's
        // answer brings.
        if (isWatched && game) game->m_inventory->Transaction(item, amount, "ads", "ad_bonus_popup");
        if (!popup) return;
        if (!isWatched) return popup->Hide();
        popup->m_bonusCelebrationEffect->SetActive(true);
        VexoTimer::SetTimeout(popup.Get(), kCelebration, [popup] { popup->Hide(); });
      },
      m_rewardType, m_rewardQty);
}

void AdBonusPopup::OnHideFinished(Done onHideComplete) {
  // The callback is moved to a local first, so that nothing of this popup is needed after the base
  // class has finished hiding it, and a second call finds none.
  const auto callback = std::exchange(m_onHideComplete, {});
  PopupView::OnHideFinished(std::move(onHideComplete));
  if (callback) callback();
}

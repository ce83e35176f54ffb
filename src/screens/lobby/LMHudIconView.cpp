/*
 * Draws one event as an icon with a timer and a badge. Initialize must come first, since the other
 * methods use the event it stores; it also starts loading the picture. The owning
 * LMHudIconViewController waits for HasPicture before it shows the icon and calls Refresh for the
 * texts. A tap goes back to that controller with the event. Derived classes can replace the
 * picture, the texts and the timer's visibility.
 */
#include "screens/lobby/LMHudIconView.h"

#include "assets/VexoImageCacher.h"
#include "assets/VexoResourceManager.h"
#include "core/CasualGame.h"
#include "core/VexoTimer.h"
#include "core/web/VexoTimeController.h"
#include "events/live/GameEvent.h"
#include "screens/lobby/LMHudIconViewController.h"
#include "ui/texts/CountDownTimer.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(LMHudIconView, m_button, m_animCntrl, m_iconImage, m_TimerText, m_badge, m_badgeText)

void LMHudIconView::Initialize(std::shared_ptr<GameEvent> gameEvent, VexoImageCacher& imageCacher,
                               LMHudIconViewController& parentViewController) {
  m_resource = std::move(gameEvent);
  m_imageCacher = &imageCacher;
  m_parentViewController = &parentViewController;
  InitializeImage();
  if (m_animCntrl && m_resource->m_hudIcon) {
    VexoTimer::SetTimeout(this, 0.2f, [this] {
      // Tested again, because the animator may have gone during the 0.2 seconds.
      if (m_animCntrl) m_animCntrl->SetInt("animTrigger", m_resource->m_hudIcon->m_hudIconData->AnimTrigger);
    });
  }
}

void LMHudIconView::InitializeImage() {
  auto& icon = *m_resource->m_hudIcon->m_hudIconData;
  SetupImage(icon.IconType, icon.IconPath);
}

void LMHudIconView::SetupImage(HudIconType imageType, const std::string& imagePath) {
  m_spriteLoadComplete = false;
  // Fully transparent until the sprite is there. If loading fails it stays so, and HasPicture
  // stays false.
  m_iconImage->SetColor({1, 1, 1, 0});
  auto onSpriteLoaded = engine::Bind(this, [this](bool success, engine::Sprite sprite) {
    if (!success) return;
    m_spriteLoadComplete = true;
    m_iconImage->SetColor({});
    m_iconImage->SetSprite(std::move(sprite));
  });
  // At most one of the two conditions holds, so the callback is moved only once.
  if (imageType == HudIconType::URL) m_imageCacher->DownloadImage(imagePath, std::move(onSpriteLoaded));
  if (imageType == HudIconType::Sprite)
    CasualGame::Get()->Resources()->LoadSprite(imagePath, std::move(onSpriteLoaded));
}

void LMHudIconView::OnClick() {
  if (m_parentViewController) m_parentViewController->OnHudIconClicked(m_resource);
}

void LMHudIconView::Refresh() {
  if (m_TimerText) {
    m_TimerText->GetObject().SetActive(ShowsTimer());
    m_TimerText->SetText(GetTimerString());
  }
  const int count = m_resource->GetNotificationCount();
  if (m_badge) m_badge->SetActive(count > 0);
  // A count of 1 shows "!", a count of 2 shows "2". At 0 the text doesn't matter, as the badge is
  // off.
  if (m_badgeText) m_badgeText->SetText(count > 1 ? std::to_string(count) : "!");
}

std::string LMHudIconView::GetTimerString() {
  const auto& clock = *CasualGame::Get()->m_time;
  const auto left = m_resource->ResourceEndTime() - clock.UtcNow();
  if (left <= engine::TimeSpan()) return IconText();
  // The limits belong to the finer format: 49 hours show days and hours, exactly 48 show hours and
  // minutes, exactly 1 shows minutes and seconds.
  const std::string english = left > engine::TimeSpan::Hours(48)  ? clock.TimeSpanToDaysHoursString(left)
                              : left > engine::TimeSpan::Hours(1) ? clock.TimeSpanToHoursMinutesString(left)
                                                                  : clock.TimeSpanToMinutesSecondsString(left);
  return CountDownTimer::InPlayersLanguage(english, left, true);
}

std::string LMHudIconView::IconText() {
  const std::string special = m_resource->GetSpecialText();
  // The event's special text wins over the icon's own. Without either, an empty text is
  // translated.
  return Translate(special.empty() && m_resource->m_hudIcon ? m_resource->m_hudIcon->m_hudIconData->IconText : special);
}
bool LMHudIconView::ShowsTimer() { return m_resource->m_hudIcon->m_hudIconData->ShowsTimer; }

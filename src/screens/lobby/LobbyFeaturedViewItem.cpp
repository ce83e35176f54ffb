#include "screens/lobby/LobbyFeaturedViewItem.h"

#include "core/CasualGame.h"
#include "events/live/GameEvent.h"
#include "ui/texts/CountDownTimer.h"

COMPONENT_FIELDS(LobbyFeaturedViewItem, m_title, m_plate, m_landscape)

void LobbyFeaturedViewItem::InitializeImage() {
  const auto& banner = m_resource->m_lobbyBanner->m_data;
  m_title->SetText(IconText(), true);
  if (const std::string theme = banner.themePath; !theme.empty() && engine::TemplateExists(theme)) {
    engine::Object::Copy(engine::LoadTemplate(theme), m_plate.Get());
    return ShowWithoutPicture();
  }
  m_landscape->GetObject().GetParent()->SetActive(banner.useCustomBackground);
  if (banner.useCustomBackground) m_iconImage = m_landscape;
  SetupImage(HudIconType(banner.imageType), banner.backgroundImagePath);
}

// After the end it says what the event's icon does.
std::string LobbyFeaturedViewItem::GetTimerString() {
  const auto left = m_resource->ResourceEndTime() - CasualGame::Get()->GetCurrentTime();
  return left > engine::TimeSpan() ? CountDownTimer::FormatTime(left) : LMHudIconView::IconText();
}

std::string LobbyFeaturedViewItem::IconText() { return m_resource->m_lobbyBanner->m_data.primaryText; }

// A repeating event may have nothing to say until it knows its next time.
bool LobbyFeaturedViewItem::ShowsTimer() {
  return m_resource->m_lobbyBanner->m_data.showTimer && !GetTimerString().empty();
}

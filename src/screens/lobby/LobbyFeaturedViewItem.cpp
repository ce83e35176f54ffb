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

std::string LobbyFeaturedViewItem::GetTimerString() {
  return CountDownTimer(m_resource->ResourceEndTime(), CasualGame::Get()->m_time).GetTimerString();
}

std::string LobbyFeaturedViewItem::IconText() { return m_resource->m_lobbyBanner->m_data.primaryText; }

// None after its end, until a repeating event knows the next one.
bool LobbyFeaturedViewItem::ShowsTimer() {
  return m_resource->m_lobbyBanner->m_data.showTimer &&
         m_resource->ResourceEndTime() > CasualGame::Get()->GetCurrentTime();
}

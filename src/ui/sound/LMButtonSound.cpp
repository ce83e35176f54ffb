#include "ui/sound/LMButtonSound.h"

#include "core/LumoraGame.h"
#include "ui/sound/LMSoundController.h"

COMPONENT_FIELDS(LMButtonSound, soundEvent)

void LMButtonSound::OnStart() {
  m_oButton = GetObject().Get<engine::Button>();
  if (m_oButton) m_listener = m_oButton->GetClick().AddListener([this] { OnClick(); });
  m_toggle = GetObject().Get<engine::Toggle>();
  if (m_toggle) m_listener = m_toggle->GetChanged().AddListener([this](bool) { OnClick(); });
}

void LMButtonSound::OnDestroy() {
  if (m_oButton) m_oButton->GetClick().RemoveListener(m_listener);
  if (m_toggle) m_toggle->GetChanged().RemoveListener(m_listener);
}

void LMButtonSound::OnClick() {
  auto game = LumoraGame::Get();
  if (game && game->audioController) game->audioController->FireSoundEvent(soundEvent);
}

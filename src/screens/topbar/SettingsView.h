// What the player can set: music, sounds and the caller's voice; outside of a round also the account and a fresh start.
// Made by the top bar over a screen's main view, with which it goes; gone once it has hidden.
#pragma once
#include <vector>

#include "engine/ui/Selectable.h"
#include "ui/sound/LMSoundEvents.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualViewBase.h"
#include "ui/widgets/LMButton.h"

class CasualView;
class HUDMenuView;

class SettingsView : public CasualViewItem {
  COMPONENT(SettingsView, CasualViewItem, m_extendedSettings, m_musicToggle, m_sfxToggle, m_callerToggle,
            m_facebookConnect, m_userOptions, m_appVersionText, m_userIDText)
  HANDLERS(SettingsView, OnFacebookConnectClick, ReloadGame, OnBackButtonPressed)
 public:
  using CasualViewItem::Initialize;
  void Initialize(CasualView& parentView, HUDMenuView& hudView, bool enableUserPanel, bool extended);
  void OnFacebookConnectClick();
  void ReloadGame();
  void OnBackButtonPressed();  // as the top bar's back button

 protected:
  void OnHideFinished(Done onHideComplete) override;

 private:
  void SetupToggle(engine::Toggle& toggle, SoundCategory category);

  std::vector<engine::Handle<engine::Object>> m_extendedSettings;
  engine::Linked<engine::Toggle> m_musicToggle, m_sfxToggle, m_callerToggle;
  engine::Linked<LMButton> m_facebookConnect;
  engine::Linked<engine::Object> m_userOptions;  // for those who haven't connected their social account
  engine::Linked<LMText> m_appVersionText, m_userIDText;
  engine::Handle<HUDMenuView> m_HUDView;
  engine::Handle<CasualView> m_parentView;
  bool m_isReloading = false;
};

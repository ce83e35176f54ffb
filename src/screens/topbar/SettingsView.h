// What the player can set: music, sounds, the caller's voice and fancy graphics; outside of a round also the account, a
// fresh start, and what there is to read.
// Made by the top bar over a screen's main view, with which it goes; gone once it has hidden.
#pragma once
#include <vector>

#include "engine/ui/Selectable.h"
#include "screens/topbar/CreditsView.h"
#include "ui/sound/LMSoundEvents.h"
#include "ui/widgets/LMButton.h"

class CasualView;
class HUDMenuView;

class SettingsView : public CasualViewItem {
  COMPONENT(SettingsView, CasualViewItem)
  HANDLERS(SettingsView, OnFacebookConnectClick, OnPrivacyPolicyButtonClick, OnTermsOfServiceButtonClick,
           OnCreditButtonClick, ShowContactUs, ShowWipeUserData, OnRateUsButtonClicked, ReloadGame, OnBackButtonPressed)
 public:
  using CasualViewItem::Initialize;
  void Initialize(CasualView& parentView, HUDMenuView& hudView, bool enableUserPanel, bool extended);
  void OnFacebookConnectClick();
  void OnPrivacyPolicyButtonClick() { OpenLegalPage("/privacy/"); }
  void OnTermsOfServiceButtonClick() { OpenLegalPage("/terms-of-service/"); }
  void OnCreditButtonClick();  // the top bar's back button then leads back here
  void ShowContactUs();
  void ShowWipeUserData();
  void OnRateUsButtonClicked();
  void ReloadGame();
  void OnBackButtonPressed();  // as the top bar's back button

 protected:
  void OnShow(Done onShowComplete) override;
  void OnHide(Done onHideComplete) override;
  void OnHideFinished(Done onHideComplete) override;

 private:
  void SetupToggle(engine::Toggle& toggle, SoundCategory category);
  static void OpenLegalPage(const std::string& path);
  void ReturnFromCredits();

  std::vector<engine::Handle<engine::Object>> m_extendedSettings;
  engine::Linked<engine::Toggle> m_musicToggle, m_sfxToggle, m_callerToggle, m_fancyGraphicsToggle,
      m_notificationToggle;
  engine::Linked<engine::Object> m_rateUs;  // leads to a store, where there is one
  engine::Linked<LMButton> m_facebookConnect;
  engine::Linked<engine::Object> m_userOptions;   // for those who haven't connected their social account
  engine::Linked<CasualViewItem> m_settingsView;  // the page that gives way to the credits
  engine::Linked<CreditsView> m_creditsView;
  engine::Linked<LMText> m_appVersionText, m_userIDText;
  engine::Handle<HUDMenuView> m_HUDView;
  engine::Handle<CasualView> m_parentView;
  bool m_isReadingCredits = false;
  bool m_isReloading = false;
};

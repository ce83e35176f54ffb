/*
 * Sets each toggle from the current state and passes every change on at once, so there is nothing
 * to save on closing. Initialize has to run before the view is shown, as it ties the view to its
 * parent and to the top bar. The bar's stack of callbacks leads back from the credits to the
 * settings and from there to the screen. Once hidden, the view destroys itself.
 */
#include "screens/topbar/SettingsView.h"

#include "accounts/login/VexoAuth.h"
#include "accounts/notices/NotificationManager.h"
#include "core/LumoraGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/device/VexoSettings.h"
#include "engine/draw/FancyGraphics.h"
#include "engine/platform/Application.h"
#include "engine/platform/Settings.h"
#include "refdata/Features.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/support/WipeUserDataPopup.h"
#include "screens/topbar/HUDMenuView.h"
#include "ui/popups/ToasterManager.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(SettingsView, m_extendedSettings, m_musicToggle, m_sfxToggle, m_callerToggle, m_fancyGraphicsToggle,
                 m_notificationToggle, m_rateUs, m_facebookConnect, m_userOptions, m_settingsView, m_creditsView,
                 m_appVersionText, m_userIDText)

void SettingsView::Initialize(CasualView& parentView, HUDMenuView& hudView, bool enableUserPanel, bool extended) {
  CasualViewItem::Initialize(parentView);
  parentView.AddChildItem(*this);
  m_parentView = &parentView;
  m_creditsView->Initialize(*this);
  m_HUDView = &hudView;
  auto& account = *LumoraGame::Get()->m_authenticator;
  for (auto& part : m_extendedSettings)
    if (part) part->SetActive(extended);
  // Needs both: the caller's wish and an account that isn't connected yet.
  m_userOptions->SetActive(enableUserPanel && !account.IsConnectedToFacebook());
  m_userIDText->ShowWords("UID: " + account.GetUserID());
  m_appVersionText->ShowWords(Translate("Version: {0}", {VexoSettings::BuildVersion()}));
  SetupToggle(*m_musicToggle, SoundCategory::BGM);
  SetupToggle(*m_sfxToggle, SoundCategory::SFX);
  SetupToggle(*m_callerToggle, SoundCategory::BingoCaller);
  m_fancyGraphicsToggle->SetOn(engine::HasFancyGraphics());
  // Added after SetOn, so that setting the first state can't be taken for a choice by the player.
  // The other toggles keep the same order.
  m_fancyGraphicsToggle->GetChanged().AddListener([](bool on) {
    // One call stores the choice, the other puts it to use right away.
    engine::DeviceSettings().SetInt("fancy_graphics", on);
    engine::SetFancyGraphics(on);
  });
  auto* notices = LumoraGame::Get()->m_notificationsController;
  // On means not muted, so the value is turned round both when reading and when writing.
  m_notificationToggle->SetOn(!notices->AreNotificationsMuted());
  m_notificationToggle->GetChanged().AddListener([notices](bool on) {
    notices->MuteNotifications(!on);
    ToasterManager::SetNotificationPreference(on);
  });
  m_rateUs->SetActive(LumoraGame::Get()->m_features->GetValue("rate_us"));
}

void SettingsView::SetupToggle(engine::Toggle& toggle, SoundCategory category) {
  auto* sounds = LumoraGame::Get()->audioController;
  toggle.SetOn(!sounds->CategoryMuted(category));
  toggle.GetChanged().AddListener([sounds, category](bool on) { sounds->SetCategoryMuted(category, !on); });
}

void SettingsView::OnFacebookConnectClick() {
  auto* controller =
      m_parentView ? dynamic_cast<LMCasualViewController*>(m_parentView->GetParentController()) : nullptr;
  // Connecting is left to the screen's controller. On a screen with another kind of controller the
  // click does nothing.
  if (!controller) return;
  // Locked while the attempt runs, so that a second click can't start another. Failure unlocks it
  // again; after success the whole panel goes.
  m_facebookConnect->SetInteractable(false);
  controller->FacebookConnect(engine::Bind(this, [this](bool success) {
    if (success) return m_userOptions->SetActive(false);
    m_facebookConnect->SetInteractable(true);
  }));
}

void SettingsView::OpenLegalPage(const std::string& path) {
  // The two parts are simply joined, so the path has to bring its own leading slash.
  engine::OpenLink(LumoraGame::Get()->m_environment->legalPagesURL + path);
}

void SettingsView::OnCreditButtonClick() {
  // While the page is still coming or going, a click is ignored. A second one would otherwise push
  // a second way back for the same credits.
  if (!m_HUDView || m_settingsView->GetState() != ViewState::Visible) return;
  m_isReadingCredits = true;
  m_settingsView->Hide(engine::Bind(this, [this] {
    // The player may go back before the page has finished hiding. The flag is false by then, and
    // the credits stay away.
    if (m_isReadingCredits) m_creditsView->Show();
  }));
  // Lies on top of the entry from ShowSettings: the first click on back returns to the settings,
  // the next one closes them.
  m_HUDView->ShowBackButton(engine::Bind(this, [this] { ReturnFromCredits(); }));
}

void SettingsView::ReturnFromCredits() {
  m_isReadingCredits = false;
  if (m_creditsView->GetState() == ViewState::Inactive) return m_settingsView->Show();  // it hadn't come yet
  // The page waits until the credits have hidden, so that the two are never shown over each other.
  m_creditsView->Hide(engine::Bind(this, [this] { m_settingsView->Show(); }));
}

void SettingsView::ShowContactUs() {
  if (m_parentView) LumoraGame::Get()->ShowContactUs(*m_parentView->GetParentController());
}

void SettingsView::ShowWipeUserData() {
  if (m_parentView) WipeUserDataPopup::Create(m_parentView->GetParentController(), &m_parentView->GetObject());
}

void SettingsView::OnRateUsButtonClicked() { LMCasualViewController::OpenStoreApp(); }

void SettingsView::ReloadGame() {
  // Never set back, since the view is on its way out: further taps do nothing.
  if (std::exchange(m_isReloading, true)) return;
  // Uses nothing of the view, which goes away with hiding, and fetches the game anew in case that
  // is gone as well.
  Hide([] {
    if (auto game = LumoraGame::Get()) game->ResetToLoginLoadState();
  });
}

void SettingsView::OnBackButtonPressed() {
  // Goes through the bar so that the entry on its stack is used up. Hiding the view directly would
  // leave the entry and the back button behind.
  if (m_HUDView) m_HUDView->OnBackButtonClicked();
}

void SettingsView::OnShow(Done onShowComplete) {
  LumoraGame::Get()->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnWindowViewShow);
  CasualViewItem::OnShow(std::move(onShowComplete));
}

void SettingsView::OnHide(Done onHideComplete) {
  LumoraGame::Get()->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnWindowViewHide);
  CasualViewItem::OnHide(std::move(onHideComplete));
}

void SettingsView::OnHideFinished(Done onHideComplete) {
  // The completion callback may already have destroyed this view, or the screen it lies on. The
  // handle tells whether there is still something to destroy.
  engine::Handle self = this;
  CasualViewItem::OnHideFinished(std::move(onHideComplete));
  if (self) GetObject().Destroy();
}

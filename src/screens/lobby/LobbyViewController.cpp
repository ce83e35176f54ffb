#include "screens/lobby/LobbyViewController.h"

#include <algorithm>

#include "accounts/login/VexoAuth.h"
#include "bonuses/PlayerBonusController.h"
#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "stages/StagesController.h"
#include "ui/sound/LMSoundController.h"

namespace {

// Seconds in which the player looks at the lobby, and at the lock of a new stage, before anything opens over it.
constexpr float kFirstLook = 0.6f, kNewStage = 2;

}  // namespace

void LobbyViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  m_HUDMenuView->Configure();
  m_HUDMenuView->SetProfileMenuCallback(engine::Bind(this, [this] { OnMenuUserProfile(); }), "User Profile");
  m_HUDMenuView->SetSettingsMenuCallback(
      engine::Bind(this, [this] { m_HUDMenuView->ShowSettings(*m_lobbyView, true, true); }), "Settings");
  m_Lumora->audioController->StartLobbyMusic();
  auto stages = m_Lumora->m_stages->GetAllStages();
  std::stable_sort(stages.begin(), stages.end(),
                   [](auto& a, auto& b) { return a->m_stage->displayOrder < b->m_stage->displayOrder; });
  m_lobbyView->Setup(*this, stages, HUDMenuView::CheckNewStageRef());
  m_HUDMenuView->Initialize(this, nullptr, false);
  m_HUDMenuView->Show();
  m_TimedBonusExplanationPopupView->Setup(engine::Bind(this, [this] { OnInventoryChanged(); }));
  LMCasualViewController::Initialize(parentController);
  m_mayPlay = CheckGameStatus();
}

// ---------- what comes by itself

void LobbyViewController::OnStagesShown(bool hasNewStage) {
  if (std::exchange(m_mayPlay, false))
    VexoTimer::SetTimeout(this, hasNewStage ? kNewStage : kFirstLook, [this] { AskForAge(); });
}

void LobbyViewController::AskForAge() {
  if (IsLeaving()) return;
  const bool isDue = !m_Lumora->m_authenticator->IsConnectedToFacebook() &&
                     m_Lumora->m_features->GetValue("age_gate") &&
                     engine::DeviceSettings().GetInt(AgeGate::UserAgePrefKey, -1) <
                         m_Lumora->m_settings->GetInt(AgeGate::UserAgeRequiredSettingKey, 18);
  if (!isDue) return OfferDailyBonus();
  m_ageGate->Setup(*m_Lumora, 18, engine::Bind(this, [this] { OfferDailyBonus(); }));
  m_ageGate->Show();
}

void LobbyViewController::OfferDailyBonus() {
  if (!IsLeaving()) CheckDailyBonus();
}

bool LobbyViewController::CheckDailyBonus() {
  const auto& bonus = m_Lumora->m_playerBonus->GetDailyBonus();
  if (!bonus) return engine::LogError("Invalid daily bonus"), false;
  if (m_dailyBonusPopup) return true;
  if (!bonus->IsAvailableToCollect()) return false;
  m_dailyBonusPopup =
      DailyBonusPopup::Create(this, &GetObject(), bonus, engine::Bind(this, [this] { OnInventoryChanged(); }), false);
  return bool(m_dailyBonusPopup);
}

void LobbyViewController::OnInventoryChanged() {
  m_HUDMenuView->RefreshInventoryData();
  m_lobbyView->RefreshUI();
}

// ---------- ways out

void LobbyViewController::OnStageSelect(const std::shared_ptr<StageData>& stageData) {
  if (!stageData->IsUnlocked() || IsLeaving()) return;
  m_Lumora->PrepareRound(stageData);
  m_Lumora->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnStageSelected);
  m_HUDMenuView->CloseMenuView();
  LeaveFor(Scenes::GameSetup);
}

void LobbyViewController::GoOnline(Scenes scene) {
  if (m_HUDMenuView->CheckNetworkConnection(this, &GetObject(), {}, "Feature requires a network connection.", "Ok"))
    LeaveFor(scene);
}

void LobbyViewController::OnInboxButtonClick() { GoOnline(Scenes::Inbox); }
void LobbyViewController::OnLeaderboardButtonClick() { GoOnline(Scenes::Leaderboard); }
void LobbyViewController::OnGoalsButtonClick() { GoOnline(Scenes::Goals); }

void LobbyViewController::OnMenuUserProfile() {
  m_HUDMenuView->CloseMenuView();
  LeaveFor(Scenes::UserProfile);
}

void LobbyViewController::OnFacebookRestart(OnDone onComplete) {
  m_lobbyView->Hide(engine::Bind(
      this, [this, onComplete = std::move(onComplete)] { LMCasualViewController::OnFacebookRestart(onComplete); }));
}

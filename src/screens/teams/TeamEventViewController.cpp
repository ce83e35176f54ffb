#include "screens/teams/TeamEventViewController.h"

#include <algorithm>

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "engine/base/Log.h"
#include "events/teams/TeamLeaderboardEvent.h"
#include "screens/teams/TeamEventSceneController.h"
#include "stages/StagesController.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(TeamEventViewController, m_HUDMenuView, m_backgroundImage, m_headerText, m_eventView, m_joinView)

void TeamEventViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  const auto goBack = engine::Bind(this, [this] { OnMenuBack(); });
  m_HUDMenuView->ShowWithBackButton(*this, goBack);
  LMCasualViewController::Initialize(parentController);
  SetViewAsOnlineOnly(goBack);

  auto& scene = dynamic_cast<TeamEventSceneController&>(parentController);
  m_event = scene.GetEvent();
  const auto result = GetResult();
  if (!result && !(m_event && m_event->IsResourceActive())) {
    engine::LogWarning("There is no such event in teams now.");
    // In the next frame, since no other scene can be loaded before this one has been handed over.
    return VexoTimer::SetTimeout(this, 0, goBack);
  }
  ShowPicture(m_backgroundImage, m_event->m_leaderboardEventData->backgroundImage);
  m_headerText->SetText(m_event->m_leaderboardEventData->eventName, true);
  m_eventView->Setup(*m_Lumora, m_event);
  if (result) {
    m_event->NoteSeenResult(*result, false);
    return m_eventView->ShowRace(*result, true);
  }
  m_event->NoteVisit();
  AskForTeam();
}

// How a race ended goes before the next one. Who comes a moment too late finds the end of the one that he was in.
std::optional<TeamRace> TeamEventViewController::GetResult() const {
  if (!m_event) return {};
  const auto result = m_event->GetUnseenResult();
  return result || m_event->GetIteration() >= 0 ? result : m_event->GetRace();
}

void TeamEventViewController::AskForTeam() {
  m_eventView->ShowState(TeamEventView::State::Waiting);
  m_event->AssignTeam(engine::Bind(this, [this](bool success) {
    if (success) return OnTeamKnown();
    if (m_event->GetIteration() < 0) return OnMenuBack();  // it has ended meanwhile
    m_eventView->ShowState(TeamEventView::State::NoTeam);
  }));
}

void TeamEventViewController::OnTeamKnown() {
  m_eventView->ShowRace(m_event->GetRace().value(), false);
  if (m_event->TakeWelcome()) m_joinView->Show(*m_Lumora, *m_event);
}

void TeamEventViewController::OnMenuBack() { LeaveFor(Scenes::Lobby); }

// Where the player has played last; in a new run, the last of the lasting stages that he has opened, as in the lobby.
static std::shared_ptr<StageData> FindStage(const LumoraGame& game) {
  if (game.m_gameLogicConfig && game.m_gameLogicConfig->m_stage->IsUnlocked()) return game.m_gameLogicConfig->m_stage;
  auto stages = game.m_stages->GetAllStages();
  std::erase_if(
      stages, [](auto& stage) { return stage->IsStageEventRoom() || !stage->IsUnlocked() || !stage->IsDownloaded(); });
  const auto last = std::ranges::max_element(stages, StageData::CompareStageDisplayOrder);
  return last == stages.end() ? nullptr : *last;
}

void TeamEventViewController::GoOn() {
  if (IsLeaving()) return;
  if (m_eventView->IsOver()) return LeaveFor(m_eventView->HasPrize() ? Scenes::Inbox : Scenes::Lobby);
  const auto stage = FindStage(*m_Lumora);
  if (!stage) return OnMenuBack();
  m_Lumora->PrepareRound(stage);
  LeaveFor(Scenes::GameSetup);
}

/*
 * Sends a tapped event to whatever can show it. OpenEvent picks a function by the event's resource
 * type; that function casts the event to the class it needs, if any, and passes it or its
 * reference on, mostly to the lobby's view controller. GetLobbyViewController is asked anew on
 * each tap and may return null, so its callers test it before use.
 */
#include "screens/lobby/EventNavigationController.h"

#include <map>

#include "core/LumoraGame.h"
#include "core/scenes/CasualSceneManager.h"
#include "engine/base/Log.h"
#include "events/alerts/AlertEvents.h"
#include "events/live/LobbyFeatures.h"
#include "events/modifiers/GameModifierEvents.h"
#include "events/offers/DynamicOfferSets.h"
#include "screens/base/AlertPopup.h"
#include "screens/lobby/LobbySceneController.h"
#include "screens/lobby/LobbyViewController.h"
#include "stages/StageEvents.h"
#include "stages/StagesController.h"

// A dynamic_cast of null gives null, so a missing controller and one of another class both end as
// null.
LobbyViewController* EventNavigationController::GetLobbyViewController() {
  auto* scene = dynamic_cast<LobbySceneController*>(LumoraGame::Get()->m_sceneManager->m_ActiveSceneController.Get());
  return scene ? dynamic_cast<LobbyViewController*>(scene->m_uiController.Get()) : nullptr;
}

// Takes a null alert too, so the callers can pass on what they found without a test.
static void ShowAlert(const std::shared_ptr<Alert>& alert) {
  auto* lobby = EventNavigationController::GetLobbyViewController();
  if (alert && lobby) MakeAlertPopup(*lobby, alert, false);
}

static void OpenAlertEvent(GameEvent& gameEvent) {
  if (auto* event = dynamic_cast<AlertEvent*>(&gameEvent)) ShowAlert(event->m_alert);
}

// The event holds only a reference to its alert, which is looked up at the time of the tap.
static void OpenGameModifierEvent(GameEvent& gameEvent) {
  if (auto* event = dynamic_cast<GameModifierEvent*>(&gameEvent))
    ShowAlert(LumoraGame::Get()->m_alerts->Get(event->m_eventData->alertRef));
}

static void OpenStageEvent(GameEvent& gameEvent) {
  auto* event = dynamic_cast<StageEvent*>(&gameEvent);
  const auto stage = event ? LumoraGame::Get()->m_stages->Get(event->eventData->stageReference) : nullptr;
  if (!stage) return;
  // For a stage that isn't on the device, this tap starts the download and doesn't select the
  // stage. That needs no lobby, so the lobby is fetched only in the other branch.
  if (!stage->IsDownloaded()) {
    stage->DownloadStageBundle();
  } else if (auto* lobby = EventNavigationController::GetLobbyViewController()) {
    lobby->OnStageSelect(stage);
  }
}

static void OpenCollectionEvent(GameEvent& gameEvent) {
  if (auto* lobby = EventNavigationController::GetLobbyViewController())
    lobby->GoToCollectionView(gameEvent.m_reference);
}

static void OpenTeamEvent(GameEvent& gameEvent) {
  if (auto* lobby = EventNavigationController::GetLobbyViewController()) lobby->GoToTeamEvent(gameEvent.m_reference);
}

static void OpenGoalEvent(GameEvent&) {
  if (auto* lobby = EventNavigationController::GetLobbyViewController()) lobby->OnGoalsButtonClick();
}

static void OpenLobbyFeature(GameEvent& gameEvent) {
  auto* feature = dynamic_cast<LobbyFeature*>(&gameEvent);
  auto* lobby = EventNavigationController::GetLobbyViewController();
  if (!feature || !lobby) return;
  // Until the bonus is due, the panel tells how long that takes.
  if (feature->GetFeatureType() == RDLobbyFeature::FeatureType::DailyBonus && !lobby->CheckDailyBonus())
    lobby->OnTimedBonusButtonPressed();
  // The daily bonus ends here as well; what follows is for the store alone.
  if (feature->GetFeatureType() != RDLobbyFeature::FeatureType::Store) return;
  // The parameter names the tab to open. Without one no popup appears, and the log tells which
  // event lacks it.
  if (!feature->GetParameter().empty()) return lobby->ShowStorePopup(feature->GetParameter());
  engine::LogError("entryTab parameter not provided for the Store feature: {}", feature->m_reference);
}

// The offer set handles the tap itself, so no lobby is looked up here.
static void OpenDynamicOfferSetEvent(GameEvent& gameEvent) {
  if (auto* set = dynamic_cast<DynamicOfferSet*>(&gameEvent)) set->OnSaleHudIconClicked();
}

void EventNavigationController::OpenEvent(const std::shared_ptr<GameEvent>& gameEvent,
                                          const std::string& /*previousSceneName*/) {
  // Built at the first call and kept. The keys must match GetResourceType letter for letter; a new
  // kind of event needs an entry here, or its tap does nothing.
  static const std::map<std::string, void (*)(GameEvent&)> m_eventFunctions{
      {"RDAlertEvent", OpenAlertEvent},           {"RDGameModifierEvent", OpenGameModifierEvent},
      {"RDCollectionEvent", OpenCollectionEvent}, {"RDTeamLeaderboardEvent", OpenTeamEvent},
      {"RDStageEvent", OpenStageEvent},           {"RDGoalEvent", OpenGoalEvent},
      {"RDLobbyFeature", OpenLobbyFeature},       {"RDDynamicOfferSet", OpenDynamicOfferSetEvent},
  };
  // A missing event is given the same end position as an unknown type, so the one test below
  // covers both and nothing is called on null.
  const auto open = gameEvent ? m_eventFunctions.find(gameEvent->GetResourceType()) : m_eventFunctions.end();
  if (open != m_eventFunctions.end()) open->second(*gameEvent);
}

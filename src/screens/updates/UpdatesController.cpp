/*
 * Watches the headers of server replies for a forced update and for a sign-in on another device,
 * and shows the message that leads back to the login. HandleRequest only sets the public fields,
 * which others must read. A message goes straight to a popup if there is a canvas; otherwise it is
 * kept, and Update tries again each frame.
 */
#include "screens/updates/UpdatesController.h"

#include <algorithm>
#include <array>

#include "core/LumoraGame.h"
#include "core/scenes/CasualSceneManager.h"
#include "core/web/VexoWebController.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "ui/popups/OkPopup.h"

namespace {

constexpr const char* m_deviceMutexMessage =
    "You have signed in on another device. Please sign in again if you wish to continue playing on this device.";
constexpr const char* m_oldInventoryMessage = "We need to collect your most recent save data.\nPlease reload the game.";
constexpr const char* m_contentUpdateMessage =
    "We've found some new content for you!\n\nWe need to restart to get you up to date!";

// The round, and the bonus game that it has won.
bool IsInRound() {
  const std::string scene = engine::World::Get().GetActiveScene().GetName();
  return std::ranges::any_of(std::array{Scenes::Game, Scenes::PrizeWheel, Scenes::FiftyFifty},
                             [&](Scenes one) { return LumoraGame::GetSceneName(one) == scene; });
}

}  // namespace

void UpdatesController::Initialize() {
  VexoController::Initialize();
  m_forceUpdateVersion = m_forceUpdateUrl = "";
  m_forceUpdateAvailable = false;
  if (auto* web = VexoWebController::Get())
    web->AddAfterResponseHandler(engine::Bind(this, [this](VexoRequest& request) { HandleRequest(request); }));
}

void UpdatesController::HandleRequest(VexoRequest& request) {
  auto* headers = request.ResponseHeaders();
  if (!headers) return;
  auto mutex = headers->find("Vexo-Device-Mutex");
  // Read before the test for errors below, so a failed reply can report it too.
  if (mutex != headers->end() && mutex->second == "VIOLATION") m_mutexViolationDetected = true;

  auto update = headers->find("Vexo-Force-Update");
  if (request.HasError() || update == headers->end()) return;
  auto& value = update->second;
  // Split at the first semicolon: "7.1;page" gives the version "7.1" and the url "page".
  if (auto semicolon = value.find(';'); semicolon != value.npos) {
    m_forceUpdateVersion = value.substr(0, semicolon);
    m_forceUpdateUrl = value.substr(semicolon + 1);
  } else {
    engine::LogError("Error parsing force update header");
    m_forceUpdateVersion = m_forceUpdateUrl = "";
  }
  m_forceUpdateAvailable = true;
}

void UpdatesController::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  if (!pendingLogoutRequest || (m_waitsForRound && IsInRound())) return;
  // The copy outlives the reset of the optional in the call.
  ShowForcedLogoutMessage(std::string(*pendingLogoutRequest));
}

void UpdatesController::ShowForcedLogoutMessage(const std::string& message) {
  engine::Guard("the message of a forced logout", [&] {
    auto* canvas = CasualSceneManager::GetCanvas();
    if (!canvas) {
      // The first message that waits is kept; a later one doesn't replace it.
      if (!pendingLogoutRequest) pendingLogoutRequest = message;
      return;
    }
    OkPopup::CreateWithOk(nullptr, &canvas->GetObject(), message, "", engine::Bind(this, m_resetToLogin), "OK");
    // Cleared only once the popup is made. A direct call comes here too, so it also ends the wait
    // for a round.
    pendingLogoutRequest.reset();
    m_waitsForRound = false;
  });
}

void UpdatesController::ShowForcedLogoutMessage() { ShowForcedLogoutMessage(m_contentUpdateMessage); }
void UpdatesController::TellOfNewContent() {
  // Whatever already waits leads to the same login, and it must not be held back by a round.
  if (pendingLogoutRequest) return;
  pendingLogoutRequest = m_contentUpdateMessage;
  m_waitsForRound = true;
}
void UpdatesController::ShowMutexViolationMessage() { ShowForcedLogoutMessage(m_deviceMutexMessage); }
void UpdatesController::ShowInventoryViolationMessage() { ShowForcedLogoutMessage(m_oldInventoryMessage); }

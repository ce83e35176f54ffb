/*
 * Changes scenes in three steps. LoadScene stores the wanted name, parameters and background and
 * starts a countdown; Update lets it run out and has StartSceneLoad ask the engine for the scene;
 * the engine's event then leads to OnSceneLoaded, which finds the new controller and hands
 * everything over. The pending operation is the lock: while it is set, no other change is
 * accepted, so it has to be cleared on every way out once the handover has been tried.
 */
#include "core/scenes/CasualSceneManager.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "engine/base/Log.h"
#include "engine/card/Display.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"

void CasualSceneManager::Initialize() {
  VexoController::Initialize();
  // The engine calls while the old scene is still there, so that it can hand on its background.
  engine::World::Get().OnSceneLoaded(engine::Bind(this, [this](engine::Scene&) {
    // The event tells of loaded scenes in general. Without a finished operation of our own it is
    // passed over, so OnSceneLoaded logs no error for it.
    if (m_PendingSceneOperation && m_PendingSceneOperation->done) OnSceneLoaded();
  }));
}

bool CasualSceneManager::LoadScene(const std::string& sceneName, engine::Sprite previousBackground,
                                   std::optional<SceneParameters> parameters) {
  if (sceneName.empty() || m_PendingSceneOperation) return false;
  // A negative delay would read as "nothing waits" and the change would never start, hence the
  // floor of 0. A second call during the wait asks for the delay again and restarts the countdown.
  sceneLoadDelayCount = m_ActiveSceneController ? std::max(0.f, m_ActiveSceneController->OnSceneHide()) : 0;
  m_sceneParameters = std::move(parameters);
  m_PendingSceneName = sceneName;
  m_previousBackgroundSprite = std::move(previousBackground);
  if (auto* display = engine::Display::Get(); display && display->GetTextures().LoadsAhead())
    engine::LoadAhead(sceneName);
  m_parentGame->LogEvent("application", "scene_load", {{"next_scene", sceneName}, {"current_scene", m_ActiveScene}});
  return true;
}

void CasualSceneManager::Update(float deltaTime) {
  if (sceneLoadDelayCount < 0) return;
  // A delay of 0.5 at 0.2 seconds a frame goes 0.3, 0.1, -0.1, so loading starts in the third
  // frame. A delay of 0 starts it in the next Update.
  sceneLoadDelayCount -= deltaTime;
  if (sceneLoadDelayCount > 0) return;
  sceneLoadDelayCount = -1;
  StartSceneLoad();
}

bool CasualSceneManager::StartSceneLoad() {
  if (m_PendingSceneName.empty() || m_PendingSceneOperation) return false;
  m_PendingSceneOperation = engine::World::Get().LoadScene(m_PendingSceneName);
  if (m_PendingSceneOperation) return true;
  engine::LogError("There is no scene \"{}\"", m_PendingSceneName);
  // The operation is still null here, so the next LoadScene is accepted.
  m_PendingSceneName.clear();
  return false;
}

bool CasualSceneManager::OnSceneLoaded() {
  if (!m_PendingSceneOperation) return engine::LogError("Error no scene was available to activate"), false;
  if (!m_PendingSceneOperation->done) return engine::LogError("Error scene loading still in progress."), false;

  // What fails in one of the two scenes must not leave the change half done: then no other could follow.
  engine::Sprite background;
  if (m_ActiveSceneController) {
    // Taken before Cleanup, which may let go of the background.
    background = m_ActiveSceneController->GetActiveBackground();
    engine::Guard(m_ActiveScene, [&] { m_ActiveSceneController->Cleanup(); });
  }
  // Set before the search, because FindController and the messages below name the new scene.
  m_ActiveScene = m_PendingSceneName;
  CasualSceneController* controller = FindController();
  m_ActiveSceneController = controller;
  if (controller) {
    engine::Guard(m_ActiveScene, [&] { HandOver(*controller, std::move(background)); });
  } else {
    engine::LogError("Error, loaded scene does not contain a valid SceneController: {}", m_ActiveScene);
  }
  // Until here a LoadScene from within the controller's Initialize is refused. The controller's
  // own OnSceneLoaded runs after the reset, so from there the next change can be asked for.
  m_PendingSceneOperation = nullptr;
  m_PendingSceneName.clear();
  if (controller) controller->OnSceneLoaded();
  return controller;
}

void CasualSceneManager::HandOver(CasualSceneController& controller, engine::Sprite background) {
  controller.SetActiveGame(m_parentGame);
  // The exchange leaves none behind, so parameters reach one controller only. Game and parameters
  // come before Initialize, which can then read them.
  controller.SetSceneParameters(std::exchange(m_sceneParameters, {}));
  controller.Initialize();
  controller.SetActiveBackground(std::move(background));
  if (controller.m_uiController) {
    controller.m_uiController->SetPreviousViewBackground(m_previousBackgroundSprite);
  } else {
    engine::LogError("Error SceneController does not have a viewController assigned! {}:{}", m_ActiveScene,
                     controller.GetObject().GetName());
  }
}

// Looks at the root objects alone. With several controllers the first root's wins, and the search
// ends at the second with a note in the log.
CasualSceneController* CasualSceneManager::FindController() const {
  CasualSceneController* first = nullptr;
  for (auto& root : engine::World::Get().GetActiveScene().GetRoots()) {
    auto* controller = root->Get<CasualSceneController>();
    if (controller && first) {
      engine::LogInfo("Warning: Multiple SceneControllers present in: {}", m_ActiveScene);
      break;
    }
    if (controller) first = controller;
  }
  return first;
}

float CasualSceneManager::GetSceneLoadingProgress() const {
  // Also 1 during the hide countdown, as the engine has no operation yet.
  return m_PendingSceneOperation ? m_PendingSceneOperation->progress : 1;
}
bool CasualSceneManager::IsSceneLoadingComplete() const {
  return !m_PendingSceneOperation || m_PendingSceneOperation->done;
}

engine::Canvas* CasualSceneManager::GetCanvas() {
  auto game = CasualGame::Get();
  auto* manager = game ? game->m_sceneManager : nullptr;
  return manager && manager->m_ActiveSceneController ? manager->m_ActiveSceneController->GetCanvas() : nullptr;
}
engine::RectTransform* CasualSceneManager::GetCanvasTransform() {
  auto* canvas = GetCanvas();
  return canvas ? canvas->GetObject().GetRect() : nullptr;
}

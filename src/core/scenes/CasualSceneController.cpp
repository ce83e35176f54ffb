/*
 * Runs a scene's root object from waking to display. It hides itself on waking, and Initialize
 * shows it again and sets up the background and the UI. The game has to be set before that,
 * because the sleep time and scene changes go through it. Background and UI controller are
 * optional, and the calls that need them check for them.
 */
#include "core/scenes/CasualSceneController.h"

#include "core/CasualGame.h"
#include "core/scenes/CasualSceneManager.h"
#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/scene/World.h"

COMPONENT_FIELDS(CasualSceneController, RootCanvas, bScreenRespectsSafeArea, sceneHideDelay, m_Background,
                 m_uiController)

void CasualSceneController::SetActiveGame(CasualGame* game) { m_ActiveGame = game; }

void CasualSceneController::OnWake() {
  // Keeps the scene out of sight until Initialize turns it on.
  GetObject().SetActive(false);
  if (bScreenRespectsSafeArea) AdjustUIToSafeArea();
}

void CasualSceneController::Initialize() {
  GetObject().SetActive(true);
  m_bInitialized = true;
  if (m_Background) m_Background->Init();
  if (m_uiController) m_uiController->Initialize(*this);
  // The game is asked only if the scene lets the screen sleep; m_ActiveGame must not be null then.
  engine::TheScreen().sleepTimeout =
      ShouldPreventScreenSleep() ? engine::Screen::kNeverSleeps : m_ActiveGame->GetScreenSleepTimeInSeconds();
}

void CasualSceneController::OnSceneLoaded() {
  // Only reports the mistake; the scene is not initialised here.
  if (!m_bInitialized) engine::LogError("Error CasualScene not initialized! {}", GetObject().GetName());
}

bool CasualSceneController::GoToScene(const std::string& scene, engine::Sprite previousBackground,
                                      std::optional<SceneParameters> parameters) {
  return m_ActiveGame->m_sceneManager->LoadScene(scene, std::move(previousBackground), std::move(parameters));
}

const CasualSceneState* CasualSceneController::GetSceneState() const {
  if (!m_parameters) return nullptr;
  auto found = m_parameters->find(PARAM_CURR_SCENE_STATE);
  // Casting through the pointer gives null instead of throwing when the entry holds another type.
  // The result points into m_parameters, so it is good only while that entry stays.
  return found == m_parameters->end() ? nullptr : std::any_cast<CasualSceneState>(&found->second);
}

// ---------- where it is drawn

engine::Canvas* CasualSceneController::GetCanvas() {
  // Whatever canvas the search below finds or makes is kept in RootCanvas, so later calls end
  // here.
  if (RootCanvas) return RootCanvas.Get();
  engine::LogInfo("ViewController missing RootCanvas reference ({})", GetObject().GetName());
  // Takes the first canvas among all the world's objects, not just those below this scene.
  for (engine::Object* object : engine::World::Get().GetAllObjects()) {
    if (auto* canvas = object->Get<engine::Canvas>()) {
      RootCanvas = canvas;
      return canvas;
    }
  }
  engine::LogInfo("Warning, No Canvas found in scene - creating a temporary one");
  auto* made = engine::Object::Make("TempCanvas");
  made->MakeRect();
  // Hung below the scene's object, so that it belongs to this scene.
  made->SetParent(&GetObject(), true);
  auto* canvas = made->Add<engine::Canvas>();
  canvas->SetReference({1024, 768}, 120);
  RootCanvas = canvas;
  return canvas;
}

void CasualSceneController::AdjustUIToSafeArea() {
  auto& screen = engine::TheScreen();
  auto& safe = screen.safeArea;
  auto* place = m_uiController ? m_uiController->GetObject().GetRect() : nullptr;
  // Without a UI controller or its rectangle there is nothing to move, and a safe area as large as
  // the screen needs no change.
  if (!place || safe == engine::Screen::Area{0, 0, screen.width, screen.height}) return;
  engine::Vec2 whole{float(screen.width), float(screen.height)};
  // Anchors are fractions of the screen: with a width of 2000 and a safe area 1800 wide from x =
  // 100, they run from 0.05 to 0.95.
  place->SetAnchors({float(safe.x) / whole.x, float(safe.y) / whole.y},
                    {float(safe.x + safe.width) / whole.x, float(safe.y + safe.height) / whole.y});
  // Size and offset go to zero so that the anchors alone decide the place.
  place->SetSizeDelta({});
  place->SetAnchoredPosition({});
}

// ---------- its background

void CasualSceneController::SetActiveBackground(engine::Sprite newBG) {
  // An empty sprite is ignored and the present background stays.
  if (m_Background && newBG) m_Background->SetActiveBackground(std::move(newBG));
}

engine::Sprite CasualSceneController::GetActiveBackground() const {
  // The answer may be an empty sprite, so callers that pass it on to GoToScene may hand over none.
  if (m_Background) return m_Background->GetActiveBackground();
  engine::LogInfo("Trying to get a Background where none exists.");
  return {};
}

void CasualSceneController::AnimateToActiveBackground(engine::Sprite newBG, float duration) {
  // As above, an empty sprite starts no fade.
  if (m_Background && newBG) m_Background->AnimateToNewBackground(std::move(newBG), duration);
}

void CasualSceneController::DimActiveBG(engine::Color color) {
  if (m_Background) m_Background->DimActiveBG(color);
}

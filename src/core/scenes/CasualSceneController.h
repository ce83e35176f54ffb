// The base of every screen's controller: the one component of a scene that the scene manager talks to. It sleeps,
// hidden, until the manager hands the scene over.
#pragma once
#include <optional>
#include <string>

#include "core/scenes/CasualSceneBackgroundController.h"
#include "core/scenes/CasualSceneState.h"
#include "core/scenes/SceneViewController.h"
#include "engine/draw/Canvas.h"

class CasualGame;

class CasualSceneController : public engine::Component {
  COMPONENT(CasualSceneController, engine::Component)
 public:
  static constexpr const char* PARAM_CURR_SCENE_STATE = "sceneState";  // a CasualSceneState
  static constexpr const char* PARAM_PREV_SCENE = "prevSceneName";
  static constexpr const char* PARAM_PREV_SCENE_STATE = "prevSceneState";

  virtual void Initialize();
  virtual bool Show() { return true; }
  virtual bool Exit(bool /*bForced*/) { return true; }
  virtual bool CanExit() { return true; }
  virtual bool IsInitialized() { return m_bInitialized; }
  virtual void OnSceneLoaded();  // heirs call this one as well
  virtual void HandleBackButtonPress() {}
  virtual bool ShouldPreventScreenSleep() { return false; }
  virtual float OnSceneHide() { return sceneHideDelay; }  // seconds that the scene stays once the next one is asked for
  virtual void Cleanup() {}

  // How screens change scene. False when a change is on its way already.
  bool GoToScene(const std::string& scene, engine::Sprite previousBackground = {},
                 std::optional<SceneParameters> parameters = {});
  const CasualSceneState* GetSceneState() const;
  void SetSceneParameters(std::optional<SceneParameters> parameters) { m_parameters = std::move(parameters); }
  void SetActiveGame(CasualGame* game);

  engine::Canvas* GetCanvas();  // makes one when there is none
  void AdjustUIToSafeArea();

  void SetActiveBackground(engine::Sprite newBG);
  engine::Sprite GetActiveBackground() const;
  void AnimateToActiveBackground(engine::Sprite newBG, float duration);
  void DimActiveBG(engine::Color color);

  engine::Handle<SceneViewController> m_uiController;
  engine::Handle<CasualGame> m_ActiveGame;
  std::optional<SceneParameters> m_parameters = SceneParameters();
  bool m_bInitialized = false;

 protected:
  void OnWake() override;

  engine::Handle<engine::Canvas> RootCanvas;
  bool bScreenRespectsSafeArea = false;
  float sceneHideDelay = 0;
  engine::Handle<CasualSceneBackgroundController> m_Background;
};

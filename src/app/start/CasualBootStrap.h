// The first scene's component: starts the services, signs the player in and opens the splash screen.
#pragma once
#include <string>

#include "core/CasualGame.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFile.h"

class CasualBootStrap : public engine::Component {
  COMPONENT(CasualBootStrap, engine::Component)
  HANDLERS(CasualBootStrap, Quit)
 public:
  virtual void SetOrientation() {}
  virtual void StartFramework();
  virtual void GoToSplashScreen();
  void Quit();

 protected:
  void OnWake() override;
  void OnFrame(float seconds) override;

  engine::Handle<CasualGame> CoreGameModule;  // stands in the scene beside this one, and stays when it goes
  std::string SplashScene;
  float StarupDelay = 1;
  float FacebookTimeout = 10;  // seconds that the social network may take to get ready
  engine::Handle<engine::Image> sceneBackground;

 private:
  static constexpr double kSilence = 1.5;  // seconds that a login may take without a word about it
  void Try(const std::function<void()>& step);
  void OnLoggedIn(engine::Sprite background);
  engine::Handle<engine::Object> m_waiting;  // says that a login takes its time
  engine::Handle<engine::Object> m_failure;  // says for which reason the game can't start
  engine::Handle<engine::Text> m_reason;
  bool m_bStartupComplete = false;
  float m_timeAlive = 0;
  double startTime = 0;
};

class LMBootstrap : public CasualBootStrap {
  COMPONENT(LMBootstrap, CasualBootStrap)
 public:
  void SetOrientation() override;  // landscape only
};

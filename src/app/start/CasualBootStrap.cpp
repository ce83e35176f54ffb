/*
 * Takes the game from the first frame to the splash scene in steps driven by OnFrame. After a
 * short delay StartFramework creates and initializes the game; then the login waits until the
 * social network is ready or its time is up; when the login is done, the content is loaded and the
 * splash scene opened. The steps taken by OnFrame run inside Try, which on an exception stops them
 * all and shows the reason. Progress is kept in m_bStartupComplete, FacebookTimeout and startTime.
 */
#include "app/start/CasualBootStrap.h"

#include "accounts/login/VexoAuth.h"
#include "accounts/support/AccountDeletion.h"
#include "app/game/ForgetPlayer.h"
#include "core/scenes/CasualSceneManager.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/platform/Application.h"
#include "engine/platform/Device.h"
#include "engine/ui/Input.h"
#include "refdata/CasualDataStoreController.h"

COMPONENT_FIELDS(CasualBootStrap, SplashScene, StarupDelay, FacebookTimeout, sceneBackground, m_waiting, m_failure,
                 m_reason)
COMPONENT_FIELDS(LMBootstrap)

void CasualBootStrap::OnWake() {
  CoreGameModule = CasualGame::Get();
  if (!CoreGameModule) engine::LogError("Error no CasualGame module present");
  if (SplashScene.empty()) engine::LogError("Error no SplashScene present");
  // Without a game or a scene to go to there is nothing to start, so the flag is set and the
  // component switched off before any frame can use the missing game.
  m_bStartupComplete = !CoreGameModule || SplashScene.empty();
  if (m_bStartupComplete) return SetEnabled(false);
  SetOrientation();
}

void CasualBootStrap::OnFrame(float seconds) {
  if (!m_bStartupComplete) {
    m_timeAlive += seconds;
    // StartFramework sets the flag, so it runs once, and the same frame may go on to the lines for
    // the login.
    if (m_timeAlive > StarupDelay) Try([this] { StartFramework(); });
  }
  if (m_failure && m_failure->IsRunning() && engine::Input::Get().WentBackDown()) Quit();
  // A startTime of zero means that nothing has started or that it has failed, and then the player
  // isn't told to wait.
  if (m_waiting && startTime && engine::RealTime() - startTime > kSilence) m_waiting->SetActive(true);
  if (!m_bStartupComplete || FacebookTimeout <= 0) return;
  FacebookTimeout -= seconds;
  // Waiting goes on only while there is time left and the network isn't ready; with 7 of the 10
  // seconds left, a ready network still lets the login begin at once.
  if (FacebookTimeout > 0 && !CoreGameModule->m_authenticator->IsFacebookReady()) return;
  // Set before the step, so that the check above keeps later frames from logging in again.
  FacebookTimeout = -1;
  Try([this] { GoToSplashScreen(); });
}

// What fails here, fails again in the next frame: nearly always there is no folder to keep the player's files in.
void CasualBootStrap::Try(const std::function<void()>& step) {
  try {
    step();
  } catch (const std::exception& error) {
    engine::LogError("The game can't start: {}", error.what());
    m_bStartupComplete = true;
    // These zeros keep OnFrame from going on to the login and from showing the waiting sign over
    // the failure.
    FacebookTimeout = startTime = 0;
    if (m_reason) m_reason->SetText(fmt::format("The game can't start.\n\n{}", error.what()));
    if (m_waiting) m_waiting->SetActive(false);
    if (m_failure) m_failure->SetActive(true);
  }
}

void CasualBootStrap::Quit() { engine::RequestQuit(); }

void CasualBootStrap::StartFramework() {
  // Comes first, as both the waiting sign and the reported loading time count from here.
  startTime = engine::RealTime();
  // A deletion that was broken off is finished before the game is created.
  if (AccountDeletion::IsUnfinished()) ForgetPlayer();
  CoreGameModule->Create();
  CoreGameModule->Initialize();
  CoreGameModule->m_dataStoreController->GetBaseDataStore().ReadDefaultsAhead([] {});  // while the player is signed in
  m_bStartupComplete = true;
}

void CasualBootStrap::GoToSplashScreen() {
  CoreGameModule->Login(
      engine::Bind(this, [this, background = sceneBackground ? sceneBackground->GetSprite() : engine::Sprite()] {
        OnLoggedIn(background);
      }));
}

void CasualBootStrap::OnLoggedIn(engine::Sprite background) {
  CoreGameModule->LoadContent({});
  // The seconds run from StartFramework to the end of LoadContent, cut to whole ones: 3.8 is
  // reported as 3.
  CoreGameModule->LogEvent("application", "black_screen",
                           {{"load_type", "login"},
                            {"total_seconds", engine::TruncateToInt(engine::RealTime() - startTime)},
                            {"total_queries", 0},
                            {"total_failures", 0},
                            {"load_source", ""}});
  CoreGameModule->m_sceneManager->LoadScene(SplashScene, std::move(background));
}

void LMBootstrap::SetOrientation() {
  engine::TheScreen().allowed = {
      .portrait = false, .portraitUpsideDown = false, .landscapeLeft = true, .landscapeRight = true};
}

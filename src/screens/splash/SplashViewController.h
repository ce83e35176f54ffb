// Decides when the load begins, follows it, and goes on to the lobby.
//
// Who is offline, or connected to the social network, starts by himself after a second; everybody else presses a
// button.
#pragma once
#include "screens/base/LMCasualViewController.h"
#include "screens/splash/SplashView.h"
#include "ui/popups/OkPopup.h"

class SplashViewController : public LMCasualViewController {
  COMPONENT(SplashViewController, LMCasualViewController)
 public:
  bool LoadGame();  // false when this player may not start, which a popup then explains
  void LoginViaFacebook();

 protected:
  void Initialize(CasualSceneController& parentController) override;
  void OnFrame(float seconds) override;
  void OnPause(bool paused) override;

 private:
  static constexpr float kLongestSignIn = 4;  // seconds after the return from the network's own app
  static constexpr double kPatience = 5;      // seconds without any news of a download
  static constexpr double kLongestWait = 20;  // seconds for all downloads, however much there is
  static constexpr float kWaitForLoad = 1;    // seconds until the game starts by itself
  std::string GetWarning() const;             // what is wrong with this device; mostly nothing
  bool CheckForBlockGameStart();
  bool ShowForcedUpdates();
  void StartByItself(float seconds);
  void UpdateLoadingState();
  void GoToLobby();

  engine::Linked<SplashView> m_splashView;
  bool m_bIsLoading = false;
  bool m_bTransitionStarted = false;
  engine::Handle<OkPopup> m_reason;  // why the game can't start, or not yet
  int m_totalBundleDownload = -1;    // packages that were missing after the load; -1: not counted yet
  float m_downloaded = -1;           // their share that has come, and when it last grew
  double m_lastDownload = 0;
  double m_downloadBegin = 0;
  bool m_backgrounded = false;  // the player left for the social sign-in and came back
  float m_timeSinceBackgrounded = 0;
  // Its window is gone. What follows is between the player and the account service, which may take their time.
  bool m_hasNetworkAnswered = false;
  bool m_staysGuest = false;
  bool m_startsByItself = false;  // the buttons are gone, even if the network is back by now
  float waitForLoad = kWaitForLoad;
};

// Any reply of any server may say that this version is too old to play, or that the player has signed in on another
// device. Screens look here before they let the player play.
//
// The message that ends in a sign-out comes from here too. Asked for before there is a screen, it waits for one.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/VexoController.h"

class VexoRequest;

class UpdatesController : public VexoController {
 public:
  explicit UpdatesController(std::function<void()> resetToLogin) : m_resetToLogin(std::move(resetToLogin)) {}
  void Initialize() override;
  void Update(float deltaTime) override;

  void HandleRequest(VexoRequest& request);

  void ShowForcedLogoutMessage(const std::string& message);
  void ShowForcedLogoutMessage();  // there is new content
  void TellOfNewContent();         // the same, but a round that is paid for ends first
  void ShowSignInMessage() { ShowForcedLogoutMessage(); }
  void ShowMutexViolationMessage();
  void ShowInventoryViolationMessage();

  bool m_forceUpdateAvailable = false;
  std::string m_forceUpdateVersion;
  std::string m_forceUpdateUrl;
  bool m_mutexViolationDetected = false;

 private:
  const std::function<void()> m_resetToLogin;
  std::optional<std::string> pendingLogoutRequest;
  bool m_waitsForRound = false;
};

// The player's login, as far as the game object asks for it.
#pragma once
#include <optional>
#include <string>

#include "core/VexoController.h"

class VexoAuth : public VexoController {
 public:
  enum AuthenticationStatus { Initializing, Unauthenticated, Authenticating, AuthenticationFailed, Authenticated };

  virtual std::optional<std::string> GetAccessToken() = 0;  // only while authenticated
  virtual std::string GetUserID() = 0;                      // empty before the first login
  virtual int GetUserCreationTime() = 0;                    // Unix seconds, 0 when it isn't known
  virtual bool IsSignedIn() = 0;                            // somebody has logged in on this device
  virtual bool IsAuthenticated(int currentTime) = 0;        // and that login is still good

  AuthenticationStatus m_authenticationStatus = Initializing;
};

// Signs the player in to the account service and keeps them signed in: as a guest of this device, or through the social
// network. The access token is renewed before it runs out. When that fails, or when the service was away at the start,
// the player is signed in again, with growing pauses, and nothing of it disturbs him.
//
//   m_authenticator = Register(std::make_unique<VexoAuth>(
//       m_environment->authServiceURL, webSend, GetMarnCredentialPath(), m_facebook,
//       VexoAuth::Callbacks{.IsOnline = ..., .OnSignedInAgain = ..., .OnUserIDChanged = ...}));
#pragma once
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "accounts/login/VexoAuthCredential.h"
#include "core/VexoController.h"
#include "core/WebSend.h"
#include "engine/base/JsonValue.h"

class CasualFacebook;
struct FacebookAccessToken;
struct WebResponse;

class VexoAuth : public VexoController {
 public:
  enum AuthenticationStatus { Initializing, Unauthenticated, Authenticating, AuthenticationFailed, Authenticated };
  enum class AuthTokenRefreshStatus { Initializing, Refreshing, RefreshFailed, Refreshed };
  struct Callbacks {
    std::function<bool()> IsOnline;
    std::function<void(double loginSentTime)> OnSignedInAgain;
    std::function<void(const std::string& oldUserID, const std::string& newUserID)> OnUserIDChanged;
  };
  using OnLogin = std::function<void(AuthenticationStatus status)>;
  using OnLink = std::function<void(AuthenticationStatus status, FacebookLinkStatus linkStatus)>;
  using OnSuccess = std::function<void(bool success)>;
  using OnToken = std::function<void(bool success, const std::optional<FacebookAccessToken>& token)>;

  VexoAuth(std::string endpoint, WebSend webInterface, std::string credentialPath, CasualFacebook* casualFacebook,
           Callbacks game);

  void Initialize() override;
  bool LoadContent() override;  // reads the stored login, once
  void Update(float deltaTime) override;
  void OnPauseChanged(bool paused);
  void OnTokenRefused(const std::string& access_token);  // by some service, though it hasn't run out

  void Login(OnLogin onComplete, bool forceFacebook = false);
  // The access token of the player whom the social account belongs to, without going over to him. None if that fails.
  void FindSocialPlayer(std::function<void(const std::optional<std::string>& access_token)> onComplete);
  void ConnectToFacebook(OnLink onComplete);  // links the social account to the player who is signed in
  void UnlinkFacebook(OnSuccess onComplete);  // these two take a login away from the account
  void UnlinkGuest(OnSuccess onComplete);
  void GetFacebookAccessToken(OnToken onComplete);

  // Virtual are those by which the game object knows the player.
  virtual std::optional<std::string> GetAccessToken();  // only while authenticated
  virtual std::string GetUserID();                      // empty before the first login
  virtual int GetUserCreationTime();                    // Unix seconds, 0 when it isn't known
  virtual bool IsSignedIn();                            // somebody has logged in on this device
  virtual bool IsAuthenticated(int currentTime);        // and that login is still good
  // The last login was neither accepted nor refused, so nobody knows whether this player is still signed in.
  bool IsServiceAway() const { return m_isServiceAway; }
  // Until that is done, the services refuse what this player sends.
  bool IsRenewingLogin() { return IsSignedIn() && m_authRefreshStatus != AuthTokenRefreshStatus::Refreshed; }
  bool IsLoginLost() const { return m_authenticationCredential.isLost; }
  bool IsLoginKept() const { return m_authenticationCredential.isKept; }  // otherwise the next start makes a new player
  std::int64_t GetLoginTime();  // by the server's clock, in milliseconds; 0 when there is none
  std::string FacebookID() const { return std::to_string(m_facebookID); }  // "0" when there is none
  bool IsFacebookReady() const;
  bool IsConnectedToFacebook();
  void ForceLegacyAuthCredentials(bool isFacebookConnected, const std::string& legacyCredential);

  AuthenticationStatus m_authenticationStatus = Initializing;
  AuthTokenRefreshStatus m_authRefreshStatus = AuthTokenRefreshStatus::Initializing;

 private:
  static constexpr double kNever = std::numeric_limits<double>::max();
  using OnGuest = std::function<void(const WebResponse& response, const std::string& credential)>;
  void LoginViaGuest(const WebSend& webInterface, OnLogin onComplete);
  void TryGuests(std::vector<VexoAuthCredential> guests, const WebResponse& newPlayer, OnGuest onAnswer);
  void LoginViaFacebook(OnLogin onComplete);
  void ParseLoginResponse(const WebResponse& response, bool isFacebookLogin, const std::string& credential);
  void RefreshAuthToken();
  void OnRefreshed(const WebResponse& response);
  void Reauthenticate();
  void PlanReauthentication();
  void ScheduleRefresh();
  // The token of the social network's SDK, started and logged in if need be. None after a line in the log.
  void AskForFacebookToken(const char* loginError, std::function<void(const FacebookAccessToken*)> onComplete);
  void Send(const char* route, engine::JsonValue parameters, std::function<void(const WebResponse&)> onComplete);
  void Send(const WebSend& webInterface, const char* route, engine::JsonValue parameters,
            std::function<void(const WebResponse&)> onComplete);

  const std::string m_endpoint;
  const WebSend m_webInterface;
  CasualFacebook* const m_casualFacebook;
  const Callbacks m_game;
  VexoAuthCredential m_authenticationCredential;
  bool m_bContentLoaded = false;
  std::int64_t m_facebookID = 0;
  // By the program's running time: the game's clock may be set in between.
  double m_lastTokenTime = 0;
  double m_nextTokenRefreshTime = kNever;
  double m_nextAuthRetry = kNever;
  float m_ReauthenticateBackoffMultiplier = 1;
  bool m_RefreshTokenValid = false;
  bool m_isServiceAway = false;
  bool m_isReauthenticating = false;
  bool m_keepsLink = false;    // if the social login fails: the player didn't want that
  bool m_isForgotten = false;  // by the service, which would make a new player at each further try
};

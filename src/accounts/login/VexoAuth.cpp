/*
 * Signs the player in as a guest or through Facebook, and keeps him signed in while the game runs.
 * LoadContent comes before Login. A Facebook login that fails falls back to the guest, and both
 * replies end in ParseLoginResponse, which fills the shared credential and plans the next refresh.
 * Update then renews the token before it runs out; when that fails, or the service is away, it
 * logs in again with growing pauses. The flags for a silent service, a forgotten player and a
 * running reauthentication steer what each reply may change.
 */
#include "accounts/login/VexoAuth.h"

#include <algorithm>
#include <cmath>

#include "accounts/login/AccountReplies.h"
#include "accounts/social/CasualFacebook.h"
#include "core/JSONHelper.h"
#include "core/web/GiveUp.h"
#include "core/web/WebAnswer.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/Application.h"

using engine::LogError;
using engine::LogInfo;
using engine::LogWarning;

namespace {

// A token that lives 3600 seconds is renewed 3240 seconds after it came, which leaves 360 for a
// slow answer.
constexpr double m_RefreshBufferThrottle = 0.9;  // of the token's life
constexpr double kShortestLife = 60;             // seconds: a service that refuses even new ones isn't asked for more
constexpr float kSilentPatience = 1;             // seconds
// The pause is this times a multiplier that doubles each time: at 8 it is 0.8 seconds, then 1.6,
// and from 100 on it stays at 10.
constexpr float m_ReauthenticateBackoffBase = 0.1f;
constexpr float m_MaxReauthenticateBackoff = 10;
constexpr float m_ReauthenticateBackoffRate = 2;

// Whole seconds, in step with those of the server's clock.
double Now() { return std::floor(engine::RealTime()); }

// A text that is no number gives 0, which stands for no Facebook player.
std::int64_t ReadId(const std::string& text) { return engine::ReadNumber<std::int64_t>(text).value_or(0); }

// Only 401 and 403 count as the service's own no. Other failures mean that it is away, which keeps
// the player and his link and leads to another try.
bool IsRefusal(const WebResponse& response) {
  return response.ErrorData && (response.ErrorData->status == 401 || response.ErrorData->status == 403);
}

engine::JsonValue SocialLogin(const FacebookAccessToken& token, std::int64_t facebookID) {
  return {{"access_token", token.TokenString}, {"facebook_id", facebookID}};
}

}  // namespace

VexoAuth::VexoAuth(std::string endpoint, WebSend webInterface, std::string credentialPath,
                   CasualFacebook* casualFacebook, Callbacks game)
    : m_endpoint(std::move(endpoint)),
      m_webInterface(std::move(webInterface)),
      m_casualFacebook(casualFacebook),
      m_game(std::move(game)),
      m_authenticationCredential(std::move(credentialPath)) {}

void VexoAuth::Initialize() {
  VexoController::Initialize();
  m_authenticationStatus = Unauthenticated;
  // No token has come yet; this status keeps Update and OnPauseChanged from renewing one before
  // the first login.
  m_authRefreshStatus = AuthTokenRefreshStatus::Refreshing;
}

bool VexoAuth::LoadContent() {
  // Read only once: a second load would put the stored state over what a login has changed since.
  if (!m_bContentLoaded) m_authenticationCredential.Load();
  return m_bContentLoaded = true;
}

void VexoAuth::Send(const char* route, engine::JsonValue parameters,
                    std::function<void(const WebResponse&)> onComplete) {
  Send(m_webInterface, route, std::move(parameters), std::move(onComplete));
}

void VexoAuth::Send(const WebSend& webInterface, const char* route, engine::JsonValue parameters,
                    std::function<void(const WebResponse&)> onComplete) {
  // Bound to this object, so an answer that comes after its end calls nobody.
  auto request = std::make_shared<WebRequest>(
      m_endpoint + route,
      engine::Bind(this, [onComplete = std::move(onComplete)](const WebResponse& response, const WebRequest&) {
        onComplete(response);
      }));
  request->m_parameters = std::move(parameters);
  webInterface(std::move(request));
}

// ---------- who is playing

std::optional<std::string> VexoAuth::GetAccessToken() {
  // While a login is under way the old token is still there, but it isn't handed out.
  if (m_authenticationStatus == Authenticated) return m_authenticationCredential.access_token;
  LogError("Not authenticated");
  return {};
}

std::int64_t VexoAuth::GetLoginTime() {
  if (m_authenticationStatus == Authenticated) return m_authenticationCredential.login_time;
  LogError("Not Authenticated");
  return 0;
}

std::string VexoAuth::GetUserID() { return m_authenticationCredential.user_id; }
int VexoAuth::GetUserCreationTime() { return int(m_authenticationCredential.userCreationDateTime); }
// Tells whether a player is known on this device, not whether the service has confirmed him in
// this run. That is what lets the game go on while the service is silent.
bool VexoAuth::IsSignedIn() { return !m_authenticationCredential.user_id.empty(); }

// A working refresh token is enough, even when the access token has run out, since a new one can
// be had with it.
bool VexoAuth::IsAuthenticated(int currentTime) {
  return m_RefreshTokenValid ||
         (m_authenticationCredential.is_valid && m_authenticationCredential.expiration_time > currentTime);
}

bool VexoAuth::IsFacebookReady() const { return m_casualFacebook->IsFacebookInitialized(); }

bool VexoAuth::IsConnectedToFacebook() {
  if (!m_bContentLoaded) {
    LogError("Cannot check facebook connection before loaded");
    return false;
  }
  if (m_authenticationStatus == Authenticated) return m_authenticationCredential.is_facebook_connected;
  LogWarning("User not logged in");
  return false;
}

// Both fields matter to the next Login: the flag chooses the way through Facebook, and the
// credential is what a guest login sends.
void VexoAuth::ForceLegacyAuthCredentials(bool isFacebookConnected, const std::string& legacyCredential) {
  m_authenticationCredential.is_facebook_connected = isFacebookConnected;
  m_authenticationCredential.credential = legacyCredential;
}

// ---------- login

void VexoAuth::Login(OnLogin onComplete, bool forceFacebook) {
  if (!onComplete) onComplete = [](AuthenticationStatus) {};
  // Set before anything is sent, because Update starts no retry while this status lasts.
  m_authenticationStatus = Authenticating;
  if (!m_bContentLoaded) {
    LogError("Error, cannot authenticate before LoadContent");
    m_authenticationStatus = AuthenticationFailed;
    return onComplete(AuthenticationFailed);
  }
  // Remembers the link as it was at the start, so that the fallback to a guest doesn't cut it
  // merely because the service was silent. It is cleared when Facebook gives no token or the
  // service turns the social login down.
  m_keepsLink = m_authenticationCredential.is_facebook_connected;
  if (!forceFacebook && !m_keepsLink) {
    LogInfo("Logging in as guest");
    return LoginViaGuest(m_webInterface, std::move(onComplete));
  }
  LogInfo("Logging in via facebook");
  LoginViaFacebook([this, onComplete = std::move(onComplete)](AuthenticationStatus status) {
    // Only a failure goes on to the guest; the caller hears one result for both tries.
    if (status != AuthenticationFailed) return onComplete(status);
    // Nobody waits twice for a service that is silent. Whoever is known here plays on, and is signed in when it
    // answers.
    const bool isSilent = m_isServiceAway && IsSignedIn();
    // The guest login gets one second here, since the social one has already waited for the same
    // service.
    LoginViaGuest(isSilent ? GiveUpAfter(kSilentPatience, m_webInterface) : m_webInterface, onComplete);
  });
}

void VexoAuth::LoginViaGuest(const WebSend& webInterface, OnLogin onComplete) {
  OnGuest onAnswer = [this, onComplete = std::move(onComplete)](auto& response, auto& credential) {
    // The credential is the one that was sent for this reply, which after TryGuests may be that of
    // an earlier guest.
    ParseLoginResponse(response, false, credential);
    if (!m_authenticationCredential.is_facebook_connected) {
      m_facebookID = 0;
      // A game that ended while he was connecting left him signed in there, so no page would offer it any more.
      if (!m_isReauthenticating) m_casualFacebook->LogOut();
    }
    onComplete(m_authenticationStatus);
  };
  // Copied, so that the reply is matched with what was sent even if the member changes meanwhile.
  const std::string credential = m_authenticationCredential.credential;
  Send(webInterface, "/login/guest", {{"credential", credential}}, [=, this](const WebResponse& response) {
    // Four things must hold: a player is known here, this isn't a reauthentication, the service
    // answered with success, and its reply names someone else. A reauthentication is left out
    // because ParseLoginResponse turns such a reply down by itself.
    const bool isUnknown = IsSignedIn() && !m_isReauthenticating && response.Success &&
                           m_authenticationCredential.IsForAnother(response.ResponseText.value_or(""));
    isUnknown ? TryGuests(m_authenticationCredential.FindEarlierGuests(), response, onAnswer)
              : onAnswer(response, credential);
  });
}

// To a login that it doesn't know, the service answers with a new player each time. Before he takes the place of who
// plays here, it is asked for those who did so earlier: one of them may be known.
void VexoAuth::TryGuests(std::vector<VexoAuthCredential> guests, const WebResponse& newPlayer, OnGuest onAnswer) {
  // Nobody earlier was known, so the new player from the first reply is taken after all. That
  // reply travels along through each step for this case.
  if (guests.empty()) {
    m_authenticationCredential.isLost = true;  // he is told why he finds nothing of his own
    return onAnswer(newPlayer, m_authenticationCredential.credential);
  }
  // Asked from the end of the list, one at a time, each request starting only after the previous
  // answer.
  const VexoAuthCredential guest = guests.back();
  guests.pop_back();
  Send("/login/guest", {{"credential", guest.credential}}, [=, this](const WebResponse& response) {
    const std::string player = VexoAuthCredential::FindPlayer(response.ResponseText.value_or(""));
    // The same player came back: his own credential goes with the reply and becomes the current
    // one.
    if (player == guest.user_id) return onAnswer(response, guest.credential);
    // Another player or a refusal means that this guest is unknown too, so the next one has his
    // turn.
    if (!player.empty() || IsRefusal(response)) return TryGuests(guests, newPlayer, onAnswer);
    onAnswer(response, m_authenticationCredential.credential);  // the service has gone away meanwhile
  });
}

void VexoAuth::LoginViaFacebook(OnLogin onComplete) {
  // Without a token nothing is sent, and Login goes on with the guest.
  AskForFacebookToken("Can't get facebook token", [this, onComplete = std::move(onComplete)](auto* token) {
    if (!token) return onComplete(AuthenticationFailed);
    Send("/login/facebook", SocialLogin(*token, m_facebookID), [this, onComplete](const WebResponse& response) {
      ParseLoginResponse(response, true, m_authenticationCredential.credential);
      // The service did answer, but he isn't signed in: the link isn't kept and he is logged out
      // of Facebook. If it was merely silent, both stay for the next try.
      if (m_authenticationStatus != Authenticated && !m_isServiceAway) {
        m_keepsLink = false;
        m_casualFacebook->LogOut();
      }
      onComplete(m_authenticationStatus);
    });
  });
}

// Every login reply of this class comes through here, save those of FindSocialPlayer. A failure
// leaves the credential untouched, so the known player can be tried again.
void VexoAuth::ParseLoginResponse(const WebResponse& response, bool isFacebookLogin, const std::string& credential) {
  m_isServiceAway = !response.Success && !IsRefusal(response);
  if (!response.Success) return void(m_authenticationStatus = AuthenticationFailed);
  // The old id is copied, since ApplyCredential may replace it and the change is told with both.
  const std::string before = m_authenticationCredential.user_id, reply = response.ResponseText.value_or("");
  // In the middle of a game a reply for someone else isn't taken over, as the game still runs with
  // the data of this player. The flag also stops further retries in Update.
  m_isForgotten = m_isReauthenticating && m_authenticationCredential.IsForAnother(reply);
  if (m_isForgotten) {
    LogError("The account service doesn't know this player any more");
    return void(m_authenticationStatus = AuthenticationFailed);
  }
  const bool isForAnother = !before.empty() && m_authenticationCredential.IsForAnother(reply);
  // Must come before the next line, which overwrites the credential that is to be kept.
  if (isForAnother) m_authenticationCredential.KeepForReturn();
  m_authenticationCredential.credential = credential;
  // The link holds after a social login, or when a guest login brings back the same player whose
  // link was kept. For another player it would be wrong.
  const bool isApplied =
      m_authenticationCredential.ApplyCredential(reply, isFacebookLogin || (m_keepsLink && !isForAnother));
  // A success whose text can't be used counts as a silent service. A guest with valid older tokens
  // is then authenticated all the same, while Update keeps trying for a real answer.
  m_isServiceAway = !isApplied;
  // Also called at the first login, when the old id is empty. The guard keeps an error in the
  // game's handler from breaking off the login.
  if (before != m_authenticationCredential.user_id && m_game.OnUserIDChanged)
    engine::Guard("change of the player", [&] { m_game.OnUserIDChanged(before, m_authenticationCredential.user_id); });

  // A guest goes on with the tokens that are there. Those of a guest would be the wrong ones for a social account.
  if (!m_authenticationCredential.is_valid || (isFacebookLogin && !isApplied)) {
    LogWarning("Authentication failed");
    m_authenticationStatus = AuthenticationFailed;
    return;
  }
  LogInfo("Authentication complete");
  // From here on a refresh is possible again, after a failed one had switched it off.
  m_RefreshTokenValid = true;
  m_authenticationStatus = Authenticated;
  m_authRefreshStatus = AuthTokenRefreshStatus::Refreshed;
  ScheduleRefresh();
}

// Asks which player belongs to the Facebook account without becoming him: the reply is only read
// for its access token, and the credential stays as it is.
void VexoAuth::FindSocialPlayer(std::function<void(const std::optional<std::string>&)> onComplete) {
  AskForFacebookToken("Can't get facebook token", [this, onComplete = std::move(onComplete)](auto* token) {
    if (!token) return onComplete({});
    // SocialLogin gets the id and the member goes back to 0 in one step, because nobody is being
    // connected here.
    Send("/login/facebook", SocialLogin(*token, std::exchange(m_facebookID, 0)), [onComplete](auto& response) {
      const auto reply = JSONHelper::Parse<std::optional<VexoAuthLoginResponse>>(response.ResponseText);
      onComplete(response.Success && reply ? std::optional(reply->access_token) : std::nullopt);
    });
  });
}

// Readies Facebook, then logs in there, and answers with null at the first step that fails. The
// token belongs to the answer, so callers use it inside the callback and don't keep the pointer.
void VexoAuth::AskForFacebookToken(const char* loginError, std::function<void(const FacebookAccessToken*)> onComplete) {
  m_casualFacebook->InitializeFacebook(engine::Bind(this, [=, this](bool isReady) {
    if (!isReady) {
      LogError("Could not initialize Facebook");
      return onComplete(nullptr);
    }
    // Nobody is asked for a password while he plays.
    if (m_isReauthenticating && !m_casualFacebook->IsFacebookLoggedIn()) return onComplete(nullptr);
    m_casualFacebook->Login(engine::Bind(this, [=, this](bool success, auto& token) {
      if (!success || !token) {
        LogError("{}", loginError);
        // A refused Facebook login gives up the link for the guest login that follows; a Facebook
        // that couldn't start does not.
        m_keepsLink = false;
        return onComplete(nullptr);
      }
      // Stored before the callback, as the callers put it into their requests.
      m_facebookID = ReadId(token->FacebookId);
      onComplete(&*token);
    }));
  }));
}

// ---------- staying signed in

void VexoAuth::ScheduleRefresh() {
  auto& credential = m_authenticationCredential;
  // Both times come from the service, so a wrong device clock doesn't distort the difference.
  // Issued at 1000 and running out at 4600 gives 3600, and 90 percent of it is counted from now.
  const double life = double(credential.expiration_time) - double(credential.issue_time);
  m_lastTokenTime = Now();
  m_nextTokenRefreshTime = m_lastTokenTime + life * m_RefreshBufferThrottle;
}

void VexoAuth::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  if (!m_bContentLoaded) return;
  // Covers a player known here whose last login got no usable answer, even if he plays on with
  // older tokens.
  const bool isAwaited = m_isServiceAway && IsSignedIn();
  if (isAwaited || m_authRefreshStatus == AuthTokenRefreshStatus::RefreshFailed) {
    // One attempt at a time, and none for a player whom the service has forgotten.
    if (m_isForgotten || m_isReauthenticating || m_authenticationStatus == Authenticating) return;
    // kNever means that no retry is planned; the first one gets a pause too, instead of starting
    // in this frame.
    if (m_nextAuthRetry == kNever) PlanReauthentication();
    if (Now() > m_nextAuthRetry) Reauthenticate();
  } else if (m_authRefreshStatus != AuthTokenRefreshStatus::Refreshing && Now() > m_nextTokenRefreshTime) {
    RefreshAuthToken();
  }
}

// Checks at once after a pause, during which the token may have passed its time.
void VexoAuth::OnPauseChanged(bool paused) {
  if (paused || !m_bContentLoaded || m_authRefreshStatus == AuthTokenRefreshStatus::Refreshing) return;
  if (Now() > m_nextTokenRefreshTime) RefreshAuthToken();
}

void VexoAuth::OnTokenRefused(const std::string& access_token) {
  if (m_authenticationStatus != Authenticated || m_authRefreshStatus != AuthTokenRefreshStatus::Refreshed) return;
  // A refusal of an older token says nothing about the current one. A token that came at 1000 is
  // left alone when refused at 1059, and renewed from 1060 on.
  if (access_token != m_authenticationCredential.access_token || Now() < m_lastTokenTime + kShortestLife) return;
  LogWarning("The access token was refused before its time");
  RefreshAuthToken();
}

void VexoAuth::RefreshAuthToken() {
  // Cleared first, so that neither Update nor a return from a pause asks twice; ScheduleRefresh
  // sets the next time.
  m_nextTokenRefreshTime = kNever;
  if (!m_RefreshTokenValid) return;
  m_authRefreshStatus = AuthTokenRefreshStatus::Refreshing;
  Send("/refresh", {{"refresh_token", m_authenticationCredential.refresh_token}},
       [this](const WebResponse& response) { OnRefreshed(response); });
}

void VexoAuth::OnRefreshed(const WebResponse& response) {
  // The text alone decides: if no new token can be read from it, the refresh has failed.
  if (m_authenticationCredential.ParseAuthRefreshJSON(response.ResponseText.value_or(""))) {
    LogInfo("AuthToken Refresh complete");
    m_authRefreshStatus = AuthTokenRefreshStatus::Refreshed;
    ScheduleRefresh();
    return LogInfo("Auth token refreshed");
  }
  LogWarning("AuthToken Refresh failed");
  m_authRefreshStatus = AuthTokenRefreshStatus::RefreshFailed;
  LogError("Error refreshing auth token: RefreshFailed");
  // The refresh token isn't tried again; only a full login, started at once, brings another.
  m_RefreshTokenValid = false;
  Reauthenticate();
}

// The clock needs no check: at a start without the service, this login is the first to tell the time.
void VexoAuth::Reauthenticate() {
  // Set before Login, whose steps read it: no password prompt, no search for earlier guests, no
  // change of player.
  m_isReauthenticating = true;
  // The start time is taken before anything is sent, so that the game can set its clock by the
  // reply as after a first login.
  auto onResult = [this, sent = engine::RealTime()](AuthenticationStatus status) {
    m_isReauthenticating = false;
    // Authenticated alone doesn't do, as older tokens give that status even when the service sent
    // nothing usable.
    if (status != Authenticated || m_isServiceAway) return PlanReauthentication();
    m_nextAuthRetry = kNever;
    if (m_game.OnSignedInAgain) m_game.OnSignedInAgain(sent);
  };
  // Without a connection no login is sent; it counts as a failed try and the next one is planned.
  m_game.IsOnline() ? Login(onResult) : onResult(AuthenticationFailed);
}

void VexoAuth::PlanReauthentication() {
  m_nextAuthRetry =
      Now() + std::min(m_ReauthenticateBackoffMultiplier * m_ReauthenticateBackoffBase, m_MaxReauthenticateBackoff);
  // Doubled after use, so the longer pause applies to the next plan.
  m_ReauthenticateBackoffMultiplier *= m_ReauthenticateBackoffRate;
}

// ---------- the social account

void VexoAuth::GetFacebookAccessToken(OnToken onComplete) {
  // Without a callback there is nobody to give the token to, so Facebook isn't started.
  if (!onComplete) return;
  auto refuse = [&](const char* error) {
    LogError("{}", error);
    onComplete(false, {});
  };
  if (m_authenticationStatus != Authenticated) return refuse("Not authenticated");
  if (!m_authenticationCredential.is_facebook_connected) return refuse("Not facebook connected");
  m_casualFacebook->InitializeFacebook(engine::Bind(this, [this, onComplete](bool isReady) {
    isReady ? m_casualFacebook->Login(onComplete) : onComplete(false, {});
  }));
}

void VexoAuth::ConnectToFacebook(OnLink onComplete) {
  if (!onComplete) onComplete = [](AuthenticationStatus, FacebookLinkStatus) {};
  auto refuse = [&](const char* error) {
    LogError("{}", error);
    onComplete(AuthenticationFailed, FacebookLinkStatus::NotLinked_Error);
  };
  if (!m_bContentLoaded) return refuse("Controller Not initialized");
  // Checked before the status, so a player with a link gets this answer even while he isn't signed
  // in.
  if (m_authenticationCredential.is_facebook_connected) {
    LogInfo("already facebook connected");
    return onComplete(Authenticated, FacebookLinkStatus::Linked);
  }
  if (m_authenticationStatus != Authenticated) return refuse("Can't link facebook");

  AskForFacebookToken("Cannot get facebook token", [this, onComplete](auto* token) {
    if (!token) return onComplete(AuthenticationFailed, FacebookLinkStatus::NotLinked_Error);
    Send("/link/facebook", SocialLogin(*token, m_facebookID), [this, onComplete](const WebResponse& response) {
      std::string text = response.ResponseText.value_or("");
      // Read whether or not the request succeeded, because the text also tells why a link was
      // turned down.
      auto status = m_authenticationCredential.ApplyFacebookLink(text);
      if (!response.Success) LogError("LINK FAILED: \n{}", text);
      // AskForFacebookToken had already stored the id; it stays only if the link came about.
      if (status != FacebookLinkStatus::Linked) m_facebookID = 0;
      // An account that belongs to another player stays logged in on Facebook, since the caller
      // may go over to him next.
      if (status == FacebookLinkStatus::NotLinked_Error) m_casualFacebook->LogOut();
      onComplete(m_authenticationStatus, status);
    });
  });
}

// Needs a linked and authenticated player and takes a token from Facebook first, because the
// service gets the same body as for linking. Each way out calls onComplete once, with false if
// nothing was unlinked.
void VexoAuth::UnlinkFacebook(OnSuccess onComplete) {
  if (!onComplete) onComplete = [](bool) {};
  if (!m_bContentLoaded) {
    LogError("Controller Not initialized");
    return onComplete(false);
  }
  if (!m_authenticationCredential.is_facebook_connected) {
    LogInfo("Not connected to facebook");
    return onComplete(false);
  }
  if (m_authenticationStatus != Authenticated) {
    LogError("Can't unlink un-authenticated account");
    return onComplete(false);
  }
  AskForFacebookToken("Cannot get facebook token", [this, onComplete](auto* token) {
    if (!token) return onComplete(false);
    Send("/unlink/facebook", SocialLogin(*token, m_facebookID), [this, onComplete](const WebResponse& response) {
      const bool isUnlinked = IsAccepted(response);
      if (isUnlinked) {
        LogInfo("Facebook Unlink result: {}", m_authenticationCredential.is_facebook_connected ? "False" : "True");
        m_facebookID = 0;
      } else {
        LogError("UNLINK FAILED: \n{}", response.ResponseText.value_or(""));
      }
      onComplete(isUnlinked);
    });
  });
}

// Sends the guest credential itself and needs no Facebook token. The caller only learns whether
// the service accepted; the credential held here isn't touched.
void VexoAuth::UnlinkGuest(OnSuccess onComplete) {
  if (!onComplete) onComplete = [](bool) {};
  if (!m_bContentLoaded || m_authenticationStatus != Authenticated) {
    LogError("{}", m_bContentLoaded ? "Can't unlink un-authenticated account" : "Controller Not initialized");
    return onComplete(false);
  }
  Send("/unlink/guest", {{"credential", m_authenticationCredential.credential}},
       [onComplete](const WebResponse& response) { onComplete(IsAccepted(response)); });
}

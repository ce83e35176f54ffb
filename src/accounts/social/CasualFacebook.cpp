/*
 * Answers questions about the player, friends and pictures through one SDK. The SDK has to be
 * started first, as Login refuses before that, and the queries refuse before the login. For the
 * start, the login, a person and a picture, callers queue in a list: whoever finds it empty sends
 * the request, and the matching completion method empties the list and calls everybody. Names stay
 * cached until ClearCache, pictures for 300 seconds. Update has to run during the start, because
 * it counts down the time limit.
 */
#include "accounts/social/CasualFacebook.h"

#include "core/JSONHelper.h"
#include "core/VexoMath.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "engine/base/Log.h"

using GraphResult = SocialNetwork::GraphResult;

namespace {

constexpr float kSecondsToStart = 5;
constexpr int m_kCacheTimeInSeconds = 300;
const std::vector<std::string> m_kLoginReadPermissions = {"public_profile", "email", "user_friends"};
const std::string m_kFacebookFriendFields = "first_name,last_name,installed";
const std::string m_kFacebookSelfFields = "email,gender,timezone,age_range,locale";

// A callback may ask again, so the list is taken out before anybody is called; one that fails doesn't silence the rest.
template <class Callback, class... Arguments>
void CallAll(std::vector<Callback>& waiting, const Arguments&... arguments) {
  for (auto& callback : std::exchange(waiting, {})) engine::Guard("social network", [&] { callback(arguments...); });
}

template <class Record>
std::optional<Record> Read(const GraphResult& result) {
  if (!result.Error.empty()) return {};
  return JSONHelper::Parse<std::optional<Record>>(result.RawResult);
}

}  // namespace

CasualFacebook::CasualFacebook(std::unique_ptr<SocialNetwork> sdk, NetworkStatusCentre& networkStatus,
                               VexoTimeController& time)
    : m_sdk(std::move(sdk)), m_networkStatus(networkStatus), m_time(time) {}

// ---------- start

void CasualFacebook::InitializeFacebook(OnSuccess onComplete) {
  if (!onComplete) return;
  if (m_sdk->IsInitialized()) return onComplete(true);
  // Queued before the ping, because without a network QueryForPing calls back at once and
  // OnInitComplete must already find this callback.
  m_initCallbacks.push_back(std::move(onComplete));
  if (m_initCallbacks.size() > 1) return;
  QueryForPing(engine::Bind(this, [this](bool isOnline) {
    if (!isOnline) return OnInitComplete(false);
    // The clock starts only after the ping. Both fields are set before Init, so that an SDK
    // answering inside that call still counts as in time.
    m_facebookInitTimeout = kSecondsToStart;
    m_facebookInitStarted = true;
    m_sdk->Init(engine::Bind(this, [this] {
      // Update clears the flag when the time runs out, so a late answer finds false here and
      // reports nothing.
      if (std::exchange(m_facebookInitStarted, false)) OnInitComplete(true);
    }));
  }));
}

void CasualFacebook::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  if (!m_facebookInitStarted || m_facebookInitTimeout <= 0) return;
  // With frames of 2 seconds the rest goes from 5 to 3, 1 and -1, and the third frame reports the
  // failure.
  m_facebookInitTimeout -= deltaTime;
  if (m_facebookInitTimeout > 0) return;
  // Cleared before the callbacks run: one of them may start again at once, and clearing it
  // afterwards would stop the clock of that new attempt.
  m_facebookInitStarted = false;
  OnInitComplete(false);
}

void CasualFacebook::OnInitComplete(bool success) { CallAll(m_initCallbacks, success); }

void CasualFacebook::QueryForPing(OnSuccess onComplete) {
  if (!m_networkStatus.GetNetworkReachability()) return onComplete(false);
  m_networkStatus.VerifyConnectionWithStatusPing(std::move(onComplete));
}

// ---------- login

bool CasualFacebook::IsFacebookLoggedIn() const { return m_sdk->IsLoggedIn() && m_sdk->CurrentAccessToken(); }

void CasualFacebook::Login(OnLogin onComplete) {
  if (!onComplete) return;
  if (!m_sdk->IsInitialized()) return onComplete(false, {});
  if (IsFacebookLoggedIn()) {
    // The SDK may be signed in although no login ran here, for instance from a session kept on
    // disk. Its token is then taken over, so that GetFacebookId has an id to give.
    if (!m_accessToken) {
      auto token = m_sdk->CurrentAccessToken();
      m_accessToken = FacebookAccessToken{token->TokenString, token->UserId};
    }
    return onComplete(true, m_accessToken);
  }
  m_loginCallbacks.push_back(std::move(onComplete));
  if (m_loginCallbacks.size() > 1) return;
  m_sdk->LogIn(m_kLoginReadPermissions, engine::Bind(this, [this](auto& result) { OnLoginComplete(result); }));
}

void CasualFacebook::OnLoginComplete(const SocialNetwork::LoginResult& result) {
  // A token alone is no success. A cancelled or failed login leaves m_accessToken as it was, so
  // callbacks can get false together with an earlier token.
  bool success = !result.Cancelled && result.Token && result.Error.empty();
  if (success) m_accessToken = FacebookAccessToken{result.Token->TokenString, result.Token->UserId};
  // The copy keeps the token the same for everybody waiting, even if one callback logs in again
  // and changes the member.
  CallAll(m_loginCallbacks, success, std::optional(m_accessToken));
}

void CasualFacebook::LogOut() {
  if (m_sdk->IsLoggedIn()) m_sdk->LogOut();
}

// ---------- people

void CasualFacebook::QueryUser(const std::string& facebookId, OnUser onComplete) {
  if (!onComplete) return;
  auto path = FacebookPaths::Person(facebookId, FacebookPaths::kNames);
  if (!path || !IsFacebookLoggedIn()) return onComplete(false, {});
  // The callback gets a copy, since it may call ClearCache and so destroy the entry it would
  // otherwise be reading.
  if (auto cached = m_userDataCache.find(facebookId); cached != m_userDataCache.end())
    return onComplete(true, Casual::FacebookUserData(cached->second));
  auto& waiting = m_friendDataCallbacks[facebookId];
  waiting.push_back(std::move(onComplete));
  if (waiting.size() > 1) return;
  m_sdk->Graph(*path, {},
               engine::Bind(this, [this, facebookId](auto& result) { OnQueryFriendComplete(facebookId, result); }));
}

void CasualFacebook::OnQueryFriendComplete(const std::string& facebookId, const GraphResult& result) {
  auto user = Read<Casual::FacebookUserData>(result);
  // Failures are not cached, so the next call for this person asks the network again.
  if (user) m_userDataCache[facebookId] = *user;
  CallAll(m_friendDataCallbacks[facebookId], user.has_value(), user.value_or(Casual::FacebookUserData()));
}

// Removes the expired pictures of everybody, then looks for this one; an empty sprite means none
// is held. A picture stored at 1000 expires at 1300: it is found at 1299 and gone at 1300.
engine::Sprite CasualFacebook::CheckCacheForProfileImage(const std::string& facebookId) {
  std::erase_if(m_userImageCache,
                [now = m_time.CurrentUnixTime()](auto& entry) { return entry.second.expiration <= now; });
  auto cached = m_userImageCache.find(facebookId);
  return cached == m_userImageCache.end() ? engine::Sprite() : cached->second.sprite;
}

void CasualFacebook::QueryFacebookImage(const std::string& facebookId, OnImage onComplete) {
  if (!onComplete) return;
  auto path = FacebookPaths::Person(facebookId, FacebookPaths::kPicture);
  if (!path || !IsFacebookLoggedIn()) return onComplete(false, {});
  if (auto sprite = CheckCacheForProfileImage(facebookId)) return onComplete(true, sprite);
  auto& waiting = m_facebookImageCallbacks[facebookId];
  waiting.push_back(std::move(onComplete));
  if (waiting.size() > 1) return;
  m_sdk->Graph(*path, {}, engine::Bind(this, [this, facebookId](auto& result) {
    OnQueryFacebookImageComplete(facebookId, result);
  }));
}

void CasualFacebook::OnQueryFacebookImageComplete(const std::string& facebookId, const GraphResult& result) {
  // Success rests on the texture alone: a reply without one gives an empty sprite, which is
  // neither cached nor reported as success.
  auto sprite = FacebookPaths::WholePicture(result.Texture);
  if (sprite) m_userImageCache[facebookId] = {sprite, VexoMath::Sum(m_time.CurrentUnixTime(), m_kCacheTimeInSeconds)};
  CallAll(m_facebookImageCallbacks[facebookId], bool(sprite), sprite);
}

void CasualFacebook::QuerySelf(OnSelf onComplete) {
  if (!onComplete) return;
  if (!IsFacebookLoggedIn()) return onComplete(false, {});
  std::string fields =
      m_kFacebookFriendFields + "," + m_kFacebookSelfFields + ",friends.limit(10){" + m_kFacebookFriendFields + "}";
  m_sdk->Graph("/me", {{"fields", fields}}, engine::Bind(this, [onComplete](auto& result) {
                 auto self = Read<FacebookSelfData>(result);
                 onComplete(self.has_value(), self.value_or(FacebookSelfData()));
               }));
}

void CasualFacebook::QueryFriendsList(OnFriends onComplete) {
  if (!onComplete) return;
  if (!IsFacebookLoggedIn()) return onComplete(false, {});
  m_sdk->Graph("/me/friends?fields=" + m_kFacebookFriendFields, {}, engine::Bind(this, [onComplete](auto& result) {
                 auto friends = Read<FacebookFriendsQueryResult>(result);
                 onComplete(friends.has_value(), friends.value_or(FacebookFriendsQueryResult()).data);
               }));
}

void CasualFacebook::QueryFriendsWhoPlay(OnFriends onComplete) {
  if (!onComplete) return;
  // Takes the list by value, because the filter erases from it. Of three friends, one without an
  // id and one without the game, a single one is left. After a failure the list is empty and false
  // is passed on.
  QueryFriendsList([onComplete = std::move(onComplete)](bool success, auto friends) {
    std::erase_if(friends, [](auto& person) { return person.id.empty() || !person.installed; });
    onComplete(success, friends);
  });
}

void CasualFacebook::ClearCache() {
  m_userImageCache.clear();
  m_userDataCache.clear();
}

// ---------- dialogs and events

void CasualFacebook::PostShareLink(const std::string& url, const std::string& title, const std::string& description,
                                   std::function<void()> onComplete) {
  // The wrapper is needed because onComplete may be empty, and calling an empty std::function
  // throws.
  m_sdk->ShareLink(url, title, description, [onComplete = std::move(onComplete)] {
    if (onComplete) onComplete();
  });
}

void CasualFacebook::SendAppRequest(const std::string& message, const std::vector<std::string>& facebookIds,
                                    OnAppRequest onComplete) {
  SendAppRequest(message, facebookIds, {}, std::move(onComplete));
}

void CasualFacebook::SendAppRequest(const std::string& message, const std::vector<std::string>& facebookIds,
                                    const std::vector<std::string>& filters, OnAppRequest onComplete) {
  // Unlike the queries, this sends even without a callback. A reply that names nobody counts as a
  // failure, and recipients are handed on only with success.
  m_sdk->AppRequest(message, facebookIds, filters, [onComplete = std::move(onComplete)](auto& result) {
    if (!onComplete) return;
    bool success = result.Error.empty() && !result.To.empty();
    onComplete(success, success ? result.To : std::vector<std::string>());
  });
}

void CasualFacebook::LogFacebookEvent(const std::string& logName) {
  // Events logged before the SDK has started are dropped, not kept for later.
  if (m_sdk->IsInitialized()) m_sdk->LogAppEvent(logName);
}

/*
 * Looks up names and pictures by id for the game's screens, and records what the network tells of
 * the player. A lookup is answered at once from the cache or when nobody is signed in; otherwise
 * the first caller for an id opens an entry in a waiting map and sends the query, and later
 * callers join it. The reply takes the entry out, fills the cache and calls everybody. Names are
 * kept as long as the object lives, pictures for 300 seconds. The reply to QueryOwnData also puts
 * the player into the name cache.
 */
#include "accounts/social/FacebookGraph.h"

#include "accounts/social/FacebookRecords.h"
#include "analytics/CasualTallix.h"
#include "core/DictionaryExtensions.h"
#include "core/JSONHelper.h"
#include "core/VexoMath.h"
#include "core/web/VexoTimeController.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"

using GraphResult = SocialNetwork::GraphResult;
using Fields = DictionaryExtensions;

namespace {

constexpr int kPictureSeconds = 300;
constexpr std::size_t kMostPictures = 100;  // some have thousands of friends

FacebookUserData ReadUser(const engine::JsonValue& node) {
  return {Fields::AsString(node, "id"), Fields::AsString(node, "first_name"), Fields::AsString(node, "last_name"),
          Fields::AsBool(node, "installed")};
}

}  // namespace

// Given Robin, Kay and a full stop it makes "Robin K."; without a last name the end is left off
// too.
std::string FacebookUserData::ShortName(const char* end) const {
  if (m_lastName.empty()) return m_firstName;
  return m_firstName + " " + std::string(engine::FirstLetters(m_lastName, 1)) + end;
}

FacebookGraph::FacebookGraph(SocialNetwork& sdk, VexoTimeController& time, CasualTallix* tallix)
    : m_sdk(sdk), m_time(time), m_tallix(tallix) {}

bool FacebookGraph::IsLoggedIn() const {
  if (m_sdk.IsLoggedIn()) return true;
  engine::LogWarning("Attempting to make a Facebook API call, but not logged in. AccessToken may have expired.");
  return false;
}

// ---------- names

void FacebookGraph::GetUserData(const std::string& facebookId, OnUser onComplete) {
  if (!onComplete) onComplete = [](auto*) {};
  auto unknown = FacebookUserData::CreateUnknownId();
  auto path = FacebookPaths::Person(facebookId, FacebookPaths::kNames);
  if (!path) {
    engine::LogWarning("Null or empty facebookId");
    return onComplete(&unknown);
  }
  if (!IsLoggedIn()) return onComplete(&unknown);
  if (auto cached = cachedUserData.find(facebookId); cached != cachedUserData.end()) {
    // The callback's pointer leads to this local copy, so it is good only during the call.
    auto user = cached->second;
    return onComplete(&user);
  }
  // try_emplace tells whether the entry is new. Three calls for one id before the reply make one
  // query and three callbacks.
  auto [waiting, isFirst] = m_waitingCallbacks.try_emplace(facebookId);
  waiting->second.push_back(std::move(onComplete));
  if (!isFirst) return;
  SocialNetwork::FormFields fields;
  if (auto token = m_sdk.CurrentAccessToken(); token && !token->TokenString.empty())
    fields["access_token"] = token->TokenString;
  m_sdk.Graph(*path, fields, engine::Bind(this, [this, facebookId](auto& result) { OnUserReply(facebookId, result); }));
}

void FacebookGraph::OnUserReply(const std::string& facebookId, const GraphResult& result) {
  // Taken out before anybody is called: a callback that asks for this id again must open a new
  // entry and not join a list that is being walked.
  auto waiting = m_waitingCallbacks.extract(facebookId);
  if (HasError(result)) {
    engine::LogInfo("Failed to receive name for Facebook ID: {}, Error: {}", facebookId, GetErrorMessage(result));
  } else if (Fields::ContainsKeyAndValueNotNull(result.ResultDictionary, "first_name")) {
    auto user = ReadUser(result.ResultDictionary);
    // The id asked for replaces the one in the reply, so the record matches its key.
    user.m_id = facebookId;
    cachedUserData[facebookId] = user;
  }
  // Looked up even after a failure, because the reply to QueryOwnData may have stored this person
  // meanwhile. Only if nothing is known do the callbacks get null.
  auto cached = cachedUserData.find(facebookId);
  std::optional<FacebookUserData> user;
  if (cached != cachedUserData.end()) user = cached->second;
  if (!waiting) return;
  for (auto& callback : waiting.mapped())
    engine::Guard("names of the social network", [&] { callback(user ? &*user : nullptr); });
}

bool FacebookGraph::HasError(const GraphResult& result) {
  // A reply that is no object counts as an error, while an error field that is null or has an
  // empty text form does not.
  auto& reply = result.ResultDictionary;
  return !reply.is_object() ||
         (Fields::ContainsKeyAndValueNotNull(reply, "error") && !Fields::TextForm(reply["error"]).empty());
}

std::string FacebookGraph::GetErrorMessage(const GraphResult& result) {
  auto& reply = result.ResultDictionary;
  // "n/a" means there is no error field to read, "no message" that there is one without a message:
  // {"error": "x"} gives the latter.
  if (!reply.is_object() || !Fields::ContainsKeyAndValueNotNull(reply, "error")) return "n/a";
  auto& error = reply["error"];
  return error.is_object() && Fields::ContainsKeyAndValueNotNull(error, "message") ? Fields::AsString(error, "message")
                                                                                   : "no message";
}

// ---------- pictures

void FacebookGraph::DownloadFacebookProfileImage(const std::string& facebookID, OnImage OnDownloadComplete) {
  if (!OnDownloadComplete) OnDownloadComplete = [](bool, const engine::Sprite&) {};
  auto path = FacebookPaths::Person(facebookID, FacebookPaths::kPicture);
  if (!IsLoggedIn() || !path) return OnDownloadComplete(false, {});
  // Done before the search, so that a picture past its time is not served.
  std::erase_if(m_cachedProfileImages,
                [now = m_time.CurrentUnixTime()](auto& entry) { return entry.expiration <= now; });
  if (auto cached = std::ranges::find(m_cachedProfileImages, facebookID, &FacebookProfileImage::id);
      cached != m_cachedProfileImages.end())
    return OnDownloadComplete(true, engine::Sprite(cached->imageSprite));
  auto [waiting, isFirst] = m_waitingProfileImageCallbacks.try_emplace(facebookID);
  waiting->second.push_back(std::move(OnDownloadComplete));
  if (!isFirst) return;
  m_sdk.Graph(*path, {}, engine::Bind(this, [this, facebookID](auto& result) { OnImageReply(facebookID, result); }));
}

void FacebookGraph::OnImageReply(const std::string& facebookId, const GraphResult& result) {
  auto sprite = FacebookPaths::WholePicture(result.Texture);
  if (sprite) {
    engine::LogError("Downloaded profile image: {}", facebookId);
    // New pictures go to the end, so the first is the oldest. With 100 held, the next one pushes
    // it out and the count stays at 100. Testing for equality is enough, because pictures are
    // added only here, one at a time.
    if (m_cachedProfileImages.size() == kMostPictures) m_cachedProfileImages.erase(m_cachedProfileImages.begin());
    m_cachedProfileImages.push_back({facebookId, sprite, VexoMath::Sum(m_time.CurrentUnixTime(), kPictureSeconds)});
  }
  auto waiting = m_waitingProfileImageCallbacks.extract(facebookId);
  // ClearFacebookProfileImageCache may have removed the entry during the download; the picture
  // then stays in the cache and nobody is called.
  if (!waiting) return;
  for (auto& callback : waiting.mapped())
    engine::Guard("pictures of the social network", [&] { callback(bool(sprite), sprite); });
}

void FacebookGraph::ClearFacebookProfileImageCache() {
  m_cachedProfileImages.clear();
  m_waitingProfileImageCallbacks.clear();
}

// ---------- the player

void FacebookGraph::QueryOwnData() {
  if (!m_sdk.IsLoggedIn()) return;
  m_sdk.Graph("/me", {{"fields", "first_name,last_name,name,installed,gender,locale,age_range,email,timezone"}},
              engine::Bind(this, [this](auto& result) { OnFacebookDataRequestComplete(result); }));
}

void FacebookGraph::OnFacebookDataRequestComplete(const GraphResult& result) {
  // After an error, or a reply that is no object, the earlier data stays in place.
  if (!result.Error.empty()) return engine::LogInfo("Failed to get user data: {}", result.Error);
  auto reply = JSONHelper::ParseLegacy(result.RawResult);
  if (!reply.is_object()) return;
  // Gives an object or array in any case: with "age_range": 21, or no age_range at all, the reads
  // below get an empty object.
  auto part = [&](const char* key) {
    return reply.contains(key) && reply[key].is_structured() ? reply[key] : engine::JsonValue::object();
  };

  // Emptied first, so that nothing of an earlier reply remains where this one is silent.
  auto& info = m_facebookUserInfo = {};
  info.firstName = Fields::AsString(reply, "first_name");
  info.lastName = Fields::AsString(reply, "last_name");
  info.email = Fields::AsString(reply, "email");
  info.name = Fields::AsString(reply, "name");
  info.gender = Fields::AsString(reply, "gender");
  info.installed = Fields::AsString(reply, "installed");
  info.timezone = Fields::AsString(reply, "timezone");
  info.id = Fields::AsString(reply, "id");
  info.locale = Fields::AsString(reply, "locale");
  info.currency = Fields::AsString(part("currency"), "user_currency");
  info.ageRangeMin = Fields::AsString(part("age_range"), "min");
  info.ageRangeMax = Fields::AsString(part("age_range"), "max");
  // part lets objects through as well, hence the check for an array.
  if (auto devices = part("devices"); devices.is_array()) info.devices.assign(devices.begin(), devices.end());
  auto friends = part("friends");
  for (auto& one : Fields::AsList(friends, "data"))
    if (one.is_object()) info.friends.push_back(ReadUser(one));

  // Without an id there is nobody to keep the names for.
  if (!info.id.empty()) cachedUserData[info.id] = ReadUser(reply);
  // Null is allowed: the data above is then filled in all the same, and only the report is left
  // out.
  if (m_tallix)
    m_tallix->LogFacebookConnect(info.firstName, info.lastName, info.name, info.gender, info.id, info.locale,
                                 info.ageRangeMin, info.email, info.timezone);
}

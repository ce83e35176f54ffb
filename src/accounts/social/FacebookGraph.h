// Names and pictures of people in the social network, as the game's screens show them.
//
//   graph->GetUserData(id, engine::Bind(this, [this](const FacebookUserData* user) {
//     if (user) Greet(user->m_firstName);
//   }));
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "accounts/social/SocialNetwork.h"
#include "core/VexoController.h"
#include "engine/draw/Sprite.h"

class CasualTallix;
class VexoTimeController;

struct FacebookUserData {
  std::optional<std::string> m_id;  // none for somebody unknown
  std::string m_firstName;
  std::string m_lastName;
  bool m_installed = false;
  std::string fullName() const { return m_firstName + " " + m_lastName; }
  std::string ShortName(const char* end) const;  // "Robin K" and the end, or the first name alone
  static FacebookUserData CreateUnknownId() { return {}; }
};

// What the network tells of the player alone.
struct FacebookUserInfo {
  std::string id, firstName, lastName, name, email, locale, gender, installed, currency, ageRangeMin, ageRangeMax,
      timezone;
  std::vector<engine::JsonValue> devices;
  std::vector<FacebookUserData> friends;
};

class FacebookGraph : public VexoController {
 public:
  // Somebody without a name when nobody is asked for or the player isn't signed in; none when the query failed.
  using OnUser = std::function<void(const FacebookUserData* user)>;
  using OnImage = std::function<void(bool success, engine::Sprite image)>;

  FacebookGraph(SocialNetwork& sdk, VexoTimeController& time, CasualTallix* tallix);

  void GetUserData(const std::string& facebookId, OnUser onComplete = {});  // without a callback: to have it at hand
  void DownloadFacebookProfileImage(const std::string& facebookID, OnImage OnDownloadComplete = {});
  void ClearFacebookProfileImageCache();

  void QueryOwnData();  // tells the analytics who plays: other players see him by that name and picture
  void OnFacebookDataRequestComplete(const SocialNetwork::GraphResult& result);  // of "/me"
  const FacebookUserInfo& GetUserInfo() const { return m_facebookUserInfo; }

  static bool HasError(const SocialNetwork::GraphResult& result);
  static std::string GetErrorMessage(const SocialNetwork::GraphResult& result);

 private:
  struct FacebookProfileImage {
    std::string id;
    engine::Sprite imageSprite;
    int expiration = 0;  // Unix seconds
  };
  bool IsLoggedIn() const;
  void OnUserReply(const std::string& facebookId, const SocialNetwork::GraphResult& result);
  void OnImageReply(const std::string& facebookId, const SocialNetwork::GraphResult& result);

  SocialNetwork& m_sdk;
  VexoTimeController& m_time;
  CasualTallix* const m_tallix;
  std::map<std::string, FacebookUserData> cachedUserData;
  std::map<std::string, std::vector<OnUser>> m_waitingCallbacks;  // an entry: a query is under way
  std::map<std::string, std::vector<OnImage>> m_waitingProfileImageCallbacks;
  std::vector<FacebookProfileImage> m_cachedProfileImages;  // the newest last
  FacebookUserInfo m_facebookUserInfo;
};

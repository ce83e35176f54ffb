// The social network for the whole game. Whoever asks for the same thing while it is on its way waits for the one
// answer.
//
//   facebook->InitializeFacebook([=](bool isReady) {
//     if (isReady) facebook->Login([](bool success, auto& token) { ... });
//   });
//
// A callback that is missing makes a query do nothing.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "accounts/social/FacebookRecords.h"
#include "accounts/social/SocialNetwork.h"
#include "core/VexoController.h"
#include "engine/draw/Sprite.h"

class NetworkStatusCentre;
class VexoTimeController;

class CasualFacebook : public VexoController {
 public:
  using OnSuccess = std::function<void(bool success)>;
  using OnLogin = std::function<void(bool success, const std::optional<FacebookAccessToken>& token)>;
  using OnUser = std::function<void(bool success, const Casual::FacebookUserData& user)>;
  using OnImage = std::function<void(bool success, engine::Sprite image)>;
  using OnSelf = std::function<void(bool success, const FacebookSelfData& self)>;
  using OnFriends = std::function<void(bool success, const std::vector<Casual::FacebookUserData>& friends)>;
  using OnAppRequest = std::function<void(bool success, const std::vector<std::string>& recipients)>;

  CasualFacebook(std::unique_ptr<SocialNetwork> sdk, NetworkStatusCentre& networkStatus, VexoTimeController& time);
  void Update(float deltaTime) override;
  SocialNetwork& Sdk() { return *m_sdk; }

  void InitializeFacebook(OnSuccess onComplete);  // within 5 seconds of the SDK's start
  bool IsFacebookInitialized() const { return m_sdk->IsInitialized(); }
  void QueryForPing(OnSuccess onComplete);  // is there a network at all?

  void Login(OnLogin onComplete);
  void LogOut();  // the token of the last login stays known here
  bool IsFacebookLoggedIn() const;
  std::string GetFacebookId() const { return m_accessToken ? m_accessToken->FacebookId : ""; }

  void QueryUser(const std::string& facebookId, OnUser onComplete);
  void QueryFacebookImage(const std::string& facebookId, OnImage onComplete);
  engine::Sprite CheckCacheForProfileImage(const std::string& facebookId);
  void QuerySelf(OnSelf onComplete);
  void QueryFriendsList(OnFriends onComplete);
  void QueryFriendsWhoPlay(OnFriends onComplete);
  void ClearCache();

  void PostShareLink(const std::string& url, const std::string& title, const std::string& description,
                     std::function<void()> onComplete);
  void SendAppRequest(const std::string& message, const std::vector<std::string>& facebookIds, OnAppRequest onComplete);
  void SendAppRequest(const std::string& message, const std::vector<std::string>& facebookIds,
                      const std::vector<std::string>& filters, OnAppRequest onComplete);

  void LogFacebookEvent(const std::string& logName);
  void LogCompletedRegistration() { LogFacebookEvent("fb_mobile_complete_registration"); }
  void LogAppActivated() { LogFacebookEvent("fb_mobile_activate_app"); }
  void LogCompletedTutorialEvent() { LogFacebookEvent("fb_mobile_tutorial_completion"); }

 private:
  struct CachedImage {
    engine::Sprite sprite;
    int expiration;  // Unix seconds
  };
  void OnInitComplete(bool success);
  void OnLoginComplete(const SocialNetwork::LoginResult& result);
  void OnQueryFriendComplete(const std::string& facebookId, const SocialNetwork::GraphResult& result);
  void OnQueryFacebookImageComplete(const std::string& facebookId, const SocialNetwork::GraphResult& result);

  const std::unique_ptr<SocialNetwork> m_sdk;
  NetworkStatusCentre& m_networkStatus;
  VexoTimeController& m_time;
  std::vector<OnSuccess> m_initCallbacks;
  std::vector<OnLogin> m_loginCallbacks;
  std::map<std::string, std::vector<OnUser>> m_friendDataCallbacks;  // by the id of whom they ask for
  std::map<std::string, std::vector<OnImage>> m_facebookImageCallbacks;
  std::map<std::string, Casual::FacebookUserData> m_userDataCache;
  std::map<std::string, CachedImage> m_userImageCache;
  std::optional<FacebookAccessToken> m_accessToken;
  float m_facebookInitTimeout = 0;
  bool m_facebookInitStarted = false;  // the SDK was asked and hasn't answered in time yet
};

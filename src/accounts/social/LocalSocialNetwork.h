// The social network of the local services, in the place of a maker's SDK. Its dialogs don't appear on the screen: the
// services answer them, and can be told how.
//
// It is ready from the start, and remembers who is logged in over restarts, in protected storage.
#pragma once
#include <string>

#include "accounts/social/SocialNetwork.h"
#include "core/Routine.h"
#include "engine/base/Living.h"

class LocalSocialNetwork : public SocialNetwork, public engine::Living {
 public:
  LocalSocialNetwork(std::string address, std::string sessionPath);  // "http://127.0.0.1:8723/social"

  void Init(std::function<void()> onComplete) override { onComplete(); }
  bool IsInitialized() const override { return true; }
  void LogIn(const std::vector<std::string>& readPermissions,
             std::function<void(const LoginResult&)> onComplete) override;
  void LogOut() override;
  bool IsLoggedIn() const override { return m_token.has_value(); }
  std::optional<AccessToken> CurrentAccessToken() const override { return m_token; }
  void Graph(const std::string& path, const FormFields& fields,
             std::function<void(const GraphResult&)> onComplete) override;
  bool HasShareWindow() const override { return false; }
  void ShareLink(const std::string& url, const std::string& title, const std::string& description,
                 std::function<void()> onComplete) override;
  void AppRequest(const std::string& message, const std::vector<std::string>& to,
                  const std::vector<std::string>& filters,
                  std::function<void(const AppRequestResult&)> onComplete) override;
  void LogAppEvent(const std::string& name) override;

 private:
  struct Reply {
    std::string error;
    std::string body;
  };
  using OnReply = std::function<void(const Reply&)>;
  void Ask(const std::string& path, const engine::JsonValue& body, OnReply onReply);
  static Routine Fetch(std::string url, std::optional<std::string> body, OnReply onReply);
  void Remember(std::optional<AccessToken> token);

  const std::string m_address;
  const std::string m_sessionPath;
  std::optional<AccessToken> m_token;
};

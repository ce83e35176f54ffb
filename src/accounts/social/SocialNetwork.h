// The social network as its maker's SDK shows it to a game. The game calls nothing of it but what stands here, so an
// SDK is one class that derives from this. All answers come on the game's thread.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/JsonValue.h"
#include "engine/base/OrderedMap.h"

namespace engine {
class Texture;
}

class SocialNetwork {
 public:
  struct AccessToken {
    std::string TokenString;
    std::string UserId;
  };
  struct LoginResult {
    bool Cancelled = false;
    std::string Error;  // empty when all went well, here and below
    std::optional<AccessToken> Token;
  };
  struct GraphResult {
    std::string Error;
    std::string RawResult;
    engine::JsonValue ResultDictionary;        // null when the reply is no map
    std::shared_ptr<engine::Texture> Texture;  // of a picture request
  };
  struct AppRequestResult {
    std::string Error;
    std::vector<std::string> To;
  };
  using FormFields = engine::OrderedMap<std::string, std::string>;

  virtual ~SocialNetwork() = default;

  virtual void Init(std::function<void()> onComplete) = 0;
  virtual bool IsInitialized() const = 0;

  virtual void LogIn(const std::vector<std::string>& readPermissions,
                     std::function<void(const LoginResult&)> onComplete) = 0;
  virtual void LogOut() = 0;
  virtual bool IsLoggedIn() const = 0;
  virtual std::optional<AccessToken> CurrentAccessToken() const = 0;

  // A GET; the path begins with "/" and may have a query.
  virtual void Graph(const std::string& path, const FormFields& fields,
                     std::function<void(const GraphResult&)> onComplete) = 0;
  // A window in which the player chooses with whom to share. Without one, a link goes to the clipboard.
  virtual bool HasShareWindow() const = 0;
  virtual void ShareLink(const std::string& url, const std::string& title, const std::string& description,
                         std::function<void()> onComplete) = 0;
  virtual void AppRequest(const std::string& message, const std::vector<std::string>& to,
                          const std::vector<std::string>& filters,
                          std::function<void(const AppRequestResult&)> onComplete) = 0;
  virtual void LogAppEvent(const std::string& name) = 0;
};

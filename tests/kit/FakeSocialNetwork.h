// An SDK of the social network whose answers a test gives when it wants to.
#pragma once
#include <deque>
#include <string>
#include <vector>

#include "accounts/social/SocialNetwork.h"

class FakeSocialNetwork : public SocialNetwork {
 public:
  void Init(std::function<void()> onComplete) override { inits.push_back(std::move(onComplete)); }
  bool IsInitialized() const override { return isInitialized; }
  void LogIn(const std::vector<std::string>& readPermissions, std::function<void(const LoginResult&)> done) override {
    permissions = readPermissions;
    logins.push_back(std::move(done));
  }
  void LogOut() override { token.reset(); }
  bool IsLoggedIn() const override { return token.has_value(); }
  std::optional<AccessToken> CurrentAccessToken() const override { return token; }
  void Graph(const std::string& path, const FormFields& fields, std::function<void(const GraphResult&)> done) override {
    std::string query = path;
    for (auto& [name, value] : fields) query += " " + name + "=" + value;
    queries.push_back(query);
    waiting.push_back(std::move(done));
  }
  bool HasShareWindow() const override { return true; }
  void ShareLink(const std::string&, const std::string&, const std::string&, std::function<void()> done) override {
    done();
  }
  void AppRequest(const std::string&, const std::vector<std::string>& to, const std::vector<std::string>&,
                  std::function<void(const AppRequestResult&)> done) override {
    done({.Error = requestError, .To = to});
  }
  void LogAppEvent(const std::string& name) override { events.push_back(name); }

  void Start() {
    isInitialized = true;
    auto waitingInits = std::exchange(inits, {});
    for (auto& done : waitingInits) done();
  }
  // To the oldest query; a picture when there is one.
  void Answer(const std::string& json, std::shared_ptr<engine::Texture> picture = {}, const std::string& error = "") {
    auto done = std::move(waiting.front());
    waiting.pop_front();
    done({.Error = error,
          .RawResult = json,
          .ResultDictionary = json.empty() ? engine::JsonValue() : engine::ParseJsonValue(json),
          .Texture = std::move(picture)});
  }

  bool isInitialized = false;
  std::optional<AccessToken> token;
  std::vector<std::function<void()>> inits;
  std::vector<std::function<void(const LoginResult&)>> logins;
  std::vector<std::string> permissions, queries, events;
  std::deque<std::function<void(const GraphResult&)>> waiting;
  std::string requestError;
};

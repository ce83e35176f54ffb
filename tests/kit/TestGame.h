// The game object with all its services, booted over fakes in one line:
//
//   TestGame game;
//   game.Step(0.5f);
//   game.Answer("/assignments", "[]");          // to the oldest request whose address contains this
//   EXPECT_TRUE(game->m_features->GetValue("inbox_backend"));
//
// Time stands still but for Step. The game is online, knows the server's time, and has a folder of its own.
#pragma once
#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "core/CasualGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "core/web/WebRequest.h"
#include "engine/platform/Application.h"
#include "engine/scene/World.h"
#include "engine/ui/Dispatch.h"
#include "kit/TempHome.h"

class FakeGame : public CasualGame {
  COMPONENT(FakeGame, CasualGame)
 public:
  bool IsNewUser() override { return false; }
  std::string SoftCurrencyName() override { return "coins"; }
  std::string HardCurrencyName() override { return "tokens"; }
  // Events and counters go past WebSend, so they get no address.
  std::shared_ptr<const CasualEnvironment> CreateEnvironment() override {
    auto environment = std::make_shared<CasualEnvironment>(*CasualGame::CreateEnvironment());
    environment->tallixServiceUrl = environment->clientMetricsServiceUrl = "";
    return environment;
  }
  void WebSend(std::shared_ptr<WebRequest> request) override {
    usesWeb ? CasualGame::WebSend(std::move(request)) : requests.push_back(std::move(request));
  }
  void LogEvent(const std::string& type, const std::string& name, engine::JsonValue data) override {
    events.push_back(type + " " + name + " " + engine::JsonText(data));
  }

  bool usesWeb = false;  // true: requests go their real way
  std::vector<std::shared_ptr<WebRequest>> requests;
  std::vector<std::string> events;
};

class TestGame {
 public:
  static constexpr int kServerTime = 1'780'000'000;  // 28 May 2026, 20:26:40

  TestGame() {
    engine::HoldRealTime(m_realTime);
    engine::AddInput(world);
    game = engine::Object::Make("game")->Add<FakeGame>();
    game->Create();
    game->Initialize();
    game->LoadContent({});
    game->m_time->Configure(m_realTime, m_realTime, kServerTime);
    SetOnline(true);
    game->events.clear();
  }
  ~TestGame() {
    engine::HoldRealTime({});
    engine::HoldNetworkReachable({});
  }
  FakeGame* operator->() const { return game; }

  void Step(float seconds = 0.1f, int frames = 1) {
    for (; frames > 0; --frames) {
      engine::HoldRealTime(m_realTime += seconds);
      if (m_isOnline) game->m_networkStatus->ReportSuccessfulRequest();
      world.Step(seconds);
    }
  }

  void SetOnline(bool online) {
    m_isOnline = online;
    engine::HoldNetworkReachable(online);
    Step(0.001f);
  }

  void Answer(const std::string& addressPart, const std::string& text, bool success = true) {
    auto& waiting = game->requests;
    auto found = std::find_if(waiting.begin(), waiting.end(), [&](auto& request) {
      return request->endpointUrl.find(addressPart) != std::string::npos;
    });
    if (found == waiting.end()) throw std::logic_error("nobody asked " + addressPart);
    auto request = *found;
    waiting.erase(found);
    if (request->OnComplete) request->OnComplete(WebResponse(success, text, text), *request);
  }

  TempHome home;
  engine::World world;
  FakeGame* game = nullptr;

 private:
  double m_realTime = 100;
  bool m_isOnline = true;
};

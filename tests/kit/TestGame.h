// The game object with all its services, booted over fakes in one line:
//
//   TestGame game;
//   game.Step(0.5f);
//   game.Answer("/assignments", "[]");          // to the oldest request whose address contains this
//   EXPECT_TRUE(game->m_features->GetValue("inbox_backend"));
//
// Time stands still but for Step. The game is online, knows the server's time, and has a folder of its own.
#pragma once
#include <string>
#include <utility>
#include <vector>

#include "core/CasualGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/web/VexoTimeController.h"
#include "engine/ui/Dispatch.h"
#include "kit/SteppedGame.h"

class FakeGame : public CasualGame {
  COMPONENT_HERE(FakeGame, CasualGame)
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

class TestGame : public SteppedGame<FakeGame> {
 public:
  TestGame() : SteppedGame(100) {
    engine::AddInput(world);
    game = engine::Object::Make("game")->Add<FakeGame>();
    game->Create();
    game->Initialize();
    game->LoadContent({});
    game->m_time->Configure(m_realTime, m_realTime, kServerTime);
    SetOnline(true);
    game->events.clear();
  }
};

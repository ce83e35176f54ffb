// The game's services that a round needs, over the tables that ship, with a player who owns coins.
#pragma once
#include <fmt/format.h>

#include "bingo/games/BonusGames.h"
#include "bingo/round/BonusRoundLogicConfig.h"
#include "bingo/round/Clickables.h"
#include "bingo/round/LMGameController.h"
#include "core/LumoraGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "core/web/WebRequest.h"
#include "economy/daubers/Daubers.h"
#include "economy/gates/LevelGates.h"
#include "economy/items/ItemController.h"
#include "economy/items/RewardTables.h"
#include "economy/levels/ExpUtils.h"
#include "economy/levels/LevelUpBonuses.h"
#include "economy/player/UserSegments.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "economy/wallet/LMInventoryController.h"
#include "economy/wallet/PlayerItems.h"
#include "economy/wallet/UserController.h"
#include "engine/platform/Application.h"
#include "engine/scene/World.h"
#include "events/modifiers/GameModifierEvents.h"
#include "events/modifiers/GameModifiers.h"
#include "events/schedules/EventSchedules.h"
#include "kit/TempHome.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/records/LobbyRecords.h"
#include "stages/StageEvents.h"
#include "stages/StageMasteries.h"
#include "stages/StagesController.h"
#include "stages/jackpots/JackpotsController.h"
#include "stages/machines/PowerupSlots.h"

class FakeLumora : public LumoraGame {
  COMPONENT(FakeLumora, LumoraGame)
 public:
  std::unique_ptr<Inventory::InventoryController> CreateInventory() override {
    return std::make_unique<LMInventoryController>(
        "coins", "tokens", [] { return "player"; }, [this] { return GetTime(); },
        [this](auto& event, auto& item, int delta, int, auto& source, auto&) {
          transactions.push_back(fmt::format("{} {:+} {} {}", item, delta, event, source));
        },
        [](auto) {}, [](auto&, int) {});
  }
  std::shared_ptr<const CasualEnvironment> CreateEnvironment() override {
    auto environment = std::make_shared<CasualEnvironment>();  // no service has an address
    environment->logLevel = 3;
    return environment;
  }
  bool IsNewUser() override { return false; }
  bool IsSignedIn() override { return true; }
  std::string GetUserID() override { return "player"; }
  void WebSend(std::shared_ptr<WebRequest>) override {}

  std::vector<std::string> transactions;  // "coins -600 match_start stage_1_ref"
};

class RoundGame {
 public:
  RoundGame() {
    engine::HoldRealTime(0);
    engine::HoldNetworkReachable(true);
    game = engine::Object::Make("game")->Add<FakeLumora>();
    game->Create();
    game->Initialize();
    bool isLoaded = false;
    game->LoadContent([&] { isLoaded = true; });
    while (!isLoaded) world.Step(0.01f);
    game->m_networkStatus->ReportSuccessfulRequest();
    world.Step(0.01f);
    game->m_time->Configure(0, 0, 1'780'000'000);
    game->OnDataUpdated();
    Own("coins", 1'000'000);
    Own("games_played", 5);  // the first rounds are played by rules of their own
    game->transactions.clear();
  }
  ~RoundGame() {
    engine::HoldRealTime({});
    engine::HoldNetworkReachable({});
  }
  FakeLumora* operator->() const { return game; }
  LMDataStoreModel& Data() const { return static_cast<LMDataStoreController*>(game->m_dataStoreController)->Data(); }
  void SetTime(const char* utc) { game->m_time->Configure(0, 0, engine::DateTime::Parse(utc).value().ToUnix()); }
  int Owned(const std::string& item) const { return game->m_inventory->QuantityOfItem(item); }
  void Own(const std::string& item, int quantity) {
    game->m_inventory->Transaction(item, quantity - Owned(item), "test", "test");
  }

  void ReachLevel(int level) { Own("xp", int(ExpUtils::TotalExpForLevel(level))); }

  std::shared_ptr<LMGameLogicConfig> Choose(const std::string& stage, int cardOption = 0, int betTier = 0) {
    auto config = std::make_shared<LMGameLogicConfig>(game->m_stages->Get(stage));
    config->SetRoundData(cardOption, betTier);
    return config;
  }

  TempHome home;
  engine::World world;
  FakeLumora* game = nullptr;
};

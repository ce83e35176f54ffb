// The game's services that a round needs, over the tables that ship, with a player who owns coins.
#pragma once
#include <fmt/format.h>

#include "bingo/jackpots/JackpotsController.h"
#include "bingo/machines/PowerupSlots.h"
#include "bingo/round/BonusRoundLogicConfig.h"
#include "bingo/round/LMGameController.h"
#include "core/LumoraGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "core/web/WebRequest.h"
#include "economy/daubers/Daubers.h"
#include "economy/items/ItemController.h"
#include "economy/items/RewardTables.h"
#include "economy/levels/ExpUtils.h"
#include "economy/player/UserSegments.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "economy/tables/BonusGames.h"
#include "economy/tables/Clickables.h"
#include "economy/tables/LevelUpBonuses.h"
#include "economy/wallet/LMInventoryController.h"
#include "economy/wallet/PlayerItems.h"
#include "economy/wallet/UserController.h"
#include "engine/platform/Application.h"
#include "engine/scene/World.h"
#include "events/modifiers/GameModifierEvents.h"
#include "events/modifiers/GameModifiers.h"
#include "events/schedules/EventSchedules.h"
#include "kit/TempHome.h"
#include "lobby/gates/LevelGates.h"
#include "lobby/stages/StageEvents.h"
#include "lobby/stages/StageMasteries.h"
#include "lobby/stages/StagesController.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/records/LobbyRecords.h"

class FakeLumora : public LumoraGame {
  COMPONENT(FakeLumora, LumoraGame)
 public:
  void Create() override {
    LumoraGame::Create();
    auto* data = static_cast<LMDataStoreController*>(m_dataStoreController);
    lumoraInventory = Register(std::make_unique<LMInventoryController>(
        "coins", "tokens", [] { return "player"; }, [this] { return GetTime(); },
        [this](auto& event, auto& item, int delta, int, auto& source, auto&) {
          transactions.push_back(fmt::format("{} {:+} {} {}", item, delta, event, source));
        },
        [](auto) {}, [](auto&, int) {}));
    m_inventory = lumoraInventory;
    m_rewardGroups = Register(std::make_unique<RewardGroups>(data));
    m_scaleSets = Register(std::make_unique<ScaleSets>(data));
    m_items = Register(std::make_unique<ItemController>(data));
    m_user = Register(std::make_unique<UserController>(this));
    m_settings = Register(std::make_unique<GameSettings>(data));
    m_dauberboosters = Register(std::make_unique<DauberBoosters>(data, m_scaleSets));
    m_daubers = Register(std::make_unique<Daubers>(data, m_dauberboosters, m_scaleSets, m_features, m_rewardGroups));
    m_powerupSlots = Register(std::make_unique<PowerupSlots>(data));
    m_bonusGames = Register(std::make_unique<BonusGames>(data));
    m_stageMasteries = Register(std::make_unique<StageMasteries>(data));
    m_stages = Register(std::make_unique<StagesController>(data, m_stageMasteries));
    m_levelUpBonuses = Register(std::make_unique<LevelUpBonuses>(data));
    m_clickables = Register(std::make_unique<Clickables>(data));
    m_Jackpots = Register(std::make_unique<JackpotsController>(data));
    m_gameModifiers = Register(std::make_unique<GameModifiers>(data));
    m_userProfiler = Register(std::make_unique<UserProfiler>(*this));
    m_userSegments = Register(std::make_unique<UserSegments>(data, m_userProfiler));
    m_schedules = Register(std::make_unique<EventSchedules>(data, m_time));
    m_levelGates = Register(std::make_unique<LevelGates>(data));
    m_gameModifierEvents = Register(std::make_unique<GameModifierEvents>(data));
    m_StageEvents = Register(std::make_unique<StageEvents>(data));
  }
  std::unique_ptr<CasualDataStoreController> CreateDataStoreController() override {
    return std::make_unique<LMDataStoreController>(
        DataStoreController::Settings{.webSend = [](auto) {}, .currentVersion = {1, 0, 0}});
  }
  std::shared_ptr<const CasualEnvironment> CreateEnvironment() override {
    return std::make_shared<CasualEnvironment>();  // no service has an address
  }
  bool IsNewUser() override { return false; }
  std::string SoftCurrencyName() override { return "coins"; }
  std::string HardCurrencyName() override { return "tokens"; }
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

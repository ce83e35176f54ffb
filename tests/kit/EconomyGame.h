// The game with a player who owns things: inventory, prizes, daubers and what is known about the player, over the
// tables that ship. A test changes tables with SetDocuments.
//
//   EconomyGame game;
//   game->Transaction(*game.rewardGroups.Get("level_up_3"), "level_up", "3");
//   EXPECT_EQ(game.Take(), "level_up 3: coins +500\n");   // the transactions since the last call
#pragma once
#include <fmt/format.h>

#include "economy/daubers/DauberSets.h"
#include "economy/daubers/Daubers.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemController.h"
#include "economy/items/ItemProfiler.h"
#include "economy/items/RewardTables.h"
#include "economy/levels/ExpUtils.h"
#include "economy/player/UserSegments.h"
#include "economy/vip/VIPController.h"
#include "kit/TestGame.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/records/RewardRecords.h"
#include "refdata/records/SettingRecords.h"

class EconomyGame : public TestGame {
 public:
  class Wallet : public Inventory::InventoryController {
   public:
    using InventoryController::InventoryController;
    int GetUserLevel() override { return ExpUtils::CurrentLevel(QuantityOfItem("xp")); }
  };

  EconomyGame() {
    store.Initialize();
    store.LoadContent();
    inventory.Initialize();
    inventory.LoadContent();
    game->m_inventory = &inventory;
    game->m_features = &features;
    game->m_gameSettings = &settings;
    game->m_rewardGroups = &rewardGroups;
    game->m_scaleSets = &scaleSets;
    game->m_items = &items;
    game->m_vipTiers = &vipTiers;
    game->m_vipController = &vip;
    game->m_userProfiler = &profiler;
    game->m_userSegments = &segments;
    profiler.Initialize();
  }

  void Give(const std::string& item, int quantity) {
    inventory.Transaction(item, quantity, "test", "test");
    m_transactions.clear();
  }
  int Owned(const std::string& item) const { return inventory.QuantityOfItem(item); }
  std::string Take() { return std::exchange(m_transactions, ""); }

  LMDataStoreController store{{.currentVersion = Version(1, 5)}};
  Wallet inventory{"coins",
                   "tokens",
                   [] { return "player"; },
                   [] { return kServerTime; },
                   [this](auto& event, auto& item, int delta, int, auto& source, auto&) {
                     m_transactions += fmt::format("{} {}: {} {:+}\n", event, source, item, delta);
                   },
                   {},
                   {}};
  Features features{&store};
  Casual::GameSettings settings{&store};
  RewardGroups rewardGroups{&store};
  ScaleSets scaleSets{&store};
  ItemController items{&store};
  DauberBoosters boosters{&store, &scaleSets};
  Daubers daubers{&store, &boosters, &scaleSets, &features, &rewardGroups};
  DauberSets dauberSets{&store, &daubers, &rewardGroups};
  VIPTiers vipTiers{&store};
  int vipTierBoost = 0;
  VIPController vip{&features, &inventory, &vipTiers, [this] { return vipTierBoost; }};
  LMUserProfiler profiler{*game};
  UserSegments segments{&store, &profiler};

 private:
  std::string m_transactions;
};

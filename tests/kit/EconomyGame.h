// The game, for tests of what players own and are given. A test changes tables with SetDocuments.
//
//   EconomyGame game;
//   game->Transaction(*game.rewardGroups.Get("level_up_3"), "level_up", "3");
//   EXPECT_EQ(game.Take(), "coins +500 level_up 3\n");   // the transactions since the last call
#pragma once
#include "economy/daubers/DauberSets.h"
#include "economy/daubers/Daubers.h"
#include "economy/items/ItemController.h"
#include "economy/items/ItemProfiler.h"
#include "economy/items/RewardTables.h"
#include "economy/player/UserSegments.h"
#include "economy/vip/VIPController.h"
#include "kit/RealGame.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/records/RewardRecords.h"
#include "refdata/records/SettingRecords.h"

class EconomyGame : public RealGame {
 public:
  void Give(const std::string& item, int quantity) {
    inventory.Transaction(item, quantity, "test", "test");
    game->transactions.clear();
  }
  std::string Take() {
    std::string all;
    for (auto& line : std::exchange(game->transactions, {})) all += line + "\n";
    return all;
  }

  LMDataStoreController& store = static_cast<LMDataStoreController&>(*game->m_dataStoreController);
  Inventory::InventoryController& inventory = *game->m_inventory;
  Features& features = *game->m_features;
  RewardGroups& rewardGroups = *game->m_rewardGroups;
  ScaleSets& scaleSets = *game->m_scaleSets;
  ItemController& items = *game->m_items;
  Daubers& daubers = *game->m_daubers;
  DauberSets& dauberSets = *game->m_dauberSets;
  VIPTiers& vipTiers = *game->m_vipTiers;
  VIPController& vip = *game->m_vipController;
  UserProfiler& profiler = *game->m_userProfiler;
  UserSegments& segments = *game->m_userSegments;
};

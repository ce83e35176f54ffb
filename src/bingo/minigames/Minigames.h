/*
 * Declares a mini-game joined with its rewards, and the controller that builds such games, fetches
 * their bundles and lists the playable tickets. Whenever the tables are fresh, the bundles are
 * asked for again, since new records may name others.
 */
#pragma once
#include "events/tickets/EventTickets.h"
#include "refdata/records/BonusRecords.h"
#include "refdata/rewards/RewardGroup.h"

class AssetBundleController;
class RewardGroups;
namespace Inventory {
class InventoryController;
}

struct Minigame {
  std::shared_ptr<const RDMinigame> m_minigameData;
  RewardGroup m_rewards;
  // None when the group of jackpots wasn't found; the game can still be played.
  std::optional<RewardGroup> m_jackpots;
};

class Minigames : public TypedDepotController<RDMinigame, const Minigame, ForGood> {
 public:
  Minigames(CasualDataStoreController* dataStoreController, const RewardGroups& rewardGroups,
            AssetBundleController& assetBundles, EventTickets& eventTickets, Inventory::InventoryController& inventory)
      : TypedDepotController(dataStoreController),
        m_rewardGroups(rewardGroups),
        m_assetBundles(assetBundles),
        m_eventTickets(eventTickets),
        m_inventory(inventory) {}

  void DownloadAssetBundles() override;
  // For the games that can be played now. Keys, an older form of tickets, become tickets first.
  std::vector<EventTicket> GetActiveTickets();

 private:
  void OnFreshTables() override { DownloadAssetBundles(); }
  std::shared_ptr<const Minigame> Create(const std::string& reference) override;
  bool IsBundleDownloaded(const Minigame& minigame) const;

  // The controller owns none of these four, so they must outlive it.
  const RewardGroups& m_rewardGroups;
  AssetBundleController& m_assetBundles;
  EventTickets& m_eventTickets;
  Inventory::InventoryController& m_inventory;
};

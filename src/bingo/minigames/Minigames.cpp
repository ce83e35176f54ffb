/*
 * Turns the mini-game records into games with their rewards, and finds the tickets that can be
 * played now. A ticket counts as playable when its game can be built and the game's asset bundle
 * is on the device.
 */
#include "bingo/minigames/Minigames.h"

#include "assets/AssetBundleController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"

void Minigames::DownloadAssetBundles() {
  for (auto& record : Data().CasualMiniGames()->GetDocuments())
    if (!record->assetBundle.empty()) m_assetBundles.DownloadAssetBundle(record->assetBundle);
}

std::shared_ptr<const Minigame> Minigames::Create(const std::string& reference) {
  const auto record = Data().CasualMiniGames()->Get(reference);
  const auto rewards = record ? m_rewardGroups.Get(record->rewards) : std::nullopt;
  // A game without a record or without rewards doesn't exist for callers. Missing jackpots don't
  // prevent it.
  if (!rewards) return nullptr;
  return std::make_shared<Minigame>(Minigame{record, *rewards, m_rewardGroups.Get(record->jackpots)});
}

bool Minigames::IsBundleDownloaded(const Minigame& minigame) const {
  const std::string& bundle = minigame.m_minigameData->assetBundle;
  return bundle.empty() || m_assetBundles.IsBundleDownloaded(bundle);
}

std::vector<EventTicket> Minigames::GetActiveTickets() {
  if (const int keys = m_inventory.QuantityOfItem("minigame_key"); keys > 0) {
    // Keys go and tickets come in one transaction: 3 keys become -3 keys and +3 tickets. It runs
    // before the tickets are read below.
    m_inventory.Transaction({{"minigame_key", -keys}, {"jackpot_minigame_ticket", keys}}, "minigame_key",
                            "convert_keys_to_tickets");
    m_eventTickets.CheckTickets();
  }
  std::vector<EventTicket> playable;
  for (auto& [reference, ticket] : m_eventTickets.GetActiveTicketsForDepot(kRecordName<RDMinigame>))
    if (const auto minigame = Get(reference); minigame && IsBundleDownloaded(*minigame)) playable.push_back(ticket);
  return playable;
}

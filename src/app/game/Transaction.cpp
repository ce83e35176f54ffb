// How the game pays: rounds, purchases, goals and gifts all come through here.
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemController.h"
#include "refdata/Features.h"

using Deltas = Inventory::InventoryController::Deltas;

static void AddTo(Deltas& deltas, const RewardGroup& group) {
  for (auto& reward : group.Rewards) VexoMath::AddTo(deltas, reward.ItemName, reward.GetQuantity());
}

// Each reward ends up in one of two kinds of inventory transaction: parts with a source of their
// own are booked one by one as they are met, and the generic parts of all rewards are gathered and
// booked together at the end. All of them carry the same tx_seq.
std::vector<FinalizedReward> CasualGame::Transaction(const RewardGroup& rewards, const std::string& event_name,
                                                     const std::string& source_sink, bool isFromIAP,
                                                     const std::optional<std::string>& tx_seq) {
  const auto canAward = [this](const std::string& item) { return CanAwardItem(item); };
  // Loyalty stamps need both a real purchase and the feature switched on; otherwise they are
  // dropped before they are finalized, so the caller doesn't see them either.
  const bool grantsStamps = isFromIAP && m_features->GetValue("loyalty_card");

  std::vector<FinalizedReward> finalized;
  for (auto& reward : rewards.GetRewards(canAward))
    if (reward.ItemName != "loyalty_stamps" || grantsStamps)
      finalized.push_back(m_items->Get(reward.ItemName)->GetFinalRewards(reward.GetQuantity()));

  Deltas generic;
  for (auto& reward : finalized) {
    for (auto& [source, part] : reward.finalRewards) {
      // The part is a reference into finalized, and it must be settled before either AddTo below,
      // or the inventory would book other amounts than those returned.
      part = part.Settle(canAward);  // so that the caller shows what was paid
      if (source == RewardSource::Generic) {
        AddTo(generic, part);
        continue;
      }
      Deltas own;
      AddTo(own, part);
      m_inventory->Transaction(own, "item_" + std::string(engine::EnumName(source)), reward.sourceItem->GetReference(),
                               tx_seq);
    }
  }
  m_inventory->Transaction(generic, event_name, source_sink, tx_seq);
  return finalized;
}

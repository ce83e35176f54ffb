/*
 * Hands out boxes and carries out their sales. A purchase draws first and sums the prizes by item;
 * only then does it check the balance, take the price, grant the prizes and note the time of the
 * pull. Buying out the cooldown grants no prize: it takes the currency and clears the time of the
 * last pull.
 */
#include "store/boxes/GachaBoxes.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/player/UserSegments.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"

static constexpr const char *kEvent = "gacha_box", *kCost = "gacha_cost";

std::shared_ptr<GachaBox> GachaBoxes::Get(const std::string& reference) {
  return m_cachedGachaBoxes.Get(reference, [&]() -> std::shared_ptr<GachaBox> {
    const auto table = Data().CasualGachaBoxes();
    const auto record = table ? table->Get(reference) : nullptr;
    const auto exists = [&](auto& segment) { return m_game.m_userSegments->Get(segment) != nullptr; };
    // A box that names no segments passes, as all_of holds for an empty list.
    if (!record || !std::ranges::all_of(record->userSegments, exists)) return nullptr;
    return std::make_shared<GachaBox>(m_game, record);
  });
}

GachaPull GachaBoxes::PurchaseGachaBox(GachaBox& box, bool transaction) {
  GachaPull pull{box.MakeGachaPull(), {}};
  if (!transaction) return pull;
  RewardGroup prizes;
  for (auto& [item, quantity] : GachaResultsToDeltas(pull.results)) prizes.AddReward(item, quantity);
  // Both ways out have to come before the first booking, and they drop the draws, so that the
  // caller has no prizes to show that weren't granted.
  if (prizes.Rewards.empty()) return {};
  if (!box.CanPurchase()) {
    engine::LogWarning("GachaBoxes: Attempting to purchase gacha without enough tickets");
    return {};
  }
  // The same id goes with the payment and the prizes and ties them together as one sale.
  const std::string sequence = engine::NewGuid();
  m_game.m_inventory->Transaction(box.m_gachaBox->currencyItem, -box.m_gachaBox->cost, kEvent, kCost, sequence);
  pull.finalizedRewards = m_game.Transaction(prizes, kEvent, box.reference(), false, sequence);
  // A paid pull starts the cooldown anew as well; for a box without free pulls the call does
  // nothing.
  box.UpdateLastPullTime(m_game.GetTime());
  return pull;
}

// GetBuyoutCost falls as the wait runs down, so the check and the payment both use the one figure
// that the caller passes.
bool GachaBoxes::BuyoutCooldown(GachaBox& box, int cost) {
  const std::string& currency = box.m_gachaBox->currencyItem;
  if (m_game.m_inventory->QuantityOfItem(currency) < cost) return false;
  m_game.m_inventory->Transaction(currency, -cost, kEvent, kCost);
  box.ResetPullTime();
  return true;
}

std::vector<GachaMember> GachaBoxes::GetGachaContent(const GachaBox& box, bool normalize) {
  auto members = box.GetPossibleRewards();
  float sum = 0;
  for (auto& member : members) sum += member.weight;
  // Weights of 1 and 3 become 25 and 75. A sum of 0 can't be divided by, and leaves the weights as
  // they are.
  if (normalize && sum > 0)
    for (auto& member : members) member.weight *= 100 / sum;
  return members;
}

GachaBoxes::Deltas GachaBoxes::GachaResultsToDeltas(const GachaBox::Rolls& results) {
  Deltas deltas;
  // Two rolls of 5 and 7 of an item give one entry of 12. It counts the rewards, not the
  // originals, so a replaced duplicate isn't granted.
  for (auto& result : results)
    for (auto& reward : result.rewards) VexoMath::AddTo(deltas, reward.ItemName, reward.GetQuantity());
  return deltas;
}

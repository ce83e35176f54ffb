/*
 * Pairs the items of a stage with the tiers of its mastery record by position, then measures
 * progress and draws pieces from these pairs. Held pieces are read from the inventory at each
 * call, so the inventory must outlive this object.
 */
#include "stages/StageMastery.h"

#include <algorithm>

#include "economy/inventory/InventoryController.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "refdata/rewards/Currencies.h"

StageMastery::StageMastery(const RDStageMastery* masteryData, const RDStage& stage,
                           const Inventory::InventoryController& inventory)
    : m_inventory(inventory) {
  // Tiers are matched by position alone, so with unequal counts the list stays empty; progress is
  // then 0 and a draw brings nothing.
  if (!masteryData || masteryData->masteryTiers.size() != stage.masteryItems.size()) return;
  for (std::size_t i = 0; i < stage.masteryItems.size(); ++i)
    m_masteryObjects.push_back({stage.masteryItems[i], masteryData->masteryTiers[i]});
}

// The pointer leads into m_masteryObjects and is good only while that list lives unchanged.
const StageMastery::MasteryObject* StageMastery::GetMasteryItem(std::string_view itemReference) const {
  auto object = std::find_if(m_masteryObjects.begin(), m_masteryObjects.end(),
                             [&](auto& object) { return object.ItemReference == itemReference; });
  return object == m_masteryObjects.end() ? nullptr : &*object;
}

float StageMastery::GetStageMastery() const {
  float sum = 0;
  int count = 0;
  for (auto& [item, tier] : m_masteryObjects) {
    // The final object isn't part of the progress, and a total of 0 would divide by zero.
    if (tier.rarity == ItemRarity::Mastery || tier.totalPieces == 0) continue;
    const int held = m_inventory.QuantityOfItem(item);
    // Clamped for each object, so that a surplus of one can't make up for another: 15 of 10 and 0
    // of 10 give 0.5.
    sum += std::clamp(float(held) / float(tier.totalPieces), 0.0f, 1.0f);
    ++count;
  }
  return count > 0 ? sum / float(count) : 0;
}

engine::OrderedMap<std::string, int> StageMastery::RandomMasteryPieces(int quantity) const {
  auto units = [](const MasteryObject& object) { return engine::TruncateToInt(object.tier.weight * 1000); };
  int total = 0;
  for (auto& object : m_masteryObjects) total += units(object);
  engine::OrderedMap<std::string, int> pieces;
  for (; quantity > 0 && !m_masteryObjects.empty(); --quantity) {
    // Each object takes its units off the number until nothing is left. With units 500, 250 and
    // 250, a draw of 600 leaves 100 after the first and falls below zero at the second, which
    // wins.
    int rest = engine::TheRandom().Int(0, total);
    // The last object isn't tested but taken when no earlier one fits, so the result can always be
    // dereferenced.
    auto drawn = std::find_if(m_masteryObjects.begin(), m_masteryObjects.end() - 1,
                              [&](auto& object) { return (rest -= units(object)) <= 0; });
    ++pieces[drawn->ItemReference];
  }
  return pieces;
}

// Adds up the soft currency entries and passes over other rewards; 0 when there is no reward.
int MasteryTierProgressData::GetCoinPerExtraPiece() const {
  int coins = 0;
  if (extraPieceReward)
    for (auto& reward : extraPieceReward->GetRewards())
      if (reward.ItemName == kSoftCurrency) coins += reward.GetQuantity();
  return coins;
}

/*
 * Works out a dauber's level from the pieces in the inventory, which is asked anew each time, so
 * no level is stored that could fall behind. The level definition turns pieces into a level, and
 * read the other way it gives the pieces at which a level begins. New pieces are split into those
 * that still fit and a duplicate reward for the rest. The booster gets the level to scale values
 * and to fill in its description.
 */
#include "economy/daubers/Dauber.h"

#include <algorithm>

#include "core/VexoMath.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"

Dauber::Dauber(std::shared_ptr<const RDDauber> record, const Inventory::InventoryController& inventory,
               const RewardGroups& rewardGroups, std::optional<DauberBooster> booster,
               std::optional<ScaleSet> levelDefinition)
    : RuntimeItem(record->reference),
      m_dauberItem(std::move(record)),
      m_inventoryController(inventory),
      m_rewardGroups(rewardGroups),
      m_dauberModifier(std::move(booster)),
      m_levelDefinition(std::move(levelDefinition)) {}

// ---------- levels

int Dauber::GetQuantity() const { return m_inventoryController.QuantityOfItem(reference); }

int Dauber::PiecesRequiredForMaxLevel() const { return m_levelDefinition ? m_levelDefinition->GetHighestBounds() : 1; }

int Dauber::GetMaxLevel() const {
  if (!m_levelDefinition) return 1;
  return engine::RoundToInt(m_levelDefinition->GetScalarForBoundsValue(PiecesRequiredForMaxLevel(), 1));
}

int Dauber::GetLevelWith(int pieces) const {
  if (!m_levelDefinition) return 1;
  // No pieces means level 0, but only where there are levels: without a definition the level is 1
  // even for a dauber that isn't owned.
  if (pieces == 0) return 0;
  if (pieces > PiecesRequiredForMaxLevel()) return GetMaxLevel();
  return engine::RoundToInt(m_levelDefinition->GetScalarForBoundsValue(pieces, 1));
}

int Dauber::GetNextLevel() const { return m_levelDefinition ? std::min(GetLevel() + 1, GetMaxLevel()) : 1; }

int Dauber::PiecesRequiredForLevel(int level) const {
  if (!m_levelDefinition) return 1;
  if (level == 0) return 0;
  // A level without an entry gives 1, so callers that ask for the level after the last one can't
  // take the result for a real bound.
  auto* range = m_levelDefinition->GetEntryForScalarValue(float(level));
  return range ? range->m_lowerBound : 1;
}

int Dauber::PiecesRequiredForNextLevel() const {
  // On the last level the next one is the same level, so the difference is 0.
  return VexoMath::ToInt(std::int64_t(PiecesRequiredForLevel(GetNextLevel())) - PiecesRequiredForLevel(GetLevel()));
}

Dauber::Steps Dauber::GetStepsWith(int pieces) const {
  const int level = GetLevelWith(pieces), base = PiecesRequiredForLevel(level),
            next = PiecesRequiredForLevel(level + 1);
  // This also catches a next level without an entry, whose 1 would otherwise give a needed count
  // of zero or less.
  if (level >= GetMaxLevel() || next <= base) return {};
  // With 15 pieces, on a level that begins at 10 and ends where the next begins at 30, this is 5
  // of 20.
  return {VexoMath::ToInt(std::int64_t(pieces) - base), VexoMath::ToInt(std::int64_t(next) - base)};
}

// Held against all pieces of the next level, not only those that this level takes.
float Dauber::LevelProgress(int level) const {
  // With 15 pieces, a level from 10 and the next from 30, this gives 5 / 30, about 0.17. A level
  // that isn't reached yet gives a negative gain, which the clamp turns into 0.
  const float gained = float(std::int64_t(GetQuantity()) - PiecesRequiredForLevel(level));
  return std::clamp(gained / float(std::max(PiecesRequiredForLevel(level + 1), 1)), 0.f, 1.f);
}

FinalRewards Dauber::GetFinalRewards(int quantity) const {
  FinalRewards rewards;
  const std::int64_t owned = GetQuantity(), top = PiecesRequiredForMaxLevel();
  std::int64_t fitting = quantity;
  if (owned + quantity > top) {
    // With 95 owned, a top of 100 and 10 new pieces, 5 fit and the duplicate reward is scaled by
    // the other 5. At the top nothing fits, and the generic entry is left out.
    fitting = top - owned;
    if (auto duplicate = m_rewardGroups.Get(m_dauberItem->duplicateReward))
      rewards[RewardSource::Duplicate] = duplicate->CreateScaledClone(float(owned + quantity - top));
  }
  if (fitting > 0) rewards[RewardSource::Generic].AddReward(reference, VexoMath::ToInt(fitting));
  return rewards;
}

// ---------- the booster

bool Dauber::SupportsModifier(ModifierEffect condition) const {
  return m_dauberModifier && m_dauberModifier->SupportsCondition(condition);
}

float Dauber::GetModifiedValue(float startingValue, ModifierEffect condition) const {
  return GetModifiedValue(startingValue, GetLevel(), condition);
}

float Dauber::GetModifiedValue(float startingValue, int level, ModifierEffect condition) const {
  return m_dauberModifier ? m_dauberModifier->GetModifiedValue(startingValue, level, condition) : startingValue;
}

std::string Dauber::GetModifierDisplayNameKey() const {
  return m_dauberModifier ? m_dauberModifier->GetDisplayNameKey() : "No Effect";
}

std::string Dauber::GetModifierDescriptionKey() const {
  return m_dauberModifier ? m_dauberModifier->GetDescriptionTemplate() : "";
}

std::string Dauber::GetModifierDescriptionForLevel(int level, const std::string& translation) const {
  if (!m_dauberModifier || translation.empty()) return "No Effect";
  return m_dauberModifier->FormatDescription(translation, level);
}

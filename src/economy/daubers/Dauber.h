// One dauber: the player collects its pieces, and with the pieces it levels up. What is beyond the last level turns
// into its duplicate reward.
#pragma once
#include <optional>

#include "economy/daubers/DauberBooster.h"
#include "economy/items/RuntimeItem.h"

class RewardGroups;
namespace Inventory {
class InventoryController;
}

class Dauber : public RuntimeItem {
 public:
  // Without a level definition it has one level, and one piece is all of it.
  Dauber(std::shared_ptr<const RDDauber> record, const Inventory::InventoryController& inventory,
         const RewardGroups& rewardGroups, std::optional<DauberBooster> booster,
         std::optional<ScaleSet> levelDefinition);

  EDauberType type() const { return m_dauberItem->type; }
  RDDauber::ItemRarity rarity() const { return m_dauberItem->rarity; }
  const std::string& image_small() const { return m_dauberItem->image_small; }
  const std::string& image_large() const { return m_dauberItem->image_large; }
  const std::string& duplicateRewardReference() const { return m_dauberItem->duplicateReward; }

  int GetQuantity() const;  // of pieces that the player owns
  bool HasLevels() const { return m_levelDefinition.has_value(); }
  int GetLevel() const { return GetLevelWith(GetQuantity()); }
  int GetLevelWith(int pieces) const;
  int GetMaxLevel() const;
  int GetNextLevel() const;
  int PiecesRequiredForLevel(int level) const;
  int PiecesRequiredForNextLevel() const;  // from the first piece of this level on
  int PiecesRequiredForMaxLevel() const;
  struct Steps {
    int made = 0, needed = 0;
    float Share() const { return needed > 0 ? float(made) / float(needed) : 1; }
  };
  Steps GetStepsWith(int pieces) const;  // from this level to the next one; none within the last one
  float LevelProgress(int level) const;  // 0 to 1
  float CurrentLevelProgress() const { return LevelProgress(GetLevel()); }
  FinalRewards GetFinalRewards(int quantity) const override;

  using ModifierEffect = RDDauberBooster::ModifierEffect;
  bool SupportsModifier(ModifierEffect condition) const;
  float GetModifiedValue(float startingValue, ModifierEffect condition) const;
  float GetModifiedValue(float startingValue, int level, ModifierEffect condition) const;
  // Texts to translate; empty without a booster, but for the name.
  std::string GetModifierImageKey() const { return m_dauberModifier ? m_dauberModifier->GetImageKey() : ""; }
  std::string GetModifierDisplayNameKey() const;
  std::string GetModifierDescriptionKey() const;
  // Takes the translation of the description's key.
  std::string GetModifierDescriptionForLevel(int level, const std::string& translation) const;

 private:
  const std::shared_ptr<const RDDauber> m_dauberItem;
  const Inventory::InventoryController& m_inventoryController;
  const RewardGroups& m_rewardGroups;
  const std::optional<DauberBooster> m_dauberModifier;
  const std::optional<ScaleSet> m_levelDefinition;
};

// What a dauber does for the rounds of the player who wears it: a factor that grows with the dauber's level.
#pragma once
#include <memory>
#include <string>

#include "refdata/records/DauberRecords.h"
#include "refdata/rewards/ScaleSet.h"

class DauberBooster {
 public:
  using ModifierEffect = RDDauberBooster::ModifierEffect;
  DauberBooster(std::shared_ptr<const RDDauberBooster> record, ScaleSet scaleSet)
      : m_scaleSet(std::move(scaleSet)), m_data(std::move(record)) {}

  bool SupportsCondition(ModifierEffect condition) const { return m_data->modifier == condition; }
  float GetModifiedValue(float startingValue, int modifierDriver, ModifierEffect condition) const;
  int MaxBounds() const { return m_scaleSet.GetHighestBounds(); }

  std::string GetImageKey() const { return Key("Image"); }
  std::string GetDisplayNameKey() const { return Key("Name"); }
  std::string GetDescriptionTemplate() const { return Key("Description"); }
  std::string FormatDescription(const std::string& descriptionTemplate, int modifierDriver) const;  // "+25% XP"

 private:
  std::string Key(const char* part) const;
  ScaleSet m_scaleSet;
  std::shared_ptr<const RDDauberBooster> m_data;
};

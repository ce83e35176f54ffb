// One entry of a table: a record, and what A/B tests would change in it.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "refdata/records/AltValue.h"
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/Version.h"

struct BaseEntity {
  std::shared_ptr<const BaseEntityDocument> document;  // a record of the table's own class
  std::vector<RDAltValue> alt_values;

  // Whether this version of the game on this platform gets to see the record. Bounds for the platform and bounds for
  // all count together, both ends included; of two for one platform the first counts.
  bool IsEnabled(VersionPlatform platform, const Version& currentVersion) const;

 private:
  using Bounds = std::map<VersionPlatform, std::optional<Version>>;
  struct BothBounds {
    Bounds minimum, maximum;
  };
  Bounds ReadBounds(const std::vector<VersionRecord>& records) const;
  mutable std::shared_ptr<const BothBounds> m_bounds;  // read when first asked for; most records have none
};

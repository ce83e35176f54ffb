/*
 * Decides whether a record is shown to a platform and game version, from its enabled flag and its
 * lowest and highest versions. The version texts are parsed at the first question that needs them,
 * and later questions use the same result.
 */
#include "refdata/BaseEntity.h"

#include "engine/base/Log.h"

bool BaseEntity::IsEnabled(VersionPlatform platform, const Version& currentVersion) const {
  if (!document || !document->enabled) return false;
  if (document->minimum_version.empty() && document->maximum_version.empty()) return true;
  if (!m_bounds)
    m_bounds = std::make_shared<const BothBounds>(ReadBounds(document->minimum_version),
                                                  ReadBounds(document->maximum_version));
  for (auto key : {platform, VersionPlatform::all}) {
    // A bound that can't be read hides the record: it was meant to keep some players out.
    if (auto bound = m_bounds->minimum.find(key); bound != m_bounds->minimum.end())
      if (!bound->second || currentVersion < *bound->second) return false;
    if (auto bound = m_bounds->maximum.find(key); bound != m_bounds->maximum.end())
      if (!bound->second || currentVersion > *bound->second) return false;
  }
  return true;
}

BaseEntity::Bounds BaseEntity::ReadBounds(const std::vector<VersionRecord>& records) const {
  Bounds bounds;
  for (auto& record : records) {
    // An unreadable version takes its platform's place too, so a good one further down the list
    // doesn't replace it and the record stays hidden there.
    if (bounds.contains(record.Platform)) continue;
    auto version = Version::Parse(record.Version);
    if (!version) engine::LogError("\"{}\" in the record {} is no version", record.Version, document->reference);
    bounds[record.Platform] = version;
  }
  return bounds;
}

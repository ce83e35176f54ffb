#include "refdata/BaseEntity.h"

#include "engine/base/Log.h"

bool BaseEntity::IsEnabled(VersionPlatform platform, const Version& currentVersion) const {
  if (!document || !document->enabled) return false;
  if (!m_minimumVersions) m_minimumVersions = ReadBounds(document->minimum_version);
  if (!m_maximumVersions) m_maximumVersions = ReadBounds(document->maximum_version);
  for (auto key : {platform, VersionPlatform::all}) {
    // A bound that can't be read hides the record: it was meant to keep some players out.
    if (auto bound = m_minimumVersions->find(key); bound != m_minimumVersions->end())
      if (!bound->second || currentVersion < *bound->second) return false;
    if (auto bound = m_maximumVersions->find(key); bound != m_maximumVersions->end())
      if (!bound->second || currentVersion > *bound->second) return false;
  }
  return true;
}

BaseEntity::Bounds BaseEntity::ReadBounds(const std::vector<VersionRecord>& records) const {
  Bounds bounds;
  for (auto& record : records) {
    if (bounds.contains(record.Platform)) continue;
    auto version = Version::Parse(record.Version);
    if (!version) engine::LogError("\"{}\" in the record {} is no version", record.Version, document->reference);
    bounds[record.Platform] = version;
  }
  return bounds;
}

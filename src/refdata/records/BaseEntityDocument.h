// What all records have in common: the key within their table, and who gets to see them.
#pragma once
#include <string>
#include <vector>

#include "engine/base/Record.h"

enum class VersionPlatform : std::int32_t { all, android, ios, webgl, amazon };
JSON_ENUM(VersionPlatform, all, android, ios, webgl, amazon)

struct VersionRecord {
  std::string Version;
  VersionPlatform Platform{};
  JSON_LISTED
};

struct BaseEntityDocument {
  std::string reference;
  bool enabled = true;
  std::vector<VersionRecord> minimum_version;
  std::vector<VersionRecord> maximum_version;
  JSON_LISTED
};

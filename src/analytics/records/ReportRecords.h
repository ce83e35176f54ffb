// What the framework reports: scenes, loading, downloads, and plain texts.
#pragma once
#include "analytics/records/CasualTallixData.h"

// Packs figures about scene changes, loading, downloads and announcements into keyed records by
// handing them to the CasualTallixData constructor. Most of the structs fix their keys here, while
// CLogStringData takes its keys from the caller, either as one pair or as a whole map.
struct CLogSceneLoaded : CasualTallixData {
  CLogSceneLoaded(const Text& next_scene, const Text& current_scene)
      : CasualTallixData({{"next_scene", next_scene}, {"current_scene", current_scene}}) {}
};

struct CLogLoadingReport : CasualTallixData {
  CLogLoadingReport(const Text& load_type, int total_seconds, int total_queries, int total_failures,
                    const Text& load_source)
      : CasualTallixData({{"load_type", load_type},
                          {"total_seconds", total_seconds},
                          {"total_queries", total_queries},
                          {"total_failures", total_failures},
                          {"load_source", load_source}}) {}
};

// Four ints in a row: the compiler can't notice a wrong order, so callers must keep to seconds,
// bytes, total requests, actual requests.
struct CLogDownloadReport : CasualTallixData {
  CLogDownloadReport(int total_seconds, int total_bytes, int total_requests, int actual_requests)
      : CasualTallixData({{"total_seconds", total_seconds},
                          {"total_bytes", total_bytes},
                          {"total_requests", total_requests},
                          {"actual_requests", actual_requests}}) {}
};

struct CLogAssetBundle : CasualTallixData {
  CLogAssetBundle(const Text& asset_url, int bytes_downloaded)
      : CasualTallixData({{"asset_url", asset_url}, {"bytes_downloaded", bytes_downloaded}}) {}
};

struct CLogAnnouncement : CasualTallixData {
  explicit CLogAnnouncement(const Text& announcementReference)
      : CasualTallixData({{"announcement_name", announcementReference}}) {}
};

struct CLogStringData : CasualTallixData {
  CLogStringData(const std::string& key, const Text& value) : CasualTallixData({{key, value}}) {}
  // Begins with the base's default constructor and then adds the pairs in the map's order. An
  // empty map adds nothing.
  explicit CLogStringData(const engine::OrderedMap<std::string, std::string>& texts) {
    for (auto& [key, value] : texts) Add(key, value);
  }
};

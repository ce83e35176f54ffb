/*
 * Reads a club's name and icon path back from comma-separated text and ignores whatever follows a
 * second comma.
 */
#include "competition/clubs/ClubScoreboardData.h"

#include "engine/base/Log.h"

void ClubScoreboardData::Deserialize(const std::string& csvText) {
  if (csvText.empty()) return engine::LogError("Invalid club scoreboard data.");
  const auto comma = csvText.find(',');
  m_clubName = csvText.substr(0, comma);
  // Without a second comma the count becomes huge, and substr then takes all the rest.
  if (comma != csvText.npos) m_dauberIconPath = csvText.substr(comma + 1, csvText.find(',', comma + 1) - comma - 1);
}

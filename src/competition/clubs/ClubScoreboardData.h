// What clubs post along with their scores: the text "Night Owls,Assets/Clubs/duck.png".
#pragma once
#include <string>

struct ClubScoreboardData {
  std::string m_clubName, m_dauberIconPath;
  std::string Serialize() const { return m_clubName + "," + m_dauberIconPath; }
  void Deserialize(const std::string& csvText);  // what the text doesn't hold stays
};

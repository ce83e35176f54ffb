// The medal of a rank, or whatever else only the first ranks have:
//
//   const bool hasMedal = ShowOfRank(*m_medal, m_medals, rank);
#pragma once
#include "engine/draw/Image.h"

// False, with the image out of sight, for all other ranks.
bool ShowOfRank(engine::Image& image, const std::vector<engine::Sprite>& firstRanks, int rank);

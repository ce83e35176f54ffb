#pragma once
#include <string>

// The items that are counted everywhere.
inline const std::string kSoftCurrency = "coins";
inline const std::string kHardCurrency = "tokens";
inline const std::string kExperience = "xp";

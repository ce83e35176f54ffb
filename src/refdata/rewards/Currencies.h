#pragma once
#include <string_view>

// The items that are counted everywhere.
inline constexpr std::string_view kSoftCurrency = "coins";
inline constexpr std::string_view kHardCurrency = "tokens";
inline constexpr std::string_view kExperience = "xp";

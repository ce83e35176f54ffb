// Numbers as people write them into tables.
#pragma once
#include <optional>
#include <string_view>

// Digits with a sign in front and blanks around.
std::optional<int> ParseInt(std::string_view text);
// Also "1,200.5", "1e3", "12-", "(12)" and the currency sign.
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);

// The colours that scene files call by name. colors.json holds them: alone ("Night") or in a palette ("Green.tab").
#pragma once
#include <optional>
#include <string_view>

#include "engine/scene/Geometry.h"

namespace engine {

// "Night@50" is Night at 50 %.
std::optional<Color> FindColor(std::string_view name);
void ForgetColors();  // they are read anew when one is next asked for

}  // namespace engine

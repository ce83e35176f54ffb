// What a scene file says about its texts, besides their size and colours.
#pragma once
#include "engine/base/Record.h"

namespace engine {

enum class FontUse { title, number, card };  // words; amounts and small print; numbers that fit into narrow cells
enum class TextAlign { left, center, right };
enum class TextStand { top, middle, bottom };

}  // namespace engine
JSON_ENUM(engine::FontUse, title, number, card)
JSON_ENUM(engine::TextAlign, left, center, right)
JSON_ENUM(engine::TextStand, top, middle, bottom)

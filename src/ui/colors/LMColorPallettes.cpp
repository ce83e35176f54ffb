#include "ui/colors/LMColorPallettes.h"

#include <string>

#include "engine/base/Log.h"
#include "engine/scene/Colors.h"

namespace {

// In the order of the enumeration; the names are those of colors.json.
constexpr std::array kGroups{"Blue",     "Red",  "Green", "Yellow",    "DarkBlue", "Common",
                             "Uncommon", "Rare", "Epic",  "Legendary", "Master",   "Gray"};
static_assert(kGroups.size() == size_t(LMColorPallettes::PalletteCount));
constexpr std::array kShades{".base", ".tab", ".highlight", ".lowlight", ".gradient", ".shadow"};
static_assert(kShades.size() == ShadeCount);

constexpr bool IsRarity(LMColorPallettes palette) {
  return palette >= LMColorPallettes::MasteryRarity_Common && palette <= LMColorPallettes::MasteryRarity_Master;
}

}  // namespace

std::vector<engine::Color> LMColorPalletteManager::GetPalletteByName(LMColorPallettes palette) {
  if (size_t(palette) >= kGroups.size()) {
    const std::string name = palette == LMColorPallettes::Null            ? "Null"
                             : palette == LMColorPallettes::PalletteCount ? "PalletteCount"
                                                                          : std::to_string(int(palette));
    engine::LogWarning("Oops! The LMColorPallette {} you tried to set does not exist.", name);
    return {};
  }
  std::vector<engine::Color> colors;
  for (const char* shade : kShades)
    colors.push_back(engine::FindColor(std::string(kGroups[size_t(palette)]) + shade).value_or(engine::Color()));
  return colors;
}

std::vector<LMColorPallettes> LMColorPalletteManager::GetPalettesOfType(LMColorPalletteTypes type) {
  std::vector<LMColorPallettes> found;
  for (int i = 0; i < int(LMColorPallettes::PalletteCount); ++i)
    if (IsRarity(LMColorPallettes(i)) == (type == LMColorPalletteTypes::MasteryRarity))
      found.push_back(LMColorPallettes(i));
  return found;
}

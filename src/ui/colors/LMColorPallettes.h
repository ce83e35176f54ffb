// The palettes of buttons and rarities by name.
#pragma once
#include <array>
#include <vector>

#include "engine/scene/Geometry.h"

enum class LMColorPallettes : int {
  LMButton_Blue,
  LMButton_Red,
  LMButton_Green,
  LMButton_Yellow,
  LMButton_DarkBlue,
  MasteryRarity_Common,
  MasteryRarity_Uncommon,
  MasteryRarity_Rare,
  MasteryRarity_Epic,
  MasteryRarity_Legendary,
  MasteryRarity_Master,
  LMButton_Gray,
  PalletteCount,
  Null  // none: a widget keeps the colours that it has
};
JSON_ENUM(LMColorPallettes, (LMButton_Blue, "Blue"), (LMButton_Red, "Red"), (LMButton_Green, "Green"),
          (LMButton_Yellow, "Yellow"), (LMButton_DarkBlue, "DarkBlue"), (MasteryRarity_Common, "Common"),
          (MasteryRarity_Uncommon, "Uncommon"), (MasteryRarity_Rare, "Rare"), (MasteryRarity_Epic, "Epic"),
          (MasteryRarity_Legendary, "Legendary"), (MasteryRarity_Master, "Master"), (LMButton_Gray, "Gray"), Null)

enum class LMColorPalletteTypes : int { LMButton, MasteryRarity };

// What the colours of a palette are for, in their order.
enum PaletteShade : size_t { Background, Tab, Highlight, Lowlight, Gradient, Shadow, ShadeCount };

class LMColorPalletteManager {
 public:
  // Six colours; none, with a warning, for what is no palette.
  static std::vector<engine::Color> GetPalletteByName(LMColorPallettes palette);
  static std::vector<LMColorPallettes> GetPalettesOfType(LMColorPalletteTypes type);
};

/*
 * Multiplies a value by the factor that the scale set gives for a level, and writes the same
 * factor as a percentage, so that 1.25 reads "+25%". Other conditions leave the value unchanged.
 */
#include "economy/daubers/DauberBooster.h"

#include <cmath>
#include <fmt/format.h>

#include "core/TemplateText.h"
#include "core/VexoMath.h"

float DauberBooster::GetModifiedValue(float startingValue, int modifierDriver, ModifierEffect condition) const {
  return SupportsCondition(condition) ? startingValue * m_scaleSet.GetScalarForBoundsValue(modifierDriver, 1)
                                      : startingValue;
}

std::string DauberBooster::Key(const char* part) const {
  return fmt::format("Modifier.{}.{}", engine::EnumName(m_data->modifier), part);
}

std::string DauberBooster::FormatDescription(const std::string& descriptionTemplate, int modifierDriver) const {
  const float percent = (m_scaleSet.GetScalarForBoundsValue(modifierDriver, 1) - 1) * 100;
  std::string text = fmt::format("+{}%", VexoMath::ToInt(std::round(percent)));
  // Starts three digits before the percent sign: "+12500%" becomes "+12,500%". Stopping above 1
  // keeps "+500%" from getting a comma after its plus.
  for (int at = int(text.size()) - 4; at > 1; at -= 3) text.insert(std::size_t(at), ",");
  return FillTemplate(descriptionTemplate, {text}).value_or(descriptionTemplate);
}

/*
 * Resolves colour names from colors.json, with an optional percentage after "@". The first
 * FindColor reads the file into one flat sorted map, which then stays until ForgetColors drops it.
 */
#include "engine/scene/Colors.h"

#include <charconv>
#include <map>

#include "engine/base/JsonValue.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

using ColorMap = std::map<std::string, Color, std::less<>>;
std::optional<ColorMap> g_colors;

ColorMap ReadColors() {
  ColorMap colors;
  auto text = ReadResource("colors.json");
  // An empty map is kept like a full one, so a file that gave nothing is not read again until
  // ForgetColors.
  if (!text) return colors;
  auto read = [](const JsonValue& value) { return FromJson<Color>(value.dump()); };
  const JsonValue all = ParseJsonValue(*text);
  for (auto& [name, value] : all.items()) {
    if (!value.is_object()) {
      colors[name] = read(value);
      continue;
    }
    for (auto& [shade, color] : value.items()) colors[name + "." + shade] = read(color);
  }
  return colors;
}

}  // namespace

std::optional<Color> FindColor(std::string_view name) {
  if (!g_colors) g_colors = ReadColors();
  // "Night@50" splits at 5, and Fade(0.5) multiplies the alpha that the colour has already.
  // Without "@" the whole name counts.
  auto at = std::min(name.find('@'), name.size());
  auto found = g_colors->find(name.substr(0, at));
  if (found == g_colors->end()) return {};
  if (at == name.size()) return found->second;
  int percent = 0;
  auto [end, error] = std::from_chars(name.data() + at + 1, name.data() + name.size(), percent);
  if (error != std::errc() || end != name.data() + name.size() || percent < 0 || percent > 100) return {};
  return found->second.Fade(float(percent) / 100);
}

void ForgetColors() { g_colors.reset(); }

}  // namespace engine

#include "engine/draw/Material.h"

#include <array>

#include "engine/base/Record.h"

JSON_ENUM(engine::Material::Kind, (None, "none"), (Sheen, "sheen"), (Holofoil, "holofoil"), (Jackpot, "jackpot"),
          (Scroll, "scroll"))

namespace engine {
namespace {
auto& GlobalColors() {
  static std::map<std::string, Color, std::less<>> colors;
  return colors;
}
}  // namespace

void SetGlobalColor(std::string_view name, Color color) { GlobalColors().insert_or_assign(std::string(name), color); }
Color GetGlobalColor(std::string_view name) {
  auto found = GlobalColors().find(name);
  return found == GlobalColors().end() ? Color() : found->second;
}

float Material::GetFloat(std::string_view name) const {
  auto found = m_floats.find(name);
  return found == m_floats.end() ? 0 : found->second;
}

void Material::Change(Mesh&, Rect, float) const {}

void JsonCodec<Material>::Read(JsonIn& in, Material& out) {
  Material::Kind kind{};
  ReadJson(in, kind);
  out = kind;
}

}  // namespace engine

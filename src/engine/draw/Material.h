// What an image or a text can be made of besides its colours: moving light and moving textures.
//
//   sheen      a band of light that crosses now and then
//   holofoil   the same, over colours that go round
//   jackpot    light in the colour that SetGlobalColor("_JackpotColor", ...) gives
//   scroll     the picture, moved by the share "_VScroll" of its height; what leaves below comes in above
#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/draw/Mesh.h"

namespace engine {

class Material {
 public:
  enum Kind { None, Sheen, Holofoil, Jackpot, Scroll };

  Material() = default;
  Material(Kind kind) : m_kind(kind) {}
  Kind GetKind() const { return m_kind; }
  explicit operator bool() const { return m_kind != None; }

  float GetFloat(std::string_view name) const;  // 0 when it was never set
  void SetFloat(std::string_view name, float value) { m_floats.insert_or_assign(std::string(name), value); }

  bool Moves() const { return m_kind != None && m_kind != Scroll; }  // by itself, so that it must be drawn every frame
  // Adds its light to a mesh that fills `place`, or moves what it shows.
  void Change(Mesh& mesh, Rect place, double seconds) const;

 private:
  Color GetLight(Vec2 share, double seconds) const;  // at a share of the place, from its upper left corner
  void Shine(Mesh& mesh, Rect place, double seconds) const;
  void Scrolled(Mesh& mesh) const;

  Kind m_kind = None;
  std::map<std::string, float, std::less<>> m_floats;
};

void SetGlobalColor(std::string_view name, Color color);
Color GetGlobalColor(std::string_view name);  // white when it was never set

template <>
struct JsonCodec<Material> {
  static void Read(JsonIn& in, Material& out);
};

}  // namespace engine

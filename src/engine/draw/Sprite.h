// Pictures of the game by name. A sprite is a part of a texture, with its size on a 1920 x 1080 screen.
#pragma once
#include <memory>
#include <string>

#include "engine/card/Texture.h"
#include "engine/scene/Geometry.h"

namespace engine {

struct SpriteData {
  std::string name;
  std::shared_ptr<Texture> texture;
  Rect uv;    // 0 to 1, from the texture's upper left corner
  Vec2 size;  // in units of the layout
  Vec2 pivot{0.5f, 0.5f};
  Rect seen{0, 0, 1, 1};       // shares of it, from its lower left corner: all beside that is transparent
  Vec2 borderLow, borderHigh;  // what a sliced image keeps of its left and lower, right and upper edges, in units

  bool HasBorder() const { return borderLow != Vec2() || borderHigh != Vec2(); }
};

// Cheap to copy; none draws nothing.
class Sprite {
 public:
  Sprite() = default;
  Sprite(std::shared_ptr<const SpriteData> data) : m_data(std::move(data)) {}
  explicit operator bool() const { return m_data != nullptr; }
  const SpriteData* operator->() const { return m_data.get(); }
  friend bool operator==(const Sprite&, const Sprite&) = default;

 private:
  std::shared_ptr<const SpriteData> m_data;
};

// A shipped sprite such as "ui/round", without regard to case; none when there is none.
Sprite FindSprite(std::string_view name);

// `part` is in pixels from the texture's lower left corner. A hundred pixels per unit draw it in its own size.
Sprite MakeSprite(std::shared_ptr<Texture> texture, Rect part, Vec2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 100,
                  std::string name = {});

template <>
struct JsonCodec<Sprite> {
  static void Read(JsonIn& in, Sprite& out);  // by its name; fails when there is none
};

}  // namespace engine

// Pictures as pixels. What is drawn of them lies on the graphics card from its first use.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct Pixels {
  int width = 0, height = 0;
  std::vector<std::uint32_t> argb;  // premultiplied, row by row from the top
};
// PNG or JPEG; nothing when the bytes are damaged or the picture is larger than any screen needs.
Pixels DecodePicture(const std::string& bytes);
Pixels DecodePremultiplied(const std::string& bytes);  // the same of a picture whose colours are premultiplied already
std::string EncodePng(const Pixels& picture);

// What is drawn all over a screen shares a page on the card, so that it can be drawn together.
enum class TextureUse { Alone, Sprites, Letters };

class Texture {
 public:
  static std::shared_ptr<Texture> Decode(std::string bytes);  // none when damaged
  // Pixels that are asked for when they are first drawn, and again after the graphics card has lost them.
  Texture(int width, int height, std::function<Pixels()> load, TextureUse use = TextureUse::Alone);
  ~Texture();
  Texture(const Texture&) = delete;

  int GetWidth() const { return m_width; }
  int GetHeight() const { return m_height; }
  TextureUse GetUse() const { return m_use; }
  Pixels Load() const { return m_load ? m_load() : Pixels{}; }

  void Free();  // whatever shows it draws nothing from now on
  bool IsFreed() const { return !m_load; }

 private:
  int m_width, m_height;
  std::function<Pixels()> m_load;
  TextureUse m_use;
};

}  // namespace engine

// Pictures that are drawn. Their pixels lie on the graphics card from the first use on.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/card/Picture.h"

namespace engine {

// As the graphics card takes it: the picture, then smaller copies, each half as large as the one before.
struct PictureLevels {
  std::vector<Pixels> levels;  // none: it can't be shown
  bool isOpaque = false;
};

// What is drawn all over a screen shares a page on the card, so that it can be drawn together.
enum class TextureUse { Alone, Sprites, Letters };

class Texture;
// Whoever keeps textures on the graphics card hears when one of them goes.
class TextureKeeper {
 public:
  virtual ~TextureKeeper() = default;
  virtual void Forget(const Texture& texture) = 0;
};

class Texture {
 public:
  static std::shared_ptr<Texture> Decode(std::string bytes);  // none when damaged
  // The same of one that was made for whole screens, but what is damaged shows nothing; its pixels come when they are
  // first drawn.
  static std::shared_ptr<Texture> Open(std::string bytes);
  // Pixels that are asked for when they are first drawn, on any thread, and again after the graphics card has lost
  // them.
  Texture(int width, int height, std::function<Pixels()> load, TextureUse use = TextureUse::Alone);
  ~Texture();
  Texture(const Texture&) = delete;

  int GetWidth() const { return m_width; }
  int GetHeight() const { return m_height; }
  TextureUse GetUse() const { return m_use; }
  // Begins to make it ready on a thread of its own.
  void LoadAhead() const;
  bool IsReady() const;        // whether taking it costs no time
  PictureLevels Take() const;  // once; then it begins anew

  void Free();  // whatever shows it draws nothing from now on
  bool IsFreed() const { return !m_load; }
  static void SetKeeper(TextureKeeper* keeper) { s_keeper = keeper; }

 private:
  int m_width, m_height;
  std::function<Pixels()> m_load;
  TextureUse m_use;
  static TextureKeeper* s_keeper;
  struct Coming;
  mutable std::shared_ptr<Coming> m_coming;  // none while nobody works on it
};

}  // namespace engine

// Where the game is drawn: a window, a picture in memory, or nowhere at all. The only one that knows the graphics card.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <utility>

#include "engine/draw/Texture.h"
#include "engine/scene/Geometry.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace engine {

struct ScreenVertex {
  float x, y;               // pixels from the upper left corner
  std::uint8_t r, g, b, a;  // premultiplied
  float u, v;
};

class Display {
 public:
  struct Options {
    bool visible = false;  // a window; otherwise a picture in memory, which needs no screen
    int width = 1920, height = 1080;
    std::string title;
    bool fullScreen = false;
  };
  // Throws std::runtime_error when the system can't.
  explicit Display(Options options);
  ~Display();
  Display(const Display&) = delete;
  static Display* Get();    // none: nothing is drawn
  static bool HasScreen();  // whether a window would be seen by anybody

  void Resize(int width, int height);
  bool IsFullScreen() const;
  void SetFullScreen(bool full);
  // The drawn part of the window has the shape of the first size. Takes over what the window has become.
  void UpdateSize();
  Vec2 ToPicture(Vec2 windowPoint) const;  // from the window's upper left corner to pixels from the lower left one
  void LoseTextures();                     // after the graphics card has lost them

  // Where a texture lies, and its smaller copies: each half as large as the one before. What is drawn much smaller than
  // it is takes one of them, since a card that skips pixels makes ragged edges.
  struct Place {
    struct Level {
      Vec2 uvOrigin, uvSize;
    };
    SDL_Texture* page = nullptr;  // none: nothing to draw
    int levelCount = 0;
    Level levels[4];
  };
  Place Find(const Texture& texture);
  Place FindWhite();  // a white point on the shared page
  void Forget(const Texture& texture);
  void UpdateLetters(const Texture& texture, int x, int y, const Pixels& part);

  void NoteDamage() { m_damaged = true; }  // the picture must be drawn again, although nothing in it has changed
  bool TakeDamage() { return std::exchange(m_damaged, false); }
  void BeginFrame();
  void Draw(SDL_Texture* page, std::span<const ScreenVertex> vertices, std::span<const int> indices);
  void Present();
  void Finish() const;  // waits until all that was drawn is in the picture: software paints behind our back
  Pixels Read() const;                              // before it is presented
  int GetDrawCalls() const { return m_drawCalls; }  // of the last frame

 private:
  SDL_Texture* MakePage(int width, int height);
  void MakeSharedPage();
  static void Put(Place& place, int pageWidth, int pageHeight, int x, int y, const Pixels& pixels);
  static void PutSmaller(Place& place, int pageWidth, int pageHeight, int x, int y, Pixels pixels);
  SDL_Window* m_window = nullptr;
  SDL_Renderer* m_renderer = nullptr;
  SDL_Texture* m_shared = nullptr;
  const Texture* m_blocks[3] = {};  // of the shared page: letters, sprites, more sprites
  std::unordered_map<const Texture*, Place> m_places;
  float m_shape;
  int m_x = 0, m_y = 0, m_width = 0, m_height = 0;  // of the drawn part, in pixels of the window
  int m_drawCalls = 0;
  bool m_damaged = true;
};

}  // namespace engine

// A window and the graphics card behind it: draws triangles with OpenGL, into the window or into a page.
//
// Without a card, software draws, and does so much faster what it knows to be upright rectangles. It recognises them by
// two triangles that follow each other, as long as nothing else touches their neighbourhood of 64 pixels. So triangles
// come in pairs, and nothing is to be cut by OpenGL itself.
#pragma once
#include <cstdint>
#include <span>
#include <string>

#include "engine/card/Shape.h"

struct SDL_Window;

namespace engine {

class Card {
 public:
  // The flags are those of SDL's windows. Throws std::runtime_error when the system can't.
  Card(const std::string& title, int width, int height, unsigned flags);
  ~Card();
  Card(const Card&) = delete;
  SDL_Window* GetWindow() const { return m_window; }

  // What is drawn from now on goes into an area of the window, or into a page of that size. False if it can't.
  void DrawOnWindow(const Area& area);
  bool DrawOnPage(Page page, int width, int height);
  void SetClip(const Area& area);  // in what is drawn on
  void Clear(float alpha);         // makes the clip black, or nothing at all
  // Three vertices a triangle. What isn't blended covers all that lies below.
  void Draw(Page page, std::span<const ScreenVertex> vertices, bool blends);
  void Present();
  void Flush() const;  // lets it begin with what was drawn
  void Finish() const;
  void Read(const Area& area, std::uint32_t* argb) const;  // of the window

 private:
  struct Shader {
    unsigned program = 0;
    int scale = 0;  // where the program has it
  };
  bool Open(const std::string& title, int width, int height, unsigned flags, int profile);
  void Prepare();
  static Shader Compile(const char* pixelShader);
  void SetViewport(int left, int bottom, int width, int height);

  SDL_Window* m_window = nullptr;
  void* m_context = nullptr;
  Shader m_tinting, m_copying, m_plain;
  unsigned m_painting = 0;  // the framebuffer that draws into pages
  int m_left = 0, m_bottom = 0, m_height = 0;
};

}  // namespace engine

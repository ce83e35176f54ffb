// Where the game is drawn: a window, a picture in memory, or nowhere at all. The only one that knows the graphics card.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/card/Card.h"
#include "engine/card/Desk.h"
#include "engine/card/Ground.h"
#include "engine/card/SheetPages.h"
#include "engine/scene/Geometry.h"

namespace engine {

class Display {
 public:
  struct Options {
    bool visible = false;  // a window; otherwise a picture in memory, which needs no screen
    int width = 1920, height = 1080;
    Window::State state = Window::State::Plain;
    std::string title, icon;  // which is a resource, such as icon.png
    // Pictures are decoded on other threads. A frame that needs one of them isn't shown before it has come.
    bool loadsAhead = false;
  };
  // Throws std::runtime_error when the system can't.
  explicit Display(Options options);
  ~Display();
  Display(const Display&) = delete;
  static Display* Get();  // none: nothing is drawn

  void Resize(int width, int height);
  bool IsFullScreen() const;
  void SetFullScreen(bool full);
  Window GetState() const;  // which the next one may begin with
  void ComeForward();       // in front of other windows, also from the task bar
  // A window that says one thing, for when there is no game to say it in.
  static void Say(const std::string& title, const std::string& text);
  // The drawn part of the window has the shape of the first size. Takes over what the window has become.
  void UpdateSize();
  Vec2 ToPicture(Vec2 windowPoint) const;  // from the window's upper left corner to pixels from the lower left one
  Vec2 ToWindow(Vec2 picturePoint) const;

  CardTextures& GetTextures() { return *m_textures; }
  SheetPages& GetSheetPages() { return *m_sheetPages; }

  // What looks different since the last frame. The picture is kept, so that the rest needn't be painted again.
  Damage& GetDamage() { return m_damage; }
  void NoteDamage() { m_damage.SetRank(0), m_damage.AddAll(); }  // although nothing in it has changed
  Ground& GetGround() { return m_ground; }

  // For the painter.
  std::vector<Area> BeginFrame();        // which are to be painted, each after its BeginArea
  void DrawOnGround();                   // from now on
  void DrawOnPicture();                  // from now on
  void DrawOnPaper(const Paper& paper);  // from now on
  void CopyGround(const std::vector<Area>& areas);
  void BeginArea(const Area& area) { m_card->SetClip(area); }
  void EndFrame();
  void Clear(float alpha) { m_card->Clear(alpha); }                           // what has no ground
  void Draw(Page page, std::span<const ScreenVertex> vertices, bool blends);  // three vertices a triangle
  void Flush() const { m_card->Flush(); }                                     // lets it begin with what was drawn

  void Present();
  // Waits until all that was drawn is in the picture: software paints behind our back.
  void Finish() const { m_card->Finish(); }
  Pixels Read() const;                              // before it is presented
  int GetDrawCalls() const { return m_drawCalls; }  // of the last frame

 private:
  void FitScreen();
  SDL_Window* GetWindow() const { return m_card->GetWindow(); }
  Area GetDrawnPart() const { return {m_x, m_y, m_x + m_width, m_y + m_height}; }  // of the window
  std::unique_ptr<Card> m_card;
  std::unique_ptr<CardTextures> m_textures = std::make_unique<CardTextures>();
  std::unique_ptr<SheetPages> m_sheetPages = std::make_unique<SheetPages>();
  float GetDensity() const;  // pixels for each of the window's points
  float m_shape;
  int m_x = 0, m_y = 0, m_width = 0, m_height = 0;  // of the drawn part, in pixels of the window
  Window m_plain;
  bool m_wasMaximized = false;  // before the full screen
  int m_drawCalls = 0;
  void Copy(Page page);  // one that was painted here
  Damage m_damage;
  Ground m_ground;
  Page m_kept = 0;        // the last picture
  Page m_groundPage = 0;  // none until it is needed
};

}  // namespace engine

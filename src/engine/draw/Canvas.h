// The root of a screen: draws the graphics below it in their order, parents before children. It is as large as the
// screen, in units that make its reference size fit; where the shapes differ, there is more room at two of its sides.
//
// Only what changed is made and painted anew. Neighbours in the order that share a page of textures are one draw call.
#pragma once
#include <memory>
#include <vector>

#include "engine/draw/Graphic.h"

namespace engine {

class Damage;
class Display;
class Mask;
class World;
struct CanvasItems;
struct Pixels;

class Canvas : public Component {
  COMPONENT(Canvas, Component)
 public:
  Canvas();
  ~Canvas() override;

  float GetScale() const { return m_scale; }            // pixels per unit of the layout
  float GetUnitPixels() const { return m_unitPixels; }  // a sprite's own size is larger by this over 100
  void SetReference(Vec2 size, float unitPixels);
  Vec2 GetScreenSize() const { return m_screenSize; }  // in pixels

  // Points on the screen are pixels from its lower left corner.
  Vec2 ToScreen(Vec3 world) const;
  Vec3 ToWorld(Vec2 screen) const;                        // on the plane of the canvas
  std::vector<Vec2> FindOutline(const Mask& mask) const;  // see Clipping.h

  // The front-most graphic that catches the pointer there, or none.
  Graphic* FindTouched(Vec2 screen);
  static Graphic* FindTouchedInAll(Vec2 screen);

  static const std::vector<Canvas*>& GetAll();  // as they are drawn
  void Fit();                                   // takes the screen's size
  // Makes what has changed, and notes what looks different. Its first item has that rank among all.
  void Prepare(Damage& damage, int firstRank);
  bool PaintSheet(Display& display, int firstRank);  // one that wants it; whether there was one
  const CanvasItems& GetItems() const { return *m_items; }

 protected:
  void OnWake() override { Fit(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  Vec2 m_referenceSize{1920, 1080};
  float m_unitPixels = 100;
  int m_order = 0;  // higher ones are drawn over lower ones
  float m_scale = 1;
  Vec2 m_screenSize;
  std::unique_ptr<CanvasItems> m_items;
};

// Fades or darkens a subtree, and takes it out of the pointer's way.
class CanvasGroup : public Component {
  COMPONENT(CanvasGroup, Component)
 public:
  float GetAlpha() const { return m_alpha; }
  void SetAlpha(float alpha);
  float GetShade() const { return m_shade; }  // 0 is black, 1 leaves the colours as they are
  void SetShade(float shade);
  bool IsTouchable() const { return m_touchable; }
  void SetTouchable(bool touchable) { m_touchable = touchable; }

 private:
  float m_alpha = 1, m_shade = 1;
  bool m_touchable = true;
};

// Cuts off what lies below its object and outside of its rectangle.
class Mask : public Component {
  COMPONENT(Mask, Component)
 public:
  float GetCorner() const { return m_corner; }

 private:
  float m_corner = 0;  // the radius of its corners
};

// The graphic's rectangle with its edges on whole pixels of its canvas.
Rect GetPixelRect(const Graphic& graphic);

// Begins to load what the first frame of a scene shows, before the scene is there.
void LoadAhead(const std::string& scene);

// Makes a world draw, on the display if there is one.
void AddDrawing(World& world);

// Paints what looks different in all canvases; answers whether there is something to present.
bool PaintFrame(Display& display);
// Paints everything, and waits for all pictures that it takes.
void PaintWhole(Display& display);
Pixels TakePicture(Display& display);  // of that

}  // namespace engine

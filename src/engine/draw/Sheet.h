// Lets all that lies below its object move as one picture, as the stages of the lobby do. Once that has been still for
// some frames, it is painted on a page of its own, and drawn from there until something in it changes.
//
// So what changes all the time belongs beside it. Light that moves over a material rests while the sheet moves.
#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/card/SheetPages.h"
#include "engine/draw/CanvasItems.h"

namespace engine {

class Sheet : public Component {
  COMPONENT(Sheet, Component)
 public:
  // The canvas calls these in each frame.
  void Follow();  // its object
  bool IsMoving() const { return m_isMoving; }
  bool Carries(const Matrix& before, const Matrix& now) const;  // whether something has moved or rested with it
  void Update(const Canvas& canvas, const CanvasItems& all, const CanvasItems::Part& part, Damage& damage);
  bool WantsPainting(std::span<const CanvasItem> items) const;  // sooner or later
  bool IsDue(std::span<const CanvasItem> items) const;          // now; one at a time keeps frames short
  // False when there is no room yet.
  bool Paint(Display& display, const Canvas& canvas, const CanvasItems& all, const CanvasItems::Part& part);

  bool IsShown() const { return m_isShown; }  // in place of its items:
  const Look& GetPicture() const { return m_picture; }

 protected:
  void OnDisable() override { Forget(); }

 private:
  void Forget();
  float GetSize() const { return m_matrix.right.Flat().Length(); }
  bool HasGrown() const;
  void Show(const Canvas& canvas, const CanvasItems& all, const CanvasItems::Part& part, Damage& damage);
  bool StandPicture(const Canvas& canvas);

  Matrix m_matrix, m_way;  // of the object: now, and since the frame before
  bool m_isMoving = false, m_setsOff = false;
  int m_stillFrames = 0;  // since something in it has changed, or its size
  float m_stillSize = 0;  // which it had then

  std::shared_ptr<const Paper> m_paper;
  int m_width = 0, m_height = 0;          // in pixels
  Rect m_rect;                            // in the world, when it was painted
  Matrix m_matrixThen;                    // of the object
  std::vector<const Graphic*> m_painted;  // none: there is no page
  Look m_picture;
  bool m_isShown = false;
  bool m_isExact = false;  // each pixel looks as if the items were drawn
};

}  // namespace engine

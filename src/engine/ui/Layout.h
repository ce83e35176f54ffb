// Places that follow from what there is: rows, columns, grids, texts with the room they need.
//
//   Icons: top-left 0,0 600x96
//     + Row spacing=8 padding=20,20 fit     as long as its icons need
//
// They place the switched-on children along their own way and leave the other to the child's anchors. A child that
// stretches that way, such as a background with "fill", stays as it is.
#pragma once
#include "engine/scene/Arranger.h"

namespace engine {

enum class Pack { start, center, end };

}  // namespace engine
JSON_ENUM(engine::Pack, start, center, end)
namespace engine {

class Line : public Arranger {
  COMPONENT(Line, Arranger)
 protected:
  void ArrangeAlong(float Vec2::*way, bool backwards);

 private:
  float m_spacing = 0;
  Vec2 m_padding;  // before the first and after the last
  Pack m_pack = Pack::start;
  bool m_fit = false;    // its own length follows the children's
  bool m_share = false;  // the children's lengths follow its own, each the same
};

class Row : public Line {
  COMPONENT(Row, Line)
 protected:
  void Arrange() override { ArrangeAlong(&Vec2::x, false); }
};

class Column : public Line {  // from the top down
  COMPONENT(Column, Line)
 protected:
  void Arrange() override { ArrangeAlong(&Vec2::y, true); }
};

class Grid : public Arranger {  // row by row, from the upper left corner
  COMPONENT(Grid, Arranger)
 protected:
  void Arrange() override;

 private:
  int m_columns = 0;  // 0: as many as there is room for
  Vec2 m_cell{100, 100}, m_spacing;
  Vec2 m_padding;      // at the left and right, at the top and bottom
  bool m_fit = false;  // its own height follows the rows
};

// Takes the size that the graphic beside it would like, such as a text the room for its words.
class FitContent : public Arranger {
  COMPONENT(FitContent, Arranger)
 protected:
  void Arrange() override;

 private:
  bool m_wide = false, m_high = false;
  Vec2 m_padding;    // more than that
  float m_most = 0;  // the greatest width, if any; a text with `shrink` then makes do with it
};

enum class AspectMode { none, widthControlsHeight, heightControlsWidth, fitInParent, envelopeParent };

}  // namespace engine
JSON_ENUM(engine::AspectMode, none, widthControlsHeight, heightControlsWidth, fitInParent, envelopeParent)
namespace engine {

// Keeps the shape of its object.
class AspectFitter : public Arranger {
  COMPONENT(AspectFitter, Arranger)
 public:
  void SetMode(AspectMode mode);
  void SetRatio(float ratio);  // width to height

 protected:
  void Arrange() override;

 private:
  AspectMode m_mode = AspectMode::none;
  float m_ratio = 1;
};

}  // namespace engine

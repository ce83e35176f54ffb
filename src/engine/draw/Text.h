// Words. The letters come from the fonts of the player's language; what those lack, from others.
//
//   + Text text="Shop" size=72 outline=#052C78        white, with a thick edge that runs on below
//   + Text text="1,250" size=40 font=number shrink=20 as small as 20 when there is too little room
#pragma once
#include <memory>

#include "engine/draw/Graphic.h"
#include "engine/letters/TextStyle.h"

namespace engine {

struct TextLayout;

class Text : public Graphic {
  COMPONENT(Text, Graphic)
 public:
  Text();
  ~Text() override;
  const std::string& GetText() const { return m_text; }
  void SetText(std::string text);
  float GetSize() const { return m_size; }
  void SetSize(float size);
  void SetOutline(Color color);  // clear: none

  // The room it would like: all in one line where it doesn't wrap, else in its width.
  Vec2 GetPreferredSize() const override;
  float GetPreferredWidth() const { return GetPreferredSize().x; }
  float GetPreferredHeight() const { return GetPreferredSize().y; }

  // For text fields: where a caret stands before a byte of the text, and which one is nearest to a place. The points
  // are in its own space, in the middle of a line's capitals.
  Vec2 GetCaret(int byte) const;
  int FindCaret(Vec2 place) const;

 protected:
  void OnFillMesh(Mesh& mesh) override;
  const Texture* GetTexture() const override;
  bool StandsOnPixels() const override { return true; }
  bool DrawsOwnOutline() const override { return true; }

  std::string m_text;
  float m_size = 40;
  FontUse m_font = FontUse::title;
  Color m_outline{0, 0, 0, 0};
  TextAlign m_align = TextAlign::center;
  TextStand m_stand = TextStand::middle;
  bool m_wrap = false;
  float m_shrink = 0;   // the smallest size it may take to fit; 0: it keeps its size
  bool m_rich = false;  // reads <color=#RRGGBBAA>...</color>
  float m_lineHeight = 1.15f;

 private:
  const TextLayout& GetLayout() const;
  Vec2 GetCorner() const;  // the upper left one of its letters
  mutable std::unique_ptr<TextLayout> m_layout;
  mutable long m_layoutRebuilds = -1;
};

}  // namespace engine

// A text that the player writes. It has the keyboard from the tap on it until a tap elsewhere, the back key or, in a
// single line, Enter.
#pragma once
#include "engine/draw/Text.h"
#include "engine/ui/Selectable.h"

namespace engine {

// Draws the caret and what is chosen, over the letters of the text right above it.
class TextMarks : public Graphic {
  COMPONENT(TextMarks, Graphic)
 public:
  void Show(int from, int to, bool caret);  // bytes; the caret stands at `to`

 protected:
  void OnFillMesh(Mesh& mesh) override;

 private:
  Color m_chosenColor = Color::Rgb(0x40AAFF, 0.4f);
  int m_from = 0, m_to = 0;
  bool m_caret = false;
};

class TextInput : public Selectable, public DragListener, public KeyListener {
  COMPONENT(TextInput, Selectable)
 public:
  const std::string& GetText() const { return m_text; }
  void SetText(const std::string& text);
  Event<std::string>& GetChanged() { return m_changed; }  // also when code has changed it
  Event<>& GetDone() { return m_done; }                   // Enter in a single line
  Rect GetCaretPlace() const;                             // in pixels of the picture

  void OnPointerDown(const PointerEvent& event) override;
  bool DragsAtOnce() const override { return true; }
  void OnDrag(const PointerEvent& event) override;
  bool OnKey(Key key, bool shift) override;
  void OnType(const std::string& text) override { Replace(text); }
  void OnFocusLost() override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame(float seconds) override;

 private:
  void Replace(std::string_view by);  // what is chosen, or nothing at the caret
  void MoveTo(int byte, bool choosing);
  int Step(int byte, int direction) const;  // to the next letter
  int StepWord(int byte, int direction) const;
  int StepLine(int direction) const;
  std::string GetChosen() const;
  void Show();

  std::string m_text;
  Linked<Text> m_label;
  Linked<TextMarks> m_marks;
  Handle<Object> m_hint;  // shown while there is no text
  bool m_lines = false;   // several
  int m_limit = 0;        // letters; 0: any number
  Event<std::string> m_changed;
  Event<> m_done;

  int m_from = 0, m_caret = 0;  // bytes; what lies between them is chosen
  float m_blink = 0;
};

}  // namespace engine

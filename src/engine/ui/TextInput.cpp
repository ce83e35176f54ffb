/*
 * Edits a UTF-8 text by keys, pointer and clipboard. The state is the text and two byte offsets:
 * m_caret, which moves, and m_from, where the choice began; when they are equal, nothing is
 * chosen. Typing over, deleting and pasting go through Replace, and plain moves through MoveTo;
 * both end in Show, which passes the text to the label, the choice to the marks, and shifts the
 * label to keep the caret in its frame. The label and the marks have to be set, while the hint may
 * be missing.
 */
#include "engine/ui/TextInput.h"

#include "engine/base/Letters.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "engine/ui/Dispatch.h"

namespace engine {

COMPONENT_FIELDS(TextMarks, m_chosenColor)
COMPONENT_FIELDS(TextInput, m_text, m_label, m_marks, m_hint, m_lines, m_limit, m_changed, m_done)

namespace {

constexpr float kCaretWidth = 4, kBlink = 0.5f;

}  // namespace

// ---------- marks

void TextMarks::Show(int from, int to, bool caret) {
  // Called on every frame while the field has the focus, so the mesh is rebuilt only when
  // something differs, such as at a blink.
  if (from == m_from && to == m_to && caret == m_caret) return;
  m_from = from, m_to = to, m_caret = caret;
  MarkForRebuilding();
}

void TextMarks::OnFillMesh(Mesh& mesh) {
  auto* text = GetObject().GetParent()->Get<Text>();
  if (!text) return;
  float height = text->GetSize() * 1.1f;
  auto add = [&](float left, float right, float middle, Color color) {
    mesh.AddQuad({left, middle - height / 2, right - left, height}, {}, color, color);
  };
  Vec2 caret = text->GetCaret(m_to);
  // Each round of the outer loop draws one line's quad. The inner one moves right along while the
  // caret's height stays the same; the first byte on another line ends the quad and is where the
  // next one starts.
  for (int byte = std::min(m_from, m_to), end = std::max(m_from, m_to); byte < end;) {
    Vec2 left = text->GetCaret(byte), right = left;
    while (byte < end && right.y == left.y) {  // to the end of the line
      Vec2 next = text->GetCaret(++byte);
      if (next.y == left.y) right = next;
      if (next.y != left.y) break;
    }
    add(std::min(left.x, right.x), std::max(left.x, right.x), left.y, m_chosenColor);
  }
  if (m_caret) add(caret.x - kCaretWidth / 2, caret.x + kCaretWidth / 2, caret.y, m_color);
}

// ---------- the text

void TextInput::SetText(const std::string& text) {
  if (text == m_text) return;
  m_text = text;
  m_from = m_caret = int(m_text.size());
  Show();
  m_changed.Raise(m_text);
}

void TextInput::Replace(std::string_view by) {
  if (!IsInteractable()) return;
  // The choice may run either way, so the offsets are sorted first. Whatever lies between them is
  // dropped, and nothing is dropped when they are equal.
  auto [low, high] = std::minmax(m_from, m_caret);
  std::string text = m_text.substr(0, std::size_t(low)), end = m_text.substr(std::size_t(high));
  // The limit counts letters, not bytes, and what stays on both sides uses it up: a limit of 10
  // with 3 letters before and 4 after leaves room for 3.
  int room = m_limit > 0 ? m_limit - int(CountLetters(text) + CountLetters(end)) : INT32_MAX;
  for (char c : by) {
    if (c == '\r' || (c == '\n' && !m_lines)) continue;
    // Only a letter's first byte takes up room, so the loop stops between letters and never cuts
    // one in half.
    if (BeginsLetter(c) && --room < 0) break;
    text += c == '\t' ? ' ' : c;
  }
  // Taken before the rest is appended, which puts the caret right behind what was inserted.
  m_from = m_caret = int(text.size());
  text += end;
  bool changed = text != m_text;
  m_text = std::move(text);
  Show();
  if (changed) m_changed.Raise(m_text);
}

int TextInput::Step(int byte, int direction) const {
  // Skips bytes within a letter: in "aé" a step right from 1 goes to 3. A step beyond either end
  // is clamped below.
  do byte += direction;
  while (byte > 0 && byte < int(m_text.size()) && !BeginsLetter(m_text[std::size_t(byte)]));
  return std::clamp(byte, 0, int(m_text.size()));
}

// Over the spaces that come first, to the word's other end.
int TextInput::StepWord(int byte, int direction) const {
  // Looks at the byte that the next step would cross: the one before the offset on the way left,
  // the one at it on the way right. In "one two" this leads from 7 to 4 going left, and from 3 to
  // 7 going right.
  const auto isBefore = [&](bool space) {
    const int next = direction < 0 ? byte - 1 : byte;
    if (next < 0 || next >= int(m_text.size())) return false;
    return (m_text[std::size_t(next)] == ' ' || m_text[std::size_t(next)] == '\n') == space;
  };
  while (isBefore(true)) byte += direction;
  while (isBefore(false)) byte += direction;
  return byte;
}

int TextInput::StepLine(int direction) const {
  Vec2 from = m_label->GetCaret(m_caret);
  // Aims about one line's height away at the same x and takes the caret place found there. Since y
  // grows upwards, going down subtracts.
  return m_label->FindCaret(from - Vec2{0, m_label->GetSize() * 1.15f * float(direction)});
}

std::string TextInput::GetChosen() const {
  auto [low, high] = std::minmax(m_from, m_caret);
  return m_text.substr(std::size_t(low), std::size_t(high - low));
}

void TextInput::MoveTo(int byte, bool choosing) {
  m_caret = byte;
  // Without choosing, both ends move together, which drops the choice; otherwise m_from stays as
  // the fixed end.
  if (!choosing) m_from = byte;
  Show();
}

// ---------- the player

void TextInput::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!IsInteractable()) return;
  // The focus comes first: a field that loses it calls SetTyping(false), which must not undo the
  // next line. MoveTo comes after both, as Show draws the caret only for the field with the focus.
  SetFocus(this);
  Input::Get().SetTyping(true);
  MoveTo(m_label->FindCaret(event.PointOn(m_label->GetObject())), false);
}

void TextInput::OnDrag(const PointerEvent& event) {
  if (GetFocus() == this) MoveTo(m_label->FindCaret(event.PointOn(m_label->GetObject())), true);
}

bool TextInput::OnKey(Key key, bool shift) {
  bool chosen = m_from != m_caret;
  switch (key) {
    case Key::Back:
      SetFocus(nullptr);
      return true;
    case Key::Enter:
      if (m_lines) {
        Replace("\n");
      } else {
        SetFocus(nullptr);
        m_done.Raise();
      }
      return true;
    case Key::Tab: {
      std::vector<TextInput*> all;
      for (Object* object : World::Get().GetAllObjects())
        if (auto* input = object->Get<TextInput>(); input && input->IsRunning() && input->IsInteractable())
          all.push_back(input);
      auto own = std::ranges::find(all, this);
      if (own == all.end()) return false;
      auto count = std::ptrdiff_t(all.size());
      // Goes round at both ends. With three fields, Tab from the last gives (2 + 1) % 3 = 0, and
      // with shift from the first (0 + 2) % 3 = 2.
      TextInput* next = all[std::size_t((own - all.begin() + (shift ? count - 1 : 1)) % count)];
      SetFocus(next);
      Input::Get().SetTyping(true);
      next->MoveTo(int(next->m_text.size()), false);
      return true;
    }
    case Key::Left:
      // With something chosen and no shift, the arrow goes to that end of the choice instead of
      // taking a step.
      MoveTo(chosen && !shift ? std::min(m_from, m_caret) : Step(m_caret, -1), shift);
      return true;
    case Key::Right:
      MoveTo(chosen && !shift ? std::max(m_from, m_caret) : Step(m_caret, 1), shift);
      return true;
    case Key::Up:
      MoveTo(m_lines ? StepLine(-1) : 0, shift);
      return true;
    case Key::Down:
      MoveTo(m_lines ? StepLine(1) : int(m_text.size()), shift);
      return true;
    case Key::Home:
      MoveTo(0, shift);
      return true;
    case Key::End:
      MoveTo(int(m_text.size()), shift);
      return true;
    case Key::SelectAll:
      m_from = 0;
      MoveTo(int(m_text.size()), true);
      return true;
    case Key::WordLeft:
    case Key::WordRight:
      MoveTo(StepWord(m_caret, key == Key::WordRight ? 1 : -1), shift);
      return true;
    case Key::WordBackspace:
    case Key::WordDelete:
      // With nothing chosen, the word beside the caret becomes the choice, and Replace with an
      // empty text removes it.
      if (!chosen) m_from = StepWord(m_caret, key == Key::WordDelete ? 1 : -1);
      Replace("");
      return true;
    case Key::Backspace:
    case Key::Delete:
      if (!chosen) m_from = Step(m_caret, key == Key::Delete ? 1 : -1);
      Replace("");
      return true;
    case Key::Copy:
    case Key::Cut:
      if (chosen) Input::Get().SetClipboardText(GetChosen());
      // The clipboard has been filled by now; Replace drops the chosen text.
      if (chosen && key == Key::Cut) Replace("");
      return true;
    case Key::Paste:
      // Pasted text passes the same limit and line break rules as typed text.
      Replace(Input::Get().GetClipboardText());
      return true;
  }
  return false;
}

void TextInput::OnFocusLost() {
  Input::Get().SetTyping(false);
  m_from = m_caret;
  Show();
}

// ---------- what is seen

void TextInput::OnEnable() {
  Selectable::OnEnable();
  Show();
}
void TextInput::OnDisable() {
  Selectable::OnDisable();
  if (GetFocus() == this) SetFocus(nullptr);
}

Rect TextInput::GetCaretPlace() const {
  const Canvas* canvas = GetObject().GetInParents<Canvas>();
  if (!canvas) return {};
  const Vec2 middle = m_label->GetCaret(m_caret), half{0, m_label->GetSize() * 0.6f};
  const auto onScreen = [&](Vec2 point) {
    return canvas->ToScreen(m_label->GetObject().ToWorld({point.x, point.y, 0}));
  };
  // Both ends of the caret are converted, so its height on the screen follows the label's scale;
  // the width stays a fixed number of pixels.
  const Vec2 low = onScreen(middle - half), high = onScreen(middle + half);
  return {low.x, low.y, kCaretWidth, high.y - low.y};
}

void TextInput::OnFrame(float seconds) {
  if (GetFocus() != this) return;
  // One round lasts a second, and the caret shows in its first half. Show sets the time back to 0,
  // so the caret is visible right after each edit or move.
  m_blink = std::fmod(m_blink + seconds, 2 * kBlink);
  m_marks->Show(m_from, m_caret, m_blink < kBlink);
}

void TextInput::Show() {
  m_blink = 0;
  // Has to come before the caret places are asked for below, as they are looked up in the label's
  // text.
  m_label->SetText(m_text);
  m_marks->Show(m_from, m_caret, GetFocus() == this);
  if (m_hint) m_hint->SetActive(m_text.empty());
  // The label moves within its frame, so that the caret can always be seen.
  auto* rect = m_label->GetObject().GetRect();
  if (!rect) return;
  Rect frame = rect->GetRect();
  Vec2 caret = m_label->GetCaret(m_caret), shift = rect->GetAnchoredPosition();
  float line = m_label->GetSize() / 2;
  // The frame is the label's own rectangle and moves with it. Adding the present shift gives the
  // caret's place against the frame as it stands unshifted.
  float beyondRight = caret.x + kCaretWidth - frame.Right() + shift.x, beyondLeft = caret.x - frame.x + shift.x;
  float beyondLow = caret.y - line - frame.y + shift.y, beyondTop = caret.y + line - frame.Top() + shift.y;
  shift.x -= std::max(beyondRight, 0.f) + std::min(beyondLeft, 0.f);
  // Room left free to the right of the text's end, as after deleting. With a shift of -50 and 30
  // to spare the label moves back to -20, and never past 0, where the text starts at its usual
  // place.
  float spare = frame.Right() - m_label->GetCaret(int(m_text.size())).x - kCaretWidth - shift.x;
  shift.x = std::min(shift.x + std::max(spare, 0.f), 0.f);
  // A caret 8 below the frame raises the label by 8, and one above the top lowers it. A field of
  // one line keeps its height.
  if (m_lines) shift.y -= std::min(beyondLow, 0.f) + std::max(beyondTop, 0.f);
  rect->SetAnchoredPosition(shift);
}

}  // namespace engine

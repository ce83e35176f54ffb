/*
 * Shows the chosen option in a caption and offers the others in a list built anew at each opening.
 * Open puts a full-screen object on the canvas, with a Cover that closes it and a copy of the list
 * inside; a choice closes it and goes through SetIndex, which updates the caption and then raises
 * the event.
 */
#include "engine/ui/Dropdown.h"

#include "engine/draw/Canvas.h"
#include "engine/ui/Dispatch.h"
#include "engine/ui/ScrollView.h"

namespace engine {

COMPONENT_FIELDS(Dropdown, m_options, m_index, m_prompt, m_caption, m_list, m_item, m_changed)

namespace {

// Covers the screen below an open list.
class Cover : public Component, public PressListener, public KeyListener {
  COMPONENT_HERE(Cover, Component)
 public:
  void OnPointerClick(const PointerEvent&) override { GetObject().Destroy(); }
  bool OnKey(Key key, bool) override {
    if (key != Key::Back) return false;
    GetObject().Destroy();
    return true;
  }
};

}  // namespace

void Dropdown::SetOptions(std::vector<std::string> options) {
  Close();
  m_options = std::move(options);
  // SetIndex returns early if the index is 0 already, and the caption would keep the old text.
  Show();
  SetIndex(0);
}

void Dropdown::SetIndex(int index) {
  // Without options this gives 0, and Show then falls back to the prompt.
  index = std::clamp(index, 0, std::max(int(m_options.size()) - 1, 0));
  if (index == m_index) return;
  m_index = index;
  Show();
  m_changed.Raise(index);
}

void Dropdown::Clear() {
  if (m_index < 0) return;
  m_index = -1;
  Show();
  m_changed.Raise(m_index);
}

void Dropdown::Show() {
  const bool any = m_index >= 0 && m_index < int(m_options.size());
  if (m_caption) m_caption->SetText(any ? m_options[std::size_t(m_index)] : m_prompt);
}

void Dropdown::OnEnable() {
  Selectable::OnEnable();
  Show();
}
void Dropdown::OnDisable() {
  Selectable::OnDisable();
  // The open list hangs on the canvas, not on the drop-down, and wouldn't vanish with it.
  Close();
}

void Dropdown::OnPointerClick(const PointerEvent&) {
  if (IsInteractable()) Open();
}

void Dropdown::Close() {
  if (m_open) m_open->Destroy();
}

void Dropdown::Open() {
  auto* canvas = GetObject().GetInParents<Canvas>();
  if (m_open || !canvas || m_options.empty()) return;
  m_open = Object::Make("Choices", &canvas->GetObject());
  m_open->GetRect()->SetAnchors({0, 0}, {1, 1});
  m_open->GetRect()->SetSizeDelta({});
  // Touches are found through graphics, so the cover needs one, though it is faded out.
  m_open->Add<Graphic>()->SetColor(Color().Fade(0));
  // Brings the back key to the cover. Taps inside the list keep the focus, as it lies within the
  // cover's object.
  SetFocus(m_open->Add<Cover>());

  Object* list = Object::Copy(*m_list, m_open.Get());
  list->GetRect()->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});  // as large as it would be beside the drop-down
  list->GetRect()->SetSizeDelta(m_list->GetRect()->GetSize());
  // Looked up by name, since m_item points into the original and not into this copy. It stays
  // switched off as the pattern for the choices.
  auto* item = list->FindChild(m_item->GetObject().GetName())->Get<Toggle>();
  (*item)->SetActive(false);
  list->SetActive(true);
  for (int i = 0; i < int(m_options.size()); ++i) {
    auto* choice = Object::Copy(*item, (*item)->GetParent());
    if (auto* text = (*choice)->GetInChildren<Text>()) text->SetText(m_options[std::size_t(i)]);
    // Set before the listener is added, or marking the present choice could close the list at
    // once.
    choice->SetOn(i == m_index);
    choice->GetChanged().AddListener(Bind(this, [this, i](bool) {
      Close();
      SetIndex(i);
    }));
    (*choice)->SetActive(true);
  }

  // No longer than its options, and within the screen.
  auto* scroll = list->GetInChildren<ScrollView>();
  if (scroll && scroll->GetContent() && scroll->GetViewport()) {
    // A viewport of 300 around a content of 120 leaves 180 to spare, and the list shrinks by that.
    float spare = scroll->GetViewport()->GetRect()->GetHeight() - scroll->GetContent()->GetRect()->GetHeight();
    if (spare > 0) list->GetRect()->SetSize(list->GetRect()->GetSize() - Vec2{0, spare});
  }
  list->SetPosition(m_list->GetPosition());
  Rect room = m_open->GetRect()->GetRect(), rect = list->GetRect()->GetRect();
  Vec3 place = list->GetLocalPosition();
  // A lower edge at -500 in a room that ends at -360 lifts the list by 140.
  place.y += std::max(room.y - (place.y + rect.y), 0.f);
  list->SetLocalPosition(place);
  if (scroll && m_options.size() > 1) {
    // 1 is the top: the third of five options gives 1 - 2/4 = 0.5. A cleared index counts as the
    // first, and a single option would divide by zero.
    scroll->SetNormalizedPosition({0, 1 - float(std::max(m_index, 0)) / float(m_options.size() - 1)});
  }
}

}  // namespace engine

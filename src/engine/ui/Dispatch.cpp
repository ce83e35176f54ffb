/*
 * Turns the input events of a frame into calls on listening components. One Hand, shared by the
 * input stage and the focus functions, remembers what is hovered, pressed, draggable and focused
 * between events. A press picks its listeners from the nearest object upwards, and moves and the
 * release then go to those, wherever the pointer is. Handlers may destroy or switch off anything,
 * so components are kept as handles and checked again before each call.
 */
#include "engine/ui/Dispatch.h"

#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/platform/Device.h"
#include "engine/ui/EnterKey.h"

namespace engine {
namespace {

using Listeners = std::vector<Handle<Component>>;

// Reaches components that are switched off, too: whoever heard a beginning must hear its end, such
// as a lost focus, a leaving pointer or a finished drag. It walks a copy, as a call may change the
// list it came from.
template <class Listener, class Call>
void TellLiving(const Listeners& listeners, const Call& call) {
  for (auto& component : Listeners(listeners)) {
    if (!component) continue;
    if (auto* listener = dynamic_cast<Listener*>(component.Get()))
      Guard(component->GetObject().GetName(), [&] { call(*listener); });
  }
}
// Asks whether a component runs just before its own call, since the one before may have switched
// it off.
template <class Listener, class Call>
void Tell(const Listeners& listeners, const Call& call) {
  for (auto& component : Listeners(listeners))
    if (component && component->IsRunning()) TellLiving<Listener>({component}, call);
}

template <class Listener>
void AddListeners(const Object& object, Listeners& to) {
  for (auto& component : object.GetComponents())
    if (component->IsRunning() && dynamic_cast<Listener*>(component.get())) to.push_back(component.get());
}
// Those of the nearest object that has any.
template <class Listener>
Listeners FindNearest(const Object* object) {
  Listeners found;
  for (; object && found.empty(); object = object->GetParent()) AddListeners<Listener>(*object, found);
  return found;
}
// The first component still alive stands for the whole list, whose members share one object. None
// when the list is empty or all are gone.
Object* ObjectOf(const Listeners& listeners) {
  for (auto& component : listeners)
    if (component) return &component->GetObject();
  return nullptr;
}

Object* FindTouched(Vec2 screen) {
  Graphic* touched = Canvas::FindTouchedInAll(screen);
  return touched ? &touched->GetObject() : nullptr;
}

class Hand {
 public:
  void Step() {
    auto& input = Input::Get();
    input.BeginFrame();
    while (auto event = input.Take()) Take(*event);
    // Searches again only if the world has changed since the last step; a pointer at rest over a
    // still scene costs nothing.
    if (m_present && m_changes != World::GetChangeCount()) Hover(FindTouched(m_point));  // things move below it, too
    m_changes = World::GetChangeCount();
  }

  void SetFocus(Component* listener) {
    if (m_focus == listener) return;
    // The new focus is in place before the old one hears of its loss, so a handler that asks for
    // or sets the focus finds the current state.
    auto last = std::exchange(m_focus, listener);
    if (last) TellLiving<KeyListener>({last}, [](KeyListener& to) { to.OnFocusLost(); });
  }
  Component* GetFocus() const { return m_focus.Get(); }

 private:
  void Take(const InputEvent& event) {
    switch (event.kind) {
      case InputEvent::Move:
        return Move(event.point);
      case InputEvent::Down:
        return Press(event.point);
      case InputEvent::Up:
        return Release(event.point, true);
      case InputEvent::Leave:
        // The press ends without a click. Only after m_present is false is the hover cleared, and
        // Step then leaves it so until the pointer returns.
        Release(m_point, false);
        m_present = false;
        return Hover(nullptr);
      case InputEvent::Wheel:
        return Wheel(event.point);
      case InputEvent::KeyDown:
        return TakeKey(event);
      case InputEvent::Text:
        return Tell<KeyListener>({m_focus}, [&](KeyListener& to) { to.OnType(event.text); });
    }
  }

  void Move(Vec2 point) {
    m_present = true;
    m_point = point;
    Object* touched = FindTouched(point);
    Hover(touched);
    if (!m_dragging) {
      // On a screen 1080 high the pointer has to move 12 before a drag begins. The same event then
      // brings OnDragBegin at the starting point and OnDrag at the present one.
      float slack = float(TheScreen().height) / 90;  // a finger is never quite still
      if (m_draggable.empty() || (point - m_start).Length() < slack) return;
      BeginDrag();
    }
    Tell<DragListener>(m_draggable, [&](DragListener& to) { to.OnDrag(Here()); });
  }

  void Press(Vec2 point) {
    Release(m_point, false);  // an up that never came
    m_present = true;
    m_point = m_start = point;
    // A handle, because the hover handlers called next may destroy the object.
    Handle<Object> touched = FindTouched(point);
    Hover(touched.Get());
    // The focus stays if the touch lands on its object or a descendant; a touch elsewhere, or on
    // nothing, takes it away.
    if (m_focus && !(touched && touched->IsWithin(&m_focus->GetObject()))) SetFocus(nullptr);
    if (!touched) return;
    // The two may be different objects, as with a button inside something that scrolls. Which of
    // them gets the gesture is settled in BeginDrag or Release.
    m_pressed = FindNearest<PressListener>(touched.Get());
    m_draggable = FindNearest<DragListener>(touched.Get());
    bool atOnce = false;
    Tell<DragListener>(m_draggable, [&](DragListener& to) {
      to.OnGrab(Here());
      atOnce |= to.DragsAtOnce();
    });
    Tell<PressListener>(m_pressed, [&](PressListener& to) { to.OnPointerDown(Here()); });
    // Comes after OnPointerDown, so that listeners hear down before any up that BeginDrag sends.
    if (atOnce) BeginDrag();
  }

  void BeginDrag() {
    m_dragging = true;
    // A drag that belongs to another object takes the press away: its listeners hear an up, and
    // with m_pressed empty no click can follow. On the same object the press lasts until the
    // release.
    if (ObjectOf(m_pressed) != ObjectOf(m_draggable)) {
      Tell<PressListener>(std::exchange(m_pressed, {}), [&](PressListener& to) { to.OnPointerUp(Here()); });
    }
    Tell<DragListener>(m_draggable, [&](DragListener& to) { to.OnDragBegin({m_start, {}}); });
  }

  void Release(Vec2 point, bool mayClick) {
    m_point = point;
    // The state is emptied before any handler runs, so that one which leads back here finds no
    // press to end twice.
    Listeners pressed = std::exchange(m_pressed, {}), dragged = std::exchange(m_draggable, {});
    bool wasDragged = std::exchange(m_dragging, false);
    // Looked up before OnPointerUp, whose handlers may move or remove things. A click needs the
    // same listening object below the pointer as at the press; a label inside a button leads up to
    // that button.
    Object* target = mayClick && !wasDragged ? ObjectOf(FindNearest<PressListener>(FindTouched(point))) : nullptr;
    bool clicks = target && target == ObjectOf(pressed);
    Tell<PressListener>(pressed, [&](PressListener& to) { to.OnPointerUp(Here()); });
    if (clicks) Tell<PressListener>(pressed, [&](PressListener& to) { to.OnPointerClick(Here()); });
    if (wasDragged) TellLiving<DragListener>(dragged, [&](DragListener& to) { to.OnDragEnd(Here()); });
  }

  void Wheel(Vec2 notches) {
    bool used = false;
    // Goes outwards until an object uses the wheel. All listeners of one object are asked, even
    // after the first has used it.
    for (const Object* object = FindTouched(m_point); object && !used; object = object->GetParent()) {
      Listeners listeners;
      AddListeners<DragListener>(*object, listeners);
      Tell<DragListener>(listeners, [&](DragListener& to) { used |= to.OnWheel({m_point, notches}); });
    }
  }

  void TakeKey(const InputEvent& event) {
    bool used = false;
    Tell<KeyListener>({m_focus}, [&](KeyListener& to) { used = to.OnKey(event.key, event.shift); });
    if (used && event.key == Key::Back) Input::Get().UseBack();
    // Enter reaches the button only if the focused component didn't want it, or there is none.
    if (!used && event.key == Key::Enter) PressEnterButton();
  }

  void PressEnterButton() {
    const Object* button = FindEnterButton();
    if (!button) return;
    Listeners pressed;
    AddListeners<PressListener>(*button, pressed);
    Tell<PressListener>(pressed, [&](PressListener& to) { to.OnPointerClick(Here()); });
  }

  // Hovering covers the touched object and its parents up to the root. Comparing the new list with
  // the last one gives who leaves and who enters; those in both hear nothing.
  void Hover(const Object* touched) {
    Listeners now;
    const Object* pressed = ObjectOf(m_pressed);
    for (const Object* object = touched; object; object = object->GetParent()) {
      // While a button is held, nothing else hears that the pointer is over it.
      if (!pressed || pressed->IsWithin(object) || object->IsWithin(pressed)) AddListeners<HoverListener>(*object, now);
    }
    auto isIn = [](const Listeners& list, const Handle<Component>& wanted) {
      return std::ranges::find(list, wanted) != list.end();
    };
    Listeners left, entered;
    for (auto& was : m_hovered)
      if (was && !isIn(now, was)) left.push_back(was);
    for (auto& is : now)
      if (!isIn(m_hovered, is)) entered.push_back(is);
    // Stored before the calls, which go to the two separate lists. A component switched off while
    // hovered is missing from the new list, and so still hears that the pointer left.
    m_hovered = std::move(now);
    TellLiving<HoverListener>(left, [&](HoverListener& to) { to.OnPointerLeave(Here()); });
    Tell<HoverListener>(entered, [&](HoverListener& to) { to.OnPointerEnter(Here()); });
  }

  PointerEvent Here() const { return {m_point, {}}; }

  Listeners m_hovered, m_pressed, m_draggable;
  Handle<Component> m_focus;
  Vec2 m_point, m_start;
  bool m_present = false;  // a mouse over the window, or a finger
  bool m_dragging = false;
  long m_changes = -1;
};

// Only the stage's function owns the hand. Once that is gone, SetFocus does nothing and GetFocus
// gives none.
std::weak_ptr<Hand> g_hand;

}  // namespace

void AddInput(World& world) {
  auto hand = std::make_shared<Hand>();
  g_hand = hand;
  world.AddStage(FrameStage::Input, [hand] { hand->Step(); });
}

void SetFocus(Component* listener) {
  if (auto hand = g_hand.lock()) hand->SetFocus(listener);
}
Component* GetFocus() {
  auto hand = g_hand.lock();
  return hand ? hand->GetFocus() : nullptr;
}

// ---------- points

Vec3 ScreenToWorld(const Object& on, Vec2 screen) {
  Canvas* canvas = on.GetInParents<Canvas>();
  Vec2 flat = canvas ? canvas->ToWorld(screen).Flat() : screen;
  Vec2 local = on.GetWorldMatrix().SeenAt(flat);
  // With z at 0 the result lies in the object's own plane.
  return on.ToWorld({local.x, local.y, 0});
}

Vec2 PointerEvent::PointOn(const Object& object) const {
  Canvas* canvas = object.GetInParents<Canvas>();
  return object.GetWorldMatrix().SeenAt(canvas ? canvas->ToWorld(screen).Flat() : screen);
}

}  // namespace engine

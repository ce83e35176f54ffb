// A small screen to touch: objects from a text in the form of scene files, on a canvas of 1920 x 1080 pixels.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Canvas.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Dispatch.h"

// Writes down what it hears.
class Ear : public engine::Component, public engine::HoverListener, public engine::PressListener {
  COMPONENT_HERE(Ear, engine::Component)
  HANDLERS(Ear, Ring)
 public:
  // Hands over the entries and leaves the log empty in one step, so nothing is read twice.
  static std::vector<std::string> Take() { return std::exchange(s_heard, {}); }
  static void Hear(std::string what) { s_heard.push_back(std::move(what)); }
  // Scene texts name this handler, as in click=Ring.
  void Ring() { Hear(GetObject().GetName() + " rings"); }
  void OnPointerEnter(const engine::PointerEvent&) override { Hear(GetObject().GetName() + " enter"); }
  void OnPointerLeave(const engine::PointerEvent&) override { Hear(GetObject().GetName() + " leave"); }
  void OnPointerDown(const engine::PointerEvent&) override {
    Hear(GetObject().GetName() + " down");
    // Runs after the entry is written, so whatever it causes is heard later than "down". Calling
    // an empty std::function would throw, hence the check.
    if (whenDown) whenDown();
  }
  void OnPointerUp(const engine::PointerEvent&) override { Hear(GetObject().GetName() + " up"); }
  void OnPointerClick(const engine::PointerEvent&) override { Hear(GetObject().GetName() + " click"); }
  std::function<void()> whenDown;

 private:
  // One log for every Ear, every DragEar and direct calls of Hear, which keeps entries from
  // different objects in the order they came.
  inline static std::vector<std::string> s_heard;
};

// Writes drags into the log of Ear, so their order among presses and clicks can be checked.
class DragEar : public engine::Component, public engine::DragListener {
  COMPONENT_HERE(DragEar, engine::Component)
 public:
  void OnDragBegin(const engine::PointerEvent&) override { Ear::Hear(GetObject().GetName() + " drag begin"); }
  void OnDrag(const engine::PointerEvent&) override { Ear::Hear(GetObject().GetName() + " drag"); }
  void OnDragEnd(const engine::PointerEvent&) override { Ear::Hear(GetObject().GetName() + " drag end"); }
};

// Owns a world with a canvas as its root and turns touches and keys into input followed by a step
// of that world.
class Stage {
 public:
  explicit Stage(const std::string& text) {
    // The log is static and the input is reached through a global getter, so both are cleared
    // before the new world is built.
    Ear::Take();
    engine::Input::Get().Reset();
    engine::AddInput(world);
    auto roots = engine::ReadSceneText("Screen: fill\n  + Canvas\n", "screen");
    screen = engine::Object::Enter(std::move(roots.front()));
    // Each root of the text becomes a child of the screen and takes over the active state of its
    // original.
    for (auto& root : engine::ReadSceneText(text, "test")) {
      auto* object = engine::Object::Copy(*root, screen);
      object->SetActive(root->IsActive());
    }
  }
  engine::Object& operator[](const char* name) {
    auto* object = world.Find(name);
    if (!object) throw std::logic_error(std::string("there is no ") + name);
    return *object;
  }
  // The object must have a component of this type. A wrong name throws in operator[] before that
  // matters.
  template <class T>
  T& Get(const char* name) {
    return *(*this)[name].Get<T>();
  }

  // A place on the screen: a share of an object's rectangle.
  engine::Vec2 At(const char* name, float x = 0.5f, float y = 0.5f) {
    // At("Track", 0.25f) on a track 400 wide gives the point 100 from its left edge, at half its
    // height, taken from the object's own space to the world and on to the screen.
    auto& object = (*this)[name];
    engine::Rect rect = object.GetRect()->GetRect();
    return screen->Get<engine::Canvas>()->ToScreen(
        object.ToWorld({rect.x + x * rect.width, rect.y + y * rect.height, 0}));
  }
  void Step(float seconds = 0.02f) { world.Step(seconds); }
  // Input is set first and the step after it lets the world act on it, so a test can check the
  // outcome right after the call.
  void Move(engine::Vec2 place) { engine::Input::Get().PointerMove(place), Step(); }
  void Down(engine::Vec2 place) { engine::Input::Get().PointerDown(place), Step(); }
  void Up(engine::Vec2 place) { engine::Input::Get().PointerUp(place), Step(); }
  // Two steps, so the press is handled before the release arrives.
  void Click(engine::Vec2 place) { Down(place), Up(place); }
  void Press(engine::Key key, bool shift = false) { engine::Input::Get().KeyDown(key, shift), Step(); }

  engine::World world;
  engine::Object* screen;
};

// A finger:
//
//   Tap(*world.Find("Play"), [&] { world.Step(0.02f); });   // what a frame is, the test says
#pragma once
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"
#include "engine/ui/Dispatch.h"

// None when it is not there or switched off.
inline engine::Object* FindInSight(engine::World& world, const std::string& path) {
  for (auto& root : world.GetActiveScene().GetRoots())
    if (auto* object = engine::FindInScope(*root, path); object && object->IsRunning()) return object;
  return nullptr;
}
inline std::string TextInSight(engine::World& world, const std::string& path) {
  auto* object = FindInSight(world, path);
  auto* text = object ? object->Get<engine::Text>() : nullptr;
  return text ? text->GetText() : "(none)";
}

// The middle of an object on the screen.
inline engine::Vec2 PlaceOf(const engine::Object& object) {
  const auto middle = object.GetRect()->GetRect().Center();
  return object.GetInParents<engine::Canvas>()->ToScreen(object.ToWorld({middle.x, middle.y, 0}));
}

template <class Frame>
void Tap(const engine::Object& object, Frame frame) {
  const auto place = PlaceOf(object);
  auto& input = engine::Input::Get();
  input.PointerMove(place);
  input.PointerDown(place);
  frame();
  input.PointerUp(place);
  frame();
}

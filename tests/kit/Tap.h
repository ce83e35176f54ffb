// A finger:
//
//   Tap(*world.Find("Play"), [&] { world.Step(0.02f); });   // what a frame is, the test says
#pragma once
#include "engine/draw/Canvas.h"
#include "engine/ui/Dispatch.h"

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

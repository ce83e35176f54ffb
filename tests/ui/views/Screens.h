// Screens written as scene text, over a world that is stepped by hand.
#pragma once
#include <string>

#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"
#include "ui/tweens/VexoAnim.h"

// Enters each root of a scene text into its own world, then advances animations and world together
// in small slices.
struct Screens {
  explicit Screens(const std::string& text) {
    anim.Initialize();
    for (auto& root : engine::ReadSceneText(text, "test")) engine::Object::Enter(std::move(root));
  }
  template <class T>
  T* Find(const std::string& name) {
    return world.Find(name)->Get<T>();
  }
  void Step(float seconds, float frame = 0.05f) {
    // The last slice is cut short: 0.12 runs as 0.05, 0.05 and 0.02. The tolerance keeps float
    // residue from adding another.
    for (; seconds > 0.0001f; seconds -= frame) {
      anim.Update(std::min(frame, seconds));
      world.Step(std::min(frame, seconds));
    }
  }

  engine::World world;
  VexoAnim anim;
};

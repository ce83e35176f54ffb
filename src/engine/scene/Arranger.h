// A component that works out places instead of keeping what a file says: rows, grids, what follows its text.
//
// It runs again after something it depends on has changed, and before anybody reads a place: whoever asks for a
// rectangle always gets the right one.
#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace engine {

class Arranger : public Component {
  COMPONENT(Arranger, Component)
 public:
  static void ArrangeStale() {
    if (!s_stale.empty() && !s_arranging) RunStale();
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  virtual void Arrange() = 0;  // of its own object and the children; what doesn't change costs nothing

 private:
  friend class Object;
  static void RunStale();
  static void MarkAll(const Object& object);

  static std::vector<Handle<Arranger>> s_stale;
  static bool s_arranging;
  bool m_stale = false;
};

}  // namespace engine

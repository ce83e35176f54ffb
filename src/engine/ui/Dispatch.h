// Hands the pointer and the keys on, once a frame in the input stage, to the components that listen (Listeners.h).
#pragma once
#include "engine/scene/World.h"
#include "engine/ui/Listeners.h"

namespace engine {

void AddInput(World& world);

// Who gets the keys: a component that is a KeyListener, or none.
void SetFocus(Component* listener);
Component* GetFocus();

}  // namespace engine

// The button that Enter presses while no text field has the keyboard: the one that can be touched, so what a window
// covers stays as it is.
//
//   Ok = ui/button: text="OK"
//     + Button click=OnOk
//     + TakesEnter
#pragma once
#include "engine/scene/Component.h"

namespace engine {

class TakesEnter : public Component {
  COMPONENT(TakesEnter, Component)
};

// The object in front whose button takes the key; none when nothing does.
Object* FindEnterButton();

}  // namespace engine

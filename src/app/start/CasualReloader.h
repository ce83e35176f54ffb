// The scene between two lives of the game: when it starts, nothing of the old one is left, and the first scene follows.
#pragma once
#include <string>

#include "engine/scene/Component.h"

class CasualReloader : public engine::Component {
  COMPONENT(CasualReloader, engine::Component)
 protected:
  void OnStart() override;

 private:
  std::string BootstrapScene = "Bootstrap";
};

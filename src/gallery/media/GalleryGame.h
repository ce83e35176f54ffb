// A game without rounds or players, so that the gallery shows texts, bundles and sounds the way the game has them.
#pragma once
#include "core/LumoraGame.h"

class GalleryGame : public LumoraGame {
  COMPONENT(GalleryGame, LumoraGame)
 protected:
  void OnWake() override;
};

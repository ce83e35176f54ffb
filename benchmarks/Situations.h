// What players do on the busiest screens, to measure its frames.
#pragma once
#include "FrameTimes.h"
#include "kit/ScreenGame.h"

struct Situation {
  const char* name;
  void (*measure)(ScreenGame& game);
};
extern const std::array<Situation, 3> kSituations;

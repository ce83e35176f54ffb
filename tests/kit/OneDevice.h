// The files of one device, for games that are started one after the other:
//
//   OneDevice device;
//   { EconomyGame game; game->m_badges->SetBadge("news", true); game.Step(1, 2); }  // a second later it is saved
//   { EconomyGame game; EXPECT_TRUE(game->m_badges->IsBadgeActive("news")); }
#pragma once
#include "kit/TempHome.h"

class OneDevice {
 public:
  OneDevice() { TempHome::kept = m_home.Path(); }
  ~OneDevice() { TempHome::kept.clear(); }

 private:
  TempHome m_home;
};

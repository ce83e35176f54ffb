// A game without rounds or players, so that the gallery shows texts, bundles and sounds the way the game has them.
#pragma once
#include "core/LumoraGame.h"

class GalleryGame : public LumoraGame {
  COMPONENT(GalleryGame, LumoraGame)
 public:
  void Create() override;
  std::unique_ptr<CasualDataStoreController> CreateDataStoreController() override;
  bool IsNewUser() override { return true; }
  std::string SoftCurrencyName() override { return "coins"; }
  std::string HardCurrencyName() override { return "gems"; }

 protected:
  void OnWake() override;
};

// What a player has, in the numbers by which he knows his game.
#pragma once
#include <optional>

#include "core/web/WebRequest.h"

class LMInventoryController;

struct PlayerSummary {
  int level = 1;
  int coins = 0;
  int gems = 0;
  bool IsNew() const { return level == 1 && coins == 0 && gems == 0; }

  static PlayerSummary Of(LMInventoryController& inventory);
  static std::optional<PlayerSummary> Read(const WebResponse& response);  // of the inventory service
};

// The player, as the rest of the game asks for him.
#pragma once
#include <memory>
#include <string>

#include "core/VexoController.h"

class Dauber;
class LumoraGame;
class PlayerDataItem;

class UserController : public VexoController {
 public:
  explicit UserController(LumoraGame* game) : m_game(game) {}

  std::string UserID() const;
  int Coins() const;  // 0 while the inventory isn't ready, as are the next two
  int Gems() const;
  int Xp() const;
  int GetUserLevel() const;  // 0 while the inventory isn't ready

  std::shared_ptr<PlayerDataItem> GetPlayerData() const;  // none while the inventory isn't ready
  // The one that the player uses, or else the one that everybody has.
  std::shared_ptr<const Dauber> GetCurrentDauber() const;
  void ActivateDauber(const std::string& dauberRef);

 private:
  int QuantityOf(const std::string& item) const;
  LumoraGame* const m_game;
};

// The player, as the rest of the game asks for him.
#pragma once
#include <memory>
#include <string>

#include "core/VexoController.h"

class CasualGame;
class Dauber;
class Daubers;
class PlayerDataItem;

class UserController : public VexoController {
 public:
  explicit UserController(CasualGame* game) : m_game(game) {}

  std::string UserID() const;
  int Coins() const;  // 0 while the inventory isn't ready, as are the next two
  int Gems() const;
  int Xp() const;
  int GetUserLevel() const;  // 0 while the inventory isn't ready

  std::shared_ptr<PlayerDataItem> GetPlayerData() const;  // none while the inventory isn't ready
  // The one that the player uses, or else the one that everybody has.
  std::shared_ptr<const Dauber> GetCurrentDauber() const;
  void ActivateDauber(const std::string& dauberRef);

  Daubers* m_daubers = nullptr;  // made after this one

 private:
  int QuantityOf(const std::string& item) const;
  CasualGame* const m_game;
};

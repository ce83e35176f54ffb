// Opens an event whose icon or banner the player has tapped in the lobby.
#pragma once
#include <memory>

#include "core/VexoController.h"

class GameEvent;
class LobbyViewController;

class EventNavigationController : public VexoController {
 public:
  // What opening means depends on the class of the event's record. Without the lobby, or without anything to open,
  // nothing happens.
  void OpenEvent(const std::shared_ptr<GameEvent>& gameEvent, const std::string& previousSceneName);
  static LobbyViewController* GetLobbyViewController();  // none while another scene is shown
};

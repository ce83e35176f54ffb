// Opens an event whose icon or banner the player has tapped in the lobby.
#pragma once
#include <memory>

#include "assets/VexoImageCacher.h"
#include "core/VexoController.h"

class GameEvent;
class LobbyViewController;

class EventNavigationController : public VexoController {
 public:
  ~EventNavigationController() override { m_images.Dispose(); }

  // What opening means depends on the class of the event's record. Without the lobby, or without anything to open,
  // nothing happens.
  void OpenEvent(const std::shared_ptr<GameEvent>& gameEvent, const std::string& previousSceneName);
  static LobbyViewController* GetLobbyViewController();  // none while another scene is shown
  VexoImageCacher& GetImageCacher() { return m_images; }

 private:
  VexoImageCacher m_images;  // of the events, there at once when the player comes back to the lobby
};

// Looks from the lobby what the player's club does, and tells there how a season has ended. It waits for a moment in
// which nothing else lies over the screen.
#pragma once
#include "engine/scene/SceneFile.h"
#include "screens/topbar/HUDMenuView.h"

class LobbyClub : public engine::Component {
  COMPONENT(LobbyClub, engine::Component)
 protected:
  void OnFrame(float seconds) override;

 private:
  void TellResult();
  engine::Linked<HUDMenuView> m_topBar;
  float m_untilLook = 0, m_calm = 0;  // seconds
  bool m_isAsking = false;
};

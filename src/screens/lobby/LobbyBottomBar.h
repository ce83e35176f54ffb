// The ways from the lobby to what has a screen of its own. Each is there while its feature is on.
#pragma once
#include "screens/lobby/LobbyBottomBarIcon.h"
#include "ui/views/CasualViewItems.h"

class LobbyBottomBar : public CasualViewAnimated {
  COMPONENT(LobbyBottomBar, CasualViewAnimated)
 public:
  void Setup();
  void RefreshUI();  // what is new behind each

 protected:
  void OnShow(Done onShowComplete) override;
  void OnFrame(float seconds) override;

 private:
  void MarkWhatComes();

  engine::Linked<LobbyBottomBarIcon> m_Inbox, m_Goals, m_Leaderboards, m_Gacha, m_Store, m_Bonus;
  float m_untilNextLook = 0;  // seconds
  bool m_isOnline = false;    // when it was refreshed
};

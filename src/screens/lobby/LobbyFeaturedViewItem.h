// The banner of an event: its picture, its title, and the time that is left.
#pragma once
#include "screens/lobby/LMHudIconView.h"
#include "ui/texts/LMText.h"

class LobbyFeaturedViewItem : public LMHudIconView {
  COMPONENT(LobbyFeaturedViewItem, LMHudIconView, m_title)
 protected:
  void InitializeImage() override;
  std::string GetTimerString() override;
  std::string IconText() override;
  bool ShowsTimer() override;

 private:
  engine::Linked<LMText> m_title;
};

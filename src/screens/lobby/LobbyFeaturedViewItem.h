// The banner of an event: its picture, its title, and the time that is left.
#pragma once
#include "screens/lobby/LMHudIconView.h"
#include "ui/texts/LMText.h"

class LobbyFeaturedViewItem : public LMHudIconView {
  COMPONENT(LobbyFeaturedViewItem, LMHudIconView)
 protected:
  void InitializeImage() override;
  std::string GetTimerString() override;
  std::string IconText() override;
  bool ShowsTimer() override;

 private:
  engine::Linked<LMText> m_title;
  engine::Linked<engine::Object> m_plate;     // on which the figures of an event with a theme stand
  engine::Linked<engine::Image> m_landscape;  // in place of the picture, behind a window of the banner's size
};

// A way out of the lobby, at its lower edge. One that needs the network is grey without it; its screen then says why.
#pragma once
#include "ui/widgets/LMBadge.h"
#include "ui/widgets/LMButton.h"

class LobbyBottomBarIcon : public engine::Component {
  COMPONENT(LobbyBottomBarIcon, engine::Component)
 public:
  void SetNotificationIcon(int count) { m_Badge->SetBadge(count > 0, "!"); }
  void SetInteractable(bool interactable) {
    m_Button->SetState(true, interactable ? m_originalColor : m_disabledColor);
    if (!interactable) SetNotificationIcon(0);
  }
  void Show(bool show) { GetObject().SetActive(show); }

 private:
  engine::Linked<LMBadge> m_Badge;
  engine::Linked<LMButton> m_Button;
  LMColorPallettes m_originalColor = LMColorPallettes::LMButton_Green;
  LMColorPallettes m_disabledColor = LMColorPallettes::LMButton_Gray;
};

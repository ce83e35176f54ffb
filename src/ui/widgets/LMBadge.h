// How much is new behind an icon or a tab. One of the player's badges shows and hides it by itself:
//
//   News = ui/badge
//     + LMBadge Vis=News Text=News/Label badge=max_bet_badge
#pragma once
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFile.h"

class LMBadge : public engine::Component {
  COMPONENT(LMBadge, engine::Component)
 public:
  void SetBadge(bool state, const std::string& text) {
    if (m_Vis) m_Vis->SetAlpha(state ? 1 : 0);
    if (m_Text) m_Text->SetText(text);
  }

 protected:
  void OnFrame(float seconds) override;

 private:
  engine::Handle<engine::CanvasGroup> m_Vis;
  engine::Handle<engine::Text> m_Text;
  std::string m_badge;  // none: whoever knows calls SetBadge
};

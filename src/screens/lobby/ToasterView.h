// Slides in at the upper edge to tell what has happened meanwhile, such as a goal that was reached.
#pragma once
#include "ui/popups/ToasterManager.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualViewBase.h"

class ToasterView : public CasualViewItem {
  COMPONENT(ToasterView, CasualViewItem)
 public:
  void Tell(const ToasterNotification& notice);  // for some seconds

 private:
  engine::Linked<LMText> m_title, m_text;
};

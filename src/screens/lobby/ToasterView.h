// Slides in below the top bar to tell what has happened meanwhile, such as a goal that was reached. A tap leads there.
#pragma once
#include <functional>

#include "ui/popups/ToasterManager.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualViewBase.h"

class ToasterView : public CasualViewItem {
  COMPONENT(ToasterView, CasualViewItem)
  HANDLERS(ToasterView, OnTap)
 public:
  void Tell(const ToasterNotification& notice, std::function<void()> onTap);  // for some seconds, or until a tap
  void OnTap();

 private:
  engine::Linked<LMText> m_title, m_text;
  std::function<void()> m_onTap;
  int m_notices = 0;  // that were told
};

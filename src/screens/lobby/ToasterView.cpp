#include "screens/lobby/ToasterView.h"

#include "core/VexoTimer.h"

COMPONENT_FIELDS(ToasterView, m_title, m_text)

static constexpr float kToRead = 4;

void ToasterView::Tell(const ToasterNotification& notice, std::function<void()> onTap) {
  m_onTap = std::move(onTap);
  m_title->SetText(notice.m_title, false);
  m_text->SetText(notice.m_text, false);
  Show();
  VexoTimer::SetTimeout(this, kToRead, [this] { Hide(); });
}

void ToasterView::OnTap() {
  if (auto onTap = std::exchange(m_onTap, {})) onTap();
  Hide();
}

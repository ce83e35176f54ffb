#include "screens/lobby/ToasterView.h"

#include "core/VexoTimer.h"
#include "ui/texts/OthersWords.h"

COMPONENT_FIELDS(ToasterView, m_title, m_text)

static constexpr float kToRead = 4;

void ToasterView::Tell(const ToasterNotification& notice, std::function<void()> onTap) {
  m_onTap = std::move(onTap);
  ShowOthersWords(*m_title, notice.m_title);  // it may end with the name of who sends a gift
  m_text->ShowWords(notice.m_text);
  Show();
  VexoTimer::SetTimeout(this, kToRead, [this, turn = ++m_notices] {
    if (turn == m_notices) Hide();  // else it was tapped away, and the next one is here
  });
}

void ToasterView::OnTap() {
  if (auto onTap = std::exchange(m_onTap, {})) onTap();
  Hide();
}

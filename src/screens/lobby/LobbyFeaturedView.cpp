#include "screens/lobby/LobbyFeaturedView.h"

#include <algorithm>
#include <cmath>

COMPONENT_FIELDS(LobbyFeaturedView, m_autoScrollInterval)

int LobbyFeaturedView::GetCurrentItemIndex() const {
  return std::max(int(std::lround(GetNormalizedPosition().x * float(m_itemCount - 1))), 0);
}

void LobbyFeaturedView::ScrollToNext() {
  const int item = GetCurrentItemIndex();
  ScrollTo(item < m_itemCount - 1 ? item + 1 : 0);
}

void LobbyFeaturedView::ScrollToPrev() {
  const int item = GetCurrentItemIndex();
  ScrollTo(item > 0 ? item - 1 : m_itemCount - 1);
}

void LobbyFeaturedView::ScrollTo(int item) {
  m_remainingInterval = m_autoScrollInterval;
  if (m_itemCount < 2) return;
  SetVelocity({});
  SetAutoScrollTarget(-GetViewport()->GetRect()->GetWidth() * float(item),
                      GetContent()->GetRect()->GetAnchoredPosition().y, false);
}

void LobbyFeaturedView::OnDrag(const engine::PointerEvent& event) {
  m_remainingInterval = m_autoScrollInterval;
  LMScrollPanel::OnDrag(event);
}

bool LobbyFeaturedView::OnWheel(const engine::PointerEvent& event) {
  if (!IsAutoScrolling()) event.wheel.x + event.wheel.y < 0 ? ScrollToNext() : ScrollToPrev();
  return true;
}

void LobbyFeaturedView::OnFrame(float seconds) {
  LMScrollPanel::OnFrame(seconds);
  if (m_autoScrollInterval > 0 && (m_remainingInterval -= seconds) <= 0) ScrollToNext();
}

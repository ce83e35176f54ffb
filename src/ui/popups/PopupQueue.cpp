#include "ui/popups/PopupQueue.h"

void PopupQueue::ShowNext() {
  if (!m_popups.empty()) {
    auto popup = m_popups.front();
    m_popups.pop_front();
    if (popup) return popup->Show();
  }
  CloseCallback();
}

void PopupQueue::CloseCallback() {
  const bool hasMore = !m_popups.empty();
  if (m_onClosePopup) m_onClosePopup(hasMore);
  if (hasMore) ShowNext();
}

#include "screens/base/AlertPopup.h"

#include "ui/views/CasualViewController.h"

URLImagePopup* MakeAlertPopup(CasualViewController& screen, const std::shared_ptr<Alert>& alert, bool manualShow,
                              std::function<void()> onClosed) {
  const RDAlert& news = *alert->m_alertData;
  auto onSeen = [alert, onClosed = std::move(onClosed)] {
    alert->UpdateViewed();
    if (onClosed) onClosed();
  };
  auto* popup = URLImagePopup::Create(&screen, &screen.GetObject(), news.imageUrl, onSeen, manualShow);
  if (popup) popup->Say(news.titleText, news.middleText);
  return popup;
}

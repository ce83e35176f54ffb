// Shows popups one after another. It doesn't watch them: each is made with a callback that ends in CloseCallback.
#pragma once
#include <deque>
#include <functional>

#include "ui/popups/PopupView.h"

class PopupQueue {
 public:
  explicit PopupQueue(std::function<void(bool hasMore)> onClosePopup) : m_onClosePopup(std::move(onClosePopup)) {}
  void Add(PopupView* popup) { m_popups.push_back(popup); }
  void Clear() { m_popups.clear(); }
  void ShowNext();
  void CloseCallback();

 private:
  std::deque<engine::Handle<PopupView>> m_popups;
  std::function<void(bool)> m_onClosePopup;
};

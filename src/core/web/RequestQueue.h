#pragma once
#include <algorithm>
#include <deque>
#include <memory>

#include "core/WebSend.h"

// Requests that wait for each other: only so many are on their way at a time. Their owner tells of each answer.
class RequestQueue {
 public:
  RequestQueue(WebSend webHandler, int mostAtATime) : m_webHandler(std::move(webHandler)), m_most(mostAtATime) {}
  void Add(std::shared_ptr<WebRequest> request) { m_waiting.push_back(std::move(request)); }
  void Send() {
    // How many may leave is settled first, since without a network answers arrive while this loop runs.
    for (int free = std::min(int(m_waiting.size()), m_most - m_sent); free > 0; --free) {
      const auto request = std::move(m_waiting.front());
      m_waiting.pop_front();
      ++m_sent;
      m_webHandler(request);
    }
  }
  void OnAnswered() { --m_sent; }
  bool IsBusy() const { return m_sent > 0 || !m_waiting.empty(); }

 private:
  const WebSend m_webHandler;
  const int m_most;
  std::deque<std::shared_ptr<WebRequest>> m_waiting;
  int m_sent = 0;
};

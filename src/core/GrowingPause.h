// The pause between the tries of what may go on failing: twice as long each time.
//
//   m_pause.Pass(deltaTime);              // in every frame
//   if (m_pause.IsOver()) TryAgain();
//   ... m_pause.Begin();                  // it failed
#pragma once
#include <algorithm>

class GrowingPause {
 public:
  GrowingPause(float first, float longest) : m_first(first), m_longest(longest) {}  // seconds
  void Pass(float seconds) { m_left -= seconds; }
  bool IsOver() const { return m_left <= 0; }
  void Begin() {
    m_left = m_next;
    m_next = std::min(2 * m_next, m_longest);
  }
  void Skip() { m_left = 0; }  // there is something new to try
  void Reset() {
    m_left = 0;
    m_next = m_first;
  }

 private:
  const float m_first, m_longest;
  float m_next = m_first;
  float m_left = 0;
};

// How long frames took, with the pixels of each finished inside its time.
#pragma once
#include <algorithm>
#include <chrono>
#include <vector>

#include "engine/draw/Display.h"

class FrameTimes {
 public:
  template <class Frame>
  void Measure(const Frame& frame) {
    const auto begin = std::chrono::steady_clock::now();
    frame();
    engine::Display::Get()->Finish();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
    m_times.insert(std::ranges::upper_bound(m_times, time.count()), time.count());
    m_drawCalls = std::max(m_drawCalls, engine::Display::Get()->GetDrawCalls());
  }
  std::size_t GetCount() const { return m_times.size(); }
  // Milliseconds that this share of the frames didn't exceed.
  double At(double share) const {
    return m_times.empty() ? 0 : m_times[std::size_t(share * double(m_times.size() - 1))];
  }
  int GetDrawCalls() const { return m_drawCalls; }

 private:
  std::vector<double> m_times;  // sorted
  int m_drawCalls = 0;
};

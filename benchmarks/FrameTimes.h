// How long frames took, with the pixels of each finished inside its time.
#pragma once
#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>
#include <vector>

#include "engine/card/Display.h"

class FrameTimes {
 public:
  struct Took {
    double passed, work, ownWork;  // milliseconds
  };
  template <class Frame>
  Took Measure(const Frame& frame) {
    const auto begin = std::chrono::steady_clock::now();
    const std::clock_t work = std::clock();
    const double ownWork = GetThreadTime();
    frame();
    engine::Display::Get()->Finish();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
    const Took took{time.count(), 1000. * double(std::clock() - work) / CLOCKS_PER_SEC, GetThreadTime() - ownWork};
    Insert(m_times, took.passed);
    Insert(m_work, took.work);
    Insert(m_ownWork, took.ownWork);
    m_drawCalls = std::max(m_drawCalls, engine::Display::Get()->GetDrawCalls());
    return took;
  }
  // Then waits until the next frame is due, as the game does: pictures are decoded meanwhile.
  template <class Frame>
  Took MeasureInTime(const Frame& frame) {
    const auto next = std::chrono::steady_clock::now() + std::chrono::milliseconds(16);
    const Took took = Measure(frame);
    std::this_thread::sleep_until(next);
    return took;
  }
  std::size_t GetCount() const { return m_times.size(); }
  // Milliseconds that this share of the frames didn't exceed.
  double At(double share) const { return At(m_times, share); }
  // The same of what all cores did together, which tells more while others use the machine, too.
  double GetWork(double share) const { return At(m_work, share); }
  double GetOwnWork(double share) const { return At(m_ownWork, share); }  // of the game's thread alone
  int GetDrawCalls() const { return m_drawCalls; }

 private:
  static double GetThreadTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return 1e3 * double(time.tv_sec) + 1e-6 * double(time.tv_nsec);
  }
  static void Insert(std::vector<double>& sorted, double time) {
    sorted.insert(std::ranges::upper_bound(sorted, time), time);
  }
  static double At(const std::vector<double>& sorted, double share) {
    return sorted.empty() ? 0 : sorted[std::size_t(share * double(sorted.size() - 1))];
  }
  std::vector<double> m_times, m_work, m_ownWork;
  int m_drawCalls = 0;
};

/*
 * Checks a profiler that adds up the running time of each name. Start and Stop are static and act
 * on the profiler object that currently exists, so without one Stop returns 0. Time is held and
 * moved by hand, which makes the results exact.
 */
#include <gmock/gmock.h>

#include "engine/platform/Application.h"
#include "kit/CapturedLog.h"
#include "spare/VexoProfiler.h"

using testing::ElementsAre;

TEST(VexoProfiler, SumsTheRunsOfEachName) {
  CapturedLog log;
  double now = 10;
  auto wait = [&](double seconds) { engine::HoldRealTime(now += seconds); };
  wait(0);
  VexoProfiler::Start("a");
  EXPECT_EQ(VexoProfiler::Stop("a"), 0) << "there is no profiler yet";
  {
    VexoProfiler profiler;
    VexoProfiler::Start("a");
    wait(0.1);
    EXPECT_EQ(VexoProfiler::Stop("a"), 100);
    // Five seconds pass between two runs and must not be added to the total.
    wait(5);
    VexoProfiler::Start("a");
    wait(0.02);
    // The second Start warns but does not restart the run: 20 + 30 ms are added to the earlier
    // 100, giving 150.
    VexoProfiler::Start("a");
    wait(0.03);
    EXPECT_EQ(VexoProfiler::Stop("a"), 150);
    VexoProfiler::Stop("a");
    EXPECT_THAT(log.Take(),
                ElementsAre("[100ms]\tVexoProfilerData[a]",
                            "warning: VexoProfilerData[a] - Start called on already running profiler",
                            "[150ms]\tVexoProfilerData[a]", "warning: VexoProfilerData[a] - Stop called before Start!",
                            "[150ms]\tVexoProfilerData[a]"));
    profiler.EnableCallStackReporting = true;
    VexoProfiler::Start("b");
    VexoProfiler::Stop("b");
    // Flush drops the collected data, so the next Stop finds nothing under "b".
    VexoProfiler::Flush();
    VexoProfiler::Stop("b");
    profiler.EnableProfiling = false;
    VexoProfiler::Start("b");
    EXPECT_EQ(VexoProfiler::Stop("b"), 0);
    EXPECT_THAT(log.Take(), ElementsAre("VexoProfilerData[b]\tStart", "VexoProfilerData[b]\tComplete0ms",
                                        "warning: VexoProfiler[b] - Requested ProfileData not found"));
  }
  EXPECT_EQ(VexoProfiler::Stop("a"), 0) << "nor is there one any more";
  // Clears the held time, so that it does not reach tests that run later.
  engine::HoldRealTime({});
}

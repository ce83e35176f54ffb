/*
 * Adds up the running time per name and logs it. The static calls go to the current profiler,
 * which finds or makes the timer for the name under its lock. Each timer sums its runs in seconds
 * and turns them into whole milliseconds when it stops.
 */
#include "spare/VexoProfiler.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/platform/Application.h"

void VexoProfilerData::Start() {
  if (m_startedAt >= 0) {
    // The run so far is kept before the clock restarts: started at 2 s and again at 5 s, it has 3
    // s in the total.
    m_total += engine::RealTime() - m_startedAt;
    engine::LogWarning("VexoProfilerData[{}] - Start called on already running profiler", sampleName);
  }
  m_startedAt = engine::RealTime();
}

void VexoProfilerData::Stop() {
  if (m_startedAt < 0) return engine::LogWarning("VexoProfilerData[{}] - Stop called before Start!", sampleName);
  m_total += engine::RealTime() - m_startedAt;
  m_startedAt = -1;
  elapsedMilliseconds = float(std::floor(m_total * 1000 + 1e-6));  // a hair more, since most times have no exact form
}

VexoProfiler* VexoProfiler::_self = nullptr;

VexoProfiler::VexoProfiler() { _self = this; }
VexoProfiler::~VexoProfiler() {
  // An older profiler that goes away must not unset a newer one that has taken over.
  if (_self == this) _self = nullptr;
}

void VexoProfiler::Start(const std::string& name) {
  if (_self) _self->StartTimer(name);
}
float VexoProfiler::Stop(const std::string& name) { return _self ? _self->StopTimer(name) : 0; }
void VexoProfiler::Flush() {
  if (_self) _self->FlushProfileLogs();
}

void VexoProfiler::StartTimer(const std::string& name) {
  if (!_self) return engine::LogWarning("Profiler not instantiated!");
  if (!EnableProfiling) return;
  std::lock_guard lock(profilerLockObject);
  // A known name keeps its timer and total, so runs of 2 ms and 3 ms end at 5 ms.
  auto& timer = profileData.try_emplace(name, name).first->second;
  if (EnableCallStackReporting) Report(name, true);
  timer.Start();
}

// Answers the total since the last flush, not just the latest run. It is 0 for an unknown name or
// while profiling is off.
float VexoProfiler::StopTimer(const std::string& name) {
  if (!EnableProfiling) return 0;
  std::lock_guard lock(profilerLockObject);
  auto timer = profileData.find(name);
  if (timer == profileData.end()) {
    engine::LogWarning("VexoProfiler[{}] - Requested ProfileData not found", name);
    return 0;
  }
  // Stopping first brings the milliseconds up to date for the report and the result.
  timer->second.Stop();
  Report(name, false);
  return timer->second.elapsedMilliseconds;
}

void VexoProfiler::FlushProfileLogs() {
  std::lock_guard lock(profilerLockObject);
  // Running timers go too, so a Stop after this finds no timer for its name.
  if (EnableProfiling) profileData.clear();
}

// Without call stack reporting the line holds the time and the name, whatever isStarting says. An
// unknown name still gets a line.
void VexoProfiler::Report(const std::string& name, bool isStarting) {
  if (!EnableProfiling) return;
  std::lock_guard lock(profilerLockObject);
  auto timer = profileData.find(name);
  std::string data = "VexoProfilerData[" + name + "]", line = data + " - Invalid profiler name";
  if (timer != profileData.end()) {
    std::string time = fmt::format("{}ms", timer->second.elapsedMilliseconds);
    line = !EnableCallStackReporting ? "[" + time + "]\t" + data
           : isStarting              ? data + "\tStart"
                                     : data + "\tComplete" + time;
  }
  // Errors are logged as warnings too. The levels assert and exception match neither test, so they
  // log nothing.
  if (logAsLevel == LogType::error || logAsLevel == LogType::warning) engine::LogWarning("{}", line);
  if (logAsLevel == LogType::log) engine::LogInfo("{}", line);
}

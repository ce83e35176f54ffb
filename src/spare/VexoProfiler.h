// Named stopwatches for whoever makes the game faster; their times go to the log.
//
//   VexoProfiler profiler;                 // the one made last takes the static calls
//   VexoProfiler::Start("layout");
//   VexoProfiler::Stop("layout");          // "[3ms]	VexoProfilerData[layout]"
//
// A name's time goes on where it stopped, until a Flush. Any thread may call.
#pragma once
#include <map>
#include <mutex>
#include <string>

class VexoProfilerData {
 public:
  explicit VexoProfilerData(std::string name) : sampleName(std::move(name)) {}
  void Start();
  void Stop();
  float elapsedMilliseconds = 0;  // as of the last stop

 private:
  std::string sampleName;
  double m_total = 0;       // seconds of all runs but the current one
  double m_startedAt = -1;  // -1: it stands still
};

class VexoProfiler {
 public:
  enum class LogType { error, assert, warning, log, exception };

  VexoProfiler();
  ~VexoProfiler();
  VexoProfiler(const VexoProfiler&) = delete;
  VexoProfiler& operator=(const VexoProfiler&) = delete;

  // Without a profiler these do nothing.
  static VexoProfiler* Get() { return _self; }
  static void Start(const std::string& name);
  static float Stop(const std::string& name);  // milliseconds
  static void Flush();

  void StartTimer(const std::string& name);
  float StopTimer(const std::string& name);
  void FlushProfileLogs();
  void Report(const std::string& name, bool isStarting);

  LogType logAsLevel = LogType::log;
  bool EnableProfiling = true;
  bool EnableCallStackReporting = false;  // tells of every start and stop

 private:
  static VexoProfiler* _self;
  std::recursive_mutex profilerLockObject;  // a report is part of the call that it reports
  std::map<std::string, VexoProfilerData> profileData;
};

/*
 * Works through a queue of loading steps, with one slot for the step that runs. LoadNext moves the
 * front of the queue into the slot and starts it; the step's answer comes back to
 * OnLoadFunctionCompleted, which empties the slot and calls LoadNext again until the queue is
 * empty. The first LoadNext also fixes the start time and the step count that later reports carry,
 * so steps and callbacks belong in place before it.
 */
#include "core/CasualGameLoader.h"

#include <algorithm>

#include "core/CrashReporter.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/platform/Application.h"

CasualGameLoader::CasualGameLoader(std::string loadingEventType, LogEvent logEvent)
    : m_loadingEventType(std::move(loadingEventType)), m_logEvent(std::move(logEvent)) {}

void CasualGameLoader::RegisterLoadingEvent(std::string debugName, Step functionToLoad) {
  LoadingFunctions.push_back({std::move(debugName), std::move(functionToLoad), engine::NewGuid()});
  // Counts only what still waits. With 4 steps, 2 of them taken, PercentComplete gives 0.5; adding
  // one more makes this 3 with 3 waiting, and it falls back to 0.
  TotalSteps = StepsRemaining();
}

void CasualGameLoader::Start() {
  loadHasStarted = true;
  loadStartTime = engine::RealTime();
  initialQueryCount = StepsRemaining();
  m_logEvent("application", "load_bar_start", Report(loadStartTime));
}

void CasualGameLoader::LoadNext() {
  if (!loadHasStarted) Start();
  if (LoadingFunctions.empty()) return engine::LogWarning("Warning loading function went null!");

  auto& step = activeLoadingFunction.emplace(std::move(LoadingFunctions.front()));
  LoadingFunctions.pop_front();
  step.startTime = engine::RealTime();
  // A reply may come twice, or after the load was cancelled. It must not end another step than its own.
  Completion complete =
      engine::Bind(this, [this, id = step.sequenceID](bool success) { OnLoadFunctionCompleted(id, success); });
  // The step may be over, and others too, before the call returns.
  Step startLoad = std::move(step.startLoad);
  if (!engine::Guard(step.debugName, [&] { startLoad(complete); })) complete(false);
}

void CasualGameLoader::OnLoadFunctionCompleted(const std::string& sequenceID, bool success) {
  if (!activeLoadingFunction || activeLoadingFunction->sequenceID != sequenceID)
    return engine::LogInfo("Skipping cancelled loading function");

  // Empties the slot before anything else runs, so that a second answer finds no match and
  // LoadNext can fill it again.
  LoadingFunction step = *std::exchange(activeLoadingFunction, std::nullopt);
  const double seconds = engine::RealTime() - step.startTime;
  if (!success) ReportFailure(step.debugName);
  if (!success && onStepFailed) onStepFailed(seconds);
  if (seconds >= 1) {
    m_logEvent("application", "load_function_finished", Report(step.startTime, step.debugName));
  }
  if (!LoadingFunctions.empty()) return LoadNext();
  // Without a callback, load_bar_finished isn't sent either.
  if (!onLoadComplete) return;
  m_logEvent("application", "load_bar_finished", Report(loadStartTime));
  onLoadComplete(LoadSequenceFailures == 0);
}

void CasualGameLoader::ReportFailure(const std::string& step) {
  // Counted first, so that the event below already includes this failure.
  ++LoadSequenceFailures;
  engine::Guard("crash reporter", [&] { CrashReporter::Report(step + "_fail"); });
  m_logEvent("loading_query_fail", step, Report(loadStartTime));
  engine::LogError("Warning critial loading function failed: {}", step);
}

// After a cancel in mid-step the slot stays filled: IsGameReady remains false and onLoadComplete
// isn't called for it.
void CasualGameLoader::Cancel() {
  if (activeLoadingFunction) activeLoadingFunction->sequenceID.clear();  // no answer fits it any more
  LoadingFunctions.clear();
}

float CasualGameLoader::PercentComplete() const {
  return TotalSteps == 0 ? 0 : std::clamp(1 - float(StepsRemaining()) / float(TotalSteps), 0.f, 1.f);
}

engine::JsonValue CasualGameLoader::Report(double since, const std::string& source) const {
  return {{"load_type", m_loadingEventType},
          {"total_seconds", engine::TruncateToInt(engine::RealTime() - since)},
          {"total_queries", initialQueryCount},
          {"total_failures", LoadSequenceFailures},
          {"load_source", source}};
}

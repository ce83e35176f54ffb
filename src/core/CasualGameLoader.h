// A queue of loading steps. They run one at a time, in their order; one that fails is counted and reported, and the
// next one starts.
#pragma once
#include <deque>
#include <functional>
#include <optional>
#include <string>

#include "engine/base/JsonValue.h"
#include "engine/base/Living.h"

class CasualGameLoader : public engine::Living {
 public:
  // Handed to every step, which calls it with its success, now or later. Only the first call counts.
  using Completion = std::function<void(bool success)>;
  using Step = std::function<void(Completion)>;
  using LogEvent = std::function<void(const std::string& type, const std::string& name, engine::JsonValue data)>;

  // The type tells the two loads of the game apart in the analytics.
  CasualGameLoader(std::string loadingEventType, LogEvent logEvent);

  void RegisterLoadingEvent(std::string debugName, Step functionToLoad);
  void RegisterOnLoadComplete(Completion callback) { onLoadComplete = std::move(callback); }
  void RegisterOnStepFailed(std::function<void(double seconds)> callback) { onStepFailed = std::move(callback); }
  void LoadNext();
  void Cancel();  // what runs may still end, but nothing follows

  float PercentComplete() const;  // 0 to 1; the running step counts as done
  int StepsRemaining() const { return int(LoadingFunctions.size()); }
  bool HasLoadingStarted() const { return loadHasStarted; }
  bool IsGameReady() const { return loadHasStarted && LoadingFunctions.empty() && !activeLoadingFunction; }

  int LoadSequenceFailures = 0;
  int TotalSteps = 0;  // as many as waited when the last one was added

 private:
  struct LoadingFunction {
    std::string debugName;
    Step startLoad;
    std::string sequenceID;
    double startTime = 0;
  };
  void Start();
  void OnLoadFunctionCompleted(const std::string& sequenceID, bool success);
  void ReportFailure(const std::string& step);
  engine::JsonValue Report(double since, const std::string& source = "") const;

  const std::string m_loadingEventType;
  const LogEvent m_logEvent;
  std::deque<LoadingFunction> LoadingFunctions;
  std::optional<LoadingFunction> activeLoadingFunction;
  Completion onLoadComplete;
  std::function<void(double seconds)> onStepFailed;  // after that time
  bool loadHasStarted = false;
  double loadStartTime = 0;
  int initialQueryCount = 0;
};

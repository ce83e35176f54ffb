// The A/B tests that the player and the club take part in. The service rolls them into groups at every start; what it
// said last is kept in a file, for starts without it.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/VexoController.h"
#include "core/web/WebRequest.h"
#include "engine/base/OrderedMap.h"
#include "refdata/records/TornelRecords.h"

struct ABTestGroup {
  std::optional<std::string> testName;
  std::optional<std::string> groupName;
  std::optional<std::string> state;
  std::optional<std::string> assignedGroup;
  JSON_LISTED
};

// Asks which tests are running.
struct TornelRunningTestsRequest : WebRequest {
  TornelRunningTestsRequest(const std::string& url, Callback onComplete) : WebRequest(url, std::move(onComplete)) {
    sendType = VexoRequestType::GET;
  }
};

class TornelController : public VexoController {
 public:
  struct Callbacks {
    std::function<std::optional<std::string>(TornelEntityType)> GetEntityID;  // none: there is no such entity
    std::function<std::string()> GetVersion;
    std::function<std::string()> GetPlatform;
    std::function<int()> GetUserCreatedAt;  // Unix seconds
  };
  using Texts = engine::OrderedMap<std::string, std::string>;

  TornelController(std::string baseUrl, Callbacks callbacks, WebSend webRequestFunc);
  bool LoadContent() override;

  // True when there was nothing to ask, or when the assignments are those of the service now.
  void QueryTornelTests(TornelEntityType entityType, std::function<void(bool success)> onComplete);
  Texts GetTestGroups() const;  // what the reference data depends on: the group of each test, version and platform
  std::vector<ABTestGroup> GetABTestGroups() const;  // one for each test
  Texts GetFilterCriteria(TornelEntityType entityType) const;
  // A date with the offset +00:00; empty if it's no date.
  static std::string GetFormattedDateTimeString(const std::string& raw);

 private:
  bool OnQueryComplete(const WebResponse& response, TornelEntityType entityType);
  void SaveData() const;
  static std::string GetFilePath();

  const std::string m_baseUrl;
  const Callbacks m_callbacks;
  const WebSend m_webRequestFunc;
  engine::OrderedMap<TornelEntityType, std::vector<ABTestGroup>> m_abTestGroups;
};

#include "refdata/TornelController.h"

#include <set>

#include "core/FileEncryption.h"
#include "core/JSONHelper.h"
#include "core/VexoFile.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/SaveLater.h"
#include "engine/platform/Url.h"

JSON_FIELDS(ABTestGroup, testName, groupName, state, assignedGroup)

namespace {
struct TornelWebRequest : WebRequest {
  TornelWebRequest(const std::string& url, const TornelController::Texts& criteria, Callback onComplete)
      : WebRequest(url, std::move(onComplete)) {
    for (auto& [name, value] : criteria) m_parameters["filter_criteria"][name] = value;
  }
};

std::shared_future<bool> g_saved;
}  // namespace

TornelController::TornelController(std::string baseUrl, Callbacks callbacks, WebSend webRequestFunc)
    : m_baseUrl(std::move(baseUrl)), m_callbacks(std::move(callbacks)), m_webRequestFunc(std::move(webRequestFunc)) {}

std::string TornelController::GetFilePath() { return FileEncryption::PrivatePersistentPath() + "/tornel_4_6"; }

bool TornelController::LoadContent() {
  engine::FinishSaving(g_saved);
  try {
    m_abTestGroups = JSONHelper::Parse<decltype(m_abTestGroups)>(VexoFile::ReadAllText(GetFilePath()));
    return true;
  } catch (const std::exception& error) {
    engine::LogError("TornelController -- Error loading content: \n{}", error.what());
    return false;
  }
}

void TornelController::SaveData() const {
  g_saved = engine::KeepLater([path = GetFilePath(), text = JSONHelper::ToJson(m_abTestGroups)] {
    try {
      VexoFile::WriteAllText(path, text);
    } catch (const std::exception& error) {
      engine::LogError("TornelController -- Error saving to disk: \n{}", error.what());
    }
  });
}

void TornelController::QueryTornelTests(TornelEntityType entityType, std::function<void(bool)> onComplete) {
  if (m_baseUrl.empty()) {
    engine::LogWarning("Warning: TornelURL is empty, query skipped");
    return onComplete(true);
  }
  auto id = m_callbacks.GetEntityID ? m_callbacks.GetEntityID(entityType) : std::nullopt;
  if (!id && entityType == TornelEntityType::CLUB) return onComplete(true);  // most players have none
  const std::string type(engine::EnumName(entityType));
  const auto url = id ? engine::UrlOf(m_baseUrl, {"assignments", "roll_all", "entities", type, *id}) : std::nullopt;
  if (!url) {
    engine::LogError("Error null entity ID for {}", type);
    return onComplete(true);
  }
  auto onReply = [this, entityType, onComplete = std::move(onComplete)](auto& response, auto&) {
    onComplete(OnQueryComplete(response, entityType));
  };
  m_webRequestFunc(
      std::make_shared<TornelWebRequest>(*url, GetFilterCriteria(entityType), engine::Bind(this, std::move(onReply))));
}

TornelController::Texts TornelController::GetFilterCriteria(TornelEntityType entityType) const {
  Texts criteria = {{"app_version", engine::GetProduct().version}};
  if (m_callbacks.GetUserCreatedAt) criteria["created_at_seconds"] = std::to_string(m_callbacks.GetUserCreatedAt());
  if (m_callbacks.GetEntityID) criteria["user_id"] = m_callbacks.GetEntityID(entityType).value_or("");
  return criteria;
}

std::string TornelController::GetFormattedDateTimeString(const std::string& raw) {
  std::string date = ABFilterConfigConverter::GetFormattedDateTimeCurryValue(raw);
  if (!date.empty()) date.replace(date.size() - 1, 1, "+00:00");  // in place of the Z
  return date;
}

bool TornelController::OnQueryComplete(const WebResponse& response, TornelEntityType entityType) {
  if (!response.Success) {
    engine::LogError("TornelController -- Request error. Using saved data!");
    engine::LogError("{}", response.ResponseText.value_or(""));
    return false;
  }
  auto groups = JSONHelper::Parse<std::optional<std::vector<ABTestGroup>>>(response.ResponseText);
  if (!groups) {
    engine::LogError("TornelController -- Error parsing json data. Using saved data!");
    return false;
  }
  m_abTestGroups[entityType] = *std::move(groups);
  SaveData();
  return true;
}

TornelController::Texts TornelController::GetTestGroups() const {
  Texts groups;
  for (auto& [entityType, list] : m_abTestGroups) {
    for (auto& group : list) {
      if (group.testName.value_or("").empty()) {
        engine::LogError("Invalid test");
      } else if (!groups.contains(*group.testName)) {
        groups[*group.testName] = group.groupName.value_or("");
      }
    }
  }
  groups["app_version"] = m_callbacks.GetVersion();
  groups["platform"] = m_callbacks.GetPlatform();
  return groups;
}

std::vector<ABTestGroup> TornelController::GetABTestGroups() const {
  std::vector<ABTestGroup> groups;
  std::set<std::optional<std::string>> seen;
  for (auto& [entityType, list] : m_abTestGroups)
    for (auto& group : list)
      if (seen.insert(group.testName).second) groups.push_back(group);
  return groups;
}

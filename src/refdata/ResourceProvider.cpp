#include "refdata/ResourceProvider.h"

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

static std::optional<std::string> ReadText(const std::string& name) {
  return engine::ReadResource(name, {".json", ".txt", ".bytes"});
}

bool ResourceProvider::LoadData(const OnDataLoaded& onDataLoaded) {
  auto data = ReadText(m_filePath);
  bool found = data.has_value();
  if (found && m_enableMessagePack) {
    ProcessBytes(*std::move(data), true, false, onDataLoaded);
  } else {
    ProcessData(std::move(data).value_or(""), found, false, onDataLoaded);
  }
  return found;
}

bool ResourceProvider::LoadDataAsync(const OnDataLoaded& onDataLoaded) {
  Refuse(onDataLoaded);
  engine::LogError("Async resource loading is not supported");
  return false;
}

bool MultiPartResourceProvider::LoadData(const OnDataLoaded& onDataLoaded) {
  std::string joined = "{";
  bool complete = true;
  for (auto& name : m_sourceFiles) {
    if (auto part = ReadText(name)) {
      joined += *part + ',';
    } else {
      engine::LogError("Error loading multi-part resource: {}", name);
      complete = false;
    }
  }
  ProcessData(joined + '}', complete, false, onDataLoaded);
  return complete;
}

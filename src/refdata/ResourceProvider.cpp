/*
 * Loads the data that ships as resources. ResourceProvider splits this in two: Read starts the
 * job, and LoadData waits for it and hands the tables on, so an earlier ReadAhead shortens the
 * wait. MultiPartResourceProvider reads its files on the spot and joins them into one document.
 */
#include "refdata/ResourceProvider.h"

#include "core/ReadBeside.h"
#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "refdata/BaseDataStore.h"

static std::optional<std::string> ReadText(const std::string& name) {
  return engine::ReadResource(name, {".json", ".txt", ".bytes"});
}

void ResourceProvider::Read() {
  // The job shares this box and doesn't touch the provider.
  m_ahead = std::make_shared<FreshTables>();
  m_isRead =
      engine::ReadLater([into = m_ahead, name = m_filePath, read = m_activeDataStore->GetReader(m_enableMessagePack)] {
        auto data = ReadText(name);
        if (!data) return;
        // Filled before parsing, so that a document that was found still counts as found if the
        // reader throws.
        into->emplace();
        *into = read(*std::move(data));
      });
}

void ResourceProvider::ReadAhead(std::function<void()> onRead) {
  Read();
  VexoSubroutineController::StartCoroutine(CallOnceRead(m_isRead, std::move(onRead)), this);
}

bool ResourceProvider::LoadData(const OnDataLoaded& onDataLoaded) {
  if (!m_ahead) Read();
  m_isRead.wait();
  // Leaves null behind, so the next call reads the resource again.
  FreshTables tables = *std::exchange(m_ahead, nullptr);
  const bool found = tables.has_value();
  ProcessTables(std::move(tables), false, onDataLoaded);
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
      // Every part brings a comma, the last one too: {"a":1,"b":2,} is what the parser must
      // accept.
      joined += *part + ',';
    } else {
      engine::LogError("Error loading multi-part resource: {}", name);
      complete = false;
    }
  }
  ProcessData(joined + '}', complete, false, onDataLoaded);
  return complete;
}

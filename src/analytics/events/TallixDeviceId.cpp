/*
 * Obtains the id of the installation: from memory, else from the file, else as a new guid, which
 * is then written. Load leaves the id unset if the file is missing or has another form, and Obtain
 * then makes one.
 */
#include "analytics/events/TallixDeviceId.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "core/VexoFile.h"
#include "engine/base/Guid.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"

namespace Tallix {

namespace {

// "0f8fad5b-d9cb-469f-a165-70867728950e", whatever blanks stand around it
std::optional<std::string> ParseGuid(std::string_view text) {
  constexpr std::string_view kForm = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
  text = engine::Trim(text);
  // Takes an unsigned char, because isxdigit isn't defined for negative character values.
  auto fits = [](unsigned char c, char form) { return form == '-' ? c == '-' : std::isxdigit(c) != 0; };
  if (!std::ranges::equal(text, kForm, fits)) return {};
  return engine::ToLower(text);
}

// Shared by the objects of this class, so that one can wait in Load for a write that another
// began.
std::shared_future<bool> g_saved;

}  // namespace

std::filesystem::path TallixDeviceId::SavePath() {
  return engine::FolderPath(engine::Folder::Persistent) / "tallix_device_id.txt";
}

const std::string& TallixDeviceId::Obtain() {
  if (m_deviceID) return *m_deviceID;
  const bool isRead = engine::Guard("TallixDeviceId", [&] { Load(); });
  if (m_deviceID) return *m_deviceID;
  m_deviceID = engine::NewGuid();
  if (isRead) engine::Guard("TallixDeviceId", [&] { Save(); });  // otherwise the next start may read the old one
  return *m_deviceID;
}

void TallixDeviceId::Load() {
  engine::FinishSaving(g_saved);
  auto text = VexoFile::ReadAllBytes(SavePath());
  if (!text) return;
  m_deviceID = ParseGuid(*text);
  if (!m_deviceID)
    engine::LogWarning("FormatError - TallixDeviceId couldn't be loaded from disk. Generating a new one.");
}

void TallixDeviceId::Save() const {
  // Path and id are copied into the task, as the object may be gone when it runs: RuntimeContext
  // uses a temporary one.
  g_saved = engine::KeepLater([path = SavePath(), id = *m_deviceID] { VexoFile::WriteAllBytes(path, id + "\n"); });
}

}  // namespace Tallix

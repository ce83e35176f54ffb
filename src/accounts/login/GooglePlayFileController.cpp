/*
 * Holds the flags of the games service and of the age prompt in memory, and writes the whole
 * record to one encrypted file after each change. Initialize comes before any setter, since it
 * replaces the record with what the file holds. Writes go through KeepLater, whose future stays in
 * g_saved, so that a read can finish the last one before it opens the file.
 */
#include "accounts/login/GooglePlayFileController.h"

#include "core/DictionaryExtensions.h"
#include "core/FileEncryption.h"
#include "core/JSONHelper.h"
#include "engine/base/Log.h"
#include "engine/platform/SaveLater.h"

using Fields = DictionaryExtensions;

static std::shared_future<bool> g_saved;

std::string GooglePlayFileController::FilePath() {
  return FileEncryption::PrivatePersistentPath() + "/googlePlayStatus" + std::string(FileEncryption::FILE_EXTENSION);
}

void GooglePlayFileController::Initialize() {
  VexoController::Initialize();
  if (auto saved = ReadSavedData()) {
    data = *saved;
  } else {
    // Reached only when no text was found, so a first start leaves a file with the defaults
    // behind.
    data = {};
    SaveToFile();
  }
}

std::optional<GooglePlayDataStore> GooglePlayFileController::ReadSavedData() {
  engine::FinishSaving(g_saved);
  std::optional<std::string> text;
  // What can't be decrypted gives the defaults, and stays until there is something to save.
  if (!engine::Guard("the games service's file", [&] { text = FileEncryption::LoadEncrypted(FilePath()); }))
    return GooglePlayDataStore();
  if (!text) return {};
  return ParseData(JSONHelper::ParseLegacy(text));
}

// A node that is no object gives the defaults, and a time that is no number stays 0.
GooglePlayDataStore GooglePlayFileController::ParseData(const engine::JsonValue& node) {
  if (!node.is_object()) return {};
  GooglePlayDataStore read;
  read.sawAutoSignin = Fields::AsBool(node, "sawAutoSignin");
  read.isLoggedIn = Fields::AsBool(node, "isLoggedIn");
  read.triedSetAgeOnce = Fields::AsBool(node, "triedSetAgeOnce");
  read.triedSetAgeTwice = Fields::AsBool(node, "triedSetAgeTwice");
  if (node.contains("timeSeen") && node["timeSeen"].is_number()) read.timeSeen = node["timeSeen"].get<double>();
  read.confirmedOver18 = Fields::AsBool(node, "confirmedOver18");
  return read;
}

void GooglePlayFileController::SaveToFile() const {
  engine::LogInfo("GooglePlayFileController::saveToFile: {}", FilePath());
  engine::Guard("the games service's file", [&] {
    // Path and text are made now and belong to the lambda, so later changes of the record can't
    // reach a write that still waits.
    g_saved = engine::KeepLater(
        [path = FilePath(), text = JSONHelper::ToJson(data)] { FileEncryption::SaveEncrypted(path, text); });
  });
}

void GooglePlayFileController::SetIsLoggedIn(bool loggedIn) {
  data.isLoggedIn = loggedIn;
  SaveToFile();
}
void GooglePlayFileController::SetHasSeenAutoSignin() {
  data.sawAutoSignin = true;
  SaveToFile();
}
void GooglePlayFileController::SetIsOver18() {
  data.confirmedOver18 = true;
  SaveToFile();
}
void GooglePlayFileController::SetTimeSeen() {
  data.timeSeen = m_getTime();
  SaveToFile();
}
// The time and the confirmed age stay as they are.
void GooglePlayFileController::ResetTriedSetAgeStates() {
  data.triedSetAgeOnce = data.triedSetAgeTwice = false;
  SaveToFile();
}

// The first call sets the first flag, the second sets the other one and the time, and a third
// changes nothing but still saves.
void GooglePlayFileController::IncrementTriedSetAge() {
  if (!data.triedSetAgeOnce) {
    data.triedSetAgeOnce = true;
  } else if (!data.triedSetAgeTwice) {
    data.triedSetAgeTwice = true;
    data.timeSeen = m_getTime();
  }
  SaveToFile();
}

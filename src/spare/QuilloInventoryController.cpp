/*
 * Keeps a local and a server version as numbers, each mirrored as text in the token that the base
 * class works with. Requests carry the local version out, and replies and parsed documents bring a
 * version back in. Both numbers change only through their two setters, so number and text can't
 * drift apart. The inventory counts as out of date while the local version is below the server's.
 */
#include "spare/QuilloInventoryController.h"

#include "core/DictionaryExtensions.h"
#include "core/JSONHelper.h"
#include "core/web/WebRequest.h"
#include "engine/base/Log.h"
#include "refdata/NumberText.h"

namespace QuilloInventory {

InventoryController::InventoryController(string softCurrencyName, string hardCurrencyName, GetUserIDFunc userIDFunc,
                                         LogItemTransaction tallix, GetCurrentTimeFuc currentTime, WebSend webInterface,
                                         IncrementCounter metrics)
    : Inventory::InventoryController(std::move(softCurrencyName), std::move(hardCurrencyName), std::move(userIDFunc),
                                     std::move(currentTime), std::move(tallix), std::move(webInterface),
                                     std::move(metrics)) {}

void InventoryController::SetInventoryVersion(int version) {
  _localversion = version;
  InventoryToken = std::to_string(version);
}
void InventoryController::SetServerInventoryVersion(int version) {
  _serverversion = version;
  ServerToken = std::to_string(version);
}

// The start values go in after the base's own Initialize, so they replace any token it leaves.
// With 1 here and -1 for the server, nothing is out of date until a server version arrives.
void InventoryController::Initialize() {
  Inventory::InventoryController::Initialize();
  SetInventoryVersion(InitialClientInventoryVersion);
  SetServerInventoryVersion(BadInventoryVersion);
}

bool InventoryController::LoadContent() {
  if (!Inventory::InventoryController::LoadContent()) return false;
  // This has to wait for the base's loading, which brings in both the items to mark and their
  // version.
  RunTheTerribleDefaultInitHack();
  return true;
}

void InventoryController::RunTheTerribleDefaultInitHack() {
  // A local version still at 1 means that no later version was loaded or adopted.
  if (_localversion == InitialClientInventoryVersion) MarkAllDirty();
}

void InventoryController::SetServerToken(const Token&) {
  throw std::logic_error("Quillo does not support inventory tokens!");
}

// There is no token to ask for, so this reports success at once, within the caller's own call. An
// empty callback is allowed.
void InventoryController::QueryInventoryToken(OnComplete onComplete) {
  if (onComplete) onComplete(true);
}

// Records the server's number and leaves the local one alone. Whether to adopt it is up to the
// caller, as OnSendComplete does for one case.
void InventoryController::SetServerVersion(int serverVersion) {
  SetServerInventoryVersion(serverVersion);
  engine::LogError("Inventory Server Version: {}", serverVersion);
  if (serverVersion != _localversion && _localversion != InitialClientInventoryVersion)
    engine::LogError("InventoryVersion changed and is now: {}", _localversion);
}

// ---------- batches

void InventoryController::SendInventoryRequest(std::shared_ptr<WebRequest> request) {
  // Has to be set before the request is moved into the base's method.
  request->m_parameters["version"] = _localversion;
  Inventory::InventoryController::SendInventoryRequest(std::move(request));
}

void InventoryController::OnSendComplete(bool success, const string& jsonText) {
  // A failed send leaves an empty value here, so no version is read from it, but the base still
  // hears of the failure below.
  auto reply = success ? JSONHelper::ParseLegacy(jsonText) : engine::JsonValue();
  if (DictionaryExtensions::ContainsKeyAndValueNotNull(reply, "inventory_version")) {
    SetServerVersion(DictionaryExtensions::AsInt(reply, "inventory_version"));
    // Only the step from 1 to 2 is adopted and saved. With 3 here and 5 on the server the local
    // version stays 3, and the inventory counts as out of date.
    if (_localversion == 1 && _serverversion == 2) {
      SetInventoryVersion(2);
      Save();
    } else if (_serverversion != _localversion) {
      engine::LogError("Server version does not match local version! THIS IS NOT OK!");
    }
  }
  Inventory::InventoryController::OnSendComplete(success, jsonText);
}

// ---------- documents

engine::JsonValue InventoryController::GetSaveStorageDict() const {
  auto document = Inventory::InventoryController::GetSaveStorageDict();
  // parseJson reads the version back under this same key.
  document["version"] = _localversion;
  return document;
}

engine::OrderedMap<InventoryController::string, int> InventoryController::GetInventoryState() const {
  engine::OrderedMap<string, int> state;
  for (auto& [reference, item] : StoredItems())
    if (item->Quantity() != 0) state[reference] = item->Quantity();
  return state;
}

// The items are read first: a text that holds none changes no version either.
bool InventoryController::parseJson(const string& json, bool fromServer) {
  if (!Inventory::InventoryController::parseJson(json, fromServer)) return false;
  auto document = JSONHelper::ParseLegacy(json);
  int version = _localversion;
  // A bare list has no place for a version, so it counts as the initial one.
  if (document.is_array()) {
    version = InitialClientInventoryVersion;
  } else if (!DictionaryExtensions::ContainsKeyAndValueNotNull(document, "version")) {
    engine::LogError("Error backend inventory not initialized [null version]");
  } else {
    // A version that doesn't parse as a number leaves the current one in force.
    version = ParseInt(DictionaryExtensions::TextForm(document["version"])).value_or(_localversion);
  }
  SetInventoryVersion(version);
  // The local version is already set by now, so a document from the server leaves both numbers
  // equal.
  if (fromServer) {
    engine::LogError("Setting inventory version from user server parseJson");
    SetServerVersion(version);
  }
  return true;
}

}  // namespace QuilloInventory

// The inventory as a document: the player's file, and what the service answers in the same form.
#include <algorithm>
#include <chrono>
#include <filesystem>

#include "core/DictionaryExtensions.h"
#include "core/FileEncryption.h"
#include "core/JSONHelper.h"
#include "core/VexoFile.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"

namespace Inventory {

using engine::JsonValue;
using Traits = BaseInventoryItem::ReservedItemTraits;

namespace {

constexpr const char* inventoryFileName = "Inventory.json";
std::shared_future<bool> g_saved;
const auto kOutdated = std::chrono::file_clock::from_sys(std::chrono::sys_seconds());  // no file is that old

// What is on its way counts as not sent: nobody knows whether it arrives.
InventoryController::References Joined(InventoryController::References list,
                                       const InventoryController::References& more) {
  for (auto& text : more)
    if (std::find(list.begin(), list.end(), text) == list.end()) list.push_back(text);
  return list;
}

void AppendTexts(InventoryController::References& list, const JsonValue& document, const char* key) {
  auto found = document.find(key);
  if (found == document.end() || !found->is_array()) return;
  for (auto& text : *found) list.push_back(DictionaryExtensions::TextForm(text));
}

}  // namespace

// ---------- writing

JsonValue InventoryController::GetSaveStorageDict() const {
  JsonValue items = JsonValue::array(), ids = JsonValue::array(), holders = JsonValue::object();
  for (auto& [reference, item] : m_InventoryData) items.push_back(item->ViewModelForStorage(itemIsDirty(reference)));
  for (auto* taken : {&m_InFlightConsumedRevisions, &m_ConsumedRevisions})
    for (auto& [id, item] : *taken) {
      ids.push_back(id);
      holders[id] = item;
    }
  return {{"token", InventoryToken ? JsonValue(*InventoryToken) : JsonValue()},
          {"items", std::move(items)},
          {"consumed_revision_ids", std::move(ids)},
          {"consumed_revision_items", std::move(holders)},
          {"deletes", Joined(m_InFlightDeletedItems, m_DeletedItems)}};
}

bool InventoryController::Save() {
  if (!IsReadyForUse() || IsUnread()) return false;
  try {
    auto path = FileEncryption::PlayerFilePath(m_player, inventoryFileName);
    if (!path) throw engine::FileError("no file can be named after this player");
    string text = engine::JsonText(GetSaveStorageDict());
    if (m_isUnread) PutInPlaceOfUnread(*path, text);
    m_saving = g_saved = engine::SaveFileLater(*path, std::move(text));
    return true;
  } catch (const std::exception& error) {
    engine::LogError("InventoryController: {}", error.what());
    return false;
  }
}

// The service has said what there is, and the player goes on from there. What nobody could read isn't set aside before
// the new file lies there in full: with no more handles or room, the old one is the better one.
void InventoryController::PutInPlaceOfUnread(const string& path, const string& text) {
  engine::FileSaver saver(path);
  saver.Write(text);
  engine::SetFileAside(path, "it can't be read");
  saver.Commit();
  m_isUnread = false;
}

// A full disk takes no new file, but the old one still takes a date, until the next that is saved.
void InventoryController::MarkFileOutdated() {
  m_isFileOutdated = true;
  std::error_code error;
  if (const auto path = FileEncryption::PlayerFilePath(m_player, inventoryFileName))
    std::filesystem::last_write_time(*path, kOutdated, error);
}

bool InventoryController::TellWhetherUnkept() {
  if (!m_saving.valid() || m_saving.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
  if (m_saving.get()) return m_isUnkeptTold = false;
  const bool isUnkept = (HasUnsent() || m_InFlight) && (m_bOffline || m_isRefused);
  return isUnkept && !std::exchange(m_isUnkeptTold, true);
}

// ---------- reading

bool InventoryController::LoadContent() {
  VexoController::LoadContent();
  bLoaded = true;
  ReadFile();
  return true;
}

void InventoryController::ReadFile() {
  m_player = GetUserID();
  m_isUnread = false;
  engine::FinishSaving(g_saved);
  try {
    const auto path = FileEncryption::PlayerFilePath(m_player, inventoryFileName);
    if (!path) return;
    std::error_code error;
    m_beganOutdated = std::filesystem::last_write_time(*path, error) == kOutdated;
    engine::ReadOrSetAside(*path, "inventory",
                           [&](const string& bytes) { return parseJson(VexoFile::ToUtf8(bytes), false); });
  } catch (const std::exception& error) {
    m_isUnread = true;
    engine::LogError("InventoryController - Error loading from disk: {}", error.what());
  }
}

// The player may have signed in to another account since the file was read, or it couldn't be read then.
void InventoryController::TakePlayer() {
  if (!bLoaded || (IsPlayersOwn() && !IsUnread())) return;
  if (!m_player.empty()) Save();
  ForgetBatch();
  m_InventoryData.clear();
  m_Dirty.clear();
  m_DeletedItems.clear();
  m_UnprocessedRevisions.clear();
  m_ConsumedRevisions.clear();
  m_ReportedRevisions.clear();
  InventoryToken.reset();
  ServerToken.reset();
  m_createdToken.reset();
  m_saving = {};
  m_isFileOutdated = m_beganOutdated = false;
  ReadFile();
  if (m_isUnread) ReadFile();  // the service is asked next, and what it has may be older
}

bool InventoryController::parseJson(const string& json, bool fromServer) {
  const JsonValue document = JSONHelper::ParseLegacy(json);
  const JsonValue* items = document.is_array() ? &document : nullptr;
  if (document.is_object() && document.contains("items")) items = &document["items"];
  if (!items || !items->is_array()) {
    engine::LogError("Invalid json for inventory? : ");
    return false;
  }

  if (document.is_object() && document.contains("token")) {
    auto& value = document["token"];
    Token token = value.is_null() ? std::nullopt : Token(DictionaryExtensions::TextForm(value));
    if (fromServer && token != ServerToken) engine::LogError("Error mismatched token in json response!");
    InventoryToken = token;
  }
  if (fromServer && InventoryToken != m_createdToken) InventoryToken.reset();
  if (fromServer) MergeInFlightToDirty();
  // What is clean has been at the service.
  const bool wasShared = std::ranges::any_of(m_InventoryData, [&](auto& item) { return !itemIsDirty(item.first); });
  m_Dirty.clear();
  std::unordered_set<string> brought;
  for (auto& entry : *items)
    if (auto reference = ReadItem(entry, fromServer); !reference.empty()) brought.insert(std::move(reference));

  auto& holders = DictionaryExtensions::AsDictionary(document, "consumed_revision_items");
  References ids;
  AppendTexts(ids, document, "consumed_revision_ids");
  for (auto& id : ids) m_ConsumedRevisions[id] = DictionaryExtensions::AsString(holders, id);
  AppendTexts(m_DeletedItems, document, "deletes");
  if (fromServer) TakeOver(std::move(brought), wasShared);
  return true;
}

void InventoryController::TakeOver(std::unordered_set<string> brought, bool wasShared) {
  m_UnprocessedRevisions.clear();  // another device may have taken them
  if (brought.empty() || !wasShared) {
    // The service has lost everything, or this device has never been there: what is here is the only copy.
    for (auto& [reference, item] : m_InventoryData)
      if (!brought.contains(reference)) MarkWholeItemDirty(item);
  } else {
    // Another device has played on. What it doesn't know is gone.
    for (auto& [reference, item] : m_InventoryData)
      if (brought.insert(reference).second) item->Empty();
  }
  std::erase_if(m_DeletedItems, [&](auto& reference) { return brought.contains(reference); });
  for (auto& [id, item] : Taken(m_ConsumedRevisions))
    if (brought.contains(item)) m_ConsumedRevisions.erase(id);
}

// Answers which item it was; an item that is there already is filled anew, so that those who hold it see what is new.
InventoryController::string InventoryController::ReadItem(const JsonValue& entry, bool fromServer) {
  string reference;
  for (auto key : {Traits::mc_sReferenceDeprecated, Traits::mc_sReference})
    if (DictionaryExtensions::ContainsKeyAndValueNotNull(entry, key))
      reference = DictionaryExtensions::TextForm(entry[key]);
  if (reference.empty()) {
    engine::LogError("Error invalid item in inventory json");
    return "";
  }
  if (!HasItem(reference)) CreateItem(reference, false);
  StoredItem item = m_InventoryData.at(reference);
  item->Empty();
  JsonValue values = entry;
  for (auto key : {Traits::mc_sDirtyTraits, Traits::mc_sDirtyTraitsDeprecated})
    if (fromServer) values.erase(key);
  const bool isDirty = DictionaryExtensions::AsBool(values, "isDirty");
  values.erase("isDirty");
  item->PopulateViewModel(values);
  if (isDirty) MarkItemDirty(item);
  return reference;
}

}  // namespace Inventory

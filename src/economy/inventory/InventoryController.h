// The player's items: wallet, experience, tickets, records, everything that shall be there again tomorrow.
//
//   inventory->Transaction("coins", -50, "round_start", "stage_1_ref");   // a change, and what it is told as
//   int coins = inventory->QuantityOfItem("coins");
//   auto record = inventory->GetItem<PlayerDataItem>("player_data");     // traits; see Item.h
//
// Changes hold at once, on the device. They wait among the dirty items and go to the inventory service together, a
// second after the last change, one batch at a time. What is sent are the new values, never the differences, so sending
// twice does no harm. Before each batch everything is saved in the player's file, with what may not have arrived yet.
//
// The service hands a token to the device that holds the inventory, and takes changes only with the latest one. A
// device that comes with another asks for a new one and then takes over the service's inventory. Only a token that this
// device asked for itself is kept: with another's it would write over what the other has changed.
//
// What a download replaces is gone with all that was done here, gifts too; those come again. So is what was made here
// since: a dauber would stay whose price came back. Only a device that has never shared anything keeps what it has, and
// so does every one when the service has lost all items: then they are sent there.
#pragma once
#include <functional>
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

#include "core/GrowingPause.h"
#include "core/Routine.h"
#include "core/VexoController.h"
#include "core/WebSend.h"
#include "economy/inventory/BaseInventoryItem.h"
#include "economy/inventory/InventoryMessages.h"
#include "economy/inventory/Item.h"
#include "engine/base/OrderedMap.h"

struct WebResponse;
enum class VexoRequestType;

namespace Inventory {

class InventoryController : public VexoController {
 public:
  static constexpr int DefaultUserLevel = 1;
  using string = std::string;
  using References = std::vector<string>;
  using Deltas = engine::OrderedMap<string, int>;
  using StoredItem = std::shared_ptr<BaseInventoryItem>;
  using Token = std::optional<string>;
  using OnComplete = std::function<void(bool success)>;

  using GetUserIDFunc = std::function<string()>;
  using GetCurrentTimeFuc = std::function<int()>;  // Unix seconds
  // The analytics' record of one change.
  using LogItemTransaction =
      std::function<void(const string& event_name, const string& item_name, int delta, int previousAmount,
                         const string& source_sink, const std::optional<string>& tx_seq)>;
  using IncrementCounter = std::function<void(const string& name, int delta)>;  // of the client's metrics

  const string m_softCurrencyName;  // items
  const string m_hardCurrencyName;

  InventoryController(string softCurrencyName, string hardCurrencyName, GetUserIDFunc userIDFunc,
                      GetCurrentTimeFuc currentTime, LogItemTransaction tallix, WebSend webInterface,
                      IncrementCounter metrics);

  void Initialize() override;
  bool LoadContent() override;  // reads the player's file
  void Update(float deltaTime) override;

  // From LoadContent on, with or without the service.
  virtual bool IsReadyForUse() const;
  string GetUserID() const { return m_GetUserID ? m_GetUserID() : ""; }
  virtual int GetUserLevel() { return DefaultUserLevel; }

  // ---------- what there is
  bool HasItem(const string& reference) const { return m_InventoryData.contains(reference); }  // 0 of it count as well
  int QuantityOfItem(const string& reference) const;
  StoredItem GetBaseItemFromReference(const string& reference) const;
  bool itemIsDirty(const string& itemRef) const;
  // The item as a T, made when there is none; none while the inventory isn't ready.
  template <class T = Item>
  std::shared_ptr<T> GetItem(const string& reference) {
    auto stored = GetOrCreateItem(reference);
    if (!stored) return nullptr;
    auto item = std::make_shared<T>();
    item->SetItemReference(std::move(stored), this);
    return item;
  }

  // ---------- changes; they answer whether something changed
  // All other forms come through this one, so a subclass overrides it alone (and says `using ...::Transaction`).
  virtual bool Transaction(const string& reference, int delta, const string& event_name, const string& source_sink,
                           const std::optional<string>& tx_seq);
  bool Transaction(const string& reference, int delta, const string& event_name, const string& source_sink);
  void Transaction(const Deltas& deltas, const string& event_name, const string& source_sink,
                   const std::optional<string>& tx_seq = {});
  bool SetItem(const string& reference, int quantity, const string& event_name, const string& source_sink,
               const std::optional<string>& tx_seq = {});
  bool ClearItem(const string& itemRef, const string& event_name, const string& source_sink);  // to 0; the item stays
  bool SetItemTrait(const string& reference, const string& traitKey, engine::JsonValue value);
  bool SetItemTrait(const StoredItem& item, const string& traitKey, engine::JsonValue value);
  void DeleteItems(const References& references);
  void ProcessExpiredItems();
  int CountChanges() const { return m_changes; }  // made on this device, so that others needn't look in every frame

  // ---------- the service
  virtual void SetBaseURL(const string& baseURL);
  virtual void QueryInventoryToken(OnComplete onComplete);  // first the token, then
  void QueryInventory(OnComplete onComplete);               // the inventory, unless the one here is the latest
  virtual void SetServerToken(const Token& serverToken) { ServerToken = serverToken; }
  bool IsTokenValid() const { return InventoryToken == ServerToken; }
  virtual bool IsInventoryOutOfDate() const { return !IsTokenValid(); }
  // Whether the service has said what the player owns. Until then an item that is missing here may well exist.
  bool HasServiceAnswered() const { return IsTokenValid() && ServerToken && !ServerToken->empty(); }
  // Whether the player has a file that can't be read, and the service hasn't answered either. What is here then is
  // nothing to play with: it is never saved, and goes as soon as one of them tells more.
  bool IsUnread() const { return m_isUnread && !HasServiceAnswered(); }
  // Saves now, and sends if that can be; the call is told of the reply.
  virtual void SendInventory(OnComplete onInventorySent = {});

  // Changes that the service asks for. Whoever applies one consumes it, and it never comes again.
  std::vector<InventoryRevision> GetUnProcessedRevisions() const;
  void ConsumeRevision(const string& revisionID);

  // ---------- the file
  virtual bool Save();
  virtual engine::JsonValue GetSaveStorageDict() const;
  // Whether neither the disk nor the service takes what has changed, so that it would go with the game. True once,
  // until the disk takes something again; both are tried all the time.
  bool TellWhetherUnkept();
  void NoteUnkeptTold() { m_isUnkeptTold = true; }

 protected:
  using Items = engine::OrderedMap<string, StoredItem>;
  using OnToken = std::function<void(bool isFromService, const Token& token)>;
  // Revisions by id, each with the item that holds what it gave; without one for a gift that went to the inbox.
  using Taken = engine::OrderedMap<string, string>;

  // Items
  const Items& StoredItems() const { return m_InventoryData; }
  StoredItem GetOrCreateItem(const string& reference);
  bool CreateItem(const string& reference, bool markAsDirty);
  bool updateBaseInventoryItem(StoredItem item, int quantity, const string& event_name, const string& source_sink,
                               const std::optional<string>& tx_seq);
  virtual void LogTransaction(const BaseInventoryItem& item, int delta, const string& event_name,
                              const string& source_sink, const std::optional<string>& tx_seq);
  void MarkItemDirty(const StoredItem& item);
  void MarkWholeItemDirty(const StoredItem& item);
  void MarkAllDirty();

  // Tokens, downloads and revisions
  virtual void GetToken(OnToken onTokenFetchComplete);
  void CreateToken(OnToken onTokenCreateComplete);
  void DropToken();  // another device holds the inventory; the two don't agree from now on, so screens ask to reload
  void OnQueryComplete(bool success, const string& jsonText, const OnComplete& onComplete);
  virtual void QueryRevision(OnComplete onComplete);
  void OnRevisionQueryComplete(const WebResponse& response);

  // Batches
  virtual void SendInventoryRequest(std::shared_ptr<WebRequest> request);
  virtual void OnSendComplete(bool success, const string& jsonText);
  void MergeInFlightToDirty();

  // The player's file and the service's inventory have one form. False for a text of another; then nothing changed.
  virtual bool parseJson(const string& json, bool fromServer);
  // Whether the service had more from this very device than its file, for which the disk had no room.
  bool HasBegunOutdated() const { return m_beganOutdated; }

  Token InventoryToken;  // of the inventory that is stored here
  Token ServerToken;     // agreed with the service in this run
  string m_QueryURL;
  float timeSinceLastChange = 0;
  float timeSinceFirstChange = 0;

 private:
  void RequestToken(VexoRequestType type, OnToken onComplete);
  void AskAgain();
  static Routine SendOnceSaved(engine::Handle<InventoryController> self, std::shared_ptr<WebRequest> request,
                               int batch);
  void ForgetBatch();
  engine::JsonValue CutUpdates();
  void TakeOver(std::unordered_set<string> brought, bool wasShared);
  bool HasUnsent() const { return !m_Dirty.empty() || !m_ConsumedRevisions.empty(); }
  bool IsPlayersOwn() const { return GetUserID() == m_player; }
  void TakePlayer();
  void ReadFile();
  void PutInPlaceOfUnread(const string& path, const string& text);
  void MarkFileOutdated();
  string ReadItem(const engine::JsonValue& entry, bool fromServer);

  static constexpr float m_iSyncDelay = 1;     // seconds of quiet before a batch is sent
  static constexpr float m_iMaxSyncDelay = 5;  // and the longest that a change waits
  GetUserIDFunc m_GetUserID;
  GetCurrentTimeFuc m_GetCurrentTime;
  LogItemTransaction m_tallix;
  WebSend m_webInterface;
  IncrementCounter m_metricsController;

  Items m_InventoryData;
  Items m_Dirty;
  std::optional<Items> m_InFlight;  // none when no batch is on its way
  References m_DeletedItems;
  References m_InFlightDeletedItems;
  engine::OrderedMap<string, InventoryRevision> m_UnprocessedRevisions;
  Taken m_ConsumedRevisions;
  Taken m_InFlightConsumedRevisions;
  Taken m_ReportedRevisions;  // in this run; an answer that took its time may still name them
  int m_changes = 0;
  int m_batch = 0;       // the number of the latest batch; replies to others come too late
  Token m_createdToken;  // the latest that this run asked for and got
  string m_player;       // whose items these are
  std::shared_future<bool> m_saving;
  bool m_isUnread = false;        // his file is there, and can't be read
  bool m_isFileOutdated = false;  // and its token, too, so that the next start asks the service
  bool m_beganOutdated = false;
  bool m_isUnkeptTold = false;
  bool bLoaded = false;
  bool m_bOffline = false;   // the last question about the token got no answer
  bool m_isRefused = false;  // the last batch wasn't taken
  bool m_isAsking = false;   // for the token
  // Services that don't know it hear from us less and less often, unless the game has a reason to send at once.
  GrowingPause m_pause{1, 30};
  string m_TokenURL;
  string m_RevisionURL;
};

}  // namespace Inventory

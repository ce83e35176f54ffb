// What is said to the inventory service and heard from it.
#include <algorithm>
#include <chrono>

#include "core/JSONHelper.h"
#include "core/VexoSubroutineController.h"
#include "core/web/WebAnswer.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"

namespace Inventory {

namespace {

std::shared_ptr<WebRequest> MakeRequest(const std::string& url, VexoRequestType type, WebRequest::Callback onComplete) {
  auto request = std::make_shared<WebRequest>(url, std::move(onComplete));
  request->sendType = type;
  return request;
}

// An empty token says that the service holds nothing for this player. A reply that names none says nothing at all.
std::optional<InventoryTokenPayload> ReadToken(const WebResponse& response) {
  if (!response.Success || !JSONHelper::ParseLegacy(response.ResponseText).contains("token")) return {};
  return JSONHelper::Parse<std::optional<InventoryTokenPayload>>(response.ResponseText);
}

}  // namespace

void InventoryController::SetBaseURL(const string& baseURL) {
  m_QueryURL = baseURL + "/inventory";
  m_TokenURL = m_QueryURL + "/token";
  m_RevisionURL = baseURL + "/revisions";
}

// ---------- the token

void InventoryController::GetToken(OnToken onTokenFetchComplete) {
  RequestToken(VexoRequestType::GET, std::move(onTokenFetchComplete));
}
void InventoryController::CreateToken(OnToken onTokenCreateComplete) {
  RequestToken(VexoRequestType::POST, std::move(onTokenCreateComplete));
}

void InventoryController::RequestToken(VexoRequestType type, OnToken onComplete) {
  m_isAsking = true;
  m_webInterface(MakeRequest(m_TokenURL, type,
                             engine::Bind(this, [this, onComplete](const WebResponse& response, const WebRequest&) {
                               m_isAsking = false;
                               const auto payload = ReadToken(response);
                               m_bOffline = !payload;
                               payload ? m_pause.Reset() : m_pause.Begin();
                               if (payload) return onComplete(true, payload->token);
                               engine::LogError("Error invalid response from GetToken, using local token: {}",
                                                response.ResponseText.value_or(""));
                               onComplete(false, InventoryToken);
                             })));
}

void InventoryController::QueryInventoryToken(OnComplete onComplete) {
  TakePlayer();
  GetToken([this, onComplete](bool hasRead, const Token& read) {
    const bool isKnown = read && !read->empty();
    // Nothing is created on a question without an answer: a service that hears both late would take the inventory from
    // a game that was started since.
    if (!hasRead || (isKnown && read == InventoryToken)) {
      SetServerToken(read);
      return onComplete(true);
    }
    if (!isKnown) {
      // The service holds nothing, so what is stored here is a version of nothing that it ever had.
      MarkAllDirty();
      InventoryToken.reset();
    }
    CreateToken([this, onComplete, current = isKnown ? read : std::nullopt](bool hasCreated, const Token& created) {
      if (hasCreated) m_createdToken = created;
      // Without a token of our own, the one that holds lets us see what there is, and change nothing.
      SetServerToken(hasCreated || !current ? created : current);
      onComplete(true);
    });
  });
}

void InventoryController::DropToken() {
  InventoryToken.reset();
  ServerToken = "";
}

// ---------- the inventory

void InventoryController::QueryInventory(OnComplete onComplete) {
  if (!m_bInitialized) {
    engine::LogWarning("Error inventory not initialized!");
    return OnQueryComplete(false, "", onComplete);
  }
  if (IsTokenValid()) {
    engine::LogWarning("warning using local inventory store!");
    return OnQueryComplete(true, "", onComplete);
  }
  m_webInterface(MakeRequest(m_QueryURL, VexoRequestType::GET,
                             engine::Bind(this, [this, onComplete](const WebResponse& response, const WebRequest&) {
                               OnQueryComplete(response.Success && IsPlayersOwn(), response.ResponseText.value_or(""),
                                               onComplete);
                             })));
}

void InventoryController::OnQueryComplete(bool success, const string& jsonText, const OnComplete& onComplete) {
  if (!success) {
    engine::LogError("Inventory#FetchInventory - request failed : failed ({})", jsonText);
    return onComplete(false);
  }
  if (!jsonText.empty()) {
    if (!parseJson(jsonText, true)) return onComplete(false);
    Save();
  }
  if (!m_bOffline) ProcessExpiredItems();  // the device's own clock may be years ahead
  QueryRevision(onComplete);
}

// ---------- revisions

void InventoryController::QueryRevision(OnComplete onComplete) {
  if (m_RevisionURL.empty()) {
    engine::LogError("Error, revision URL is not set - skipping check");
    return onComplete(true);
  }
  // Another device may hold the inventory by now; then a gift taken here would go with all else that was done here.
  if (m_bOffline) return onComplete(true);
  m_webInterface(MakeRequest(m_RevisionURL, VexoRequestType::GET,
                             engine::Bind(this, [this, onComplete](const WebResponse& response, const WebRequest&) {
                               OnRevisionQueryComplete(response);
                               onComplete(true);
                             })));
}

void InventoryController::OnRevisionQueryComplete(const WebResponse& response) {
  if (!response.Success) return engine::LogError("Error in Revision Query: {}", response.ResponseText.value_or(""));
  if (!IsPlayersOwn()) return;
  for (auto& revision : JSONHelper::Parse<InventoryRevisionResponse>(response.ResponseText).revisions) {
    auto isIn = [&](const Taken& taken) { return taken.contains(revision.id); };
    if (isIn(m_ConsumedRevisions) || isIn(m_InFlightConsumedRevisions) || isIn(m_ReportedRevisions)) {
      engine::LogInfo("Skipping revision id: {}.  Already Consumed.", revision.id);
    } else if (m_UnprocessedRevisions.contains(revision.id)) {
      engine::LogInfo("Skipping revision id: {}.  Already in queue.", revision.id);
    } else {
      m_UnprocessedRevisions[revision.id] = revision;
    }
  }
}

std::vector<InventoryRevision> InventoryController::GetUnProcessedRevisions() const {
  std::vector<InventoryRevision> pending;
  for (auto& [id, revision] : m_UnprocessedRevisions) pending.push_back(revision);
  return pending;
}

void InventoryController::ConsumeRevision(const string& revisionID) {
  auto* revision = m_UnprocessedRevisions.Find(revisionID);
  if (!revision) return engine::LogError("Error invalid revision consumed: {}", revisionID);
  m_ConsumedRevisions[revisionID] = revision->IsGift() ? "" : revision->item_reference;
  m_UnprocessedRevisions.erase(revisionID);
}

// ---------- batches

void InventoryController::Update(float deltaTime) {
  m_pause.Pass(deltaTime);
  if (!HasUnsent() || !IsReadyForUse()) return;
  timeSinceLastChange += deltaTime;
  timeSinceFirstChange += deltaTime;
  bool isDue = timeSinceLastChange >= m_iSyncDelay || timeSinceFirstChange >= m_iMaxSyncDelay;
  if (!isDue) return;
  if (!m_InFlight && m_pause.IsOver()) return SendInventory();
  Save();  // the answer may take a minute, and the game end before
  timeSinceLastChange = timeSinceFirstChange = 0;
}

void InventoryController::SendInventory(OnComplete onInventorySent) {
  if ((!HasUnsent() && m_DeletedItems.empty()) || !IsReadyForUse()) return;
  Save();
  timeSinceLastChange = timeSinceFirstChange = 0;
  if (!IsPlayersOwn() || m_QueryURL.empty() || m_InFlight || m_isAsking) return;
  if (m_bOffline && IsTokenValid()) return AskAgain();
  if (!HasServiceAnswered()) return;

  auto request = MakeRequest(
      m_QueryURL, VexoRequestType::POST,
      engine::Bind(this, [this, onInventorySent, batch = ++m_batch](const WebResponse& response, const WebRequest&) {
        bool success = IsAccepted(response);
        if (onInventorySent) engine::Guard("Inventory#SendInventory", [&] { onInventorySent(success); });
        if (batch == m_batch && m_InFlight) OnSendComplete(success, response.ResponseText.value_or(""));
      }));
  request->m_parameters["updates"] = CutUpdates();
  request->m_parameters["version"] = *InventoryToken;
  request->m_parameters["token"] = *InventoryToken;
  request->m_parameters["deletes"] = m_DeletedItems;
  auto& ids = request->m_parameters["revision_ids"] = engine::JsonValue::array();
  for (auto& [id, item] : m_ConsumedRevisions) ids.push_back(id);
  m_InFlight = std::exchange(m_Dirty, {});
  m_InFlightDeletedItems = std::exchange(m_DeletedItems, {});
  m_InFlightConsumedRevisions = std::exchange(m_ConsumedRevisions, {});
  VexoSubroutineController::StartCoroutine(SendOnceSaved(this, std::move(request), m_batch), this);
}

// Were the game killed before the file holds what the service has accepted, the next start would take the file for the
// latest, since its token still fits, and undo that. On a full disk the file stays as it was, so its token must go.
Routine InventoryController::SendOnceSaved(engine::Handle<InventoryController> self,
                                           std::shared_ptr<WebRequest> request, int batch) {
  const auto saving = self->m_saving;  // what is saved later is none of this batch
  auto isSaving = [&] {
    return saving.valid() && saving.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
  };
  while (isSaving()) co_await NextFrame{};
  // A download or another player may have come between.
  if (batch != self->m_batch || !self->m_InFlight || !self->IsPlayersOwn()) co_return;
  const bool isSaved = saving.valid() && saving.get();
  if (isSaved) self->m_isFileOutdated = false;
  if (isSaved || self->m_isFileOutdated || self->m_TokenURL.empty())
    co_return self->SendInventoryRequest(std::move(request));
  self->CreateToken([self, request](bool hasCreated, const Token& created) {
    if (!hasCreated) return request->OnComplete(WebResponse(false, "", ""), *request);
    self->MarkFileOutdated();
    self->m_createdToken = self->InventoryToken = created;
    self->SetServerToken(created);
    request->m_parameters["version"] = request->m_parameters["token"] = *created;
    self->SendInventoryRequest(request);
  });
}

// The service takes no change from a run of the game that never asked for the token. If it isn't ours by now, nothing
// is sent, and the next screen says so: taking it back here would end the game on the other device.
void InventoryController::AskAgain() {
  GetToken([this](bool isFromService, const Token& token) {
    if (isFromService) SetServerToken(token);
  });
}

engine::JsonValue InventoryController::CutUpdates() {
  engine::JsonValue updates = engine::JsonValue::object();
  for (auto& [reference, item] : m_Dirty) {
    auto& update = updates[reference] = {{BaseInventoryItem::ReservedItemTraits::mc_sQuantity, item->Quantity()}};
    if (item->DirtyTraits().empty()) continue;
    for (auto& name : item->DirtyTraits())
      if (name != BaseInventoryItem::ReservedItemTraits::mc_sQuantity && item->ContainsKey(name))
        update[name] = item->GetViewModelValue(name);
    item->SetInFlightTraits(item->DirtyTraits());
    item->SetDirtyTraits({});
  }
  return updates;
}

void InventoryController::SendInventoryRequest(std::shared_ptr<WebRequest> request) {
  m_webInterface(std::move(request));
}

void InventoryController::OnSendComplete(bool success, const string& jsonText) {
  m_isRefused = !success;
  if (success) {
    for (auto& [id, item] : m_InFlightConsumedRevisions) m_ReportedRevisions[id] = item;
    return ForgetBatch();
  }
  engine::LogError("Inventory#SendInventory - request failed : {}", jsonText);
  MergeInFlightToDirty();
  if (m_metricsController) m_metricsController("inventory_dispatch_failure", 1);
}

void InventoryController::ForgetBatch() {
  if (m_InFlight)
    for (auto& [reference, item] : *m_InFlight) item->SetInFlightTraits({});
  m_InFlight.reset();
  m_InFlightDeletedItems.clear();
  m_InFlightConsumedRevisions.clear();
}

void InventoryController::MergeInFlightToDirty() {
  if (m_InFlight)
    for (auto& [reference, item] : *m_InFlight) {
      MarkItemDirty(item);
      for (auto& name : item->InFlightTraits().value_or(BaseInventoryItem::Names())) item->MarkTraitDirty(name);
    }
  for (auto& reference : m_InFlightDeletedItems)
    if (std::find(m_DeletedItems.begin(), m_DeletedItems.end(), reference) == m_DeletedItems.end())
      m_DeletedItems.push_back(reference);
  for (auto& [id, item] : m_InFlightConsumedRevisions) m_ConsumedRevisions[id] = item;
  ForgetBatch();
}

}  // namespace Inventory

/*
 * Leads a player through a row of offers by means of a sales record, which holds the offer's
 * index, its sale, its expiries and its counts. ShowOffer reserves that record when there is none;
 * otherwise ShowExistingOffer lets RefreshCurrentOffer move on first and then checks what may be
 * shown. The getters read the record anew at each call, so they follow what a purchase or a
 * refresh has just written.
 */
#include "events/offers/DynamicOfferSets.h"

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "engine/scene/SceneFile.h"

using IncrementMethod = RDDynamicOfferSet::IncrementMethod;

// Widened to 64 bits before the multiplication, so that a large number of minutes can't overflow
// an int there.
static int AfterMinutes(int time, int minutes) { return VexoMath::Sum(time, std::int64_t(minutes) * 60); }

DynamicOfferSet::DynamicOfferSet(CasualGame& game, std::shared_ptr<const RDDynamicOfferSet> record)
    : GameEvent(game, record), m_setData(std::move(record)), m_salesRecords(*m_game.m_salesRecords) {}

// ---------- what stands now

std::shared_ptr<const DynamicOffer> DynamicOfferSet::GetOffer(int index) const {
  // An index just past the end does occur: RefreshCurrentOffer passes one on when the last offer
  // is sold out, and the set then has no offer.
  if (index < 0 || index >= int(m_setData->offers.size())) return nullptr;
  return m_game.m_dynamicOffers->Get(m_setData->offers[std::size_t(index)], m_reference);
}

std::shared_ptr<const DynamicOffer> DynamicOfferSet::GetCurrentOffer() const {
  const auto record = GetRecord();
  return record ? GetOffer(record->GetOfferIndex()) : nullptr;
}

DynamicOfferSet::SalePtr DynamicOfferSet::GetCurrentSale() const {
  const auto record = GetRecord();
  const auto offer = record ? GetOffer(record->GetOfferIndex()) : nullptr;
  // The sale named in the record counts here, not the offer's GetCurrentSale, which is asked when
  // an offer is about to begin.
  return offer ? offer->GetSaleByReference(record->GetSaleReference()) : nullptr;
}

int DynamicOfferSet::GetTimeRemaining() const {
  const auto record = GetRecord();
  // Negative once the view has run out; 0 also means that there is no record.
  return record ? record->GetViewExpiry() - m_game.GetTime() : 0;
}

bool DynamicOfferSet::IsVisible() const {
  const auto record = m_game.IsOnlineAndTimeValid() ? GetRecord() : std::nullopt;
  // The second of expiry itself still counts as visible. With a purchase limit of 2 the set shows
  // at counts 0 and 1, unless it is unlimited.
  return record && record->GetViewExpiry() >= m_game.GetTime() &&
         (m_setData->isUnlimited || record->GetPurchaseCount() < m_setData->purchaseLimit) && GetCurrentSale();
}

// The record decides when the set runs, and may have come or changed since the last question.
bool DynamicOfferSet::IsResourceActive(bool ignoreLevelGate) {
  // Has to come before the base class judges the schedule, which would otherwise go by an older
  // end.
  if (const auto record = GetRecord())
    SetTemporarySchedule(m_game.GetCurrentTime(), VexoTimeController::UnixTimeToDateTime(record->GetViewExpiry()),
                         true);
  return GameEvent::IsResourceActive(ignoreLevelGate);
}

// ---------- showing it

bool DynamicOfferSet::IsPrefabReady() const { return engine::TemplateExists(m_setData->prefabPath); }

bool DynamicOfferSet::ShowOffer(bool enforceViewLimits, int recordExpiry, const std::string& source) {
  // Once a record exists, recordExpiry and source are ignored, as they were settled when it was
  // reserved.
  if (GetRecord()) return ShowExistingOffer(enforceViewLimits);
  m_isAskedFor = !enforceViewLimits;
  // The order matters: without its prefab the set reserves no record, so its time doesn't start to
  // run unseen.
  return IsPrefabReady() && ReserveOffer(recordExpiry, source) && m_game.ShowDynamicOffer(shared_from_this());
}

bool DynamicOfferSet::ShowExistingOffer(bool enforceViewLimits) {
  m_isAskedFor = !enforceViewLimits;
  if (!IsPrefabReady()) return false;
  // Comes before the visibility check, because an offer that has run out would fail it although
  // the next one is due.
  RefreshCurrentOffer();
  if (!IsVisible()) return false;
  if (enforceViewLimits) {
    const auto record = GetRecord();
    const int sinceLastView = m_game.GetTime() - record->GetLastViewedTime();
    if (record->GetPopupViewCount() >= m_setData->popupLimit) return false;
    // With an interval of 30 minutes, 1799 seconds since the last view still block and 1800 don't.
    // A last view that lies in the future gives a negative number and doesn't block.
    if (sinceLastView >= 0 && sinceLastView < AfterMinutes(0, m_setData->viewIntervalInMinutes)) return false;
  }
  return m_game.ShowDynamicOffer(shared_from_this());
}

bool DynamicOfferSet::ReserveOffer(int recordExpiry, const std::string& source) {
  if (!PassesUserSegmentsCheck()) return false;
  const auto method = m_setData->incrementMethod;
  for (int index = 0; index < int(m_setData->offers.size()); ++index) {
    const auto offer = GetOffer(index);
    if (const auto sale = offer ? offer->GetCurrentSale() : nullptr) {
      const int minutes = offer->ViewDurationInMinutes();
      const bool hasOwnEnd =
          method == IncrementMethod::ExpiryWithoutPurchase || (method == IncrementMethod::None && minutes > 0);
      // At time 1000, 10 minutes end the view at 1600, or at recordExpiry if that is sooner.
      // Without an end of its own the view lasts as long as the record.
      const int viewEnd = hasOwnEnd ? std::min(AfterMinutes(m_game.GetTime(), minutes), recordExpiry) : recordExpiry;
      return m_salesRecords.ReserveSalesRecord(m_reference, index, *sale, viewEnd, recordExpiry, source);
    }
    if (method != IncrementMethod::None) return false;  // its offers follow each other: the first one must be there
  }
  return false;
}

void DynamicOfferSet::RefreshCurrentOffer() {
  const auto record = GetRecord();
  const int next = record ? record->GetOfferIndex() + 1 : 0;
  // With three offers, index 2 gives 3, which passes so that the end can be recorded; index 3
  // gives 4 and stops here.
  if (next < 1 || next > int(m_setData->offers.size())) return;  // it hasn't begun, or is through
  const bool isSoldOut = record->GetPurchaseCount() >= m_setData->purchaseLimit;
  const auto offer = GetOffer(next);
  const auto sale = offer ? offer->GetCurrentSale() : nullptr;
  if (m_setData->incrementMethod == IncrementMethod::Purchase && isSoldOut) {
    const bool wasLast = next == int(m_setData->offers.size());
    // If an offer in the middle has no sale yet, the record stays and a later call tries again.
    // After the last one the null sale closes the row.
    if (sale || wasLast) m_salesRecords.UpdateSaleOnRecord(m_reference, next, sale.get(), record->GetRecordExpiry());
  }
  // The next view starts now, not at the old expiry, and can't outlast the record. The two methods
  // exclude each other, so a call goes at most one step.
  if (m_setData->incrementMethod == IncrementMethod::ExpiryWithoutPurchase && !isSoldOut && sale &&
      m_game.GetTime() >= record->GetViewExpiry())
    m_salesRecords.UpdateSaleOnRecord(
        m_reference, next, sale.get(),
        std::min(record->GetRecordExpiry(), AfterMinutes(m_game.GetTime(), offer->ViewDurationInMinutes())));
}

// ---------- buying

void DynamicOfferSet::Purchase(const Sale& sale, Sale::Items items, Sale::OnPurchased onComplete) {
  if (!m_salesRecords.IsInitialized()) return onComplete(VexoPurchaseResult::Failed, {});
  // The callback holds the set by a shared pointer, so it stays alive until the result arrives.
  sale.Purchase(std::move(items), [set = shared_from_this(), onComplete = std::move(onComplete)](
                                      VexoPurchaseResult result, auto rewards) {
    const bool isWaiting = result == VexoPurchaseResult::InProgress;
    if (result != VexoPurchaseResult::Success && !isWaiting) return onComplete(result, std::move(rewards));
    // Counted before the refresh, which reads the count to see whether the offer is sold out. A
    // purchase in progress is noted as waiting and doesn't move the set on.
    set->m_salesRecords.AddPurchase(set->m_reference, isWaiting);
    if (!isWaiting) set->RefreshCurrentOffer();
    set->m_game.m_inventory->SendInventory();
    onComplete(result, std::move(rewards));
  });
}

// Makes up for the refresh that Purchase leaves out while a payment is in progress.
void DynamicOfferSet::OnGrantedLate() {
  m_salesRecords.AddLatePurchase(m_reference);
  RefreshCurrentOffer();
  m_game.m_inventory->SendInventory();
}

std::vector<std::shared_ptr<DynamicOfferSet>> DynamicOfferSets::GetActiveSetsBySource(const std::string& source) {
  std::vector<std::shared_ptr<DynamicOfferSet>> sets;
  for (auto& record : m_game.m_salesRecords->GetActiveRecords(source))
    if (auto set = Get(record.GetOfferSetReference()); set && set->IsVisible()) sets.push_back(std::move(set));
  return sets;
}

void DynamicOfferSets::OnGrantedLate(const std::string& sale) {
  // Stops at the first active record with this sale whose set still exists.
  for (auto& record : m_game.m_salesRecords->GetActiveRecords())
    if (const auto set = record.GetSaleReference() == sale ? Get(record.GetOfferSetReference()) : nullptr)
      return set->OnGrantedLate();
}

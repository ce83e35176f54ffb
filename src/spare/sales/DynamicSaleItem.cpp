/*
 * Answers whether one sale is running, whether this player was offered it and how long it lasts,
 * and carries out its purchase. The schedule gives the iteration, which together with the sale's
 * reference picks out the player's SalesRecord; end time, sold item, view limits and purchase
 * count all hang on that record. Nothing found is kept, so each question looks again at the
 * current time and its answer can change between two calls.
 */
#include "spare/sales/DynamicSaleItem.h"

#include <fmt/format.h>

#include "core/CasualGame.h"
#include "core/TemplateText.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "events/schedules/EventSchedules.h"
#include "spare/sales/LTOSets.h"
#include "store/catalogue/PurchaseProfiler.h"
#include "store/sales/SaleItems.h"

using engine::DateTime, engine::TimeSpan;

DynamicSaleItem::DynamicSaleItem(CasualGame& game, const SaleItems& saleItems,
                                 std::shared_ptr<const RDDynamicSaleItem> record)
    : m_dynamicSaleItemData(std::move(record)),
      m_game(game),
      m_saleItemController(saleItems),
      m_schedule(game.m_schedules->Get(m_dynamicSaleItemData->scheduleRef)) {}

DateTime DynamicSaleItem::Now() const { return m_game.GetCurrentTime(); }

// ---------- when

bool DynamicSaleItem::IsAvailable() const { return m_schedule->IsActive() || GetLateSlot(); }

int DynamicSaleItem::GetCurrentIteration() const {
  if (m_schedule->IsActive()) return m_schedule->GetCurrentIteration();
  // Looks back by the view duration. If a slot ran from 10:00 to 12:00 and viewDuration is 60,
  // then at 12:30 the moment 11:30 still lies in it, and the slot's start serves as the iteration.
  const auto slot = GetLateSlot();
  return slot ? slot->m_startTimestamp.ToUnix() : -1;
}

DateTime DynamicSaleItem::GetEndTime() const {
  const auto record = GetSalesRecord();
  return record ? record->TimerEndTime() : DateTime::Min();
}

TimeSpan DynamicSaleItem::GetSaleDuration() const {
  if (m_dynamicSaleItemData->viewDuration >= 1) return GetViewDuration();
  return m_schedule->IsActive() ? m_schedule->EndTime() - m_schedule->StartTime() : TimeSpan();
}

std::string DynamicSaleItem::GetTimeRemainingString() const {
  const TimeSpan left = GetEndTime() - Now();
  // Exactly 48 hours still shows hours, minutes and seconds, and exactly one hour only minutes and
  // seconds. Time that has run out is shown as zero in the days format.
  if (left > TimeSpan::Hours(48) || left < TimeSpan())
    return m_game.m_time->TimeSpanToDaysHoursString(std::max(left, TimeSpan()));
  return left > TimeSpan::Hours(1) ? m_game.m_time->TimeSpanToHoursMinutesSecondsString(left)
                                   : m_game.m_time->TimeSpanToMinutesSecondsString(left);
}

std::string DynamicSaleItem::GetTimerDescription() const {
  const std::string& text = *m_dynamicSaleItemData->timerDescriptionFormatString;
  return FillTemplate(text, {GetTimeRemainingString()}).value_or(text);
}

std::string DynamicSaleItem::GetQuantityRemaining() const {
  const double left = (GetEndTime() - Now()).TotalSeconds(), whole = GetViewDuration().TotalSeconds();
  // With 15 of 60 minutes left and a startingQuantity of 200 this shows 50. The test of whole
  // avoids a division by zero when there is no view duration.
  return fmt::format("{:.0f}", left > 0 && whole > 0 ? left / whole * m_dynamicSaleItemData->startingQuantity : 0);
}

// ---------- for whom

std::optional<SalesRecord> DynamicSaleItem::GetSalesRecord() const {
  if (!IsAvailable()) return {};
  auto& sales = *m_dynamicSaleItemData->saleItemReferences;
  // A record of an earlier iteration doesn't count, nor one whose sale has since left the list.
  for (auto& record : SalesRecord::GetAll(m_game))
    if (record.DynamicSaleReference() == m_dynamicSaleItemData->reference &&
        record.Iteration() == GetCurrentIteration() && std::ranges::find(sales, record.SaleReference()) != sales.end())
      return record;
  return {};
}

std::optional<LMSaleItem> DynamicSaleItem::GetSaleItem() const {
  const auto record = GetSalesRecord();
  return record ? m_saleItemController.Get(record->SaleReference()) : std::nullopt;
}

bool DynamicSaleItem::CanShowUser() const {
  // Asks the candidates and not the record, so a chain can test a sale before it was offered to
  // the player.
  return std::ranges::any_of(*m_dynamicSaleItemData->saleItemReferences, [this](auto& reference) {
    const auto sale = m_saleItemController.Get(reference);
    return sale && sale->CanShowUser(*m_game.m_userProfiler);
  });
}

bool DynamicSaleItem::IsOffered() const {
  const auto record = GetSalesRecord();
  return record && Now() < record->TimerEndTime() && GetSaleItem() &&
         (m_dynamicSaleItemData->isUnlimited || record->PurchaseCount() < m_dynamicSaleItemData->purchaseLimit);
}

bool DynamicSaleItem::IsVisible() const {
  const auto set = m_parentLTOset.lock();
  return m_game.IsOnline() && IsOffered() && (!set || set->QualifiesForUser());
}

bool DynamicSaleItem::CanShow(bool enforceViewLimits) const {
  const auto record = GetSalesRecord();
  if (!record || !IsOffered()) return false;
  const TimeSpan since = Now() - record->LastViewedTime();
  const auto pause = TimeSpan::Seconds(m_dynamicSaleItemData->viewIntervalInMinutes * 60.);
  // With an interval of 30 minutes, a view 20 minutes ago blocks the sale. A last view that lies
  // in the future, as after a clock change, doesn't block it.
  return !enforceViewLimits ||
         (record->ViewCount() < m_dynamicSaleItemData->viewLimit && (since < TimeSpan() || since >= pause));
}

void DynamicSaleItem::RecordView() {
  if (auto record = GetSalesRecord()) record->AddView(Now());
}

// ---------- buying

// It counts before it is paid, and is taken back when nothing comes of it.
void DynamicSaleItem::Purchase(LMSaleItem::OnPurchased onComplete) {
  const auto sale = GetSaleItem();
  if (!sale) return onComplete(VexoPurchaseResult::Failed, {});
  auto record = GetSalesRecord().value();
  record.SetPurchaseCount(record.PurchaseCount() + 1);
  m_game.m_inventory->SendInventory();
  // Holding self keeps the sale alive until the payment answers, even if its chain has let go of
  // it meanwhile.
  sale->Purchase([self = shared_from_this(), record, onComplete](VexoPurchaseResult result,
                                                                 std::vector<FinalizedReward> rewards) mutable {
    auto& game = self->m_game;
    if (result == VexoPurchaseResult::Success) {
      if (self->m_dynamicSaleItemData->isUnlimited) game.m_purchaseProfiler->ClearSalesRecord(record.GetIndex());
      // Makes the chain drop its current sale, so that its next GetCurrentLTO searches again.
      if (const auto set = self->m_parentLTOset.lock()) set->OnLTOPurchased();
    } else if (result != VexoPurchaseResult::InProgress) {
      record.SetPurchaseCount(record.PurchaseCount() - 1);  // what waits for its payment stays counted
    }
    game.m_inventory->SendInventory();
    onComplete(result, std::move(rewards));
  });
}

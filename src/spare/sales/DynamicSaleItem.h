// A sale that its player sees for a while from the day on which it was offered to him. What he has done with it is kept
// in a SalesRecord.
#pragma once
#include "events/schedules/EventSchedule.h"
#include "refdata/records/OldSaleRecords.h"
#include "spare/sales/SalesRecord.h"
#include "store/sales/LMSaleItem.h"

class LTOSet;
class SaleItems;

class DynamicSaleItem : public std::enable_shared_from_this<DynamicSaleItem> {
 public:
  DynamicSaleItem(CasualGame& game, const SaleItems& saleItems, std::shared_ptr<const RDDynamicSaleItem> record);

  const std::shared_ptr<const RDDynamicSaleItem> m_dynamicSaleItemData;
  std::weak_ptr<LTOSet> m_parentLTOset;  // if it is part of a chain

  bool IsAvailable() const;  // while its schedule runs, and for those who came late, as long as they may look at it
  int GetCurrentIteration() const;
  std::optional<SalesRecord> GetSalesRecord() const;
  bool IsVisible() const;                         // it can be bought now
  bool CanShow(bool enforceViewLimits) const;     // likewise, and the player hasn't seen it too often
  bool CanShowUser() const;                       // it has something for him
  std::optional<LMSaleItem> GetSaleItem() const;  // what is sold to this player

  engine::DateTime GetEndTime() const;  // the first moment of all for one that wasn't offered to him
  bool IsExpired() const { return GetEndTime() < Now(); }
  bool ShowsTimer() const { return GetSaleDuration() > engine::TimeSpan(); }
  engine::TimeSpan GetSaleDuration() const;
  std::string GetTimeRemainingString() const;
  std::string GetTimerDescription() const;
  std::string GetQuantityRemaining() const;  // falls with the time, whoever buys

  void RecordView();
  void Purchase(LMSaleItem::OnPurchased onComplete);

 private:
  engine::DateTime Now() const;
  engine::TimeSpan GetViewDuration() const {
    return engine::TimeSpan::Seconds(m_dynamicSaleItemData->viewDuration * 60.);
  }
  std::optional<TimeSlot> GetLateSlot() const { return m_schedule->GetTimeSlotForDateTime(Now() - GetViewDuration()); }
  bool IsOffered() const;

  CasualGame& m_game;
  const SaleItems& m_saleItemController;
  const std::shared_ptr<EventSchedule> m_schedule;
};

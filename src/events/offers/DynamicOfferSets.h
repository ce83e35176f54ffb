// Offers for one player, one after the other. A set begins when somebody opens it for him (LTOs, TSOs), and its sales
// record then says which offer stands and how long. While it does, the set is an event like any other: its icon in the
// lobby opens the offer again.
#pragma once
#include "events/live/EventDepotController.h"
#include "refdata/records/OfferRecords.h"
#include "store/offers/DynamicOffers.h"
#include "store/offers/SalesRecordController.h"

class DynamicOfferSet : public GameEvent, public std::enable_shared_from_this<DynamicOfferSet> {
 public:
  using SalePtr = DynamicOffer::SalePtr;
  DynamicOfferSet(CasualGame& game, std::shared_ptr<const RDDynamicOfferSet> record);

  // Shows the offer, and begins the set if need be; false when there is none for this player now. The limits are for
  // offers that come by themselves.
  bool ShowOffer(bool enforceViewLimits, int recordExpiry, const std::string& source);
  bool ShowExistingOffer(bool enforceViewLimits);
  void OnSaleHudIconClicked() { ShowExistingOffer(false); }
  bool IsAskedFor() const { return m_isAskedFor; }  // the player has tapped its icon; else it comes by itself

  bool IsVisible() const;
  bool IsDisabled() const override { return !IsVisible(); }
  bool IsResourceActive(bool ignoreLevelGate = false) override;
  std::shared_ptr<const DynamicOffer> GetCurrentOffer() const;
  SalePtr GetCurrentSale() const;
  int GetTimeRemaining() const;  // seconds
  const RDDynamicOfferSet& GetData() const { return *m_setData; }

  void RecordView() { m_salesRecords.RecordSaleView(m_reference); }
  // Counts when it is paid. Whoever leaves the game before that finds the offer as it was.
  void Purchase(const Sale& sale, Sale::Items items, Sale::OnPurchased onComplete);
  void OnGrantedLate();  // what stands now was paid, and nobody was there to hear of it

 private:
  std::optional<SalesRecordV2> GetRecord() const { return m_salesRecords.GetExistingSalesRecord(m_reference); }
  std::shared_ptr<const DynamicOffer> GetOffer(int index) const;
  bool IsPrefabReady() const;
  bool ReserveOffer(int recordExpiry, const std::string& source);
  void RefreshCurrentOffer();  // goes on to the next one when it is due

  const std::shared_ptr<const RDDynamicOfferSet> m_setData;
  SalesRecordController& m_salesRecords;
  bool m_isAskedFor = false;
};

class DynamicOfferSets : public EventDepotController<RDDynamicOfferSet, DynamicOfferSet> {
 public:
  using EventDepotController::EventDepotController;
  std::vector<std::shared_ptr<DynamicOfferSet>> GetActiveSetsBySource(const std::string& source);  // that are in sight
  void OnGrantedLate(const std::string& sale);
};

// An offer over the screen, in its turn. What it looks like is up to its subclass.
#pragma once
#include "events/offers/DynamicOfferSets.h"
#include "screens/offers/BaseDynamicSalePopup.h"

class DynamicOfferPopup : public BaseDynamicSalePopup {
  COMPONENT(DynamicOfferPopup, BaseDynamicSalePopup)
 public:
  // None when the template is no such popup, and when the set has one already that is open or waits.
  static DynamicOfferPopup* Create(const std::shared_ptr<DynamicOfferSet>& dynamicOfferSet,
                                   LMCasualViewController& parentController);
  // Comes up when it has its picture, in its turn, and over nothing else. Without the picture it never does.
  void DownloadAndShow();

 protected:
  virtual void OnReadyToShowSale(engine::Sprite background) = 0;  // is laid out, and shows itself
  bool IsOnSale() const override { return m_dynamicOfferSet->IsVisible(); }
  void RecordView() override { m_dynamicOfferSet->RecordView(); }
  void UpdateTimerText() override;
  void Purchase(OnPurchased onComplete) override;
  bool AsksForMoney() const override { return m_sale->IsIAPPurchase(); }
  StorePurchaseResult GetReasonToFail() const override;
  std::vector<BoughtThing> GetThings() const override;

  std::shared_ptr<DynamicOfferSet> m_dynamicOfferSet;
  DynamicOfferSet::SalePtr m_sale;

 private:
  void ShowInTurn(engine::Sprite background);
  void KeepItems();
  int m_duration = 0;                                             // seconds for which the offer stands
  Sale::Items m_items;                                            // as they were when it opened
  static std::vector<engine::Handle<DynamicOfferPopup>> m_queue;  // the first is open, or opens next
};

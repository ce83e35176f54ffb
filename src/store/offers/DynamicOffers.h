// What an offer sells to this player. It either lists sales with the segments that they are for, or makes one for each
// price out of what that price buys in the store, and segments say who gets which price.
//
//   if (auto sale = offers->Get("coins_and_gems", "special_offers")->GetCurrentSale()) ...
#pragma once
#include <map>
#include <set>

#include "economy/player/UserSegments.h"
#include "store/catalogue/IAPSegments.h"
#include "store/offers/Sale.h"

class DynamicOffer {
 public:
  using SalePtr = std::shared_ptr<const Sale>;
  // Generated sales bear the name of the set that asked for the offer.
  DynamicOffer(CasualGame& game, const RDDynamicOffer& record, const std::string& offerSet);

  int ViewDurationInMinutes() const { return m_viewDurationInMinutes; }
  // Neither gives a sale that lacks what it is to give.
  SalePtr GetCurrentSale() const;                                  // for who the player is now
  SalePtr GetSaleByReference(const std::string& reference) const;  // whoever it was for

 private:
  struct SaleSegment {
    SalePtr m_sale;
    std::shared_ptr<UserSegment> m_userSegment;  // none: everybody
  };
  void AddSaleSegments(const RDDynamicOffer& record);
  std::set<int> FindLevelsWithOtherAmounts(const RDDynamicOffer& record) const;
  SalePtr GenerateSale(const RDDynamicOffer& record, const std::string& offerSet,
                       const IAPSegment::IAPProduct& iapProduct, int fromLevel) const;
  SalePtr GetForLevel(const std::map<int, SalePtr>& sales) const;

  CasualGame& m_game;
  const int m_viewDurationInMinutes;
  bool m_isConstructionValid = true;  // it names no sale or segment that doesn't exist
  std::vector<SaleSegment> m_saleSegments;
  std::optional<IAPSegment> m_iapSegment;
  // By the reference of their price, and the level from which on that buys so much.
  std::map<std::string, std::map<int, SalePtr>> m_generatedSales;
};

class DynamicOffers : public DepotController {
 public:
  DynamicOffers(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDDynamicOffer>), m_game(game) {}
  // An offer of two sets belongs to the one that asks first.
  std::shared_ptr<const DynamicOffer> Get(const std::string& reference, const std::string& offerSet);

 private:
  CasualGame& m_game;
  Kept<const DynamicOffer, ForGood> m_cachedOffers;
};

// The price for this player: the first in a list whose segment he belongs to.
#pragma once
#include <vector>

#include "economy/player/UserSegments.h"
#include "store/catalogue/IAPProducts.h"

class IAPSegment {
 public:
  using IAPProduct = std::shared_ptr<const RDIAPProduct>;
  struct SegmentData {
    IAPProduct m_iapProduct;
    std::shared_ptr<UserSegment> m_userSegment;
  };
  IAPSegment(const RDIAPSegment& record, UserSegments& userSegments, const IAPProducts& iapProducts);

  IAPProduct GetCurrentIAP(UserProfiler& player) const;                   // none when no segment is his
  std::vector<SegmentData> GetAllIAPs() const { return m_segmentPairs; }  // no two of one price

 private:
  std::vector<SegmentData> m_segmentPairs;
};

class IAPSegments : public DepotController {
 public:
  IAPSegments(CasualDataStoreController* dataStoreController, UserSegments* userSegments,
              const IAPProducts* iapProducts)
      : DepotController(dataStoreController, kRecordName<RDIAPSegment>),
        m_userSegments(userSegments),
        m_iapProducts(iapProducts) {}
  std::optional<IAPSegment> Get(const std::string& reference) const;

 private:
  UserSegments* const m_userSegments;
  const IAPProducts* const m_iapProducts;
};

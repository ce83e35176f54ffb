// What players do for and with each other: clubs, gifts, referrals.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/Ref.h"

struct RDReferral : BaseEntityDocument {
  Ref<RDGift> refereeGift;   // for the invited player
  Ref<RDGift> referrerGift;  // for the one who invited
  int refereeCompletionLevel = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// Puts a gift together from a base reward group and scale sets kept per user segment. The rewards
// themselves stay in the referenced records, so changing one of those changes each gift that
// points to it.
struct RDGift : BaseEntityDocument {
  enum class GiftType : std::int32_t { P2P, Referral };
  // The vector of these pairs keeps their order and doesn't stop a segment from appearing twice.
  struct SegmentedScaleSet {
    Ref<RDUserSegment> userSegmentReference;
    Ref<RDScaleSet> scaleSetReference;
    JSON_LISTED
  };
  GiftType giftType = GiftType::P2P;
  Ref<RDEventSchedule> eventScheduleReference;
  Ref<RDRewardGroup> baseRewardGroupReference;
  std::vector<SegmentedScaleSet> segmentedScaleSets;
  int receiveLimit = 0;  // a day
  Ref<Art> displayIcon;
  Ref<RDItem> giftItemToTrack;
  JSON_LISTED_FROM(BaseEntityDocument)
};
// Repeats the enumerators by name, so a new kind has to be added here too.
JSON_ENUM(RDGift::GiftType, P2P, Referral)

struct RDClubIcon : BaseEntityDocument {
  Ref<RDItem> itemViewData;
  int minClubLevel = 1;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDClubLevel : BaseEntityDocument {
  int xpRequired = 0;
  int level = 1;
  int clubDailyBonusAmount = 5;
  JSON_LISTED_FROM(BaseEntityDocument)
};

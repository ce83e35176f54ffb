#include "refdata/records/SocialRecords.h"

JSON_FIELDS(RDReferral, refereeGift, referrerGift, refereeCompletionLevel)
JSON_FIELDS(RDGift::SegmentedScaleSet, userSegmentReference, scaleSetReference)
JSON_FIELDS(RDGift, giftType, eventScheduleReference, baseRewardGroupReference, segmentedScaleSets, receiveLimit,
            displayIcon, giftItemToTrack)
JSON_FIELDS(RDClubIcon, itemViewData, minClubLevel)
JSON_FIELDS(RDClubLevel, xpRequired, level, clubDailyBonusAmount)

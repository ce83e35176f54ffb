/*
 * Lists the JSON fields of the referral, gift and club records.
 */
#include "refdata/records/SocialRecords.h"

#include "refdata/records/RecordType.h"

// Both gifts are references, so their contents are described by RDGift's own list below.
TABLE_RECORD(RDReferral, refereeGift, referrerGift, refereeCompletionLevel)
JSON_FIELDS(RDGift::SegmentedScaleSet, userSegmentReference, scaleSetReference)
TABLE_RECORD(RDGift, giftType, eventScheduleReference, baseRewardGroupReference, segmentedScaleSets, receiveLimit,
             displayIcon, giftItemToTrack)
TABLE_RECORD(RDClubIcon, itemViewData, minClubLevel)
TABLE_RECORD(RDClubLevel, xpRequired, level, clubDailyBonusAmount)

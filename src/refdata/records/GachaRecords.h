// Capsule machines and the events that open them.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/GameEventRecord.h"

struct RDGachaBox : BaseEntityDocument {
  struct GachaPrizeTier {
    float weight = 0;
    Ref<RDRewardGroup> rewardGroup;      // one that draws
    Ref<RDRewardGroup> alternateReward;  // in place of what the player already owns
    int guarantee = 0;                   // how many rolls of a pull surely come from this tier
    JSON_LISTED
  };
  std::string name;
  std::string description;
  Ref<RDItem> currencyItem;
  int cost = 0;
  int numRolls = 0;  // in one pull
  bool showTimer = false;
  bool usesFreePulls = false;
  int freePullCooldown = 0;  // seconds
  float freePullBuyoutCostPerMin = 0;
  Ref<RDAdsConfigGroup> m_adConfigGroup;  // ads that shorten the wait
  int m_adCooldownReductionMinutes = 0;
  Ref<Art> imageURL;
  Refs<RDUserSegment> userSegments;
  std::string lockedText;
  Ref<Art> capsuleImage;
  std::vector<GachaPrizeTier> prizeTiers;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDGachaEvent : BaseEntityDocument, IRDGameEvent, IRDTicketEvent {
  Ref<RDGachaBox> GachaBoxReference;
  Ref<RDEventSchedule> EventSchedule;
  Ref<RDHudIcon> HUDIconReference = "default";
  Ref<RDLobbyBanner> lobbyBannerReference;
  Refs<RDUserSegment> UserSegmentReferences;
  bool isOnlineOnly = false;
  Ref<RDLocalNotification> notificationReference;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(EventSchedule, UserSegmentReferences, HUDIconReference, lobbyBannerReference)
};

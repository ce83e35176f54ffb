// Chances beside the round: jackpots, mini-games and video ads.
#pragma once
#include "engine/base/DateTime.h"
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/GameEventRecord.h"

struct RDJackpot : BaseEntityDocument {
  float maxTimeUntilJackpot = 0;
  float payoutMultiplier = 0;
  int megaBingosRequired = 0;
  std::string name;
  float basePayoutMultiplier = 0;
  int cardsRequired = 0;
  int jackpotCardsUnlocked = 0;
  int minimumBetTier = 0;
  int jackpotIndex = 0;  // the jackpot's place on its stage
  std::string color = "#6E9EA5";
  Ref<RDRewardGroup> baseRewardGroup;  // usually one coin, multiplied by what was won
  engine::DateTime eventStartTime;
  engine::DateTime eventEndTime;
  float minBotWinInterval = 0;
  float maxBotWinInterval = 0;
  float winRate = 0.1f;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDMinigame : BaseEntityDocument, IRDTicketEvent {
  Ref<RDRewardGroup> rewards;
  Ref<RDRewardGroup> jackpots;
  std::string assetBundle;
  std::string sceneName;
  Ref<RDItem> costType;
  int maxPlaysPerTrigger = 0;
  int minActions = 0;
  int maxActions = 0;
  int mostFrequentActions = 0;
  float rewardScalar = 1;
  std::string headerText;
  std::vector<std::string> rulesText;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDAdConfig : BaseEntityDocument {
  int maxAdViews = 0;
  int payoutQuantity = 0;      // hard currency for each view
  float payoutMultiplier = 1;  // for what another feature pays
  bool isIntersitialConfig = false;
  int roundsBetweenAds = 0;
  Refs<RDUserSegment> userSegmentReferences;
  Ref<RDScaleSet> payoutScaleSetReference;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDAdsConfigGroup : BaseEntityDocument {
  Refs<RDAdConfig> adsConfigs;
  JSON_LISTED_FROM(BaseEntityDocument)
};

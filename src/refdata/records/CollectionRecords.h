// Collection events: points on the cells of cards, and the path of prizes they buy.
#pragma once
#include "engine/base/OrderedMap.h"
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/GameEventRecord.h"

struct RDCollectionEvent : BaseEntityDocument, IRDGameEvent, IRDTicketEvent {
  Ref<RDCollectionEventData> eventDataSet;
  Ref<RDCollectionEventArt> eventArtSet;
  engine::OrderedMap<int, Ref<RDRewardGroup>> tierRewardOverrides;  // by the tier's number
  engine::OrderedMap<int, Ref<RDRewardGroup>> vipTierRewardOverrides;
  int RewardCutoffDays = 1;  // before the end, when nothing more is handed out
  Ref<RDEventSchedule> eventSchedule;
  Refs<RDUserSegment> userSegmentReferences;
  bool isFTUE = false;  // part of the first-time player's experience
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(eventSchedule, userSegmentReferences, "", "")  // the art set names the icon
};

struct RDCollectionEventArt : BaseEntityDocument {
  Ref<RDHudIcon> hudIconReference;
  std::string popupWindow;
  Refs<Art> mountainImages;  // a mountain is one part of the path
  std::string assetBundle;
  Ref<Art> backgroundImage;
  std::string mountainName = "Mountain";
  std::string currencyDisplayName = "Items";
  std::string displayName = "Event";
  Ref<Art> collectionItemImagePath;
  Ref<Prefab> viewPrefab = "Prefabs/CollectionEvent/Views/MountainView";
  Ref<Art> adventurePathPippetBody;
  Ref<Art> adventurePathRoad;
  Ref<Art> builderBaseImagePath;
  bool showRewards = true;
  Ref<Art> stageBoosterIcon;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDCollectionEventData : BaseEntityDocument {
  struct CollectionEventTier {
    int amountRequired = 0;
    int TierNumber = 0;
    Ref<RDRewardGroup> rewardGroup;
    Ref<RDRewardGroup> vipRewardGroup;
    JSON_LISTED
  };
  struct CollectionSegmentedScalar {
    Ref<RDUserSegment> userSegmentReference;
    float requirementsScalar = 0;
    float rewardsScalar = 0;
    JSON_LISTED
  };
  bool useScale = false;
  float rewardScaleFactor = 1;
  float pointsScaleFactor = 1;
  int tiersPerMountain = 0;  // should divide the number of tiers
  std::vector<CollectionEventTier> tiers;
  int vipTierRequirement = 1;
  Ref<RDScaleSet> vipRewardMultipliers;
  std::vector<CollectionSegmentedScalar> m_collectionScales;
  bool hasUserLeaderboard = false;
  Ref<RDRewardScaleSet> m_basicLeaderboardRewards;
  bool hasClubLeaderboard = false;
  Ref<RDRewardScaleSet> m_clubLeaderboardRewards;
  Ref<RDScaleSet> m_clubUserScaleSet;  // shares a club's reward among its members
  Ref<RDRewardDistributor> rewardDistributor;
  bool showDynamicPopup = false;
  Ref<RDLocalNotification> startNotification;
  Ref<RDLocalNotification> endNotification;
  bool showLobbyBanner = false;
  Ref<Prefab> lobbyBannerPrefabPath;
  Ref<Prefab> lobbyBannerThemePath;
  int lobbyBannerLocation = 0;
  int lobbyBannerImageType = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct ModeConfig {
  Ref<RDMode> modeReference;
  int PointMultiplier = -1;
  JSON_LISTED
};
struct RDRewardDistributor : BaseEntityDocument {
  int globalMinTiles = 0;
  int maxPointsPerCard = 3500;
  float pointMultiplier = -1;
  std::vector<ModeConfig> modeOverrides;
  float distributionVariance = 0.2f;  // 0 spreads points evenly, with 1 cells may be left without
  bool hiddenOnCard = false;
  JSON_LISTED_FROM(BaseEntityDocument)
};

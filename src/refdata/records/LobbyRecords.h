// How events and features present themselves in the lobby, and from which level on.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/GameEventRecord.h"

// Gives no game event answers of its own. An RDAlertEvent names it and brings the schedule, HUD
// icon and banner.
struct RDAlert : BaseEntityDocument {
  Ref<RDEventSchedule> eventSchedule;  // older data; alert events schedule alerts now
  Refs<RDUserSegment> userSegments;
  int maxShowCount = 0;  // 0: at every launch
  bool newUserOnly = false;
  Ref<Art> imageUrl;
  Ref<Art> iconPath;
  std::string titleText;
  std::string middleText;
  std::string bottomText;
  int priority = 0;  // smaller ones come first
  JSON_LISTED_FROM(BaseEntityDocument)
};

// The answers are passed in the order schedule, segments, HUD icon, banner, as in the other events
// here.
struct RDAlertEvent : BaseEntityDocument, IRDGameEvent {
  Ref<RDEventSchedule> eventSchedule;
  Refs<RDUserSegment> userSegments;
  // Holds just the name of the alert, which has to be looked up; an empty one names none.
  Ref<RDAlert> alertReference;
  Ref<RDHudIcon> hudIconReference;
  Ref<RDLobbyBanner> lobbyBannerReference;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(eventSchedule, userSegments, hudIconReference, lobbyBannerReference)
};

// The two empty answers stand for the HUD icon and the banner, for which an announcement has no
// fields.
struct RDAnnouncement : BaseEntityDocument, IRDGameEvent, IRDTicketEvent {
  enum class SurfacePoint : std::int32_t { All, Lobby, CardSelect };
  struct AnnouncementPage {
    Ref<Art> imagePath;
    std::string textBlurb;
    int secondsToWait = 0;  // before the player may turn the page
    JSON_LISTED
  };
  Ref<RDEventSchedule> schedule;
  std::vector<AnnouncementPage> announcementPages;
  // Starts as All, so an announcement is tied to one place only when its data says so.
  SurfacePoint surfacePoint = SurfacePoint::All;
  Refs<RDUserSegment> userSegments;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(schedule, userSegments, "", "")
};
// A new surface point has to go into this list too, since JSON goes by it and not by the enum.
JSON_ENUM(RDAnnouncement::SurfacePoint, All, Lobby, CardSelect)

enum class HudIconType : std::int32_t { Invalid, Sprite, URL };
// The order makes Invalid 0, Sprite 1 and URL 2. RDLobbyBanner::imageType keeps the same numbers
// in a plain int, so a value put in between would change what numbers already in the data stand
// for.
JSON_ENUM(HudIconType, Invalid, Sprite, URL)

struct RDHudIcon : BaseEntityDocument {
  HudIconType IconType = HudIconType::Invalid;
  Ref<Art> IconPath;
  HudIconType BannerType = HudIconType::Invalid;
  Ref<Art> BannerPath;
  std::string IconText;
  std::vector<int> IconLocations;
  int AnimTrigger = 0;
  // The large default puts an icon without a priority of its own behind one with, say, 10.
  int DisplayPriority = 999;  // lower ones stand first
  bool IsOnlineOnly = false;
  bool ShowsTimer = false;
  bool ShowBackgroundStarburst = false;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDLobbyBanner : BaseEntityDocument {
  // Has no JSON_ENUM of its own, because the field below that holds it is a plain int.
  enum class BannerLocation : std::int32_t { MainLobby, HighRollers, Both };
  Ref<Prefab> prefabPath;
  int imageType = 0;  // as in HudIconType
  Ref<Art> imagePath;
  Ref<Art> backgroundImagePath;
  Ref<Prefab> themePath;
  int sortOrder = 0;
  int maxShowCount = 0;
  std::string primaryText;
  std::string secondaryText;
  std::string tertiaryText;
  std::string buttonText;
  // A BannerLocation as its number: 0 is MainLobby, 1 HighRollers, 2 Both. The default therefore
  // means the main lobby alone, not both places.
  int bannerLocation = 0;
  bool useCustomBackground = false;
  bool showTimer = false;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// Unlocks the feature that its reference names.
struct RDLevelGate : BaseEntityDocument {
  int unlockLevel = 1;
  Ref<RDEventTicketItem> announcementTicket;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDLobbyFeature : BaseEntityDocument, IRDGameEvent {
  enum class FeatureType : std::int32_t { Image, WebLink, DailyBonus, Store };
  // Image is the first value, 0, and also what a feature without a type of its own keeps.
  FeatureType featureType = FeatureType::Image;
  Ref<RDHudIcon> hudIconReference;
  Ref<RDLobbyBanner> lobbyBanner;
  Refs<RDUserSegment> userSegments;
  Ref<RDEventSchedule> schedule;
  engine::OrderedMap<std::string, std::string> parameters;  // older form of the next one
  std::string parameter;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(schedule, userSegments, hudIconReference, lobbyBanner)
};
JSON_ENUM(RDLobbyFeature::FeatureType, Image, WebLink, DailyBonus, Store)

struct RDVIPTierBoostEvent : BaseEntityDocument, IRDGameEvent {
  Ref<RDEventSchedule> schedule;
  int vipTierBoost = 0;
  Ref<RDHudIcon> hudIconReference;
  Ref<RDLobbyBanner> lobbyBannerReference;
  Refs<RDUserSegment> userSegments;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(schedule, userSegments, hudIconReference, lobbyBannerReference)
};

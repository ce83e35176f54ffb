// Leaderboards, team events and leagues.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/GameEventRecord.h"

struct RDGlobalLeaderboard : BaseEntityDocument {
  Ref<RDEventSchedule> repeatingSchedule;
  Ref<RDRewardScaleSet> rewards;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// Has no BaseEntityDocument beneath it and so no reference: a team exists only inside the
// eventTeams of its config and can't be pointed at from another record.
struct RDEventTeam {
  std::string teamName;
  Ref<Art> teamLargeImagePath;
  Ref<Art> teamSmallImagePath;
  std::string teamColorHexCode;
  JSON_LISTED
};
struct RDEventTeamConfig : BaseEntityDocument {
  int assignmentMethod = 0;  // 0 spreads players evenly over the teams, 1 fills one team after the other
  std::vector<RDEventTeam> eventTeams;
  int fillInBucketSize = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// Answers the live events with an empty list of user segments. Since a player must be in all the
// listed ones, no segment keeps anybody out of a team event.
struct RDTeamLeaderboardEvent : BaseEntityDocument, IRDGameEvent {
  Ref<RDEventSchedule> eventSchedule;
  Ref<RDHudIcon> hudIconReference;
  Ref<RDLobbyBanner> lobbyBannerReference;
  Ref<RDEventTeamConfig> eventTeamConfig;
  Ref<RDMission> mission;
  // Rewards come in two steps: the team's rank picks the reward here, then the player's rank
  // within the team scales it through userScaleSet.
  Ref<RDRewardScaleSet> rewards;  // by the rank of the team
  Ref<RDScaleSet> userScaleSet;   // by the rank within the team
  std::string assetBundle;
  Ref<Prefab> visualizationPrefab;
  Ref<Art> backgroundImage;
  std::string eventName;
  std::string objectiveDisplayName;
  Ref<RDLocalNotification> startNotification;
  Ref<RDLocalNotification> endNotification;
  bool hidden = false;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(eventSchedule, {}, hudIconReference, lobbyBannerReference)
};

// User is 0 and also the value a new RDLeague starts with.
enum class EntityType : std::int32_t { User, Club, Team };
JSON_ENUM(EntityType, User, Club, Team)

struct RDLeagueTier : BaseEntityDocument {
  int displayNumber = 0;
  Ref<Art> iconImagePath;
  int dailyBonus = 0;
  Ref<RDRewardScaleSet> rewardScaleSet;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDLeagueDivision : BaseEntityDocument {
  std::string displayName;
  Ref<Art> iconImagePath;
  // References to tier records, in contrast to the inline tiers of RDLeague::DivisionData.
  Refs<RDLeagueTier> leagueTiers;
  std::string bannerGradientTop;  // colours are hex texts
  std::string bannerGradientBottom;
  std::string outlineGradientTop;
  std::string outlineGradientBottom;
  std::string textGradientTop;
  std::string textGradientBottom;
  std::string textShadowColor;
  std::string particleColorPrimary;
  std::string particleColorSecondary;
  std::string particleColorTertiary;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDLeague : BaseEntityDocument {
  // Older data holds its divisions and tiers inline.
  using TierData = RDLeagueTier;
  // Inherits leagueTiers as well, so an inline division has two places for tiers: whole records in
  // tiers and references in leagueTiers. Code that walks the tiers has to know which of them is
  // filled.
  struct DivisionData : RDLeagueDivision {
    std::vector<TierData> tiers;
    JSON_LISTED_FROM(RDLeagueDivision)
  };
  std::string leagueId;  // on the league service
  EntityType entityType = EntityType::User;
  bool hasDailyBonus = false;
  std::string displayName;
  int numTop = 0;
  int leaguePointsUnlockCost = 0;
  // The four multipliers start at 0, not 1, so one that is left unset turns whatever it multiplies
  // into 0.
  float singleBingoMultiplier = 0;
  float doubleBingoMultiplier = 0;
  float tripleBingoMultiplier = 0;
  float quadrupleBingoMultiplier = 0;
  Ref<RDScaleSet> internalScaleSet;
  std::string assetBundle;
  Ref<Art> divisionViewBackgroundPath;
  std::string helpPopup;
  Ref<RDAlert> helpAlertReference;
  // The inline form beside the referenced one in leagueDivisions. Nothing in this struct merges
  // them or prefers one.
  std::vector<DivisionData> divisions;
  Refs<RDLeagueDivision> leagueDivisions;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// Goals: what counts, how much of it, what it earns, and how goals are drawn from pools or follow each other.
#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/GameEventRecord.h"

struct RDMission : BaseEntityDocument {
  enum CasualMissionActionEnum : std::int32_t {
    AnyWalletAmount = 2000,
    SoftWalletAmount,
    HardWalletAmount,
    LevelUp,
    RedeemCollectionPoints
  };
  int RequiredProgress = 0;
  bool AllOrNothing = false;
  int Action = 0;  // one of the above, or an action of the game
  std::string DepotReference;
  Refs<RDStage> ReferencesForMission;  // none: every stage
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDGoalRewardGroup {
  Ref<RDRewardGroup> rewardGroupReference;
  Ref<RDScaleSet> scaleSetReference;  // by player level
  JSON_LISTED
};

struct RDGoal : BaseEntityDocument {
  RDGoal() = default;
  explicit RDGoal(const std::string& name) { reference = name; }

  std::string displayName;
  std::string descriptionFormatString;  // {0} the requirement, {1} the plural's ending, {2} the stage's name
  Ref<Art> iconImageSourcePath;
  Ref<RDMission> missionReference;
  int baseRequirement = 0;
  Ref<RDScaleSet> requirementScaleSetReference;
  std::vector<RDGoalRewardGroup> goalRewards;
  bool allOrNothingProgress = false;
  std::string tag;  // older data's own notes
  Refs<RDUserSegment> userSegments;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDGoalPool : BaseEntityDocument {
  Refs<RDGoal> goalsInPool;
  Refs<RDGoalSegmentedScalar> goalSegmentedScalars;
  int numberOfGoalsToPull = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDGoalPoolSet : BaseEntityDocument {
  Ref<RDEventSchedule> eventSchedule;
  bool scaleByDuration = false;
  Refs<RDGoalPool> goalPools;
  bool canRefreshGoals = true;
  int timeToRefresh = 0;  // seconds
  Ref<RDRewardGroup> rewardForCompletingAllGoals;
  Ref<RDScaleSet> levelScaleSet;
  Refs<RDGoalSegmentedScalar> userSegmentScalars;
  std::string completionGoalTitle;
  bool isSequential = false;   // the goals follow each other instead of being drawn
  int numberOfIterations = 0;  // of a sequential set
  Ref<RDScaleSet> iterationRequirementScaleSet;
  Ref<RDScaleSet> iterationRewardScaleSet;
  bool showInView = false;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDGoalSegmentedScalar : BaseEntityDocument {
  struct GoalScalarSet {
    float requirementsScalar = 0;
    float rewardsScalar = 0;
    JSON_LISTED
  };
  Ref<RDUserSegment> userSegmentReference;
  engine::OrderedMap<int, GoalScalarSet> goalScalarSets;  // by the goal's place in its set
  JSON_LISTED_FROM(BaseEntityDocument)
};

// ---------- the older sets, which keep time by themselves
enum class GoalSetCycleStartDay : std::int32_t { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday, Any };
JSON_ENUM(GoalSetCycleStartDay, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday, Any)

enum class GoalSetScheduleType : std::int32_t { Cycling, AllTime, Event };
JSON_ENUM(GoalSetScheduleType, Cycling, AllTime, Event)

struct RDGoalSetCycleSchedule {
  static constexpr GoalSetCycleStartDay DEFAULT_START_DAY = GoalSetCycleStartDay::Sunday;
  static constexpr int DEFAULT_START_HOUR = 11;
  static constexpr int DEFAULT_START_MINUTE = 0;
  static constexpr int DAILY_CYCLE_DURATION_IN_HOURS = 24;
  static constexpr int WEEKLY_CYCLE_DURATION_IN_HOURS = 168;

  GoalSetCycleStartDay startDay = DEFAULT_START_DAY;  // Any: every day
  int startHour = DEFAULT_START_HOUR;                 // UTC
  int startMinute = DEFAULT_START_MINUTE;
  JSON_LISTED
};

struct RDGoalSet : BaseEntityDocument {
  Ref<RDGoalSetItem> goalSetItem;
  engine::DateTime startTimestamp;
  engine::DateTime endTimestamp;
  RDGoalSetCycleSchedule cycleSchedule;
  GoalSetScheduleType scheduleType = GoalSetScheduleType::Cycling;
  int loopingIterations = 0;
  Refs<RDGoal> goals;
  Refs<RDUserSegment> userSegmentPreconditions;
  Ref<RDScaleSet> rewardsScaleSet;       // by loop
  Ref<RDScaleSet> requirementsScaleSet;  // by loop
  bool hidden = false;
  int unlockLevel = 0;
  Refs<RDGoalSegmentedScalar> goalSegmentedScalars;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// The item under which a set keeps its progress.
struct RDGoalSetItem : BaseEntityDocument {
  JSON_RECORD_AS(RDGoalSetItem, BaseEntityDocument)
};

struct RDGoalEvent : BaseEntityDocument, IRDGameEvent {
  Ref<RDEventSchedule> eventSchedule;
  Refs<RDGoalSet> connectedGoalSets;  // older form of the next one
  Ref<RDGoalPoolSet> connectedGoalPoolSet;
  Ref<RDHudIcon> hudIconReference;
  Ref<RDLobbyBanner> lobbyBannerReference;
  std::string displayName;
  Ref<Prefab> goalEventViewVisualPrefab;
  Refs<RDUserSegment> userSegmentPreconditions;
  Ref<RDLocalNotification> startNotification;
  Ref<RDLocalNotification> endNotification;
  bool scaleByDuration = false;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(eventSchedule, userSegmentPreconditions, hudIconReference, lobbyBannerReference)
};

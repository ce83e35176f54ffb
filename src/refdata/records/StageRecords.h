// The bingo rooms: what a stage offers, how its rounds run, how it looks and sounds, and what can be collected in it.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/BonusGameRecords.h"
#include "refdata/records/DauberRecords.h"
#include "refdata/records/GameEventRecord.h"
#include "refdata/records/PowerupRecords.h"

struct RDStage : BaseEntityDocument {
  struct CardConfig {
    int cardCount = 2;
    bool autoDaub = false;
    JSON_LISTED
  };
  struct StageLeaderboard {
    Ref<RDEventSchedule> leaderboardSchedule;  // one with a repeating schedule
    Ref<RDRewardScaleSet> leaderboardRewardGroup;
    float leaderboardRewardScale = 1;
    Ref<RDScaleSet> levelScaleSet;  // by player level, for prizes that follow his bets
    JSON_LISTED
  };

  std::string name = "Unnamed";
  bool isTutorialStage = false;
  int lobbyID = 1;  // 0 keeps the stage hidden until an event opens it
  int displayOrder = 1;
  Ref<RDMode> mode;
  std::vector<CardConfig> cardOptions;
  std::vector<int> numCards;  // older form of cardOptions, like the next one
  int autoDaubThreshold = 8;  // the card count from which rounds daub by themselves
  Refs<RDItem> masteryItems;  // one for each tier of the stage's mastery
  Ref<RDPowerupMachine> powerupMachine;
  int powerupCallInterval = 7;
  int unlockLevel = 1;
  Ref<RDStageAsset> assetDataRef;
  RDBonusGame::BonusGameType bonusGameType = RDBonusGame::BonusGameType::None;
  Ref<RDPrizeWheel, RDFiftyFifty> bonusGameRef;
  Ref<RDClickable> clickable;
  std::vector<StageLeaderboard> stageLeaderboards;
  Refs<RDJackpot> jackpots;
  std::vector<int> JackpotUnlockRequirements;  // carried, not read
  JSON_LISTED_FROM(BaseEntityDocument)

  // The picture of a mastery stone; none for a rarity that has no stone.
  static std::string_view MasteryStoneImage(RDDauber::ItemRarity rarity);
};

struct RDMode : BaseEntityDocument {
  enum class RNGPowerups : std::int32_t { Off, On, Alt };
  // One bet tier.
  struct BetMultiplier {
    int m_minLevel = 1;  // the player level that opens it
    float m_multiplier = 1;
    int m_shadowCards = 0;  // the mastery tiles of a round at this tier
    JSON_LISTED
  };

  Ref<Art> cardSelectHelpImage = "Assets/Bundles/Local/cardSelectHelpScreen.png";
  Ref<Art> powerupHelpImage = "Assets/Bundles/Local/powerupHelpScreen.png";
  Ref<Art> bingoShapeHelpImage = "Assets/Bundles/Local/CardSelectHelpPatterns.png";
  Ref<Art> jackpotHelpImage = "Assets/Bundles/Local/jackpot_help.png";
  Refs<RDBingoPattern> bingoShapes;
  int minimumBetPerRound = 15000;
  float baseXpPerRound = 0.0036f;  // the most experience of a round, as a factor of the bet
  int totalBalls = 29;
  std::vector<float> bingoPayoutMultiplier;  // single, double, triple, mega
  int megaBingoUnlockTier = 8;               // counted from 0
  Refs<RDBingoRateConfig> bingoRateConfigs;
  std::vector<float> shapeRateModifier;  // by the number of shapes
  int ballsPerCall = 1;
  std::vector<BetMultiplier> betMultipliers;
  Ref<RDStageMastery> masteryReference;
  float autoCallInterval = 6.45f;  // seconds, like all that follows and is no rate, count or weight
  float manualCallInterval = 12.5f;
  float bingoDelay = 2;
  float powerupDelay = 5;
  int cardsPerShadow = 5;
  std::vector<int> shadowcardUnlockTier;
  int shadowcardThreshold = 90;  // a winning card gets a shadow card when a roll from 1 to 100 is above this
  float manualBonusGamePointThreshold = 12;
  float manualBonusPointsPerBingo = 0;
  float manualBonusPointsPerPowerup = 6;
  float autoBonusGamePointThreshold = 99;
  float autoBonusPointsPerBingo = 0;
  float autoBonusPointsPerPowerup = 33;
  RNGPowerups useRNGPowerups = RNGPowerups::On;
  float RNGCellDaubRate = 0.38666666f;
  float EndRoundTime = 6;
  double RNGDaubShiftWeight = 0;
  double RNGBingoShiftWeight = 0;
  bool maxSpeed = false;
  float delayBeforeFirstCall = 1.5f;
  float cardResponseDelay = 2.4f;
  float perBallDelay = 0.8f;
  float powerupStagger = 0.2f;
  float powerupDaubTravelTime = 1;
  float powerupDispersalDelay = 0.5f;
  float perColumnDelay = 0.5f;
  JSON_LISTED_FROM(BaseEntityDocument)
};

JSON_ENUM(RDMode::RNGPowerups, Off, On, Alt)

struct RDStageAsset : BaseEntityDocument {
  std::string assetBundle;
  std::string stagePrimaryColorHex = "#00ffb4";
  std::string stageSecondaryColorHex = "#ff0000";
  std::string stageTitleColorHex = "#aff563";
  std::string stageBannerColorHex = "#592513";
  bool isHolofoil = false;
  Ref<Art> stageIconPath = "Assets/Bundles/Local/Stage Icons/stage1_icon.png";
  Ref<Art> stageBGPath = "Assets/Bundles/Local/Stages/Stage1_Olympus/gamescene-bg_OLYMPUS.png";
  Ref<Art> stageSeperator = "Assets/Bundles/Local/Stages/Stage1_Olympus/OLYMPUS_3slice.png";
  Ref<Art> stageIntroAssetPath = "Assets/Bundles/Local/Stages/Stage1_Olympus/ATHENA_animrest.png";
  Ref<Art> stageTitleAssetPath = "Assets/Bundles/Local/Stages/Stage1_Olympus/ATHENA_animrest.png";
  Ref<Prefab> stageAnimationObjectPath = "Assets/Bundles/Local/Stages/Stage1_Olympus/CharacterAnimation.prefab";
  Ref<Art> stageMasteryDauberPath;
  Refs<Sound> stageCharacterEnterSounds;
  Refs<Sound> stageCharacterExitSounds;
  Refs<Sound> stageCharacterCelebrateSounds;
  Ref<Sound> stageMusic;
  Ref<Sound> bonusMusic;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDStageMastery : BaseEntityDocument {
  struct MasteryTier {
    static constexpr std::string_view ItemType = "MasteryTierItem";
    RDDauber::ItemRarity rarity{};
    int totalPieces = 0;
    float weight = 0;
    Ref<RDRewardGroup> completionReward;
    Ref<RDRewardGroup> extraPieceReward;  // for each piece beyond the last
    JSON_LISTED
  };
  std::vector<MasteryTier> masteryTiers;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// Opens a hidden stage in a lobby for a while.
struct RDStageEvent : BaseEntityDocument, IRDGameEvent {
  Refs<RDUserSegment> userSegments;
  Ref<RDStage> stageReference;
  Ref<RDHudIcon> hudIconReference;
  Ref<RDLobbyBanner> lobbyBanner;
  Ref<RDAlert> alertReference;
  int lobbyID = 1;
  Ref<RDEventSchedule> eventSchedule;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(eventSchedule, userSegments, hudIconReference, lobbyBanner)
};

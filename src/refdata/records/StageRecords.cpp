/*
 * Lists the JSON fields of stages, their modes, looks, masteries and events, and picks the picture
 * of a mastery stone. Parts such as CardConfig or MasteryTier are listed with JSON_FIELDS ahead of
 * the record that holds them, and the records with a table of their own with TABLE_RECORD. A new
 * member in the header needs its name in the matching list here as well.
 */
#include "refdata/records/StageRecords.h"

#include "refdata/records/RecordType.h"

JSON_FIELDS(RDStage::CardConfig, cardCount, autoDaub)
JSON_FIELDS(RDStage::StageLeaderboard, leaderboardSchedule, leaderboardRewardGroup, leaderboardRewardScale,
            levelScaleSet)
TABLE_RECORD(RDStage, name, isTutorialStage, lobbyID, displayOrder, mode, cardOptions, numCards, autoDaubThreshold,
             masteryItems, powerupMachine, powerupCallInterval, unlockLevel, assetDataRef, bonusGameType, bonusGameRef,
             clickable, stageLeaderboards, jackpots, JackpotUnlockRequirements)
JSON_FIELDS(RDMode::BetMultiplier, m_minLevel, m_multiplier, m_shadowCards)
TABLE_RECORD(RDMode, cardSelectHelpImage, powerupHelpImage, bingoShapeHelpImage, jackpotHelpImage, bingoShapes,
             minimumBetPerRound, baseXpPerRound, totalBalls, bingoPayoutMultiplier, megaBingoUnlockTier,
             bingoRateConfigs, shapeRateModifier, ballsPerCall, betMultipliers, masteryReference, autoCallInterval,
             manualCallInterval, bingoDelay, powerupDelay, cardsPerShadow, shadowcardUnlockTier, shadowcardThreshold,
             manualBonusGamePointThreshold, manualBonusPointsPerBingo, manualBonusPointsPerPowerup,
             autoBonusGamePointThreshold, autoBonusPointsPerBingo, autoBonusPointsPerPowerup, useRNGPowerups,
             RNGCellDaubRate, EndRoundTime, RNGDaubShiftWeight, RNGBingoShiftWeight, maxSpeed, delayBeforeFirstCall,
             cardResponseDelay, perBallDelay, powerupStagger, powerupDaubTravelTime, powerupDispersalDelay,
             perColumnDelay)
TABLE_RECORD(RDStageAsset, assetBundle, stagePrimaryColorHex, stageSecondaryColorHex, stageTitleColorHex,
             stageBannerColorHex, isHolofoil, stageIconPath, stageBGPath, stageSeperator, stageIntroAssetPath,
             stageTitleAssetPath, stageAnimationObjectPath, stageMasteryDauberPath, stageCharacterEnterSounds,
             stageCharacterExitSounds, stageCharacterCelebrateSounds, stageMusic, bonusMusic)
JSON_FIELDS(RDStageMastery::MasteryTier, rarity, totalPieces, weight, completionReward, extraPieceReward)
TABLE_RECORD(RDStageMastery, masteryTiers)
TABLE_RECORD(RDStageEvent, userSegments, stageReference, hudIconReference, lobbyBanner, alertReference, lobbyID,
             eventSchedule)

std::string_view RDStage::MasteryStoneImage(RDDauber::ItemRarity rarity) {
  using enum RDDauber::ItemRarity;
  // There is no default label, so compilers that warn about unhandled enumerators can point to a
  // rarity added without a picture. The views refer to string literals and stay valid for the
  // whole run.
  switch (rarity) {
    case Common:
      return "Assets/Bundles/Local/StageMasteryStone_0.png";
    case Uncommon:
      return "Assets/Bundles/Local/StageMasteryStone_1.png";
    case Rare:
      return "Assets/Bundles/Local/StageMasteryStone_2.png";
    case Epic:
      return "Assets/Bundles/Local/StageMasteryStone_3.png";
    case Legendary:
      return "Assets/Bundles/Local/StageMasteryStone_4.png";
    // This file name has no number and says Stones, so the path can't be computed from the rarity.
    case Mastery:
      return "Assets/Bundles/Local/StageMasteryStones_Complete.png";
  }
  // Reached for a value without a case. The empty view's data() is null, so test empty() before
  // using it as a C string.
  return {};
}

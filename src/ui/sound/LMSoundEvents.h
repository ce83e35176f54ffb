// What the game sounds like: every moment that has a sound. The name is that of the event in the sound data, the number
// is what screens and tables store.
#pragma once
#include "engine/base/Record.h"

enum class SoundCategory : int { SFX, BGM, BingoCaller };  // effects, music, the ball caller
JSON_ENUM(SoundCategory, SFX, BGM, BingoCaller)

struct LMSoundEvents {
  enum class EventKey : int {
    OnCellStateChangeBingo = 6,
    OnCellDaubbed = 7,
    OnCardSingleBingo = 9,
    OnCardDoubleBingo = 10,
    OnCardTripleBingo = 11,
    OnCardMegaBingo = 12,
    OnGameCountdown = 13,
    OnGameStart = 14,
    OnBetIncremented = 15,
    OnBetDecremented = 16,
    OnButtonClick = 18,
    OnPlayButtonClick = 19,
    OnBackButtonClick = 20,
    OnMasteryButtonClick = 21,
    OnLeaderboardButtonClick = 22,
    OnCollectButtonClick = 25,
    OnWindowViewHide = 27,
    OnWindowViewShow = 28,
    OnBallCalled = 30,
    OnEnterLobby = 31,
    OnEnterGame = 32,
    OnEnterBonus = 33,
    OnCardsPlayedIncrement = 35,
    OnCardsPlayedDecrement = 36,
    OnPowerupMeterFill = 40,
    OnPowerupMeterFull = 41,
    OnCoinRollUp = 45,
    OnCoinRollUpComplete = 46,
    OnXPBalloonClicked = 47,
    OnAmazingWinCelebration = 60,
    OnBigWinCelebration = 61,
    OnHugeWinCelebration = 62,
    OnMegaWinCelebration = 63,
    OnEpicWinCelebration = 64,
    OnExtraDaubActivated = 70,
    OnDoubleDaubActivated = 71,
    OnInstantBingoActivated = 72,
    OnXpTileActivated = 73,
    OnCoinTileActivated = 74,
    OnGemTileActivated = 75,
    OnMasteryTileActivated = 76,
    OnBonusRoundTileActivated = 77,
    OnCharacterEnter = 100,
    OnCharacterExit = 101,
    OnCharacterCelebrate = 102,
    OnGameSetupUISlideIn = 108,
    OnGameSetupUISlideOut = 109,
    OnGameUISlideIn = 110,
    OnGameUISlideOut = 112,
    OnGameSummaryUISlideIn = 113,
    OnGameSummaryUISlideOut = 114,
    OnSlotReelStart = 120,
    OnSlotReelSpin = 121,
    OnSlotReelStop = 122,
    OnRoundEndCelebrate = 130,
    OnBonusRoundEndCelebrate = 135,
    OnColumnDaubPass = 140,
    OnLevelUp = 150,
    OnStageUnlock = 151,
    OnDauberUnlock = 152,
    OnRewardPopupShow = 153,
    OnRewardPopupCollect = 154,
    OnSplashScreenEnter = 160,
    OnSplashScreenExit = 161,
    OnFiftyFiftySpin = 170,
    OnFiftyFiftyStop = 171,
    OnFiftyFiftyStopLose = 172,
    OnPrizeWheelSpin = 175,
    OnPrizeWheelStop = 176,
    OnPrizeWheelStopLose = 177,
    OnGoalToaster = 200,
    OnGoalRedeem = 201,
    OnStageSelected = 220,
    OnStageModeToggle = 221,
    OnCollectionPointMerge = 230,
    OnMysteryBoxOpen = 240,
    OnPayoutNumberSpin = 241,
    OnGachaOpenPack = 250,
    OnGachaCardEnter = 251,
    OnGachaCardExit = 252,
    OnGachaSummary = 253,
    OnGachaRewardDupe = 254,
    OnPurchaseArrived = 300,
    OnDauberSetFinished = 301,
    OnResult = 302,      // of an event in which many played: a season, a race
    OnJackpotWon = 303,  // the smallest, the middle one, the greatest
    OnDauberLastLevel = 304,
  };
};

// The sound data searches its banks in this order.
#define LM_MENU_SOUNDS                                                                                               \
  OnBetIncremented, OnBetDecremented, OnButtonClick, OnPlayButtonClick, OnBackButtonClick, OnMasteryButtonClick,     \
      OnLeaderboardButtonClick, OnCollectButtonClick, OnWindowViewHide, OnWindowViewShow, OnCardsPlayedIncrement,    \
      OnCardsPlayedDecrement, OnCoinRollUp, OnCoinRollUpComplete, OnLevelUp, OnStageUnlock, OnDauberUnlock,          \
      OnRewardPopupShow, OnRewardPopupCollect, OnSplashScreenEnter, OnSplashScreenExit, OnGoalToaster, OnGoalRedeem, \
      OnStageSelected, OnStageModeToggle, OnGachaOpenPack, OnGachaCardEnter, OnGachaCardExit, OnGachaSummary,        \
      OnGachaRewardDupe, OnPurchaseArrived, OnDauberSetFinished, OnResult, OnDauberLastLevel
#define LM_MUSIC_SOUNDS OnEnterLobby, OnEnterGame, OnEnterBonus
#define LM_GAME_SOUNDS                                                                                                 \
  OnGameCountdown, OnGameStart, OnCellStateChangeBingo, OnCellDaubbed, OnCardSingleBingo, OnCardDoubleBingo,           \
      OnCardTripleBingo, OnCardMegaBingo, OnPowerupMeterFill, OnPowerupMeterFull, OnExtraDaubActivated,                \
      OnDoubleDaubActivated, OnInstantBingoActivated, OnXpTileActivated, OnCoinTileActivated, OnGemTileActivated,      \
      OnMasteryTileActivated, OnBonusRoundTileActivated, OnCharacterExit, OnCharacterEnter, OnCharacterCelebrate,      \
      OnGameSetupUISlideIn, OnGameSetupUISlideOut, OnGameUISlideIn, OnGameUISlideOut, OnSlotReelStart, OnSlotReelSpin, \
      OnSlotReelStop, OnGameSummaryUISlideIn, OnGameSummaryUISlideOut, OnRoundEndCelebrate, OnColumnDaubPass,          \
      OnMysteryBoxOpen, OnXPBalloonClicked, OnPayoutNumberSpin, OnAmazingWinCelebration, OnBigWinCelebration,          \
      OnHugeWinCelebration, OnMegaWinCelebration, OnEpicWinCelebration, OnJackpotWon
#define LM_BONUS_SOUNDS                                                                                 \
  OnBonusRoundEndCelebrate, OnFiftyFiftySpin, OnFiftyFiftyStop, OnFiftyFiftyStopLose, OnPrizeWheelSpin, \
      OnPrizeWheelStop, OnPrizeWheelStopLose

JSON_ENUM(LMSoundEvents::EventKey, LM_MENU_SOUNDS, LM_MUSIC_SOUNDS, LM_GAME_SOUNDS, LM_BONUS_SOUNDS,
          OnCollectionPointMerge, OnBallCalled)

// Settings of stages that change while an event runs.
#pragma once
#include "refdata/records/BonusGameRecords.h"
#include "refdata/records/GameEventRecord.h"

struct RDGameModifier : BaseEntityDocument {
  // The stage keeps its own setting unless the override is enabled.
  template <class T>
  struct Optional {
    bool enable = false;
    T value{};
    JSON_RECORD(Optional, enable, value)
  };
  using OptionalINT = Optional<int>;
  using OptionalFLOAT = Optional<float>;
  template <class Record>
  using OptionalString = Optional<Ref<Record>>;
  using OptionalBonusGameType = Optional<RDBonusGame::BonusGameType>;
  template <class Record>
  struct OptionalListString {
    bool enable = false;
    Refs<Record> values;
    JSON_RECORD(OptionalListString, enable, values)
  };

  bool AllStages = false;
  Refs<RDStage> stageReferences;  // which ones, unless it is all
  OptionalINT unlockLevel;
  OptionalINT minimumBetPerRound;
  OptionalINT megaBingoUnlockTier;
  OptionalFLOAT baseXpPerRound;
  OptionalString<RDStageMastery> masteryReference;
  OptionalListString<RDJackpot> jackpots;
  std::vector<OptionalFLOAT> bingoPayoutMultiplier;
  OptionalFLOAT collectionPointMultiplier;
  OptionalString<RDPowerupMachine> powerupMachineRef;
  OptionalINT riggedBingos;
  OptionalINT shadowCardThreshold;
  OptionalString<RDClickable> clickable;
  OptionalBonusGameType bonusGameType;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDGameModifierEvent : BaseEntityDocument, IRDGameEvent {
  Ref<RDGameModifier> gameModifier;
  Ref<RDEventSchedule> schedule;
  Ref<RDAlert> alertRef;
  Ref<RDHudIcon> hudIconReference;
  Ref<RDLobbyBanner> lobbyBanner;
  Ref<RDUserSegment> userSegment;
  JSON_LISTED_FROM(BaseEntityDocument)
  GAME_EVENT_ANSWERS(schedule, {userSegment}, hudIconReference, lobbyBanner)  // always one segment, even an empty one
};

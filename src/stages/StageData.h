#pragma once
#include "events/modifiers/GameModifier.h"
#include "stages/StageMastery.h"
#include "stages/jackpots/Jackpot.h"
#include "stages/machines/PowerupMachine.h"

class LumoraGame;
class StageEvent;

// A stage as the whole game sees it. It has no state of its own: whatever depends on the player, the time or an event
// is worked out when it is asked.
class StageData {
 public:
  StageData(LumoraGame& game, std::shared_ptr<const RDStage> stage, std::shared_ptr<const RDMode> mode,
            std::shared_ptr<const RDStageAsset> assets, StageMastery mastery)
      : m_stage(std::move(stage)),
        m_mode(std::move(mode)),
        m_assets(std::move(assets)),
        m_stageMastery(std::move(mastery)),
        m_game(game) {}

  // What a modifier can't change is read from these.
  const std::shared_ptr<const RDStage> m_stage;
  const std::shared_ptr<const RDMode> m_mode;
  const std::shared_ptr<const RDStageAsset> m_assets;
  const StageMastery m_stageMastery;
  const std::string& reference() const { return m_stage->reference; }
  static bool CompareStageDisplayOrder(const std::shared_ptr<StageData>& a, const std::shared_ptr<StageData>& b) {
    return a->m_stage->displayOrder < b->m_stage->displayOrder;
  }

  // The modifier in force for this stage; the first two rounds of a new player have their own. None: nothing changes.
  std::shared_ptr<const GameModifier> GetGameModifier() const;
  RDBonusGame::BonusGameType bonusGameType() const;
  std::string clickable() const;
  int shadowcardThreshold() const;
  float baseXpPerRound() const;
  int megaBingoUnlockTier() const;  // counted from 0
  int GetMinimumBetPerRound() const;
  int GetUnlockLevel() const;
  // In the order of their index, new ones on every call.
  std::vector<std::shared_ptr<Jackpot>> GetJackpots() const;
  bool HasJackpots() const { return !GetJackpots().empty(); }
  bool HasLeaderboards() const { return !m_stage->stageLeaderboards.empty(); }
  std::vector<PowerupMachine::ActivePowerup> SpinForPowerups() const;

  static constexpr int MainLobby = 1;
  bool IsStageEventRoom() const { return m_stage->lobbyID == 0; }  // hidden until an event opens it
  bool ActiveByEvent() const;
  // None for a stage that is always open, whatever events it may have.
  std::shared_ptr<StageEvent> GetEventThatOpensIt() const;
  bool IsUnlocked() const;

  // The stage's art. Without a bundle of its own it is always there.
  bool IsDownloaded() const;
  void DownloadStageBundle() const;

  // ---------- bets, in coins
  int GetMinimumBetPerCard(int numCards) const;
  // What may be bet at this level, one amount for each tier that it has opened.
  std::vector<int> GetValidBetTiers(int minimumBet, int level) const;
  int GetMaxBetPerRound(int userLevel) const;
  int GetMaxBetPerCard(int numCards, int level) const;
  int GetLowestCost(int level) const;     // of a round, with whatever cards
  int GetLevelForBet(int betTier) const;  // on which it opens
  int GetMegaBingoUnlockLevel() const { return GetLevelForBet(megaBingoUnlockTier()); }
  bool HasMasteryTiles() const;
  int GetMasteryTilesForBet(int betTier) const;

  // ---------- by the cards that are played
  float GetCallInterval(int numCards) const;  // seconds
  float GetReelIdleTime(int numCards) const;
  float GetBonusGameThreshold(int cardOptionIndex) const;
  float GetBonusPointsPerBingo(int cardOptionIndex) const;
  float GetBonusPointsPerPowerup(int cardOptionIndex) const;

 private:
  // The value of a record, unless the modifier in force sets another.
  template <class Override, class Value>
  Value Modified(Override RDGameModifier::*field, const Value& recordValue) const {
    const auto modifier = GetGameModifier();
    return modifier && (*modifier->m_gameModifier.*field).enable ? Value((*modifier->m_gameModifier.*field).value)
                                                                 : recordValue;
  }
  bool IsAutoDaub(int cardOptionIndex) const;
  LumoraGame& m_game;
};

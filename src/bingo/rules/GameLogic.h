#pragma once
#include <memory>

#include "bingo/rules/GameData.h"
#include "bingo/rules/IGameLogicViewBinding.h"
#include "bingo/rules/PowerupLogic.h"

class StandardCardGenerator;

// Plays one round: it makes the round's state and power-ups, counts bingos as cells are daubed, hands tiles to the
// summary and tells the view binding. It has no clock: whoever owns it calls the balls, so a whole round runs in a
// loop.
//
//   GameLogic logic(view);
//   logic.Configure(config);
//   logic.OnGameStarted();
//   while (logic.m_gameData->CallBall()) ...   // touch cells, unless they daub themselves
class GameLogic {
 public:
  explicit GameLogic(IGameLogicViewBinding& viewBindings) : m_viewBindings(viewBindings) {}
  virtual ~GameLogic() = default;

  void Configure(std::shared_ptr<const GameLogicConfig> config,
                 std::shared_ptr<GameSummaryData> summary = std::make_shared<GameSummaryData>(),
                 engine::Random& random = engine::TheRandom());
  void OnGameStarted();  // daubs the free centres
  // Daubs a called number; any other touch does nothing.
  void OnCellTouched(int column, int row, int cardIndex);
  // For each card, what it lacks at most so many cells of.
  std::vector<BingoList> GetAllNearBingos(int maxMissingDaubs) const;
  // Gives every card its near bingos and tells how many there are.
  int UpdateNearBingos();

  // From the round's state and power-ups.
  void OnPowerupActivated(const PowerupData& powerup) { m_viewBindings.OnPowerupActivated(powerup); }
  void OnNextPowerupReady(const PowerupData* powerup) { m_viewBindings.OnNextPowerupReady(powerup); }
  void OnPowerupLevelChanged(const PowerupData& powerup) { m_viewBindings.OnPowerupLevelChanged(powerup); }
  void OnCardStateChanged(CardData& card) { m_viewBindings.OnCardStateChanged(card); }
  void OnCellRewardAdded(CardCellData& cell) { m_viewBindings.OnCellRewardAdded(cell); }
  void OnBallCalled(std::span<const BallData> balls, std::span<const BallData> nextBalls);
  void OnCellStateChanged(CardCellData& cell, bool validateBingo);

  std::unique_ptr<GameData> m_gameData;
  std::unique_ptr<PowerupLogic> m_powerupLogic;

 protected:
  virtual std::unique_ptr<StandardCardGenerator> CreateCardGenerator();
  // A jackpot tile on a new bingo; a game with jackpots also tells which one it wins.
  virtual void OnJackpotTileCollected(CardCellData& cell);
  IGameLogicViewBinding& m_viewBindings;

 private:
  void DoBingoCheck(CardData& card);
  void CollectBingoRewards(CardCellData& cell);
  void GrantCellRewards(CardCellData& cell);
};

#pragma once
#include <memory>
#include <span>
#include <vector>

#include "bingo/rules/BallData.h"
#include "bingo/rules/PowerupData.h"

class CardCellData;
class CardData;
class Jackpot;

// Here a round tells what happens, at once and in this order of events. Listeners override what they want to hear.
class IGameLogicViewBinding {
 public:
  virtual ~IGameLogicViewBinding() = default;
  virtual void OnPowerupActivated(const PowerupData&) {}
  virtual void OnNextPowerupReady(const PowerupData* /*may be none*/) {}
  virtual void OnPowerupLevelChanged(const PowerupData&) {}
  virtual void OnPowerupsRolled(const std::vector<PowerupData>&) {}
  virtual void OnCardStateChanged(CardData&) {}  // the card counts another number of bingos
  virtual void OnCellRewardAdded(CardCellData&) {}
  virtual void OnBingosChanged(int /*bingosOfTheCard*/) {}
  virtual void OnBallCalled(std::span<const BallData> /*balls*/, std::span<const BallData> /*nextBalls*/) {}
  virtual void OnCellStateChanged(CardCellData&, bool /*validateBingo*/) {}
  virtual void OnBonusPointsChanged(float /*total*/) {}
  virtual void OnBingoCellRewardCollected(CardCellData&) {}
  virtual void OnJackpotWon(int /*winningIndex*/, const std::vector<std::shared_ptr<Jackpot>>&, CardCellData&) {}
  virtual void StopReels() {}
};

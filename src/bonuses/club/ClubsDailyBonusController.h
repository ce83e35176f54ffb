// What a player may collect once a day, more in a club, and more still in a good one.
//
//   if (bonus.CanCollectBonus()) bonus.ClaimClubBonus();
#pragma once
#include <string>

#include "core/VexoController.h"
#include "engine/base/DateTime.h"

class CasualGame;

class ClubsDailyBonusController : public VexoController {
 public:
  static constexpr const char* ClubsDailyBonusMetadata = "clubs_daily_bonus";  // the item
  explicit ClubsDailyBonusController(CasualGame& game) : m_game(game) {}

  engine::DateTime GetCurrentClaimTime() const;  // from then on the bonus can be collected; UTC
  int SecondsUntilNextCollect() const;
  bool CanCollectBonus() const { return SecondsUntilNextCollect() < 1; }
  bool IsDue() const;  // there is something to collect now
  int GetBaseValue() const;
  int GetLeagueBonus() const;
  int CurrentBonusQuantity() const { return GetBaseValue() + GetLeagueBonus(); }
  virtual int GetBaseSettingValue() const { return 1; }  // without a club
  virtual std::string GetHardCurrencyReference() const;
  virtual bool ClaimClubBonus();  // whether it was paid
  void AdvanceClaimTime();        // to the next reset

 private:
  CasualGame& m_game;
};

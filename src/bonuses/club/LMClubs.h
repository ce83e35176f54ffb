// What this game says of its clubs: rounds bring them experience, and the daily bonus is in gems.
#pragma once
#include "analytics/CasualTallix.h"
#include "analytics/records/ClubRecords.h"
#include "bonuses/club/ClubsDailyBonusController.h"
#include "competition/clubs/Club.h"
#include "competition/clubs/ClubLevels.h"
#include "core/CasualGame.h"
#include "events/clubs/ClubPoints.h"

// Switches club levels on and names the item that ClubPoints uses for the club's experience, so
// that both sides mean the same one.
class LMClubLevels : public ClubLevels {
 public:
  LMClubLevels(CasualGame& game, CasualDataStoreController* dataStoreController)
      : ClubLevels(game, dataStoreController), m_lumora(game) {}

 protected:
  std::string GetClubXPItemReference() const override { return ClubPoints::ClubXPItem; }
  bool ClubLevelsEnabled() const override { return true; }
  void LogXPSubmitComplete(Club& club, int xpQuantity) override {
    m_lumora.m_tallixController->LogGenericEvent(
        "clubs", "club_xp_submit", CLogClubXPSubmit(xpQuantity, club.Experience(), club.GetCurrentLevel()));
  }

 private:
  CasualGame& m_lumora;
};

// Pays the bonus in the game's hard currency. The name is copied at construction, so the game must
// know it by then.
class LMClubsDailyBonus : public ClubsDailyBonusController {
 public:
  explicit LMClubsDailyBonus(CasualGame& game) : ClubsDailyBonusController(game), m_currency(game.HardCurrencyName()) {}
  std::string GetHardCurrencyReference() const override { return m_currency; }
  // With 0 here, a player who has neither a club nor a league bonus gets a quantity of 0, and
  // IsDue stays false.
  int GetBaseSettingValue() const override { return 0; }  // for who has no club

 private:
  const std::string m_currency;
};

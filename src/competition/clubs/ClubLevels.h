// What clubs reach with their experience. Members earn it as an item first, which is handed over to the club from time
// to time. A game that has such an item names it and says that levels are in use; here neither is so.
#pragma once
#include "economy/inventory/Outbox.h"
#include "refdata/DepotController.h"
#include "refdata/records/SocialRecords.h"

class CasualGame;
class Club;

class ClubLevels : public DepotController {
 public:
  ClubLevels(CasualGame& game, CasualDataStoreController* dataStoreController);
  void Update(float deltaTime) override;

  std::shared_ptr<const RDClubLevel> GetDataForLevel(int level) const;
  int GetLevelForXP(int xp) const;  // 0 below the first level
  int GetMaxLevel() const;
  // All 0 for a level without a record.
  int GetCummulativeXPRequiredForLevel(int level) const;
  int XPAtMaxLevel() const { return GetCummulativeXPRequiredForLevel(GetMaxLevel()); }
  int GetClubDailyBonusAmountForLevel(int level) const;

  // Hands over what the player has earned for his club; at the top level it is lost. From then on it arrives, or comes
  // back when he is no member any more.
  void SubmitPendingClubXp(std::function<void(bool success)> onComplete);

 protected:
  virtual std::string GetClubXPItemReference() const { return ""; }
  virtual void LogXPSubmitComplete(Club& /*club*/, int /*xpQuantity*/) {}
  virtual bool ClubLevelsEnabled() const { return false; }

 private:
  struct Parcel {
    std::string id, club;
    int xp = 0;
    bool Join(const Parcel& more);
    JSON_RECORD(Parcel, id, club, xp)
  };
  std::vector<std::shared_ptr<const RDClubLevel>> GetRecords() const;
  void Send(const Parcel& parcel, const Inventory::Outbox<Parcel>::Tell& tell);
  void OnGone(const Parcel& parcel, bool hasArrived);

  CasualGame& m_game;
  Inventory::Outbox<Parcel> m_parcels;
};

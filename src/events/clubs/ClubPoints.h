// What the player's rounds bring to his club: points for its league, and experience. Both wait among his items until
// he has a club to which they can go, and count there once.
//
//   clubPoints.Add(120);   // a round that was played while he has a club
#pragma once
#include "core/VexoController.h"
#include "economy/inventory/Outbox.h"

class CasualGame;

class ClubPoints : public VexoController {
 public:
  static constexpr const char* ClubXPItem = "club_xp";
  explicit ClubPoints(CasualGame& game);
  void Add(int points);
  std::function<bool()> WasInClub;     // at the last look: a game that began without a network doesn't know his club
  void SendSoon() { m_isDue = true; }  // what is still here

  void Update(float deltaTime) override;
  void OnDataUpdated() override;

 private:
  struct Parcel {
    std::string id, club;
    int points = 0;
    bool Join(const Parcel& more);
    JSON_RECORD(Parcel, id, club, points)
  };
  using Tell = Inventory::Outbox<Parcel>::Tell;
  void TakeUpOldParcel();
  void Pack();
  void SendToClub(const Parcel& parcel, const Tell& tell);
  void OnGone(const Parcel& parcel, bool hasArrived);
  void SendPart(const Parcel& parcel, const Tell& tell);

  CasualGame& m_game;
  Inventory::Outbox<Parcel> m_points;
  Inventory::Outbox<Parcel> m_parts;  // of what has arrived: his own, among the club's members
  bool m_isDue = false;
};

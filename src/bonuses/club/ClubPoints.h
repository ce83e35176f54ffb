// What the player's rounds bring to his club: points for its league, and experience. Both wait among his items until
// they have arrived there.
//
//   clubPoints.Add(120);   // a round that was played while he has a club
//
// Points leave in parcels. One is written down with its key, here and at the inventory service, before it leaves, and
// the services know it again by that: so each counts once, whatever the network does, whenever the game ends, and also
// when another of the player's devices sends it once more.
#pragma once
#include <string>

#include "core/VexoController.h"
#include "economy/inventory/KeptNotes.h"

class CasualGame;

class ClubPoints : public VexoController {
 public:
  static constexpr const char* ClubXPItem = "club_xp";
  explicit ClubPoints(CasualGame& game);
  void Add(int points);
  void SendSoon() { m_isDue = true; }  // what is still here
  bool IsSending() const { return m_isDue || m_isSending; }

  void Update(float deltaTime) override;
  void OnDataUpdated() override;

 private:
  struct Parcel {
    std::string key;  // empty: there is none
    std::string club;
    int points = 0;
    bool isCounted = false;  // for the club
    JSON_RECORD(Parcel, key, club, points, isCounted)
  };
  bool Pack();
  void Send(const Parcel& parcel);
  void OnCounted(Parcel parcel);  // for the club; then it counts for the player among its members
  void TakeBack(const Parcel& parcel);
  void Finish(bool success);

  CasualGame& m_game;
  const Inventory::KeptNotes<Parcel> m_parcel;
  bool m_isDue = false, m_isSending = false;
  float m_retryIn = 0;  // seconds; 0: nothing has failed
};

// What happens in the player's club while he is elsewhere: who wants to join, who invites him, whether he still belongs
// there, and how the season has ended. The lobby looks from time to time:
//
//   clubNews.Look();
//   if (auto result = clubNews.GetSeasonResult()) ...
//
// What he hasn't seen yet is kept with his items.
#pragma once
#include <optional>
#include <string>

#include "core/VexoController.h"
#include "economy/inventory/KeptNotes.h"
#include "events/leagues/SeasonResult.h"

class CasualGame;
class Club;
class ClubPoints;

class ClubNews : public VexoController {
 public:
  static constexpr float LookInterval = 180;  // seconds
  ClubNews(CasualGame& game, ClubPoints& points, std::function<bool()> isBonusDue);

  void Look(std::function<void(bool hasAnswered)> onClub = {});  // once it is known which club he has
  void OnLeft();                                                 // by himself, if the service says so at the next look
  bool HasNews() const;                                          // something waits for him on the club's page

  std::string TakeLostClub();  // the name of the one that he no longer belongs to; told once
  bool TakeNewClub();          // whether he hasn't been welcomed in his; told once
  std::optional<SeasonResult> GetSeasonResult() const;
  void ForgetSeasonResult();

 private:
  struct Notes {
    std::string club, name;  // the one that he belonged to at the last look
    std::string lost;        // the name of one that he hasn't left himself
    bool isNew = false;      // he has come into it since he was last there
    std::vector<SeasonResult> results;
    JSON_RECORD(Notes, club, name, lost, isNew, results)
  };
  void LookAtSeason();
  void LookWhoAsks(const std::shared_ptr<Club>& club);
  void Remember(const std::shared_ptr<Club>& club);

  CasualGame& m_game;
  ClubPoints& m_points;
  const std::function<bool()> m_isBonusDue;  // the club's daily one
  const Inventory::KeptNotes<Notes> m_notes;
  int m_invitations = 0;
  bool m_hasLeft = false;
};

// What the player has won in his club's league: once a season is over, it is sent to his inbox, and that once.
//
// A season counts as paid from the moment in which all is known that the prize depends on, and not before. So the game
// may ask as often as it likes.
#pragma once
#include "economy/inventory/KeptNotes.h"
#include "events/leagues/League.h"
#include "events/leagues/LeagueSavedData.h"
#include "events/leagues/SeasonResult.h"

class CasualGame;
class LeaguesController;

class SeasonPrizes {
 public:
  using OnDone = League::OnDone;
  SeasonPrizes(CasualGame& game, LeaguesController& leagues);

  // Of the season that ended last. False: there is nothing to send.
  void Send(EntityType entityType, OnDone onComplete);
  void NotePlayed(const LeaderboardKey& board);  // before the player's points for it leave

 private:
  struct Result;
  using ResultPtr = std::shared_ptr<Result>;
  void AskForResults(const ResultPtr& result);
  void AskForSeason(const ResultPtr& result, const std::string& leagueId, std::optional<int> older);
  void TakeResults(const ResultPtr& result);
  std::optional<PlayedSeason> FindPlayedSeason() const;  // the next one to ask for
  bool IsHandled(const Result& result) const;
  void MarkAsHandled(const Result& result);
  std::string Pay(Result& result);  // answers how it went
  static SeasonResult Describe(const Result& result);
  void Finish(const ResultPtr& result, const std::string& status);

  CasualGame& m_game;
  LeaguesController& m_leagues;
  const Inventory::KeptNotes<std::vector<PlayedSeason>> m_played;
  int m_lastAsked = 0;  // the end of a played season
};

// The whole game of one player whose game remembers the seasons of leagues, with all that he does with others at the
// local services. Its tables come from there, too:
//
//   SetRecord(m_server, "Features_2_1", "enable_club_leagues", {});
//   LeagueGame amara(m_server, "amara");
//   const std::string club = EnterClub(amara);
//   amara->m_leagues->PostScore(EntityType::Club, 5, "round", {});
//   amara.Settle();
#pragma once
#include "competition/clubs/ClubsController.h"
#include "economy/inventory/MetadataItem.h"
#include "events/leagues/LeaguesController.h"
#include "kit/MailGame.h"
#include "services/ReferenceTables.h"

class LeagueLumora : public MailLumora {
  COMPONENT_HERE(LeagueLumora, MailLumora)
 public:
  int repliesBeforeLoss = -1;     // then one doesn't arrive
  int repliesBetweenLosses = -1;  // from then on; -1: no other is lost
  void WebSend(std::shared_ptr<WebRequest> request) override {
    request->OnComplete = [this, tell = request->OnComplete](const WebResponse& response, const WebRequest& asked) {
      const bool isLost = repliesBeforeLoss >= 0 && repliesBeforeLoss-- == 0;
      if (isLost) repliesBeforeLoss = repliesBetweenLosses;
      if (tell) tell(isLost ? WebResponse(false, "", "") : response, asked);
    };
    MailLumora::WebSend(std::move(request));
  }

  std::shared_ptr<const CasualEnvironment> CreateEnvironment() override {
    auto environment = std::make_shared<CasualEnvironment>(*MailLumora::CreateEnvironment());
    environment->refDataServiceURL = Url("/refdata");
    environment->scoreboardURL = Url("/scoreboard/api");
    environment->clubsURL = Url("/club/api");
    environment->leagueURL = Url("/league/api");
    environment->teamsURL = Url("/team/api");
    return environment;
  }
};
using LeagueGame = MailGameOf<LeagueLumora>;

inline void SetRecord(services::Server& server, const char* table, const char* reference,
                      const engine::JsonValue& fields) {
  services::ReferenceTables::Change(server.GetDatabase(), table, reference, fields);
}

// Both clocks move; the player stays signed in.
inline void GoTo(int time, services::Server& server, LeagueGame& game) {
  server.SetTime(time);
  MailLumora::token = services::IssueAccessToken(server, game->GetUserID());
  game->m_time->Configure(0, 0, time);
}

// Into that club, or into a new one. Answers its id.
inline std::string EnterClub(LeagueGame& game, const std::string& club = "") {
  if (club.empty()) {
    game->m_clubs->CreateClub({.name = game->GetUserID() + "'s club"}, "", {});
  } else {
    game->m_clubs->JoinClub(club, "", {});
  }
  game.Settle();
  return game->GetClubID().value();
}

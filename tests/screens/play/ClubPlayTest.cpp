// What a round of the real game brings the club of its player.
#include "competition/clubs/ClubsController.h"
#include "kit/ServicesTest.h"
#include "screens/play/Player.h"

class ClubPlayTest : public ServicesTest {};

TEST_F(ClubPlayTest, ARoundBringsTheClubPoints) {
  Player player(m_server);
  player.ComeToLobby();
  auto& clubs = *Player::Game().m_clubs;
  clubs.CreateClub({.name = "Sunny Ducks"}, "", {});
  player.WaitFor("the club", [&] { return clubs.GetClub() != nullptr; });
  player.ChooseStage("Coconut Cove");
  player.StartRound(Cards::ByHand);
  player.PlayRound();  // a newcomer's first one has bingos
  player.WaitFor("the points", [&] {
    const auto rows =
        m_server.GetDatabase().Run("SELECT points FROM league_points WHERE entity = ?", {clubs.GetClub()->ClubID()});
    return !rows.empty() && rows[0].Int(0) > 0;
  });
}

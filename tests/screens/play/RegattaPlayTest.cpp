// The Island Regatta through its days: its page comes by itself and gives the player his team, his rounds count, and
// when it is over his prize lies in the inbox, once.
#include <gmock/gmock.h>

#include "accounts/inbox/PlatformInbox.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "events/teams/TeamLeaderboardEvents.h"
#include "kit/ServicesTest.h"
#include "screens/play/Player.h"

namespace {

class RegattaPlayTest : public ServicesTest {
 protected:
  void SetTime(const char* time) { m_server.SetTime(engine::DateTime::Parse(time).value().ToUnix()); }
  static TeamLeaderboardEvent& Event() { return *Player::Game().m_teamLeaderboardEvents->Get("island_regatta"); }
  static void Connect(Player& player) {
    player.ComeToLobby();
    player.Connect();
    Player::Game().m_inventory->Transaction("xp", int(ExpUtils::TotalExpForLevel(6)), "gift", "test");
  }
  static void WaitForPage(Player& player) {
    player.WaitFor("the page of the regatta", [&] {
      if (player.Scene() == "Lobby") player.ClosePopups();
      return player.Scene() == "TeamEvent" && player.Find("Event/Rows");
    });
  }
  static int CountPrizes() {
    int prizes = 0;
    for (auto& message : Player::Game().m_platformInbox->GetUnreadMessages())
      prizes += message->msgData.text.find("Coins") != std::string::npos && message->From() == "Island Regatta";
    return prizes;
  }
};

}  // namespace

TEST_F(RegattaPlayTest, LivesItsDays) {
  SetTime("2027-01-15T12:00:00Z");
  std::string team;
  {
    Player player(m_server);
    Connect(player);
    player.PressBack();
    WaitForPage(player);
    team = Event().GetTeamForUser().value().m_eventTeamData.teamName;
    player.WaitFor("his boat", [&] { return player.Find("Join/Go"); });
    player.Pass(1);
    player.Tap("Join/Go");
    player.Pass(2);
    EXPECT_FALSE(player.Find("Own/More")) << "he has no place yet";
    player.Tap("Own/GoOn");
    player.WaitFor("the setup", [&] { return player.Scene() == "GameSetup" && player.Find("Play"); });
    player.Pass(2);
    player.ClosePopups();  // how to play
    player.StartRound(Cards::Two);
    player.PlayRound();
    player.FindWayToLobby();
    player.Pass(15);
  }
  SetTime("2027-01-18T23:58:00Z");
  {
    Player player(m_server);
    player.ComeToLobby();
    player.Pass(5);
    player.ClosePopups();
    EXPECT_EQ(player.Scene(), "Lobby") << "the page comes by itself only once";
    player.WaitFor("his team", [&] { return Event().GetTeamForUser().has_value(); });
    EXPECT_EQ(Event().GetTeamForUser()->m_eventTeamData.teamName, team);
    EXPECT_EQ(CountPrizes(), 0);
  }
  SetTime("2027-01-19T08:00:00Z");
  for (int visit = 0; visit < 2; ++visit) {
    Player player(m_server);
    player.ComeToLobby();
    player.Pass(30);
    player.WaitFor("his prize", [&] { return CountPrizes() > 0; });
    EXPECT_EQ(CountPrizes(), 1);
    EXPECT_FALSE(Event().IsResourceActive());
  }
}

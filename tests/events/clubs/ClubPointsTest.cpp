// What rounds bring to a club, at the local services: it arrives once, whatever happens on the way.
#include "events/clubs/ClubNews.h"
#include "events/clubs/ClubPoints.h"
#include "kit/CapturedLog.h"
#include "kit/LeagueGame.h"
#include "kit/ServicesTest.h"

using services::Trouble;

namespace {

class ClubPointsTest : public ServicesTest {
 protected:
  int Sum(const char* query, const std::string& id) {
    const auto rows = m_server.GetDatabase().Run(query, {id});
    return rows.empty() ? 0 : int(rows[0].Int(0));
  }
  int PointsOf(const std::string& club) { return Sum("SELECT sum(points) FROM league_points WHERE entity = ?", club); }
  int PartOf(const std::string& player) { return Sum("SELECT sum(score) FROM scores WHERE entity = ?", player); }
  // As often as the game would try in some minutes.
  static void Deliver(LeagueGame& game) {
    for (int i = 0; i < 4; ++i) {
      game->m_clubPoints->SendSoon();
      game.Settle();
    }
  }
  CapturedLog m_log;
};

}  // namespace

TEST_F(ClubPointsTest, ArriveOnceWhicheverReplyIsLost) {
  LeagueGame amara(m_server, "amara");
  const std::string club = EnterClub(amara);
  bool isLost = true;
  for (int reply = 0; isLost; ++reply) {
    amara->m_clubPoints->Add(10);
    amara->repliesBeforeLoss = reply;
    Deliver(amara);
    isLost = amara->repliesBeforeLoss < 0;
    amara->repliesBeforeLoss = -1;
    Deliver(amara);
    EXPECT_EQ(PointsOf(club), 10 * (reply + 1)) << "without reply " << reply;
    EXPECT_EQ(PartOf("amara"), 10 * (reply + 1)) << "without reply " << reply;
  }
  EXPECT_EQ(amara.Owned("league_points"), 0);
}

TEST_F(ClubPointsTest, WaitForTheNextStart) {
  std::string club;
  {
    LeagueGame amara(m_server, "amara");
    club = EnterClub(amara);
    m_server.Disturb(Trouble::Fail, "/league");
    m_server.Disturb(Trouble::Rubbish, "/league", 100);  // a network that wants a login first answers everything
    amara->m_clubPoints->Add(10);
    amara->m_clubPoints->Add(5);
    Deliver(amara);
    EXPECT_EQ(PointsOf(club), 0);
  }
  m_server.Calm();
  LeagueGame again(m_server, "amara");
  Deliver(again);
  EXPECT_EQ(PointsOf(club), 15);
  EXPECT_EQ(PartOf("amara"), 15);
}

TEST_F(ClubPointsTest, OfAGameThatBeganOfflineAreKept) {
  std::string club;
  {
    LeagueGame amara(m_server, "amara");
    club = EnterClub(amara);
    amara->m_clubNews->Look();
    amara.Settle();
  }
  m_server.Disturb(Trouble::Fail, "/club", 100);
  LeagueGame again(m_server, "amara");
  ASSERT_FALSE(again->GetClubID());
  again->m_clubPoints->Add(10);
  Deliver(again);
  m_server.Calm();
  again->m_clubNews->Look();
  Deliver(again);
  EXPECT_EQ(PointsOf(club), 10);
  EXPECT_EQ(again->m_clubs->GetClub()->Experience(), 0) << "not asked for since";
}

TEST_F(ClubPointsTest, ArriveAlsoWhenTheVersionBeforeHasSentThem) {
  LeagueGame amara(m_server, "amara");
  const std::string club = EnterClub(amara);
  amara->m_inventory->GetItem("league_points")
      ->SetItemTrait("parcel", engine::JsonValue{{"key", "k"}, {"club", club}, {"points", 40}, {"isCounted", false}});
  Deliver(amara);
  EXPECT_EQ(PointsOf(club), 40);
  EXPECT_EQ(PartOf("amara"), 40);
}

TEST_F(ClubPointsTest, BelongToOneClubOnly) {
  for (const Trouble trouble : {Trouble::Fail, Trouble::LoseReply}) {
    const std::string player = trouble == Trouble::Fail ? "amara" : "ben";
    LeagueGame game(m_server, player);
    const std::string first = EnterClub(game);
    m_server.Disturb(trouble, "/league/api/entities");
    game->m_clubPoints->Add(30);
    game.Settle();
    game->m_clubs->GetClub()->LeaveClub({});
    game.Settle();
    const std::string second = EnterClub(game);
    Deliver(game);
    EXPECT_EQ(PointsOf(first), trouble == Trouble::Fail ? 0 : 30) << player;
    EXPECT_EQ(PointsOf(second), trouble == Trouble::Fail ? 30 : 0) << player;
  }
}

TEST_F(ClubPointsTest, BringTheClubExperience) {
  LeagueGame amara(m_server, "amara");
  EnterClub(amara);
  amara->m_clubPoints->Add(6'000);
  Deliver(amara);
  amara->m_clubNews->Look();
  amara.Settle();
  EXPECT_EQ(amara->m_clubs->GetClub()->Experience(), 6'000);
  EXPECT_EQ(amara->m_clubs->GetClub()->GetCurrentLevel(), 2);
}

TEST_F(ClubPointsTest, BringExperienceOnceWhicheverReplyIsLost) {
  LeagueGame amara(m_server, "amara");
  EnterClub(amara);
  for (const Trouble trouble : {Trouble::Fail, Trouble::LoseReply}) {
    m_server.Disturb(trouble, "/club");
    amara->m_clubPoints->Add(10);
    amara.Settle();
    amara->m_clubPoints->Add(5);
    Deliver(amara);
  }
  amara->m_clubNews->Look();
  amara.Settle();
  EXPECT_EQ(amara->m_clubs->GetClub()->Experience(), 30);
  EXPECT_EQ(amara.Owned("club_xp"), 0);
}

TEST_F(ClubPointsTest, WinThePrizeOfEachSeasonOnceWhicheverReplyIsLost) {
  constexpr int kWeek = 7 * 24 * 3600;
  LeagueGame amara(m_server, "amara");
  EnterClub(amara);
  amara->m_clubNews->Look();
  amara.Settle();
  bool isLost = true;
  for (int reply = 0; isLost; ++reply) {
    amara->m_clubPoints->Add(10);
    Deliver(amara);
    GoTo(int(m_server.Time()) + kWeek, m_server, amara);
    std::map<std::string, int> before;
    for (const char* item : {"coins", "tokens"}) before[item] = amara.Owned(item);
    amara->repliesBeforeLoss = reply;
    for (int look = 0; look < 3; ++look) {
      amara->m_clubNews->Look();
      amara.Settle();
    }
    isLost = amara->repliesBeforeLoss < 0;
    amara->repliesBeforeLoss = -1;
    amara->m_platformInbox->QueryData();
    amara.Settle();
    amara.OpenAll();
    const auto result = amara->m_clubNews->GetSeasonResult();
    ASSERT_TRUE(result) << "without reply " << reply;
    amara->m_clubNews->ForgetSeasonResult();
    EXPECT_FALSE(result->prizes.empty());
    for (auto& [item, quantity] : result->prizes)
      EXPECT_EQ(amara.Owned(item) - before[item], quantity) << item << " without reply " << reply;
  }
}

TEST_F(ClubPointsTest, AreNotLostOnWhoeverIsRemoved) {
  std::string club;
  {
    LeagueGame ben(m_server, "ben");
    club = EnterClub(ben);
  }
  {
    LeagueGame amara(m_server, "amara");
    EnterClub(amara, club);
    amara->m_clubNews->Look();
    amara.Settle();
  }
  {
    LeagueGame ben(m_server, "ben");
    ben->m_clubs->GetClub()->KickUser("amara", {});
    ben.Settle();
  }
  LeagueGame amara(m_server, "amara");
  amara->m_clubNews->Look();
  amara.Settle();
  EXPECT_EQ(amara->m_clubNews->TakeLostClub(), "ben's club");
  EXPECT_EQ(amara->m_clubNews->TakeLostClub(), "");
}

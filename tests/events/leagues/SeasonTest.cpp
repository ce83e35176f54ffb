// Clubs in a league at the local services, from their first points to the prize.
#include <gmock/gmock.h>

#include "accounts/inbox/MessageData.h"
#include "economy/player/UserProfiler.h"
#include "kit/CapturedLog.h"
#include "kit/LeagueGame.h"
#include "kit/ServicesTest.h"
#include "services/RegularClubs.h"

using services::Trouble;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr int kMonday = 1'780'272'000, kWeek = 7 * 24 * 3600;  // 1 June 2026

// Sets up a small league on the local services and offers the steps that the tests share. Each
// LeagueGame is one device of a player; closing it leaves on the server what the player did, so a
// test can go on with another player or another device.
class SeasonTest : public ServicesTest {
 protected:
  // Bronze has two tiers, gold has three. The first club gets 1,000 coins, and of that the first member all, the second
  // half, and all others nothing.
  SeasonTest() {
    // An empty record is enough to switch the feature on; it takes "enabled" as false to switch it
    // off.
    Set("Features_2_1", "enable_club_leagues", engine::JsonValue::object());
    Set("GameSettings_2_1", "active_club_league", {{"value", "summer"}});
    Set("Leagues_2_1", "summer",
        {{"leagueId", "cup"},
         {"entityType", 1},
         {"numTop", 2},
         {"hasDailyBonus", true},
         {"leaguePointsUnlockCost", 100},
         {"doubleBingoMultiplier", 2},
         {"internalScaleSet", "members"},
         {"leagueDivisions", {"bronze", "gold"}}});
    Set("LeagueDivisions_2_4", "bronze", {{"displayName", "Bronze"}, {"leagueTiers", {"tier_1", "tier_2"}}});
    Set("LeagueDivisions_2_4", "gold", {{"displayName", "Gold"}, {"leagueTiers", {"tier_1", "tier_2", "tier_3"}}});
    for (int number = 1; number <= 3; ++number)
      Set("LeagueTiers_2_4", "tier_" + std::to_string(number),
          {{"displayNumber", number}, {"dailyBonus", number * 10}, {"rewardScaleSet", "first_club"}});
    // The three tiers share this prize, so a club that climbs from week to week still gets 1,000
    // coins.
    Set("RewardScaleSets_2_1", "first_club", {{"rewardGroup", "thousand"}, {"scaleSet", "first"}});
    Set("RewardGroups_2_1", "thousand",
        {{"Rewards", {{{"ItemName", "coins"}, {"QuantityMin", 1000}, {"QuantityMax", 1000}, {"IsScalable", true}}}}});
    // Covers exactly one rank. A rank without a bracket, such as the third member's, gets nothing.
    const auto bracket = [](int rank, double scalar) {
      return engine::JsonValue{{"lowerBound", rank}, {"upperBound", rank}, {"scalar", scalar}};
    };
    Set("ScaleSets_2_1", "first", {{"scaleSetEntries", {bracket(1, 1)}}});
    Set("ScaleSets_2_1", "members", {{"scaleSetEntries", {bracket(1, 1), bracket(2, 0.5)}}});
    // Shortly after the season's start on Monday, which leaves nearly a whole week to play.
    m_server.SetTime(kMonday + 100);
  }
  void Set(const char* table, const std::string& reference, const engine::JsonValue& fields) {
    SetRecord(m_server, table, reference.c_str(), fields);
  }

  // A round counts twice: for the club among the clubs, and for the member on the club's internal
  // board, which later decides the share of the prize.
  static void Win(LeagueGame& game, int points) {
    game->m_leagues->PostScore(EntityType::Club, points, "round", {});
    game->m_leagues->PostScoreToInternalLeaderboard(EntityType::Club, points, "round", {});
    game.Settle();
  }
  // True means that a season was paid. The value() throws if the callback never came, so each use
  // also checks that an answer is given.
  static bool AskForResults(LeagueGame& game) {
    std::optional<bool> isPaid;
    game->m_leagues->QueryResults(EntityType::Club, [&](bool success) { isPaid = success; });
    game.Settle();
    return isPaid.value();
  }
  static bool Load(LeagueGame& game, League& league) {
    std::optional<bool> isLoaded;
    league.QueryLeagueData([&](bool success) { isLoaded = success; });
    game.Settle();
    return isLoaded.value();
  }
  // Prizes come as reward letters, written here as sender and text; other unread messages are left
  // out.
  static std::vector<std::string> Letters(LeagueGame& game) {
    std::vector<std::string> letters;
    for (auto& message : game->m_platformInbox->GetUnreadMessages())
      if (message->msgData.type == InboxRewardMessageData::dataType)
        letters.push_back(message->From() + ": " + message->msgData.text);
    return letters;
  }
  // TakeCalls hands over the calls so far, so a second count begins where this one ended.
  int CountCalls(const std::string& pathStart) {
    int count = 0;
    for (auto& call : m_server.TakeCalls()) count += call.path.starts_with(pathStart);
    return count;
  }

  CapturedLog m_log;
};

}  // namespace

TEST_F(SeasonTest, ShowsTheClubAmongOthers) {
  std::string foxes;
  {
    // Ben's game closes at the end of this block, but his club stays on the server as a rival.
    LeagueGame ben(m_server, "ben");
    foxes = EnterClub(ben);
    Win(ben, 7);
  }
  LeagueGame amara(m_server, "amara");
  const std::string owls = EnterClub(amara);
  auto league = amara->m_leagues->GetCurrentLeague(EntityType::Club);
  ASSERT_TRUE(league);
  // There is no tier before the league has been loaded; once it is, the index is 0.
  EXPECT_EQ(amara->m_userProfiler->ClubLeagueTierIndex(), -1);
  Win(amara, 5);
  // Drops the calls made so far, so that the count below covers only the questions that follow.
  m_server.TakeCalls();
  std::string answers;
  const auto note = [&](bool success) { answers += success ? "+" : "-"; };
  // Asks once more from inside the callback, while another question waits outside. Along with the
  // Load below that makes four questions and one call.
  league->QueryLeagueData([&](bool success) {
    note(success);
    league->QueryLeagueData(note);
  });
  league->QueryLeagueData(note);
  amara.Settle();
  EXPECT_TRUE(Load(amara, *league));
  EXPECT_EQ(answers, "+++");
  EXPECT_EQ(CountCalls("/league"), 1) << "everybody gets the same answer, and it stands for a while";

  const auto describe = [](const RankedEntity& row) { return fmt::format("{} {} {}", row.Rank, row.Id, row.Score); };
  std::vector<std::string> rows;
  for (auto& row : league->GetTopEntities()) rows.push_back(describe(row));
  EXPECT_THAT(rows, ElementsAre("1 " + foxes + " 7", "2 " + owls + " 5"));
  EXPECT_EQ(describe(league->GetSelfEntity()), rows[1]);
  EXPECT_EQ(league->GetSelfTier()->GetDisplayName(), "Bronze I");
  // Tiers are numbered through all divisions: 0 and 1 are bronze, 2 to 4 gold, so 3 is Gold II and
  // 5 is past the end.
  EXPECT_EQ(league->GetTierByIndex(3)->GetDisplayName(), "Gold II");
  EXPECT_FALSE(league->GetTierByIndex(-1) || league->GetTierByIndex(5));
  EXPECT_EQ(league->GetSelfDivision()->TotalEntities, 2);
  // The index is that of a tier, not of a division: tier 3 lies in gold, which has three tiers.
  EXPECT_EQ(league->GetDivisionByIndex(3)->Tiers.size(), 3u);
  EXPECT_FALSE(league->GetDivisionByIndex(-1));
  const auto post = amara->m_leagues->GetPostData(EntityType::Club, "round", 5, true);
  EXPECT_EQ(post["division"], "Bronze");
  EXPECT_EQ(post.size(), 12u);
  // With numTop at 2, rank 3 is the first that doesn't go up.
  EXPECT_EQ(league->GetPromotionCuttoff(0), 3);
  EXPECT_EQ(league->GetDemotionCuttoff(0), INT32_MIN) << "there is nothing below";
  EXPECT_EQ(league->GetLeagueDailyBonus(), 10);
  EXPECT_EQ(amara->m_userProfiler->ClubLeagueTierIndex(), 0);

  // Brings the club to 10 points against 7, which makes it the first when the season ends.
  Win(amara, 5);
  EXPECT_FALSE(league->IsDataValid()) << "the club has more points now";
  EXPECT_TRUE(Load(amara, *league));
  GoTo(kMonday + kWeek, m_server, amara);
  EXPECT_FALSE(league->IsDataValid()) << "the season is over";
  EXPECT_TRUE(Load(amara, *league));
  EXPECT_EQ(league->SelfTierIndex(), 1) << "the first ones go up";
  amara->m_clubs->OnUserLeaveClub();
  EXPECT_FALSE(league->IsDataValid()) << "it is another club's";
}

// The player wins in the first week only. In the two weeks after it her club must have points
// nevertheless, and they can only come from the regulars.
TEST_F(SeasonTest, ShowsWhatRegularsCollectBeforeThePlayerDoes) {
  services::FoundClubsOfRegulars(m_server);
  LeagueGame amara(m_server, "amara");
  const std::string owls = EnterClub(amara, "regulars-owls");
  Win(amara, 5);
  for (int week = 1; week <= 2; ++week) {
    // Thursday of the week, so the regulars have had three days to play.
    GoTo(kMonday + week * kWeek + 3 * 24 * 3600, m_server, amara);
    const auto league = amara->m_leagues->GetCurrentLeague(EntityType::Club);
    ASSERT_TRUE(Load(amara, *league));
    EXPECT_EQ(league->GetSelfEntity().Id, owls) << "week " << week;
    EXPECT_GT(league->GetSelfEntity().Score, 0) << "week " << week;
  }
}

TEST_F(SeasonTest, RanksMembersByWhatTheyBringIn) {
  std::string club;
  {
    LeagueGame ben(m_server, "ben");
    club = EnterClub(ben);
    Win(ben, 30);
  }
  LeagueGame amara(m_server, "amara");
  EnterClub(amara, club);
  Win(amara, 20);
  const auto league = amara->m_leagues->GetCurrentLeague(EntityType::Club);
  ASSERT_TRUE(Load(amara, *league));
  const auto ask = [&] {
    std::optional<bool> hasBoard;
    league->QueryInternalLeaderboardEntities(10, [&](bool success) { hasBoard = success; });
    amara.Settle();
    return hasBoard.value();
  };
  // Only one reply gets lost: the first question fails and leaves no entry of her own, and the
  // second one succeeds.
  m_server.Disturb(Trouble::LoseReply, "/scoreboard");
  EXPECT_FALSE(ask());
  EXPECT_FALSE(league->GetSelfScoreboardEntity());
  EXPECT_TRUE(ask());
  // Ben brought in 30 points and she 20.
  EXPECT_EQ(league->GetSelfScoreboardEntity()->Rank, 2);
  EXPECT_EQ(league->GetTopScoreboardEntities().at(0).Id, "ben");
}

// Loses a different reply in each season, the first in week one, the second in week two and so on,
// until a number is reached that no reply has. By then each step of the payment has been broken
// once, and each season must still have paid exactly once.
TEST_F(SeasonTest, PaysOnceWhicheverReplyIsLost) {
  // Held by pointer so that this device can be closed before the other one opens.
  auto first = std::make_unique<LeagueGame>(m_server, "amara");
  LeagueGame& amara = *first;
  EnterClub(amara);
  EXPECT_FALSE(AskForResults(amara)) << "the season runs";
  bool isLost = true;
  for (int reply = 0; isLost; ++reply) {
    Win(amara, 5);
    GoTo(kMonday + (reply + 1) * kWeek + 100, m_server, amara);
    const int coins = amara.Owned("coins");
    amara->repliesBeforeLoss = reply;
    // The same question twice in a row must not pay twice either.
    amara->m_leagues->QueryResults(EntityType::Club, {});  // an impatient finger
    AskForResults(amara);
    // Where the first question broke off, this one has to finish the payment.
    AskForResults(amara);
    // The counter falls below zero when a reply is lost. If it hasn't, the payment took fewer
    // replies than that, and the loop is done.
    isLost = amara->repliesBeforeLoss < 0;
    // Switches the loss off, so the checks that follow get their replies.
    amara->repliesBeforeLoss = -1;
    // Nothing is due any more, whichever step was broken.
    EXPECT_FALSE(AskForResults(amara));
    // The prize comes by letter, so it has to be fetched and opened before the coins can be
    // counted.
    amara->m_platformInbox->QueryData();
    amara.Settle();
    amara.OpenAll();
    EXPECT_EQ(amara.Owned("coins") - coins, 1000) << "without reply " << reply;
  }
  first.reset();
  LeagueGame again(m_server, "amara");
  EXPECT_FALSE(AskForResults(again)) << "on another device, too";
  EXPECT_THAT(Letters(again), IsEmpty());
}

TEST_F(SeasonTest, PaysOnOneOfTwoDevices) {
  // Counts in the database, because a letter sent by mistake might not show on the device that
  // sent it.
  const auto countLetters = [this] {
    return m_server.GetDatabase()
        .Run("SELECT count(*) FROM messages WHERE type = ?", {InboxRewardMessageData::dataType})[0]
        .Int(0);
  };
  {
    LeagueGame phone(m_server, "amara");
    EnterClub(phone);
    AskForResults(phone);
    Win(phone, 5);
    GoTo(kMonday + kWeek + 100, m_server, phone);
    // Her tablet holds the items by now.
    m_server.GetDatabase().Run("UPDATE inventories SET token = 'tablet', changed_by = changed_by + 1");
    // The phone no longer holds the items, so it must not send the letter; the tablet would send a
    // second one.
    AskForResults(phone);
    // Gives a late letter time to arrive before the count.
    phone.Settle();
    EXPECT_EQ(countLetters(), 0);
  }
  LeagueGame tablet(m_server, "amara");
  EXPECT_TRUE(AskForResults(tablet));
  EXPECT_FALSE(AskForResults(tablet));
  EXPECT_EQ(countLetters(), 1);
}

// Two seasons played make two prizes, one for each question, and the empty weeks between them
// bring none.
TEST_F(SeasonTest, PaysWhoeverComesBackAfterWeeks) {
  {
    LeagueGame amara(m_server, "amara");
    EnterClub(amara);
    AskForResults(amara);
    Win(amara, 5);
  }
  m_server.SetTime(kMonday + 4 * kWeek);
  LeagueGame amara(m_server, "amara");
  // The failure leaves the old season unpaid, and playing on must not make the game forget it.
  m_server.Disturb(Trouble::Fail, "/league", 1);
  EXPECT_FALSE(AskForResults(amara));
  Win(amara, 5);  // in the new season, before he is paid for the old one
  GoTo(kMonday + 5 * kWeek, m_server, amara);
  m_server.TakeCalls();
  EXPECT_TRUE(AskForResults(amara));
  EXPECT_TRUE(AskForResults(amara));
  EXPECT_FALSE(AskForResults(amara));
  // Of the two payments, only the older season has to be asked for by its end time.
  EXPECT_EQ(
      std::ranges::count_if(m_server.TakeCalls(), [](auto& call) { return call.fields.contains("seasonEndTime"); }), 1)
      << "the last season needs no name";
  EXPECT_THAT(Letters(amara), ElementsAre("Leagues Bronze I: 1,000 Coins", "Leagues Bronze II: 1,000 Coins"));
}

TEST_F(SeasonTest, LosesNothingByAWrongClock) {
  LeagueGame amara(m_server, "amara");
  EnterClub(amara);
  AskForResults(amara);
  Win(amara, 5);
  // More than a year ahead, then as far back. Neither may pay early or spoil the payment at the
  // true end.
  for (const int weeks : {60, -60}) {
    amara->m_time->Configure(0, 0, kMonday + weeks * kWeek);
    EXPECT_FALSE(AskForResults(amara)) << "the season runs, whatever the device believes";
  }
  GoTo(kMonday + kWeek + 100, m_server, amara);
  EXPECT_TRUE(AskForResults(amara));
  EXPECT_THAT(Letters(amara), ElementsAre("Leagues Bronze I: 1,000 Coins"));
}

TEST_F(SeasonTest, PaysForTheClubThatHePlayedFor) {
  std::string owls;
  {
    // Ben founds the club and stays, so it still exists when the other player leaves.
    LeagueGame ben(m_server, "ben");
    owls = EnterClub(ben);
    AskForResults(ben);
  }
  LeagueGame amara(m_server, "amara");
  EnterClub(amara, owls);
  AskForResults(amara);
  Win(amara, 5);
  amara->m_clubs->GetClub()->LeaveClub({});
  amara.Settle();
  std::string toldOf;
  // Notes the club of the result, which has to be the one played for, not the one of the moment.
  amara->m_leagues->OnSeasonOver = [&](auto& result) { toldOf = result.clubId; };
  EXPECT_FALSE(AskForResults(amara)) << "the season runs";
  GoTo(kMonday + kWeek + 100, m_server, amara);
  EXPECT_TRUE(AskForResults(amara)) << "also without a club";
  EXPECT_EQ(toldOf, owls);
  // Entering a new club doesn't open the same season for a second prize.
  EnterClub(amara);
  EXPECT_FALSE(AskForResults(amara)) << "one prize a season";
  EXPECT_THAT(Letters(amara), ElementsAre("Leagues Bronze I: 1,000 Coins"));
}

TEST_F(SeasonTest, SharesThePrizeByWhatEachHasDone) {
  const std::pair<const char*, int> members[] = {{"amara", 30}, {"ben", 20}, {"cleo", 10}};
  std::string club;
  // Lets each member in turn open the game, play if the first season still runs, and ask for the
  // prize. Returns the letters of all.
  const auto visit = [&](int now) {
    m_server.SetTime(now);
    std::string won;
    for (auto& [name, points] : members) {
      LeagueGame game(m_server, name);
      // The club's name is empty for the first member; the others enter the club that this one
      // gets. On the second visit they are members already.
      if (!game->GetClubID()) club = EnterClub(game, club);
      if (now < kMonday + kWeek) Win(game, points);
      AskForResults(game);
      for (auto& letter : Letters(game)) won += std::string(name) + " " + letter + "; ";
    }
    return won;
  };
  EXPECT_EQ(visit(kMonday + 100), "");
  // Rank 1 gets 1,000 x 1 and rank 2 gets 1,000 x 0.5 = 500. The third has no bracket and so no
  // letter.
  EXPECT_EQ(visit(kMonday + kWeek + 100), "amara Leagues Bronze I: 1,000 Coins; ben Leagues Bronze I: 500 Coins; ");
}

TEST_F(SeasonTest, HasNoLeagueForWhomItIsNotMeant) {
  // Without a league both posts and the question are turned down. With one, the question alone may
  // fail, since the season still runs, so three refusals are needed for a no.
  const auto hasLeague = [&](LeagueGame& game) {
    auto& leagues = *game->m_leagues;
    std::string answers;
    const auto note = [&](bool success) { answers += success ? "+" : "-"; };
    leagues.PostScore(EntityType::Club, 1, "round", note);
    leagues.PostScoreToInternalLeaderboard(EntityType::Club, 1, "round", note);
    leagues.QueryResults(EntityType::Club, note);
    game.Settle();
    return answers != "---";
  };
  {
    LeagueGame amara(m_server, "amara");
    EXPECT_FALSE(hasLeague(amara)) << "she has no club";
    EnterClub(amara);
    EXPECT_TRUE(hasLeague(amara));
    // The league's entityType is that of clubs, so single users have none.
    EXPECT_FALSE(amara->m_leagues->GetCurrentLeague(EntityType::User));
    EXPECT_TRUE(amara->m_leagues->CheckForNewSeasonEndTime());
    // An end time is new just once; the first look has taken note of it.
    EXPECT_FALSE(amara->m_leagues->CheckForNewSeasonEndTime());
  }
  Set("Features_2_1", "enable_club_leagues", {{"enabled", false}});
  // A new game reads the changed record. The player is still in her club, so it is the switch
  // alone that takes the league away.
  LeagueGame amara(m_server, "amara");
  EXPECT_FALSE(hasLeague(amara));
  EXPECT_FALSE(amara->m_leagues->GetCurrentLeague(EntityType::Club));
}

TEST_F(SeasonTest, TurnsBingosIntoPoints) {
  LeagueGame amara(m_server, "amara");
  // The league is there without a club, because the amount depends on the round and the league's
  // record.
  const auto league = amara->m_leagues->GetCurrentLeague(EntityType::Club);
  // 100 paid x 2 for a double bingo x 1.5 = 300. The cost to unlock points is 100, so 99 earns
  // nothing.
  EXPECT_EQ(league->GetLeaguePointsAmount(2, 100, 1.5f), 300);
  EXPECT_EQ(league->GetLeaguePointsAmount(2, 99, 1.5f), 0) << "too little was paid for the round";
  // Counts of bingos that have no multiplier give 0 instead of failing.
  for (int bingos : {-1, 0, 5}) EXPECT_EQ(league->GetLeaguePointsAmount(bingos, 100, 1), 0);
}

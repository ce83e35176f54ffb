// Two clubs in a collection at the local services, from the first points to the prizes in the inbox.
#include <gmock/gmock.h>

#include "assets/AssetBundleController.h"
#include "events/boards/LeaderboardController.h"
#include "events/collections/CollectionEvents.h"
#include "kit/LeagueGame.h"
#include "kit/ServicesTest.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

constexpr int kMidnight = 1'780'272'000, kDay = 24 * 3600;  // 1 June 2026

class ClubPrizeTest : public ServicesTest {
 protected:
  // The best club wins 1,000 coins and the next one 500. Its best player gets all of that, and the others half.
  ClubPrizeTest() {
    const auto set = [this](const char* table, const char* reference, const engine::JsonValue& fields) {
      SetRecord(m_server, table, reference, fields);
    };
    const auto bracket = [](int rank, double scalar) {
      return engine::JsonValue{{"lowerBound", rank}, {"upperBound", rank}, {"scalar", scalar}};
    };
    set("Features_2_1", "enable_club_collection_leaderboards", {{"enabled", true}});
    set("LevelGates_2_4", "RDCollectionEvent", {{"unlockLevel", 1}});
    set("CollectionEvents_2_4", "fair", {{"eventDataSet", "fair"}, {"eventArtSet", "fair"}, {"eventSchedule", "fair"}});
    set("Schedules_2_1", "fair",
        {{"timeSlots", {{{"startTimestamp", "2026-06-01T00:00:00Z"}, {"endTimestamp", "2026-06-08T00:00:00Z"}}}}});
    set("CollectionEventArtSets_2_4", "fair", {{"assetBundle", "fair_art"}, {"displayName", "Fair"}});
    set("CollectionEventDataSets_2_1", "fair",
        {{"rewardDistributor", "points_on_cards"},
         {"hasUserLeaderboard", true},
         {"hasClubLeaderboard", true},
         {"m_clubLeaderboardRewards", "clubs"},
         {"m_clubUserScaleSet", "members"}});
    set("RewardScaleSets_2_1", "clubs", {{"rewardGroup", "thousand"}, {"scaleSet", "members"}});
    set("RewardGroups_2_1", "thousand",
        {{"Rewards", {{{"ItemName", "coins"}, {"QuantityMin", 1000}, {"QuantityMax", 1000}, {"IsScalable", true}}}}});
    set("ScaleSets_2_1", "members", {{"scaleSetEntries", {bracket(1, 1), bracket(2, 0.5)}}});
    m_server.SetTime(kMidnight + 100);
  }

  struct Player : LeagueGame {
    Player(ClubPrizeTest& test, const std::string& name) : LeagueGame(test.m_server, name) {
      game->isConnected = game->isReady = true;
      game->m_assetController->GetBundle("fair_art")->status = AssetBundleData::Status::Downloaded;
    }
    void Collect(int points) {
      const auto fair = game->m_collectionEvents->Get("fair");
      ASSERT_TRUE(fair->IsResourceActive());
      game->m_inventory->Transaction(fair->GetUnmergedPointsReference(), points, "round", "cove");
      fair->AddItems(points);
      Settle();
    }
    std::vector<std::string> CollectPrizes() {
      game->m_leaderboardController->CheckForLeaderboardResults(game->GetUserID());
      Settle();
      std::vector<std::string> letters;
      for (auto& message : game->m_platformInbox->GetUnreadMessages())
        letters.push_back(message->From() + ": " + message->msgData.text);
      return letters;
    }
  };
};

}  // namespace

TEST_F(ClubPrizeTest, MembersShareWhatTheirClubHasWon) {
  std::string owls, ducks;
  {
    Player amara(*this, "amara");
    owls = EnterClub(amara);
    amara.Collect(50);
    std::vector<std::string> boards;
    auto list = [&](auto& leaderboards) {
      for (auto& board : leaderboards) boards.push_back(board.LeaderboardName + " " + *board.Top.at(0).entityId);
    };
    amara->m_collectionEvents->Get("fair")->GetClubLeaderboards(list);
    amara->m_collectionEvents->Get("fair")->GetUserLeaderboard(list);
    amara.Settle();
    const std::string start = std::to_string(kMidnight);
    EXPECT_THAT(boards, UnorderedElementsAre("fair|club|" + start + " " + owls, "fair|" + owls + "|" + start + " amara",
                                             "fair|user|" + start + " amara"));
  }
  {
    Player ben(*this, "ben");
    EnterClub(ben, owls);
    ben.Collect(30);
    ben->m_clubs->GetClub()->LeaveClub({});
    ben.Settle();
    ben.Collect(1000);  // for nobody
  }
  {
    Player chloe(*this, "chloe");
    ducks = EnterClub(chloe);
    chloe.Collect(70);
    EXPECT_THAT(chloe.CollectPrizes(), IsEmpty()) << "it isn't over";
  }
  m_server.SetTime(kMidnight + 7 * kDay + 100);
  EXPECT_THAT(Player(*this, "amara").CollectPrizes(), ElementsAre("Fair: 1,000 Coins!"));
  EXPECT_THAT(Player(*this, "chloe").CollectPrizes(), ElementsAre("Fair: 500 Coins!"));
  Player ben(*this, "ben");
  EnterClub(ben, ducks);
  m_server.Disturb(services::Trouble::Fail, "/scoreboard/api/getscore");
  EXPECT_THAT(ben.CollectPrizes(), IsEmpty());
  EXPECT_THAT(ben.CollectPrizes(), ElementsAre("Fair: 500 Coins!")) << "of the club that he played for";
}

TEST_F(ClubPrizeTest, ComesOfOneClubHoweverManyHeHasVisited) {
  std::string owls, ducks;
  {
    Player amara(*this, "amara");
    owls = EnterClub(amara);
    amara.Collect(50);
  }
  {
    Player chloe(*this, "chloe");
    ducks = EnterClub(chloe);
    chloe.Collect(70);
  }
  {
    Player ben(*this, "ben");
    for (auto& club : {ducks, owls}) {
      EnterClub(ben, club);
      ben.Collect(1);
      ben->m_clubs->GetClub()->LeaveClub({});
      ben.Settle();
    }
  }
  m_server.SetTime(kMidnight + 7 * kDay + 100);
  EXPECT_THAT(Player(*this, "ben").CollectPrizes(), ElementsAre("Fair: 250 Coins!")) << "of the last one";
}

// The service tells of a finished board once.
TEST_F(ClubPrizeTest, ComesAlsoWhenTheGameEndsBeforeTheClubsRankIsKnown) {
  {
    Player amara(*this, "amara");
    EnterClub(amara);
    amara.Collect(50);
  }
  m_server.SetTime(kMidnight + 7 * kDay + 100);
  {
    Player amara(*this, "amara");
    m_server.Disturb(services::Trouble::Fail, "/scoreboard/api/getscore", 10);
    EXPECT_THAT(amara.CollectPrizes(), IsEmpty());
  }
  m_server.Calm();
  Player amara(*this, "amara");
  engine::HoldNetworkReachable(false);
  EXPECT_THAT(amara.CollectPrizes(), IsEmpty()) << "without a network nobody knows the club's rank";
  engine::HoldNetworkReachable(true);
  for (int visit = 0; visit < 2; ++visit) EXPECT_THAT(amara.CollectPrizes(), ElementsAre("Fair: 1,000 Coins!"));
}

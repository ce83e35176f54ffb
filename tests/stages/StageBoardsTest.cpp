// What a round adds to the leaderboards, and what a place on them brings.
#include <gmock/gmock.h>
#include <thread>

#include "accounts/inbox/PlatformInbox.h"
#include "competition/scoreboards/ScoreboardController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/signals/GameFinishedSignal.h"
#include "engine/platform/SaveLater.h"
#include "events/boards/GlobalLeaderboards.h"
#include "kit/RoundGame.h"
#include "ui/texts/Localizations.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Requests gather in game->requests until something answers them: Finish does so for scores and
// inventories, AnswerInventory for inventories alone, and the tests answer the others themselves.
class StageBoardsTest : public testing::Test {
 protected:
  StageBoardsTest() {
    game->m_scoreboards->LoadSaveData();
    game->isConnected = true;
    game.ConnectInventory();
  }
  // "castle_dream|daily 500", in the order in which they leave.
  std::vector<std::string> Finish(const std::string& stage, int coins) {
    game->m_signalsAndStorageController->BroadcastSignal(GameFinishedSignal(stage, coins, 0, 0, 0, 0, 0));
    std::vector<std::string> posts;
    // Runs until nothing is left to post. Saving is finished and inventory requests are answered
    // along the way, since a score that waited for either would keep this loop going forever.
    while (game->m_leaderboardController->IsPosting()) {
      engine::FinishSaving();
      game.Step();
      // The list is taken out before it is walked, because an answer may lead to new requests, and
      // adding them to the same list would invalidate the loop. Requests of other kinds are
      // dropped here without an answer.
      for (auto& request : std::exchange(game->requests, {})) {
        const bool isScore = request->endpointUrl.ends_with("/score");
        if (!isScore && !request->endpointUrl.ends_with("/inventory")) continue;
        const char* answer = isScore ? R"({"leaderboardsScore":[{}]})" : "{}";
        request->OnComplete(WebResponse(true, answer, answer), *request);
        if (!isScore) continue;
        const std::string name = request->m_parameters["leaderboards"][0]["name"];
        // Cuts off the last part of the name, the start of the period: "castle_dream|daily|5"
        // becomes "castle_dream|daily".
        posts.push_back(name.substr(0, name.rfind('|')) + " " + engine::JsonText(request->m_parameters["score"]));
      }
    }
    return posts;
  }
  // Until it knows of the prizes, too.
  void AnswerInventory() {
    const auto isInventory = [](auto& request) { return request->endpointUrl.ends_with("/inventory"); };
    // Gives up after 5000 turns, which take five seconds or more, and doesn't report it.
    for (int patience = 5000; game->m_inventory->itemIsDirty("prize_letters") && patience > 0; --patience) {
      game.Step(0.01f);
      if (std::ranges::any_of(game->requests, isInventory)) game.Answer("/inventory", "{}");
      std::this_thread::sleep_for(std::chrono::milliseconds(1));  // first they are written to the disk
    }
    game.Step(0.1f, 2);
  }
  RoundGame game;
};

}  // namespace

TEST_F(StageBoardsTest, ARoundCountsOnTheBoardsOfItsStageAndOfAllPlayers) {
  EXPECT_THAT(Finish("castle_dream", 500),
              ElementsAre("castle_dream|daily 500", "castle_dream|weekly 500",
                          "global_daily_coin_leaderboard|daily 500", "global_weekly_coin_leaderboard|weekly 500"));
  EXPECT_THAT(Finish("castle_dream", 0), IsEmpty());
  game->isConnected = false;
  EXPECT_THAT(Finish("castle_dream", 500), IsEmpty());
}

TEST_F(StageBoardsTest, WhatWasWonWithoutANetworkArrivesBeforeTheResults) {
  const auto hasAsked = [&] {
    return std::ranges::any_of(game->requests,
                               [](auto& request) { return request->endpointUrl.ends_with("/getresult"); });
  };
  game.SetOnline(false);
  game->m_signalsAndStorageController->BroadcastSignal(GameFinishedSignal("castle_dream", 500, 0, 0, 0, 0, 0));
  game.Step(1, 5);
  // A day later the daily board on which the 500 coins belong is over, though they haven't been
  // sent yet. Results asked for now would come without them, so the question has to wait for the
  // score.
  game->m_time->Configure(0, 0, game->GetTime() + 86400);
  game.SetOnline(true);
  game->m_leaderboardController->CheckForLeaderboardResults("player");
  EXPECT_FALSE(hasAsked());
  // A round without coins posts nothing of its own, so the 500 found here are those won offline.
  EXPECT_THAT(Finish("castle_dream", 0), testing::Contains("castle_dream|daily 500"));
  game.Step();
  EXPECT_TRUE(hasAsked());
}

TEST_F(StageBoardsTest, TellsHowTheyStandTheShortestPeriodFirst) {
  std::vector<std::string> names;
  const auto ask = [&](const char* stage) {
    // Tells a callback that never came from one that came with an empty list.
    names = {"unanswered"};
    game->m_stages->GetLeaderboardViewData(*game->m_stages->Get(stage), [&](auto& boards) {
      names.clear();
      for (auto& board : boards) names.push_back(board.LeaderboardName);
    });
  };
  ask("castle_dream");
  // The week is listed first on purpose. The order has to come from the length of the periods,
  // 604800 seconds against 86400.
  game.Answer("/getscore", R"({"entityResults":{"player":[
      {"leaderboard":{"name":"week","startTime":5,"endTime":604805}},
      {"leaderboard":{"name":"day","startTime":5,"endTime":86405}}]}})");
  EXPECT_THAT(names, ElementsAre("day", "week"));
  game->isConnected = false;
  ask("castle_dream");
  EXPECT_THAT(names, IsEmpty());
}

TEST_F(StageBoardsTest, APlaceOnAFinishedBoardBringsItsPrizeToTheInboxOnce) {
  game->m_leaderboardController->CheckForLeaderboardResults("player");
  // Only the first two entries bring prizes. Rank 900 is too low for one, and the last entry
  // repeats a stage board under a source that doesn't count here.
  game.Answer("/getresult", R"({"lastResultTime":5,"leaderboards":[
      {"leaderboard":{"name":"castle_dream|daily|5","source":"stage_user"},"selfEntity":{"rank":1}},
      {"leaderboard":{"name":"global_weekly_coin_leaderboard|weekly|5","source":"global"},"selfEntity":{"rank":7}},
      {"leaderboard":{"name":"global_daily_coin_leaderboard|daily|5","source":"global"},"selfEntity":{"rank":900}},
      {"leaderboard":{"name":"castle_dream|daily|5","source":"collection_user"},"selfEntity":{"rank":1}}]})");
  // Reads the letters that are waiting to be answered and leaves them where they are, so it can be
  // called repeatedly.
  const auto leaving = [&] {
    std::vector<std::string> prizes;
    for (auto& request : game->requests)
      if (request->endpointUrl.ends_with("/messages/bulk"))
        for (auto& message : request->m_parameters["messages"]) prizes.push_back(message["data"]);
    return prizes;
  };
  EXPECT_THAT(leaving(), IsEmpty()) << "another device could find the same prizes";
  AnswerInventory();
  using Prizes = std::vector<testing::Matcher<std::string>>;  // a letter for each thing
  // Builds a matcher for each reward of a rank from the tables, so the test holds when the prizes
  // change. Only the beginning and the end of a letter's data are compared; what lies between is
  // left open. The doubled braces are how fmt writes a single one.
  const auto prizesOf = [](const PrizedLeaderboard& board, int rank, const char* name) {
    Prizes prizes;
    const auto rewards = board.m_rewards->GetForBoundsValue(rank);
    for (auto& reward : rewards->Rewards)
      prizes.push_back(testing::AllOf(testing::StartsWith(fmt::format(R"({{"qty":{},"item":"{}","src":"{}",)",
                                                                      reward.GetQuantity(), reward.ItemName, name)),
                                      testing::EndsWith(fmt::format(R"(,"rank":{}}})", rank))));
    return prizes;
  };
  const Prizes first = prizesOf(game->m_stages->GetLeaderboards(*game->m_stages->Get("castle_dream")).at(0), 1,
                                "castle_dream|daily|5"),
               second = prizesOf(*game->m_globalLeaderboards->Get(GlobalLeaderboards::Weekly), 7,
                                 "global_weekly_coin_leaderboard|weekly|5");
  Prizes all = first;
  all.insert(all.end(), second.begin(), second.end());
  const auto both = testing::UnorderedElementsAreArray(all);
  EXPECT_THAT(leaving(), both);

  game.SetOnline(false);
  // Every waiting request fails, as when the network goes. Some have no callback, hence the check,
  // and the list is taken out first because a callback may add to it.
  for (auto& request : std::exchange(game->requests, {}))
    if (request->OnComplete) request->OnComplete(WebResponse(false, {}, ""), *request);
  game.Step(1, 5);
  EXPECT_THAT(leaving(), IsEmpty());
  game.SetOnline(true);
  game.Step(1, 10);
  EXPECT_THAT(leaving(), both) << "they never left, so nobody has them yet";

  const auto answerList = [&](const std::vector<engine::JsonValue>& messages) {
    game.Answer("/messages", engine::JsonText({{"messages", messages}}));
    game.Step(0.1f, 2);
  };
  const auto prizes = leaving();
  // The list is asked for while the letters are still under way, and only then does their request
  // fail. An empty list therefore doesn't prove that they were lost, and sending them again could
  // bring a prize twice.
  game->m_platformInbox->QueryData();
  game.Answer("/messages/bulk", "", false);
  answerList({});
  EXPECT_THAT(leaving(), IsEmpty()) << "they may have arrived after this list was asked for";
  // This list is asked for after the failure, so it settles the matter: letters in it have
  // arrived, and the others must be sent again.
  game->m_platformInbox->QueryData();
  std::vector<engine::JsonValue> arrived;
  // Only the letters of the stage board are said to have arrived, which leaves those of the weekly
  // board to be repeated.
  for (auto& prize : prizes)
    if (prize.find("castle_dream") != prize.npos)
      arrived.push_back({{"id", prize}, {"type", "inbox_reward_message"}, {"data", prize}, {"ttl", 1000}});
  answerList(arrived);
  AnswerInventory();
  EXPECT_THAT(leaving(), testing::UnorderedElementsAreArray(second)) << "these haven't";
}

// In coins: else a first place would be worth less than a card on high levels.
TEST_F(StageBoardsTest, PayMoreToWhoeverBetsMore) {
  // Fetches the boards anew at each call, because the quantity depends on the level that the
  // player has at that time.
  const auto first = [&] {
    const auto boards = game->m_stages->GetLeaderboards(*game->m_stages->Get("castle_dream"));
    return boards.at(0).m_rewards->GetForBoundsValue(1)->Rewards.at(0).GetQuantity();
  };
  const int before = first();
  for (auto& [level, times] : {std::pair(11, 3), {31, 14}, {81, 120}}) {
    game.ReachLevel(level);
    EXPECT_EQ(first(), times * before) << "level " << level;
  }
}

TEST_F(StageBoardsTest, WritesInThePlayersLanguage) {
  // The language is chosen before the results come, since the letter carries finished text and not
  // keys.
  game->m_localization->SetCurrentLanguage(Localizations::LanguageKey::German);
  game->m_leaderboardController->CheckForLeaderboardResults("player");
  game.Answer("/getresult", R"({"lastResultTime":5,"leaderboards":[
      {"leaderboard":{"name":"castle_dream|daily|5","source":"stage_user"},"selfEntity":{"rank":1}}]})");
  AnswerInventory();
  const auto letter = std::ranges::find_if(
      game->requests, [](auto& request) { return request->endpointUrl.ends_with("/messages/bulk"); });
  ASSERT_NE(letter, game->requests.end());
  auto& message = (*letter)->m_parameters["messages"][0];
  EXPECT_EQ(message["subject"], "Ranglistenpreis");
  EXPECT_EQ(message["message"], "Traumschloss: Ranglistenpreis!");
}

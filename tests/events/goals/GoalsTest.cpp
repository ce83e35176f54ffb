// Goals over the game's own schedules, with tables of their own and a moving clock.
#include <gmock/gmock.h>

#include "economy/signals/GameFinishedSignal.h"
#include "events/goals/GoalEvents.h"
#include "events/goals/GoalTexts.h"
#include "kit/CapturedLog.h"
#include "kit/Named.h"
#include "kit/RoundGame.h"
#include "refdata/records/RewardRecords.h"
#include "refdata/records/SettingRecords.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

constexpr int kHour = 3600, kDay = 24 * kHour;

// Every goal asks for coins: "coins_100" for 100 of them, and pays a gem.
class GoalsTest : public testing::Test {
 protected:
  // The tables must be filled before SetSet, whose Restart builds the objects under test. Nothing
  // here asks for goals yet, so a test can still change tables or the clock before the first draw.
  GoalsTest() {
    game.ReachLevel(5);
    SetDay(1);
    game.Data().Missions_2_4->SetDocuments({Named<RDMission>("coins")});
    game.Data().RewardGroups_2_1->SetDocuments({Named<RDRewardGroup>(
        "gem", [](auto& group) { group.Rewards = {{.ItemName = "tokens", .IsScalable = true}}; })});
    std::vector<RDGoal> goals;
    for (int coins : {100, 200, 300})
      goals.push_back(Named<RDGoal>("coins_" + std::to_string(coins), [&](auto& goal) {
        goal.displayName = goal.reference;
        goal.missionReference = "coins";
        goal.baseRequirement = coins;
        goal.goalRewards = {{.rewardGroupReference = "gem"}};
      }));
    game.Data().Goals_2_4->SetDocuments(goals);
    SetPool(3);
    SetSet([](auto&) {});
  }
  // Only replaces the table. Tests call SetSet after it, which restarts the sets with the new
  // pool.
  void SetPool(int count) {
    game.Data().GoalPools_2_4->SetDocuments({Named<RDGoalPool>("pool", [&](auto& pool) {
      pool.goalsInPool = {"coins_100", "coins_200", "coins_300"};
      pool.numberOfGoalsToPull = count;
    })});
  }
  // Builds the record anew on each call, so changes from an earlier call are gone. The change runs
  // last and can overrule the defaults above it.
  void SetSet(std::function<void(RDGoalPoolSet&)> change) {
    game.Data().GoalPoolSets_2_4->SetDocuments({Named<RDGoalPoolSet>("goals", [&](auto& set) {
      set.eventSchedule = "daily";
      set.goalPools = {"pool"};
      set.showInView = true;
      change(set);
    })});
    Restart();
  }
  // Day 1 is a Monday, so days 1 to 7 are one week and day 8 begins the next. Hours may go past
  // 24: day 1 with hour 43 is 19:00 on day 2.
  void SetDay(int day, int hour = 8) {
    game->m_time->Configure(0, 0,
                            engine::DateTime::Parse("2026-06-01").value().ToUnix() + (day - 1) * kDay + hour * kHour);
  }
  // Goals live in the inventory: whoever looks after them can be replaced at any time.
  void Restart() {
    // The first call takes out the game's own sets, later calls those of the call before.
    // Otherwise a signal would still go to sets that have been replaced.
    game->m_signalsAndStorageController->UnregisterListener(sets ? sets.get() : game->m_goalPoolSets);
    notices.clear();
    // The events are built on *sets, so they must go before it and come back after it.
    events.reset();
    sets = std::make_unique<GoalPoolSets>(*game.game, game->m_dataStoreController, [this](auto& notice) {
      notices.push_back(notice.name);
      occasions.insert(notice.key);
    });
    events = std::make_unique<GoalEvents>(*game.game, game->m_dataStoreController, *sets);
    // Payments and notices from before a restart are forgotten, while occasions are kept, so that
    // a test can count them over several restarts.
    game->transactions.clear();
  }
  void Win(int coins) {
    game->m_signalsAndStorageController->BroadcastSignal(GameFinishedSignal("cove", coins, 0, 0, 0, 0, 0));
  }
  // Asked for anew each time, because a pointer kept over a Restart would belong to the sets that
  // were replaced.
  std::shared_ptr<GoalPoolSet> Set() { return sets->Get("goals"); }
  bool Redeem(const std::string& goal) { return Set()->RedeemGoal(goal).has_value(); }
  std::vector<std::string> Goals() { return Describe(Set()->GetActiveGoals(true)); }

  RoundGame game;
  std::unique_ptr<GoalPoolSets> sets;
  std::unique_ptr<GoalEvents> events;
  std::vector<std::string> notices;
  std::set<std::string> occasions;  // of which each gives one notice a run
};

TEST_F(GoalsTest, LastADayAndARestart) {
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 0/100", "coins_200 0/200", "coins_300 0/300"));
  // One round counts for all goals at once: 120 coins finish the first, shown as 100 because the
  // text clamps it, and bring the other two to 120.
  Win(120);
  Restart();
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 100/100!", "coins_200 120/200", "coins_300 120/300"));
  EXPECT_TRUE(Redeem("coins_100"));
  EXPECT_THAT(game->transactions, ElementsAre("tokens +1 coins_100 goal"));
  game->transactions.clear();
  // The first pass looks before a restart, the second after it. The restart that follows the last
  // pass also empties the notices, so the check below sees only those of the next two rounds.
  for (int i = 0; i < 2; ++i, Restart()) {
    EXPECT_FALSE(Redeem("coins_100")) << "paid already";
    EXPECT_THAT(game->transactions, IsEmpty());
  }
  Win(100);
  // Now 120 + 100 + 100 = 320 coins are counted. The goal for 200 was finished by the first of
  // these rounds, the one for 300 by the second.
  Win(100);
  EXPECT_THAT(notices, ElementsAre("coins_200", "coins_300")) << "each once";
  EXPECT_EQ(Set()->GetAmountOfUnredeemedGoals(), 2);

  SetDay(2);
  sets->Update(10);
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 0/100", "coins_200 0/200", "coins_300 0/300"));
  Win(100);
  EXPECT_TRUE(Redeem("coins_100")) << "it is a new one";
  // Three occasions come from day 1 and one from day 2. The key must therefore differ between
  // cycles although the goal's name is the same.
  EXPECT_EQ(occasions.size(), 4u) << "and the player is told of it again";

  SetDay(3, 0);
  game->m_time->Configure(0, 0, game->GetTime() + 5);
  // The signal comes before any Update has seen the new day. The sets must change the cycle by
  // themselves first, or the coins would go to the goals of day 2 and be lost with them: coins_200
  // shows 100, not 200.
  Win(100);  // in a round that ends just after midnight
  sets->Update(10);
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 100/100!", "coins_200 100/200", "coins_300 100/300"));
}

TEST_F(GoalsTest, GoOnFromWhatAnotherDeviceDid) {
  Win(100);
  const auto goals = Set()->GetActiveGoals(true);
  // Goals are drawn in no fixed order, and the item is named after the pool and the place in it.
  // 100 coins finish only coins_100, so the one complete goal tells its place.
  const auto place = std::ranges::find_if(goals, [](auto& goal) { return goal->IsComplete(); }) - goals.begin();
  const auto item = game->m_inventory->GetItem("pool_" + std::to_string(place));
  // Written straight into the item, past the goal object that is already loaded. Redeeming has to
  // read the item again, or the prize would be paid twice.
  item->SetItemTrait("is_redeemed", true);
  EXPECT_FALSE(Redeem("coins_100"));
  EXPECT_THAT(game->transactions, IsEmpty());
  item->SetItemTrait("progress", 1000);
  Win(1);
  // The coin is added to what the item holds now, not to the 100 the goal had counted itself. The
  // stored number isn't clamped to the requirement.
  EXPECT_EQ(item->GetTraitInt("progress"), 1001);
}

TEST_F(GoalsTest, PayForAllOfThem) {
  SetSet([](auto& set) {
    set.eventSchedule = "weekly";
    set.rewardForCompletingAllGoals = "gem";
  });
  Win(250);
  SetDay(7);  // of the same week
  // 250 coins finish two of the three. The goal for all of them stands first in the list, and its
  // name ends with that of the set.
  EXPECT_EQ(Goals().front(), "complete_all_goals_goals 2/3");
  EXPECT_FALSE(Redeem("complete_all_goals_goals"));
  EXPECT_EQ(Set()->GetAmountOfUnredeemedGoals(), 2);
  Win(50);
  // The last 50 finish coins_300 and with it the goal for all, so 2 becomes 4. It counts finished
  // goals, redeemed or not: none of the three has been redeemed here.
  EXPECT_EQ(Set()->GetAmountOfUnredeemedGoals(), 4);
  EXPECT_TRUE(Redeem("complete_all_goals_goals"));
  EXPECT_FALSE(Redeem("complete_all_goals_goals"));
  EXPECT_THAT(game->transactions, ElementsAre("tokens +1 goals goal"));
  Restart();
  EXPECT_EQ(Goals().front(), "complete_all_goals_goals 3/3 done");
  SetDay(8);
  sets->Update(10);
  EXPECT_EQ(Goals().front(), "complete_all_goals_goals 0/3");
}

TEST_F(GoalsTest, FollowEachOtherToTheEnd) {
  SetPool(1);
  SetSet([](auto& set) {
    set.isSequential = true;
    // One iteration means one more round after the first, so the chain has six goals.
    set.numberOfIterations = 1;
    set.iterationRequirementScaleSet = set.iterationRewardScaleSet = "harder";
  });
  RDScaleSet harder = Named<RDScaleSet>("harder");
  // The first round is scaled by 1 and the second by 2, which is why coins_100 asks for 200 when
  // it comes again.
  harder.scaleSetEntries = {{0, 0, 1}, {1, 1, 2}};
  game.Data().ScaleSets_2_1->SetDocuments({harder});
  for (auto* goal : {"coins_100 100/100!", "coins_200 200/200!", "coins_300 300/300!", "coins_100 200/200!",
                     "coins_200 400/400!", "coins_300 600/600!"}) {
    Win(600);
    EXPECT_THAT(Goals(), ElementsAre(goal));
    Restart();
    EXPECT_THAT(Goals(), ElementsAre(goal)) << "after a restart";
    // The first nine characters are the goal's name, without its progress.
    EXPECT_TRUE(Redeem(std::string(goal, 9)));
  }
  game->transactions.clear();
  // At the end of the chain the last goal stays in view as done. It must neither pay again nor
  // start a third round, before or after a restart.
  for (int i = 0; i < 2; ++i, Restart()) {
    EXPECT_THAT(Goals(), ElementsAre("coins_300 600/600 done"));
    EXPECT_FALSE(Redeem("coins_300"));
    EXPECT_THAT(game->transactions, IsEmpty());
  }
}

TEST_F(GoalsTest, FollowEachOtherAlsoWhereOneComesTwice) {
  game.Data().GoalPools_2_4->SetDocuments({Named<RDGoalPool>("pool", [&](auto& pool) {  // it draws none: all are there
    // With coins_100 at places 0 and 2, a name doesn't tell how far the chain has come. A search
    // by name after a restart could fall back from place 2 to place 0.
    pool.goalsInPool = {"coins_100", "coins_200", "coins_100", "coins_300"};
  })});
  SetSet([](auto& set) { set.isSequential = true; });
  for (auto* goal : {"coins_100 100/100!", "coins_200 200/200!", "coins_100 100/100!", "coins_300 300/300!"}) {
    // 50 coins finish none of these goals, so each one is first stored half done. Together with
    // the next 250 they are exactly enough for the largest.
    Win(50);
    Win(250);
    EXPECT_THAT(Goals(), ElementsAre(goal));
    Restart();
    EXPECT_THAT(Goals(), ElementsAre(goal)) << "after a restart";
    EXPECT_TRUE(Redeem(std::string(goal, 9)));
  }
  // Three names give four occasions, so the key also tells the two coins_100 apart.
  EXPECT_EQ(occasions.size(), 4u) << "the player is told of each";
}

TEST_F(GoalsTest, StayDoneWhenAnUpdateAsksForMore) {
  SetSet([](auto& set) { set.rewardForCompletingAllGoals = "gem"; });
  Win(300);
  for (auto* goal : {"coins_100", "coins_200"}) EXPECT_TRUE(Redeem(goal));
  auto goals = game.Data().Goals_2_4->GetDocuments();
  std::vector<RDGoal> harder;
  // The requirements become 1000, 2000 and 3000, while 300 coins have been counted. By the numbers
  // alone no goal would be finished after the restart.
  for (auto& goal : goals) harder.emplace_back(*goal).baseRequirement *= 10;
  game.Data().Goals_2_4->SetDocuments(harder);
  Restart();
  EXPECT_EQ(Goals().front(), "complete_all_goals_goals 3/3!");
  EXPECT_TRUE(Redeem("coins_300")) << "finished before";
}

TEST_F(GoalsTest, AreNotDoneWhereADeviceWithAnOlderVersionHasDrawnThemAnew) {
  Win(300);
  // Only the progress is put back, and other traits of the items stay as they were. A goal at 0
  // must count as new, whatever they still say about its having been finished.
  for (auto* item : {"pool_0", "pool_1", "pool_2"}) game->m_inventory->GetItem(item)->SetItemTrait("progress", 0);
  Restart();
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 0/100", "coins_200 0/200", "coins_300 0/300"));
}

TEST_F(GoalsTest, GoOnWhereAnUpdateHasChangedTheirChain) {
  // Each call replaces the chain and restarts, as an update of the game would. What has been
  // stored for a place in the chain remains.
  const auto setLength = [&](std::vector<std::string> goals) {
    game.Data().GoalPools_2_4->SetDocuments(
        {Named<RDGoalPool>("pool", [&](auto& pool) { pool.goalsInPool.assign(goals.begin(), goals.end()); })});
    SetSet([](auto& set) { set.isSequential = true; });
  };
  setLength({"coins_100"});
  Win(100);
  EXPECT_TRUE(Redeem("coins_100"));
  // The chain was at its end with its only goal redeemed. Now that a second one follows, it must
  // go on there instead of staying done.
  setLength({"coins_100", "coins_200"});
  EXPECT_THAT(Goals(), ElementsAre("coins_200 0/200"));

  Win(60);
  // Place 1 now holds another goal. The 60 coins belong to the place and go on counting, but
  // against the new requirement of 300.
  setLength({"coins_100", "coins_300"});
  EXPECT_THAT(Goals(), ElementsAre("coins_300 60/300")) << "it has another name, and counts the same";
  Win(300);
  setLength({"coins_100", "coins_200"});
  EXPECT_TRUE(Redeem("coins_200")) << "finished under its old name";
}

TEST_F(GoalsTest, AreDrawnAtOnceFromAPoolThatAnUpdateHasBrought) {
  Win(100);
  // A copy, so the changes below make a second pool and leave the first as it is in the table.
  auto pool = *game.Data().GoalPools_2_4->Get("pool");
  pool.reference = "new_pool";
  pool.numberOfGoalsToPull = 1;
  game.Data().GoalPools_2_4->SetDocuments({*game.Data().GoalPools_2_4->Get("pool"), pool});
  SetSet([](auto& set) { set.goalPools.push_back("new_pool"); });
  const auto goals = Goals();
  // Three goals of the old pool and one of the new, on the same day. The new one starts at 0, as
  // the 100 coins were won before it was drawn, and the restart below must not draw it again.
  EXPECT_EQ(goals.size(), 4u);
  EXPECT_THAT(goals.back(), testing::HasSubstr(" 0/"));
  Restart();
  EXPECT_EQ(Goals(), goals);
}

TEST_F(GoalsTest, AreKeptForTablesThatKnowThem) {
  Win(100);
  const auto goals = Goals();
  std::vector<RDGoal> all;
  for (auto& record : game.Data().Goals_2_4->GetDocuments()) all.push_back(*record);
  // With 0, 1 or 2 goals known, only those are shown. The others must not be redrawn or dropped
  // from the inventory meanwhile, since the full table has to bring them back with their 100
  // coins.
  for (const std::size_t known : {0, 1, 2}) {  // for one start without a network, say
    game.Data().Goals_2_4->SetDocuments({all.begin(), all.begin() + std::ptrdiff_t(known)});
    Restart();
    EXPECT_EQ(Goals().size(), known);
    game.Data().Goals_2_4->SetDocuments(all);
    Restart();
    EXPECT_THAT(Goals(), testing::UnorderedElementsAreArray(goals)) << known;
  }
}

TEST_F(GoalsTest, AskForTheSameAllDay) {
  const auto before = Goals();
  // No restart follows: the running goals keep the requirement they began with, and the two that
  // are missing in the new table stay as well.
  game.Data().Goals_2_4->SetDocuments({Named<RDGoal>("coins_100", [&](auto& goal) {  // fresh tables arrive
    goal.missionReference = "coins";
    goal.baseRequirement = 5000;
  })});
  Win(20);
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 20/100", "coins_200 20/200", "coins_300 20/300"));
}

// Until a server has told the time, the device's clock counts.
TEST_F(GoalsTest, StayWhenOnlyTheDeviceSaysThatTheDayIsOver) {
  Win(150);
  const auto before = Goals();
  game->m_time->Configure(0, 0, 0);
  // If this failed, the checks below would pass without testing anything, so the test stops here.
  ASSERT_FALSE(game->m_time->IsTimeAccurate());
  Restart();
  sets->Update(10);
  EXPECT_EQ(Goals(), before);
  // The accurate time is back and still lies on the first day, so the cycle hasn't changed and the
  // 150 coins are kept.
  SetDay(1, 20);
  sets->Update(10);
  EXPECT_EQ(Goals(), before);
}

TEST_F(GoalsTest, StayWhenTheClockLiesBehindForOneStart) {
  SetDay(40);
  Restart();
  Win(100);
  game->m_userProfiler->RecordLoginTimestamp();
  game->m_userProfiler->RecordLoginTimestamp();
  // This is 21 days before the goals were drawn. They must not be replaced by goals for day 19,
  // and rounds go on counting: 100 + 50 = 150 once day 40 is back.
  SetDay(19);
  game->m_userProfiler->RecordLoginTimestamp();
  Restart();
  EXPECT_THAT(Goals(), Contains("coins_100 100/100!"));
  Win(50);
  SetDay(40, 10);
  Restart();
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 100/100!", "coins_200 150/200", "coins_300 150/300"));
}

TEST_F(GoalsTest, WaitForTheFirstLoad) {
  game->isReady = false;
  Win(150);
  EXPECT_THAT(sets->GetActive(), IsEmpty());
  // Before the first load has ended nothing may be written, or a new draw could take the place of
  // what the load brings.
  EXPECT_FALSE(game->m_inventory->HasItem("goals"));
}

TEST_F(GoalsTest, SuitThePlayer) {
  auto segmented = Named<RDGoalSegmentedScalar>("half");
  segmented.userSegmentReference = "everyone";
  // Halves what is asked for and triples the reward.
  segmented.goalScalarSets[0] = {0.5f, 3};
  game.Data().GoalSegmentedScalars_2_1->SetDocuments({segmented});
  auto nobody = Named<RDUserSegment>("nobody");
  game.Data().UserSegments_2_1->SetDocuments(
      {nobody, Named<RDUserSegment>("everyone", [](auto& segment) { segment.bingoQualifiers.emplace(); })});
  auto goals = game.Data().Goals_2_4->GetDocuments();
  std::vector<RDGoal> changed;
  for (auto& goal : goals) changed.push_back(*goal);
  // Nobody belongs to this segment, as it has no qualifiers, so coins_200 isn't offered. The other
  // segment has an empty one, which everyone meets.
  changed[1].userSegments = {"nobody"};
  changed[2].allOrNothingProgress = true;
  game.Data().Goals_2_4->SetDocuments(changed);
  auto pool = *game.Data().GoalPools_2_4->Get("pool");
  pool.goalSegmentedScalars = {"half"};
  game.Data().GoalPools_2_4->SetDocuments({pool});
  SetSet([](auto& set) {
    set.eventSchedule = "weekly";
    set.scaleByDuration = true;
  });
  // A week counts as seven days: 100 * 7 * 0.5 = 350. The goal that takes all or nothing isn't
  // scaled and stays at 300.
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 0/350", "coins_300 0/300"));
  Win(299);
  Win(299);
  // Two rounds of 299 make 598, enough for the 350. Neither reaches 300 by itself, so coins_300
  // remains at 0.
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 350/350!", "coins_300 0/300")) << "all at once or nothing";
  EXPECT_TRUE(Redeem("coins_100"));
  // The one gem is scaled as well: 1 * 7 * 3 = 21.
  EXPECT_THAT(game->transactions, ElementsAre("tokens +21 coins_100 goal"));
}

TEST_F(GoalsTest, AreSwappedForAnother) {
  // Two of three goals are drawn, so there is one left to swap in.
  SetPool(2);
  SetSet([](auto& set) { set.timeToRefresh = kHour; });
  const std::string unwanted = Set()->GetActiveGoals(true).back()->GetReference();
  Set()->RefreshGoal(unwanted);
  // With false the goal that waits for its replacement is left out; with true it is still listed.
  EXPECT_EQ(Set()->GetActiveGoals(false).size(), 1u);
  Restart();
  EXPECT_TRUE(Set()->ContainsGoal(unwanted)) << "it waits";
  SetDay(1, 9);
  Restart();
  EXPECT_FALSE(Set()->ContainsGoal(unwanted));
  EXPECT_EQ(Goals().size(), 2u);
  SetDay(1, 23);
  // At 23:00 a wait of one hour still ends with the day. At 23:59, below, it would end in the next
  // cycle, so the swap is refused.
  EXPECT_TRUE(Set()->IsGoalRefreshable(Set()->GetActiveGoals(true).back()->GetReference()));
  SetDay(2, 0);
  game->m_time->Configure(0, 0, game->GetTime() - 60);
  EXPECT_FALSE(Set()->IsGoalRefreshable(Set()->GetActiveGoals(true).back()->GetReference())) << "no time is left";
}

// A cycle that began in the older items ends there.
TEST_F(GoalsTest, MoveToItemsOfTheirOwnWithTheNextCycle) {
  const auto features = game.Data().Features_2_1->GetDocuments();
  std::vector<RDFeature> all, without;
  for (auto& feature : features) {
    all.push_back(*feature);
    if (feature->reference != "use_new_goal_items_5_5") without.push_back(*feature);
  }
  // The features must read the new table before the restart, since the new sets ask them which
  // items to use.
  auto use = [&](auto& documents) {
    game.Data().Features_2_1->SetDocuments(documents);
    game->m_features->OnDataUpdated();
    Restart();
  };
  use(without);
  Win(150);
  const auto before = Goals();
  EXPECT_TRUE(game->m_inventory->HasItem("goalPoolItem_2"));
  // The first pass is a plain restart with the older items, the second switches the feature on in
  // the middle of a cycle. Neither may lose the 150 coins.
  for (auto* documents : {&without, &all}) {
    use(*documents);
    EXPECT_EQ(Goals(), before);
  }
  Win(10);
  // Even with the feature on, the round above was still written to the older items. The new ones
  // appear only when day 2 begins a cycle.
  EXPECT_FALSE(game->m_inventory->HasItem("pool_0"));
  SetDay(2);
  sets->Update(10);
  EXPECT_TRUE(game->m_inventory->HasItem("pool_0"));
  Restart();
  EXPECT_THAT(Goals(), UnorderedElementsAre("coins_100 0/100", "coins_200 0/200", "coins_300 0/300"));
}

class GoalEventsTest : public GoalsTest {
 protected:
  GoalEventsTest() {
    SetPool(1);
    SetSet([](auto& set) {
      // The set has no schedule of its own and runs by that of the event connected to it.
      set.eventSchedule = "";
      set.isSequential = true;
    });
    game.Data().GoalEvents_2_1->SetDocuments({Named<RDGoalEvent>("trail", [](auto& event) {
      event.eventSchedule = "weekly";
      event.connectedGoalPoolSet = "goals";
      event.displayName = "Trail";
    })});
  }
  // Midnight at the start of that day, for the bounds of time slots, whereas SetDay takes 8:00
  // unless told otherwise.
  static engine::DateTime Day(int number) {
    return engine::DateTime::Parse("2026-06-01").value() + engine::TimeSpan::Days(number - 1);
  }
};

TEST_F(GoalEventsTest, LeadThroughTheirGoals) {
  Win(100);  // before anybody has looked at the event
  const auto event = events->Get("trail");
  EXPECT_EQ(event->GetTotalGoals(), 3);
  Win(100);
  // The second round adds to a goal that is already finished, and so gives no further notice. The
  // event gives one of its own, under its display name.
  EXPECT_THAT(notices, ElementsAre("coins_100", "Trail"));
  EXPECT_EQ(event->GetNotificationCount(), 1);
  EXPECT_EQ(events->GetUnclaimedGoalEvent(), event);
  std::vector<float> progress;
  events->OnProgress = [&](float before, float now) { progress = {before, now}; };
  EXPECT_TRUE(event->RedeemCurrentGoal());
  // The 100 coins won beyond the first goal aren't carried over: coins_200 starts at 0, and the 50
  // below make 50 / 200 = 0.25.
  EXPECT_FALSE(event->RedeemCurrentGoal()) << "the next one isn't finished";
  EXPECT_THAT(progress, ElementsAre(0, 1 / 3.f));
  EXPECT_EQ(event->GetCompletedGoals(), 1);
  EXPECT_FLOAT_EQ(event->GetTotalProgressPercentage(), 1 / 3.f);

  Win(50);
  EXPECT_EQ(event->GetCurrentGoalIndex(), 1);
  EXPECT_EQ(event->GetIndexForGoal("coins_200"), 1);
  EXPECT_EQ(event->GetIndexForGoal("coins_5"), -1);
  EXPECT_FLOAT_EQ(event->GetCurrentGoalProgress(), 0.25f);
  Restart();
  sets->GetActive();  // the set alone knows no schedule, and must not begin anew
  sets->Update(10);
  events->GetAllGameEvents();
  EXPECT_THAT(Goals(), ElementsAre("coins_200 50/200"));
}

TEST_F(GoalEventsTest, OpenWithATicketAlsoAfterARestart) {
  game.Data().Schedules_2_1->SetDocuments({Named<RDEventSchedule>("never")});
  game.Data().GoalEvents_2_1->SetDocuments({Named<RDGoalEvent>("trail", [](auto& event) {
    event.eventSchedule = "never";
    event.connectedGoalPoolSet = "goals";
  })});
  game.Data().EventTicketItems_2_4->SetDocuments({Named<RDEventTicketItem>("ticket", [](auto& ticket) {
    ticket.eventDepot = "RDGoalEvent";
    ticket.itemReference = "trail";
    ticket.duration = kDay;
  })});
  game->m_eventTickets->OnDataUpdated();
  game->m_schedules->OnDataUpdated();
  EXPECT_THAT(events->GetActiveEvents(), IsEmpty());
  game.Own("ticket", 1);
  // The tickets are updated before the events are asked, as they open the window. The round comes
  // last and counts only while the event is open.
  auto play = [&](int hour) {
    SetDay(1, hour);
    game->m_eventTickets->Update(11);
    const bool isOpen = !events->GetActiveEvents().empty();
    sets->Update(10);
    Win(20);
    return isOpen;
  };
  EXPECT_TRUE(play(8));
  SetDay(1, 20);
  game.Own("ticket", 2);  // stretches the window
  EXPECT_TRUE(play(20));
  game->m_schedules->OnDataUpdated();
  Restart();
  EXPECT_TRUE(play(21));
  // Three rounds of 20 were played, at 8:00, 20:00 and 21:00. A window that began anew with the
  // second ticket or the reload would show less.
  EXPECT_THAT(Goals(), ElementsAre("coins_100 60/100")) << "the window has kept its start, so the goals go on";
  // The second ticket came at hour 20, so the window ends at 20 + 24 = 44 and not at 8 + 48 = 56.
  // Hour 43 lies inside it, hour 45 outside.
  EXPECT_TRUE(play(8 + 24 + 11));
  EXPECT_FALSE(play(8 + 24 + 13));
}

TEST_F(GoalEventsTest, KeepTheirGoalsWhenATicketComesWhileTheyRun) {
  game.Data().EventTicketItems_2_4->SetDocuments({Named<RDEventTicketItem>("ticket", [](auto& ticket) {
    ticket.eventDepot = "RDGoalEvent";
    ticket.itemReference = "trail";
    ticket.duration = 2 * kDay;
  })});
  game->m_eventTickets->OnDataUpdated();
  SetDay(6);
  events->Update(1);
  Win(100);
  game.Own("ticket", 1);
  for (int day : {6, 7, 8}) {  // the week ends with the seventh
    // At 1:00 on day 8 the week is over, but the two days of the ticket, begun on day 6, are not.
    // Both windows must count as one, or the new week would bring new goals.
    SetDay(day, day == 8 ? 1 : 9);
    game->m_eventTickets->Update(11);
    Restart();
    events->Update(1);
    sets->Update(10);
    EXPECT_THAT(Goals(), ElementsAre("coins_100 100/100!")) << day;
  }
}

// It opens the event a day early, and is over on its second day.
TEST_F(GoalEventsTest, KeepTheirGoalsWhenTheirTicketEndsWhileTheyRun) {
  game.Data().Schedules_2_1->SetDocuments({Named<RDEventSchedule>("weekly", [](auto& schedule) {
    // The ticket covers days 3 to 5 and the slot days 4 to 9. On day 4 both are open, on days 6
    // and 8 only the slot, and the goals must pass from one to the other without a new start.
    schedule.timeSlots = {{Day(4), Day(9)}};
  })});
  game->m_schedules->OnDataUpdated();
  game.Data().EventTicketItems_2_4->SetDocuments({Named<RDEventTicketItem>("ticket", [](auto& ticket) {
    ticket.eventDepot = "RDGoalEvent";
    ticket.itemReference = "trail";
    ticket.duration = 2 * kDay;
  })});
  Restart();
  const auto look = [&](int day) {
    SetDay(day);
    game->m_eventTickets->Update(11);
    events->Update(1);
    sets->Update(10);
  };
  look(3);
  game.Own("ticket", 1);
  look(3);
  Win(100);
  for (int day : {4, 6, 8}) {
    look(day);
    EXPECT_THAT(Goals(), ElementsAre("coins_100 100/100!")) << day;
    Restart();
    look(day);
    EXPECT_THAT(Goals(), ElementsAre("coins_100 100/100!")) << day << ", after a restart";
  }
  look(10);
  EXPECT_THAT(events->GetActiveEvents(), IsEmpty());
  EXPECT_EQ(game.Owned("ticket"), 0);
}

TEST_F(GoalEventsTest, TakeTurnsWithASetThatTheyShare) {
  RDEventSchedule early = Named<RDEventSchedule>("early"), late = Named<RDEventSchedule>("late");
  early.timeSlots = {{Day(1), Day(3)}};
  // One slot ends at the moment the other starts, so on day 3 only the late event is open.
  late.timeSlots = {{Day(3), Day(5)}};
  game.Data().Schedules_2_1->SetDocuments({early, late});
  game->m_schedules->OnDataUpdated();
  std::vector<RDGoalEvent> records;
  for (auto* name : {"early", "late"})
    records.push_back(Named<RDGoalEvent>(name, [&](auto& event) {
      event.eventSchedule = name;
      event.connectedGoalPoolSet = "goals";
      event.displayName = name;
    }));
  game.Data().GoalEvents_2_1->SetDocuments(records);
  for (int number : {1, 3}) {
    SetDay(number);
    events->Update(1);
    sets->Update(10);
    // One round of 60 isn't enough, so the late event finishes the goal only with its second. The
    // second notice for coins_100 below shows that the set began anew for it.
    Win(60), Win(60);
    EXPECT_THAT(Goals(), ElementsAre("coins_100 100/100!"));
  }
  EXPECT_THAT(notices, ElementsAre("coins_100", "early", "coins_100", "late"));
}

}  // namespace

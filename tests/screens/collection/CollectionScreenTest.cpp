/*
 * Plays the collection event screen inside a complete game and compares what a player would see
 * with the event's own point counts. A test sets the clock, the owned points and the scene with
 * Open, taps the add button, then passes game time so that lines, prize windows and scene changes
 * can run. Points wait as unmerged until a tap merges them, and the merged total decides which
 * prizes are won. Open stores the event that the helpers share, so it has to run before Cost or
 * Earn is called.
 */
#include <gmock/gmock.h>

#include "engine/ui/Selectable.h"
#include "events/collections/CollectionEvents.h"
#include "kit/CapturedLog.h"
#include "kit/Named.h"
#include "kit/ScreenGame.h"
#include "screens/collection/CollectionSceneController.h"
#include "screens/collection/CollectionView.h"
#include "screens/collection/RewardTab.h"
#include "ui/popups/RewardPopup.h"
#include "ui/texts/LMUILineRenderer.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;
using testing::SizeIs;
using testing::StartsWith;

namespace {

class CollectionScreenTest : public testing::Test {
 protected:
  CollectionScreenTest() {
    game->m_assetController->bReadyToLoadPackages = true;
    game.ReachLevel(9);
  }
  // With so many points redeemed, and others to redeem.
  void Open(const std::string& reference, const char* time, int merged, int unmerged) {
    game.SetTime(time);
    event = game->m_collectionEvents->Get(reference);
    for (int i = 0; i < 500 && event->IsDisabled(); ++i) game.Pass(0.1f);  // its art comes from another thread
    event->IsResourceActive();                                             // its iteration begins
    // Amounts replace what was owned, so a second Open starts over. They are set before the scene
    // loads, which then begins with them.
    game.Own(event->GetMergedPointsReference(), merged);
    game.Own(event->GetUnmergedPointsReference(), unmerged);
    OpenScene(reference);
    game->transactions.clear();
  }
  void OpenScene(const std::string& reference) {
    game->m_sceneManager->LoadScene("CollectionEvent", {},
                                    SceneParameters{{CollectionSceneController::PARAM_EVENT_REF, reference},
                                                    {CasualSceneController::PARAM_PREV_SCENE, std::string("Lobby")}});
    game.Pass(1);
  }
  void OpenCarnival(int merged, int unmerged) { Open("carnival_event", "2027-01-01T08:00:00Z", merged, unmerged); }
  void OpenSummit(int merged, int unmerged) { Open("summit_event", "2027-01-08T08:00:00Z", merged, unmerged); }

  // Tiers count from 0, and a cost is the total of merged points from the start, not the step from
  // the tier before.
  int Cost(int tier) { return event->GetPath().GetTierCost(tier); }
  // How much of the way to each prize is gold, in percent.
  std::vector<int> Line() {
    std::vector<int> line;
    for (auto* way : game.Find("Sets")->GetAllInChildren<LMUILineRenderer>())
      if (way->GetObject().GetName() == "Gold") line.push_back(int(std::lround(way->GetVisibleFraction() * 100)));
    // With ten ways found as 5 to 9 and then 0 to 4, this puts way 0 first. Fewer than five would
    // leave begin() + 5 outside the vector.
    std::ranges::rotate(line, line.begin() + 5);  // the second set lies behind the first
    return line;
  }
  // Closes one window after the other.
  int CloseRewards() {
    // Counts windows of whatever kind, so the network's message counts too. The second after each
    // one lets the next window come up before the loop looks again.
    int windows = 0;
    for (; PopupView::GetFrontMostPopup(); ++windows) {
      PopupView::GetFrontMostPopup()->ClosePopup();
      game.Pass(1);
    }
    return windows;
  }
  std::vector<std::string> Tabs() {
    std::vector<std::string> texts;
    // Tiers go in at the front, which turns their order round: A, B, C becomes C, B, A. Summit
    // tabs follow at the end. Each call gets a fresh begin() or end(), since an insertion may
    // invalidate older iterators.
    const auto add = [&](const RewardTab& tab, auto place) {
      if (tab.GetObject().IsRunning())
        texts.insert(place, engine::FindInScope(tab.GetObject(), "Amount")->Get<engine::Text>()->GetText());
    };
    for (auto* tab : game.Find("Tiers")->GetAllInChildren<RewardTab>()) add(*tab, texts.begin());
    if (auto* summit = game.Find("Summit"))
      for (auto* tab : summit->GetAllInChildren<RewardTab>()) add(*tab, texts.end());
    return texts;
  }
  // Sets the waiting points to this amount rather than adding to them, and gives the open screen a
  // moment to notice.
  void Earn(int points) {
    game.Own(event->GetUnmergedPointsReference(), points);
    game.Pass(0.1f);
  }
  void EarnAndAdd(int points) {
    Earn(points);
    game.Tap("Points/Add");
    game.Pass(4);
    CloseRewards();
  }

  ScreenGame game;
  std::shared_ptr<CollectionEvent> event;
};

}  // namespace

TEST_F(CollectionScreenTest, GrowsALineToThePrizesAndThenShowsThem) {
  OpenCarnival(0, 5000);
  // Halfway between the costs of tiers 2 and 3: prizes 0, 1 and 2 are reached, and the fourth way
  // ends at 50 percent.
  const int half = (Cost(2) + Cost(3)) / 2;
  Earn(half);
  EXPECT_THAT(Line(), ElementsAre(0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
  game.Tap("Points/Add");
  EXPECT_EQ(event->GetMergedPoints(), half);
  // Three seconds fill the first way and half of the second. The merged total is already final, as
  // the tap books it at once and only the drawing takes time.
  game.Pass(3);
  EXPECT_EQ(Line()[0], 100);
  EXPECT_NEAR(Line()[1], 50, 3) << "two seconds for each";
  EXPECT_EQ(PopupView::GetFrontMostPopup(), nullptr) << "the line is still on its way";
  game.Pass(5);
  EXPECT_THAT(Line(), ElementsAre(100, 100, 100, 50, 0, 0, 0, 0, 0, 0));
  EXPECT_EQ(CloseRewards(), 3);
  EXPECT_THAT(game.Text("Points/Panel/Progress"), testing::EndsWith("(Collection Progress)"));
}

TEST_F(CollectionScreenTest, RedeemsThreeTimesInOneVisit) {
  OpenCarnival(0, 0);
  EXPECT_FALSE(game.Find("Points/Add")->Get<engine::Button>()->IsInteractable()) << "there is nothing to add";
  for (int tier = 0; tier < 3; ++tier) {
    Earn(Cost(tier) - event->GetMergedPoints());
    game.Tap("Points/Add");
    // A second tap in the same moment must neither add again nor bring a second window.
    game.Tap("Points/Add");
    game.Pass(4);
    EXPECT_EQ(event->GetMergedPoints(), Cost(tier));
    EXPECT_EQ(CloseRewards(), 1) << tier;
  }
}

TEST_F(CollectionScreenTest, ShowsWhatWasWonToWhoLeavesAtOnce) {
  const auto leave = [this] {
    game.Tap("Points/Add");
    // Half a second is less than one way takes, so Back is pressed while the line still grows.
    game.Pass(0.5f);
    game.Tap("TopBar/Back");
    game.Pass(1);
  };
  // Cost needs an event, and arguments are evaluated before the call, so a first Open has to store
  // one.
  OpenCarnival(0, 0);
  OpenCarnival(0, Cost(1));
  leave();
  EXPECT_EQ(CloseRewards(), 2);
  EXPECT_EQ(game.Scene(), "Lobby");
  OpenCarnival(Cost(1), 1);
  leave();
  EXPECT_EQ(game.Scene(), "Lobby") << "nothing was won";
}

TEST_F(CollectionScreenTest, EndsTheLineAtTheLastPrize) {
  OpenCarnival(0, 0);
  // One point is missing and 1000 are added. The 999 beyond the last prize must not push the line
  // over 100 percent or win anything more.
  OpenCarnival(Cost(9) - 1, 1000);
  EXPECT_EQ(game.Find("Points/Done"), nullptr);
  game.Tap("Points/Add");
  game.Pass(4);
  EXPECT_EQ(Line().back(), 100);
  EXPECT_EQ(CloseRewards(), 1);
  EXPECT_NE(game.Find("Points/Done"), nullptr);
}

TEST_F(CollectionScreenTest, TakesPointsForTheBoardAfterTheLastPrize) {
  // The first round ends by raising the gate to level 50. The player stays at 9, so the second
  // round has no board and no use for further points.
  for (const bool hasBoard : {true, false}) {
    OpenCarnival(0, 0);
    EXPECT_EQ(game.Find("Points/Board") != nullptr, hasBoard) << "it is told from the beginning";
    OpenCarnival(Cost(9), 0);
    Earn(70);
    EXPECT_NE(game.Find("Points/Done"), nullptr);
    ASSERT_EQ(game.Find("Points/Add") != nullptr, hasBoard);
    if (hasBoard) {
      game.Tap("Points/Add");
      game.Pass(4);
      EXPECT_EQ(event->GetMergedPoints(), Cost(9) + 70);
      EXPECT_EQ(CloseRewards(), 0);
    }
    game.Data().LevelGates_2_4->SetDocuments(
        {Named<RDLevelGate>("ce_leaderboards", [](auto& gate) { gate.unlockLevel = 50; })});
  }
}

TEST_F(CollectionScreenTest, ClimbsOneMountainAtATime) {
  OpenSummit(0, 0);
  const int summit = Cost(4), prize = Cost(5);
  // The points would carry from tier 3 past the top at tier 4 to tier 5. The first tap stops at
  // Cost(4), and the other Cost(5) - Cost(4) wait for the second tap.
  OpenSummit(Cost(3), prize - Cost(3));
  EXPECT_THAT(Tabs(), testing::SizeIs(5));
  EXPECT_EQ(Tabs()[3], "COMPLETED");
  EXPECT_NE(Tabs()[4], "COMPLETED");
  EXPECT_EQ(game.Text("Stage/Name"), "Summit 1/2");

  game.Tap("Points/Add");
  EXPECT_EQ(event->GetMergedPoints(), summit) << "no further than to its top";
  game.Pass(1);
  EXPECT_NE(game.Find("Cheer"), nullptr);
  game.Pass(3);
  EXPECT_EQ(game.Find("Cheer"), nullptr);
  EXPECT_EQ(CloseRewards(), 1);
  EXPECT_EQ(game.Text("Stage/Name"), "Summit 2/2");
  EXPECT_THAT(Tabs(), testing::Not(Contains("COMPLETED")));

  game.Tap("Points/Add");
  game.Pass(4);
  EXPECT_EQ(event->GetMergedPoints(), prize);
  EXPECT_EQ(CloseRewards(), 1);
  EXPECT_EQ(Tabs()[0], "COMPLETED");
}

TEST_F(CollectionScreenTest, TakesPrizesOffTheRoad) {
  Open("winter_event", "2027-01-22T08:00:00Z", 0, 0);
  EXPECT_THAT(Tabs(), SizeIs(5));
  Earn(Cost(1));
  game.Tap("Points/Add");
  game.Pass(1);
  EXPECT_TRUE(game.Find("Mascot")->Get<engine::Animator>()->GetBool("Walking"));
  game.Pass(3);
  EXPECT_FALSE(game.Find("Mascot")->Get<engine::Animator>()->GetBool("Walking"));
  EXPECT_THAT(Tabs(), SizeIs(3));
  CloseRewards();

  for (const int last : {4, 9}) {
    // The full cost is earned although some points are merged already, so the total surely reaches
    // the tier. After tier 4 the next five prizes appear, after tier 9 none.
    EarnAndAdd(Cost(last));
    EXPECT_THAT(Tabs(), SizeIs(last == 4 ? 5 : 0)) << "after the whole event, no prize stays on the road";
  }
}

TEST_F(CollectionScreenTest, BuildsOverThePlan) {
  Open("castle_event", "2027-01-15T08:00:00Z", 0, 0);
  // Looks the scaffold up anew each time and needs it to exist. That is why the loop below
  // measures only after tier 4: after tier 9 there is none.
  auto height = [&] { return game.Find("Scaffold")->GetPosition().y; };
  const float ground = height();
  Earn(Cost(1));
  game.Tap("Points/Add");
  game.Pass(4);
  const float second = height();
  EXPECT_GT(second, ground) << "who builds it rises with the stones";
  CloseRewards();

  for (const int last : {4, 9}) {
    EarnAndAdd(Cost(last));
    if (last == 4) EXPECT_EQ(height(), ground) << "the next castle grows over this one";
  }
  EXPECT_EQ(game.Find("Scaffold"), nullptr) << "there is nothing left to build";
}

// ---------- ways in and out

TEST_F(CollectionScreenTest, PromisesNothingOnceItIsOver) {
  OpenCarnival(0, 0);
  OpenCarnival(Cost(9), 0);
  EXPECT_NE(game.Find("Points/Best"), nullptr);
  game.SetTime("2027-01-07T00:01:00Z");
  game.Pass(1);
  EXPECT_EQ(game.Find("Points/Best"), nullptr);

  OpenCarnival(0, 0);
  EXPECT_NE(game.Text("Points/Board/Words"), "Top 10");
  game.SetTime("2027-01-07T00:01:00Z");
  game.Pass(1);
  EXPECT_EQ(game.Text("Points/Board/Words"), "Top 10");
}

TEST_F(CollectionScreenTest, LeavesAnEventThatIsOver) {
  OpenCarnival(0, 100);
  game.SetTime("2027-01-07T00:01:00Z");
  // No time passes between the clock's jump and the tap, so the screen has had no chance to react
  // and the tap itself must refuse the points.
  game.Tap("Points/Add");
  game.Pass(1);
  EXPECT_EQ(event->GetUnmergedPoints(), 100);
  EXPECT_EQ(event->GetMergedPoints(), 0);
  CloseRewards();
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "Lobby") << "who still looks at it is told";

  // Open would turn the clock back, so only the scene is loaded here.
  OpenScene("carnival_event");
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "Lobby") << "who comes too late is sent back";
}

TEST_F(CollectionScreenTest, LeadsToTheBoardOnTheLastDay) {
  OpenCarnival(0, 0);
  Open("carnival_event", "2027-01-06T08:00:00Z", 100, 50);
  EXPECT_EQ(game.Text("Points/Time/Left"), "Prizes Soon");
  EXPECT_EQ(game.Text("Points/Add/Label"), "Add Points");
  game.Tap("Points/Add");
  EXPECT_EQ(event->GetMergedPoints(), 150);
  game.Pass(8);
  CloseRewards();
  EXPECT_EQ(game.Text("Points/Add/Label"), "Top 10") << "nothing more will come";
  // The same button now leads on: with 50 waiting points it merged them, with none it opens the
  // leaderboard.
  game.Tap("Points/Add");
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "Leaderboard");
}

TEST_F(CollectionScreenTest, TheLobbyAsksForPointsOnlyWhereThereAreSome) {
  Open("carnival_event", "2027-01-06T08:00:00Z", 0, 0);
  for (const auto& [points, words] : {std::pair{0, "Prizes Soon"}, {50, "Add Points"}}) {
    game.Own(event->GetUnmergedPointsReference(), points);
    game.Open("Lobby");
    game.Pass(2);
    std::vector<std::string> seen;
    for (auto* place : {"Events", "Featured"})
      for (auto* text : game.Find(place)->GetAllInChildren<engine::Text>())
        if (text->GetObject().GetName() == "Time" && text->GetObject().IsRunning()) seen.push_back(text->GetText());
    EXPECT_EQ(std::ranges::count(seen, words), 2) << "the icon and the banner";
  }
}

TEST_F(CollectionScreenTest, LeadsBackWhereThereIsNoEvent) {
  CapturedLog log;
  OpenScene("no_event");
  EXPECT_THAT(log.Take(), IsSupersetOf({"error: Event reference is invalid",
                                        "error: Trying to load event view without a valid event!"}));
  game.Tap("TopBar/Back");
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "Lobby");
}

TEST_F(CollectionScreenTest, AsksOnceForTheNetwork) {
  OpenCarnival(0, 0);
  game.GoOffline();
  game.Pass(3);
  EXPECT_EQ(CloseRewards(), 1);
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "Lobby");
}

TEST_F(CollectionScreenTest, IsOpenedFromTheLobby) {
  game.SetTime("2027-01-01T08:00:00Z");
  game.Pass(1);
  game.Open("Lobby");
  game.Pass(2);
  for (auto* icon : game.Find("Events")->GetAllInChildren<engine::Image>()) {
    // The icon is known only by its picture. Without a match nothing is tapped and the check of
    // the scene below fails.
    if (icon->GetSprite() != engine::FindSprite("icons/carousel-horse")) continue;
    game.Tap(icon->GetObject());
    break;
  }
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "CollectionEvent");
  EXPECT_EQ(game.Text("Title/Label"), "Carnival Week");
  game.Tap("TopBar/Back");
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "Lobby");
}

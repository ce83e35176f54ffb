/*
 * Walks through the profile screen and its dauber tab as a player would: open a scene, tap objects
 * by their path, let time pass, then compare texts, objects or the player's data. The tests of the
 * profile build a ScreenGame of their own, while those about daubers share a fixture that also
 * hands out whole sets and finds the n-th child of a container. A tap is followed by Pass before
 * its outcome is read, because screens and popups need time to change. Where a test changes data
 * between two looks, it either opens the screen anew or waits for the open one to follow.
 */
#include <gmock/gmock.h>

#include "analytics/UserAnalyticsController.h"
#include "core/scenes/CasualSceneController.h"
#include "economy/daubers/DauberSets.h"
#include "engine/ui/Slider.h"
#include "kit/ScreenGame.h"
#include "screens/daubers/DauberSetsView.h"
#include "screens/daubers/SetPrizePopup.h"
#include "screens/topbar/HUDMenuView.h"

using testing::ElementsAre;

namespace {

class DaubersTest : public testing::Test {
 protected:
  // Gives every dauber of the set the same number of pieces and then empties the whole transaction
  // log, so a test that compares the log sees only what happened after this call.
  void OwnSet(const std::string& set, int pieces) {
    const auto daubers = game->m_dauberSets->Get(set)->GetDaubers();
    for (auto& dauber : daubers) game.Own(dauber->reference, pieces);
    game->transactions.clear();
  }
  // The n-th set or dauber that is shown.
  const engine::Object& Nth(const std::string& container, int n) { return *game.Find(container)->GetChild(n); }
  ScreenGame game;
};

}  // namespace

TEST(Profile, LeadsBackToWhereThePlayerCameFrom) {
  ScreenGame game;
  game.Choose("castle_dream");
  const auto closePopups = [&] {
    // Waits two seconds for the first popup, then closes one after another with a second between
    // them, so that one which opens after another has closed is caught too. It ends when none is
    // in front.
    for (game.Pass(2); auto* popup = PopupView::GetFrontMostPopup(); game.Pass(1)) popup->ClosePopup();
  };
  for (const char* scene : {"Lobby", "GameSetup"}) {
    game.Open(scene);
    closePopups();
    game.Tap("TopBar/Portrait");
    game.Pass(2);
    ASSERT_EQ(game.Scene(), "UserProfile");
    game.Tap("TopBar/Back");
    game.Pass(2);
    EXPECT_EQ(game.Scene(), scene);

    // The second way in goes through the menu, and out by the controller's back button instead of
    // the one on the top bar. Popups are closed again because the scene has just been entered
    // anew.
    closePopups();
    game.Tap("TopBar/Menu");
    game.Pass(1);
    game.Tap("Entries/Profile");
    game.Pass(2);
    ASSERT_EQ(game.Scene(), "UserProfile");
    game->m_sceneManager->m_ActiveSceneController->HandleBackButtonPress();
    game.Pass(2);
    EXPECT_EQ(game.Scene(), scene);
  }
}

TEST(Profile, ShowsWhatWasPlayed) {
  ScreenGame game;
  game.Open("UserProfile");
  EXPECT_EQ(game.Text("Player/Name"), "Guest");
  EXPECT_EQ(game.Text("Favorite/Value"), "Coconut Cove") << "nothing was played yet";

  EXPECT_FALSE(game.Find("Since/Date")) << "nobody knows since when";

  // The date is kept in milliseconds. The long long factor matters, since seconds times 1000 would
  // not fit into 32 bits.
  game->m_userAnalyticsController->Data().install_date = RealGame::kServerTime * 1000LL;
  auto player = game->m_user->GetPlayerData();
  // The larger win comes first, so the best value must be a maximum and not merely the latest:
  // 184,200 stays, while the total grows to 185,200.
  for (int wins : {184'200, 1'000}) player->UpdatePlayerWinnings(wins);
  player->IncrementStagePlayed("castle_dream");
  game.Own("unicorn", 3);
  player->ActivateDauber("unicorn");
  game.Open("UserProfile");
  EXPECT_EQ(game.Text("Best/Value"), "184,200");
  EXPECT_EQ(game.Text("Total/Value"), "185,200");
  EXPECT_EQ(game.Text("Since/Date"), "2026-05-28");
  EXPECT_EQ(game.Text("Favorite/Value"), "Castle Dream");
  EXPECT_EQ(game.Text("Dauber/Level/Line/Number"), "2");
  EXPECT_EQ(game.Text("Boost/Line/Text"), "Fast Learner");
}

TEST(Profile, TheFirstDauberLeadsToTheOthers) {
  ScreenGame game;
  game.Open("UserProfile");
  game.Tap("Dauber/Below/Equip");
  game.Pass(1);
  EXPECT_TRUE(game.Find("Sets/Row"));
}

TEST(Profile, ItsSignLeadsToNewDaubers) {
  ScreenGame game;
  for (const bool hasNews : {true, false}) {
    // The flag is static and would outlive a pass, so each pass sets it. With news the screen
    // opens straight on the row of sets, without it on the player's figures, and in both cases it
    // is cleared.
    HUDMenuView::HasNewProfileStuff = hasNews;
    game.Open("UserProfile");
    EXPECT_EQ(game.Find("Sets/Row") != nullptr, hasNews);
    EXPECT_FALSE(HUDMenuView::HasNewProfileStuff) << "seen";
  }
}

TEST(Profile, ShowsTheWayToTheNextTier) {
  ScreenGame game;
  game.Own("vip_points", 1'250);
  game.Open("UserProfile");
  EXPECT_EQ(game.Text("Vip/Tier"), "Gold");
  EXPECT_EQ(game.Text("Vip/Next"), "Emerald");
  EXPECT_EQ(game.Text("Vip/Points"), "1,250/2,000");
  // Counted from zero, 1,250 of 2,000 would be 0.625. One half fits a bar that starts at 500
  // points: 750 of 1,500.
  EXPECT_FLOAT_EQ(game.Find("Vip/Bar")->Get<engine::Slider>()->GetValue(), 0.5f);

  // The screen stays open this time, so the tier, the label and the bar have to follow the new
  // points by themselves within 1.1 seconds.
  game.Own("vip_points", 20'000);
  game.Pass(1.1f);
  EXPECT_EQ(game.Text("Vip/Tier"), "Diamond");
  EXPECT_EQ(game.Text("Vip/Next"), "") << "there is none above";
  EXPECT_EQ(game.Find("Vip/Bar")->Get<engine::Slider>()->GetValue(), 1);
}

TEST_F(DaubersTest, ADauberIsEquipped) {
  game.Own("parrot", 3);
  game.Open("UserProfile");
  game.Tap("DauberTab");
  game.Pass(1);
  EXPECT_FALSE(game.Find("Sets/Pages")) << "there is one only";
  game.Tap(Nth("Sets/Row", 0));
  game.Pass(1);
  // This reference is used again after popups have opened and closed, so the row must remain the
  // same object and be updated in place.
  const auto& parrot = Nth("Set/List/View/Rows", 0);
  // Three pieces are owned, yet the count begins with 1, so it does not show the total that the
  // player has.
  EXPECT_EQ(engine::FindInScope(parrot, "Count")->Get<engine::Text>()->GetText(), "1/3");
  EXPECT_FALSE(engine::FindInScope(parrot, "Chosen")->IsRunning());
  EXPECT_TRUE(engine::FindInScope(Nth("Set/List/View/Rows", 1), "Locked")->IsRunning());

  game.Tap(Nth("Set/List/View/Rows", 1));
  game.Pass(1);
  EXPECT_EQ(game.Text("Lines/Now"), "+2% experience for every daub") << "once it is found";
  EXPECT_FALSE(game.Find("Lines/Later"));
  PopupView::GetFrontMostPopup()->ClosePopup();
  game.Pass(1);
  game.Tap(parrot);
  game.Pass(1);
  EXPECT_EQ(game.Text("Lines/Later"), "+10% experience for every daub");
  game.Tap("Equip");
  game.Pass(1);
  EXPECT_EQ(game->m_user->GetPlayerData()->ActiveDauberRef(), "parrot");
  EXPECT_TRUE(engine::FindInScope(parrot, "Chosen")->IsRunning());
  EXPECT_THAT(game->events, testing::Contains(R"(dauber equip {"old_dauber":"default_dauber","new_dauber":"parrot"})"));

  // The one that all begin with can be had again.
  OwnSet("classics", 1);
  // The pieces were added while another set was open. Going back to all sets and into the fifth
  // one, counted from zero, shows the list with them.
  game.Tap("All");
  game.Pass(1);
  game.Tap(Nth("Sets/Row", 4));
  game.Pass(1);
  game.Tap(Nth("Set/List/View/Rows", 0));
  game.Pass(1);
  game.Tap("Equip");
  game.Pass(1);
  EXPECT_EQ(game->m_user->GetPlayerData()->ActiveDauberRef(), "default_dauber");
}

TEST_F(DaubersTest, ManySetsLieOnPages) {
  game.Open("UserProfile");
  game.Tap("DauberTab");
  game.Pass(1);
  auto* sets = game.Find("Sets")->Get<DauberSetsView>();
  // Thirteen copies of one set make three pages, which fits five or six sets to a page.
  sets->Setup(std::vector(13, *game->m_dauberSets->Get("tall_tales")), {});
  // Pages are counted from zero, but their label from one, so page 2 reads 3/3. Numbers beyond the
  // ends stop at the nearest page: 7 at the last, -1 at the first.
  for (auto [page, shown] : {std::pair(2, "3/3"), {1, "2/3"}, {7, "3/3"}, {-1, "1/3"}}) {
    sets->FlipToPage(page);
    EXPECT_EQ(game.Text("Sets/Pages/Page"), shown);
  }
}

TEST_F(DaubersTest, BackLeadsFromASetToAllSetsAndThenOut) {
  const auto goBack = [&] {
    game->m_sceneManager->m_ActiveSceneController->HandleBackButtonPress();
    game.Pass(2);
  };
  // With the set in sight it takes two steps back to reach the lobby, first to the row of sets and
  // then out. From the other tab one step is enough, although the set was left open.
  for (const bool looksAtProfile : {false, true}) {
    game.Open("UserProfile");
    game.Tap("DauberTab");
    game.Pass(1);
    game.Tap(Nth("Sets/Row", 0));
    game.Pass(1);
    if (looksAtProfile) {  // the set is open, but out of sight
      game.Tap("StatsTab");
      game.Pass(1);
    } else {
      goBack();
      ASSERT_EQ(game.Scene(), "UserProfile");
      EXPECT_TRUE(game.Find("Sets/Row"));
    }
    goBack();
    EXPECT_EQ(game.Scene(), "Lobby");
  }
}

TEST_F(DaubersTest, ASetIsCompleteWhenNoLevelIsToCome) {
  // The unicorn's number is used for every dauber of the set. The second case needs that none of
  // them asks for more, the first that one piece less leaves at least one unfinished.
  const int all = game->m_daubers->Get("unicorn")->PiecesRequiredForMaxLevel();
  for (const auto& [pieces, isComplete] : {std::pair(all - 1, false), {all, true}}) {
    OwnSet("tall_tales", pieces);
    game.Open("UserProfile");
    game.Pass(1);
    EXPECT_EQ(engine::FindInScope(Nth("Sets/Row", 3), "Count")->Get<engine::Text>()->GetText() == "100%", isComplete);
    game.Tap(Nth("Sets/Row", 3));
    game.Pass(1);
    EXPECT_EQ(game.Find("Coming/Complete") != nullptr, isComplete) << pieces;
    EXPECT_EQ(game.Find("Coming/Words") != nullptr, !isComplete) << pieces;
  }
}

TEST_F(DaubersTest, PrizesOfASetAreShownAsTheyWerePaid) {
  OwnSet("tall_tales", 2);
  game.Open("UserProfile");
  game.Pass(1);
  game.Tap(Nth("Sets/Row", 3));
  game.Pass(1);
  game.Tap("Ready/Collect");
  game.Pass(1);
  auto* popup = dynamic_cast<SetPrizePopup*>(PopupView::GetFrontMostPopup());
  ASSERT_TRUE(popup) << "one window for all levels";
  // Texts on objects that are not running are left out, so the comparison covers just what the
  // player can read, in the order in which the children are found.
  std::vector<std::string> shown;
  for (auto* text : popup->GetObject().GetAllInChildren<engine::Text>())
    if (text->GetObject().IsRunning()) shown.push_back(text->GetText());
  // The window adds up both levels: 10,000 + 25,000 coins and 5 + 10 tokens. The log below still
  // has a line for each level and currency.
  EXPECT_THAT(shown, ElementsAre("Set Level 2!", "Tall Tales", "35,000", "15", "OK"));
  popup->ClosePopup();
  game.Pass(1);
  EXPECT_THAT(
      game->transactions,
      ElementsAre("coins +10000 dauber_set_level dauber_level_1", "tokens +5 dauber_set_level dauber_level_1",
                  "coins +25000 dauber_set_level dauber_level_2", "tokens +10 dauber_set_level dauber_level_2"));
  EXPECT_FALSE(game.Find("Ready"));
  EXPECT_FALSE(game->m_dauberSets->IsSetPrizeAvailable());
}

// Whole rounds on their screen, played by a finger.
#include <algorithm>
#include <gmock/gmock.h>

#include "economy/signals/GameFinishedSignal.h"
#include "engine/platform/Files.h"
#include "engine/sound/AudioSource.h"
#include "kit/ScreenGame.h"
#include "screens/round/LMClickableBonus.h"
#include "screens/round/LMGameSceneController.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/TextHelper.h"

namespace {

// Runs a round on the real screen with a configuration that was cut short. The usual order is
// Prepare, then changes to the configuration it returns, then Start, which opens the scene. Round,
// View and Touch need that scene to be open.
class GameScene : public testing::Test {
 protected:
  // A short round: three calls, and two seconds after them.
  LMGameLogicConfig& Prepare(int cardOption) {
    // The level and the stage are set before the round data, and the short values after it, so
    // that SetRoundData cannot overwrite them.
    game.ReachLevel(24);
    game.Choose("stage_1_ref");
    auto& config = *game->m_gameLogicConfig;
    config.SetRoundData(cardOption, 0);
    // The total is counted in balls and not in calls, hence the multiplication.
    config.m_totalBalls = 3 * config.m_numBallsPerCall;
    config.m_fRoundEndTime = 2;
    config.m_callInterval = 3;
    // Tests that call Prepare in a loop count transactions for each round, which works because the
    // log starts empty here.
    game->transactions.clear();
    return config;
  }
  void Start(float seconds = 0) {
    game.Open("Game");
    game.Pass(seconds);
  }
  LMGameSceneController& Scene() {
    // A cast to a reference throws when another scene is active, so whatever is needed after the
    // round, such as its summary, has to be fetched before leaving.
    return dynamic_cast<LMGameSceneController&>(*game->m_sceneManager->m_ActiveSceneController);
  }
  LMGameView& View() { return *game.Find("Game")->Get<LMGameView>(); }
  // The controller is null when no round could begin, as the test with the other server token
  // shows, so this may be used only while there is one.
  GameData& Round() { return *Scene().GetGameController()->GetLogic().m_gameData; }
  void Touch(const CardCellData& cell) { game.Tap(*View().FindCell(cell)); }
  // Which of these sounds play; none of them ends by itself.
  static std::string Loops(std::initializer_list<const char*> names) {
    // A looping source counts as long as its object exists. Names come in the order of the world's
    // objects, each with a space behind it, and the tests compare only with the empty string,
    // which means silence.
    std::string loops;
    for (auto* object : engine::World::Get().GetAllObjects())
      if (auto* source = object->Get<engine::AudioSource>(); source && source->IsLooping())
        for (auto* name : names)
          if (object->GetName() == name) loops += object->GetName() + " ";
    return loops;
  }
  void LeaveTo(const std::string& scene) {
    // Gives up after 300 steps of a tenth, thus 30 seconds of game time. A failed ASSERT in a
    // helper leaves only the helper, so the calling test still runs on.
    for (int i = 0; i < 300 && game.Scene() != scene; ++i) game.Pass(0.1f);
    ASSERT_EQ(game.Scene(), scene);
  }
  int Count(const std::string& part) {
    // Looks for a part of the line, so "games_played" finds every such entry, while "games_played
    // +1 played_game" also fixes the amount and the reason.
    return int(std::ranges::count_if(game->transactions, [&](auto& line) { return line.find(part) != line.npos; }));
  }
  ScreenGame game;
};

TEST_F(GameScene, TakesTheBetAndLetsOnlyCalledNumbersBeDaubed) {
  auto& config = Prepare(0);
  Start(7);
  EXPECT_EQ(game->transactions.at(0), fmt::format("coins -{} match_start stage_1_ref", config.TotalCurrencyCost()));
  ASSERT_GE(Round().m_currentBallIndex, 0);
  int called = 0, others = 0;
  for (auto& card : Round().m_bingoCards)
    for (auto& column : card->m_cells)
      for (auto& cell : column) {
        // Each open cell whose number was called is touched, but two of the others are enough.
        // Cells that are daubed already are skipped, because they could not show what the touch
        // did.
        if (cell.IsDaubed() || (!cell.m_numberCalled && others >= 2)) continue;
        ++(cell.m_numberCalled ? called : others);
        Touch(cell);
        EXPECT_EQ(cell.IsDaubed(), cell.m_numberCalled) << cell.m_callNumber;
      }
  EXPECT_GT(others, 0);
}

TEST_F(GameScene, CallsStandWhereThePlayerLooksForThem) {
  for (int cardOption : {0, 1, 2}) {
    // The number of cards is read from the configuration rather than derived from the option. It
    // decides which of the two places holds the calls, and the other one must not exist.
    const bool hasTwoCards = Prepare(cardOption).m_totalCards == 2;
    Start(7);
    EXPECT_EQ(game.Find("Cards/Called") != nullptr, hasTwoCards);
    EXPECT_EQ(game.Find("Balls/Plate") != nullptr, !hasTwoCards);
    EXPECT_EQ(game.Find("Foot/Next") != nullptr, cardOption > 0) << "by hand there is nothing to hurry";
    // The ball on show is the one two places after the current index. The sum is made before the
    // cast, so an index of -1 would still not wrap around.
    const BallData ball = Round().m_bingoBalls.at(std::size_t(Round().m_currentBallIndex + 2));
    // The column picks a letter of the word, so column 2 with number 37 would read N37.
    EXPECT_EQ(game.Text("Ball/Letter") + game.Text("Ball/Number"),
              fmt::format("{}{}", "BINGO"[ball.m_column], ball.m_callNumber));
  }
}

TEST_F(GameScene, PaysOnceAndGoesOnWhenTheRoundIsOver) {
  for (int cardOption : {0, 1, 2}) {
    auto& config = Prepare(cardOption);
    config.bingoRates = {1, 0, 0, 0};
    Start();
    LeaveTo("GameSummary");
    EXPECT_EQ(Loops({"OnSlotReelSpin", "OnCoinRollUp"}), "");
    EXPECT_EQ(Count("games_played +1 played_game"), 1);
    // What the player owns less what the round won must be what he had before. A sum that was paid
    // twice, or not yet, would break this.
    EXPECT_EQ(game->m_lastGameSummary->m_prevCoins, game.Owned("coins") - game->m_lastGameSummary->GetTotalCoinsWon());
    // The checks are repeated after four more seconds, in case the summary itself pays or starts a
    // sound that never ends.
    game.Pass(4);
    EXPECT_EQ(Loops({"OnSlotReelSpin", "OnEnterGame"}), "");
    EXPECT_EQ(Count("games_played +1 played_game"), 1);
  }
}

TEST_F(GameScene, LetsThePlayerGiveUp) {
  Prepare(2);
  Start(8);
  game.Tap("TopBar/Menu");
  game.Pass(1);
  EXPECT_FALSE(game.Find("Entries/Help")) << "it would lie over the cards while balls are called";
  game.Tap("Entries/Settings");
  game.Pass(1);
  // The first step back only closes the settings, and the second one asks whether to leave.
  Scene().HandleBackButtonPress();
  game.Pass(1);
  EXPECT_FALSE(game.Find("TopBar/Back")) << "the settings are closed";
  EXPECT_FALSE(PopupView::GetFrontMostPopup()) << "and nothing is asked yet";
  Scene().HandleBackButtonPress();
  game.Pass(1);
  int questions = 0;
  OkPopup* question = nullptr;
  // Searches the whole world and not just the front, so a second question hidden behind the first
  // would be counted as well.
  for (auto* object : game.world.GetAllObjects())
    if (auto* popup = object->Get<OkPopup>()) ++questions, question = popup;
  ASSERT_EQ(questions, 1);
  question->OnOkButtonPressed();
  LeaveTo("Lobby");
  // Waits on in the lobby, so that a round which was still running could not pull the player to
  // another scene unnoticed.
  game.Pass(3);
  EXPECT_EQ(game.Scene(), "Lobby");
  // The bet stays paid, but a round that was given up has no entry among the games played,
  // whatever the amount.
  EXPECT_EQ(Count("games_played"), 0);
  EXPECT_EQ(Count("match_start"), 1);
  EXPECT_EQ(Loops({"OnSlotReelSpin", "OnCoinRollUp", "OnEnterGame"}), "");
}

TEST_F(GameScene, AsksOnceWhoeverClosesTheWindow) {
  Prepare(0);
  Start(8);
  // The first attempt to close is held back and opens the question. The second goes through, since
  // the player has insisted.
  EXPECT_TRUE(engine::AsksBeforeClosing());
  game.Pass(1);
  EXPECT_FALSE(engine::AsksBeforeClosing()) << "who does it again has answered";
  dynamic_cast<OkPopup&>(*PopupView::GetFrontMostPopup()).OnOkButtonPressed();
  game.Pass(1);
  EXPECT_TRUE(engine::IsQuitRequested());
  // The request belongs to the engine and not to the scene, so it is taken back before the game
  // goes on to the lobby.
  engine::ForgetQuitRequest();
  game.Open("Lobby");
  EXPECT_FALSE(engine::AsksBeforeClosing());
}

// Goals and boards count by it.
struct HeardRounds : engine::Living, ISignalsAndStorageListener {
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override {
    // The cast gives null for any other signal, so only finished rounds add one. The empty list
    // returned means that listening books nothing.
    count += dynamic_cast<const GameFinishedSignal*>(&signal) != nullptr;
    return {};
  }
  int count = 0;
};

TEST_F(GameScene, PaysAndCountsForWhoeverLeavesDuringTheCelebration) {
  HeardRounds rounds;
  game->m_signalsAndStorageController->RegisterListener(&rounds);
  // The listener stays registered for both passes and so counts 1 and then 2, whereas the
  // transactions start from nothing with each Prepare.
  for (bool closesTheWindow : {false, true}) {
    // Eight seconds after the last call leave room to go while the celebration is still running.
    Prepare(0).m_fRoundEndTime = 8;
    Start();
    while (!Scene().GetGameController()->IsRoundOver()) game.Pass(0.1f);
    const auto summary = Scene().GetSummary();
    // A bingo is entered by hand, so that there is something to pay whatever the cards were.
    summary->UpdateTotalBingos(0, 1);
    ASSERT_GT(summary->GetTotalCoinsWon(), 0);
    const int coins = game.Owned("coins");
    if (closesTheWindow) {
      EXPECT_FALSE(engine::AsksBeforeClosing()) << "nothing is lost by it";
      game.world.Quit();
      // Quitting writes the events that were not sent to a file. If it is missing, the empty text
      // fails the match instead of stopping the test.
      const auto events = engine::ReadFile(engine::FolderPath(engine::Folder::Persistent) / "unsent_tallixs.bin");
      EXPECT_THAT(events.value_or(""), testing::ContainsRegex("bonus_round_awarded.*bonus_round_awarded"))
          << "the next run tells of both rounds";
    } else {
      Scene().HandleBackButtonPress();
      LeaveTo("Lobby");
    }
    EXPECT_EQ(game.Owned("coins"), coins + summary->GetTotalCoinsWon()) << closesTheWindow;
    EXPECT_EQ(Count("games_played +1 played_game"), 1);
    EXPECT_EQ(rounds.count, closesTheWindow ? 2 : 1);
  }
}

TEST_F(GameScene, PlaysTheBonusGameThatWasWonBeforeTheLobby) {
  // Five points are needed and five are awarded below, so exactly one bonus game is due. Stepping
  // back must then lead to it first.
  Prepare(0).m_pointsNeededForBonus = 5;
  Start();
  while (!Scene().GetGameController()->IsRoundOver()) game.Pass(0.1f);
  Scene().GetSummary()->AwardBonusPoints(5);  // by hand, on the last call
  Scene().HandleBackButtonPress();
  LeaveTo("PrizeWheel");
}

// An event that has changed the stage's game may be over by now.
TEST_F(GameScene, AnnouncesTheBonusGameThatComes) {
  auto& config = Prepare(0);
  config.m_pointsNeededForBonus = 5;
  config.m_fRoundEndTime = 8;
  // The kind of game is fixed before the start, so that the announcement and the scene that
  // follows can be compared with it.
  game->m_currentBonusLogicConfig->m_type = BonusRoundLogicConfig::BonusGameType::FiftyFifty;
  Start();
  while (!Scene().GetGameController()->IsRoundOver()) game.Pass(0.1f);
  Scene().GetSummary()->AwardBonusPoints(5);
  game.Pass(6);
  EXPECT_EQ(game.Text("Celebration/Bonus/Front/Title/Label"), "Red or Blue?");
  // The game begins on the bare stage, where no celebration may vanish at once.
  float alpha = 1;
  // Steps of 0.02 seconds follow the fading closely, for at most 12 seconds. The last alpha seen
  // before the celebration or the scene is gone must be low. Since it begins at 1, a celebration
  // that is never found fails too.
  for (int i = 0; i < 600 && game.Scene() == "Game"; ++i) {
    if (auto* celebration = game.Find("Celebration")) alpha = celebration->Get<engine::CanvasGroup>()->GetAlpha();
    game.Pass(0.02f);
  }
  EXPECT_LT(alpha, 0.2f);
  EXPECT_EQ(game.Scene(), "FiftyFifty");
}

// A bingo would be paid then, but the pieces and bonus points that come with it would be lost.
TEST_F(GameScene, TakesNoDaubsWhileItLeaves) {
  Prepare(0);
  Start();
  while (!Scene().GetGameController()->IsRoundOver()) game.Pass(0.1f);
  // Ends up with the last cell that was called but not daubed. With this option cards are daubed
  // by hand, so called numbers stay open.
  CardCellData* called = nullptr;
  for (auto& card : Round().m_bingoCards)
    for (auto& column : card->m_cells)
      for (auto& cell : column)
        if (cell.m_numberCalled && !cell.IsDaubed()) called = &cell;
  ASSERT_TRUE(called);
  // Leaving has begun, but no time passes before the touch, so the cards are still there to be
  // tapped.
  Scene().GetGameController()->SkipCelebration();
  Touch(*called);
  EXPECT_FALSE(called->IsDaubed());
}

TEST_F(GameScene, CelebratesWhatTheLastBallsBring) {
  auto& config = Prepare(0);
  config.m_fRoundEndTime = 8;
  config.bingoRates = {};
  Start();
  while (!Scene().GetGameController()->IsRoundOver()) game.Pass(0.1f);
  // The celebration has been running for half a second when the bingos arrive, and its sum has to
  // include them all the same.
  game.Pass(0.5f);
  const auto summary = Scene().GetSummary();
  summary->UpdateTotalBingos(0, 2);  // by hand, on the last call
  game.Pass(6);
  EXPECT_EQ(game.Text("Celebration/Win/Sum/Amount"), TextHelper::AddThousandsSeperators(summary->GetTotalCoinsWon()));
}

TEST_F(GameScene, ForgetsTheQuestionWhenTheRoundEndsMeanwhile) {
  Prepare(0);
  Start(5);
  // Opens the question and leaves it unanswered. It must neither hold up the way to the summary
  // nor keep the round from being counted.
  Scene().HandleBackButtonPress();
  LeaveTo("GameSummary");
  EXPECT_EQ(Count("games_played +1 played_game"), 1);
}

TEST_F(GameScene, WantsAnInventoryThatIsUpToDate) {
  Prepare(0);
  // A token that differs from the game's own marks the inventory as outdated. No controller is
  // made then, and no bet is taken.
  game->m_inventory->SetServerToken("another device");
  Start(1);
  EXPECT_FALSE(Scene().GetGameController());
  EXPECT_TRUE(game->transactions.empty());
}

TEST_F(GameScene, TellsTheBonusGameHowOftenItWasWon) {
  // Only whole wins count: 7.5 / 2.5 is 3, while 7.4 / 2.5 is 2.96 and gives 2. Where no points
  // are needed nothing is divided, and 7.4 points give 7.
  for (auto [points, needed, times] : {std::tuple{7.5f, 2.5f, 3.f}, {7.4f, 2.5f, 2.f}, {7.4f, 0.f, 7.f}}) {
    auto& config = Prepare(0);
    Start(1);
    // The limit is changed through the reference after the round has begun, so it has to be read
    // when the bonus is worked out and not at the start.
    config.m_pointsNeededForBonus = needed;
    Scene().GetSummary()->AwardBonusPoints(points);
    Scene().QuitGame();
    // Quitting a second time must change nothing, which the single entry for the games played
    // proves.
    Scene().QuitGame();
    game.Pass(3);
    EXPECT_EQ(game->m_currentBonusLogicConfig->m_rewardMultiplier, times);
    EXPECT_NE(game.Scene(), "Game");
    EXPECT_EQ(Count("games_played"), 1);
  }
}

TEST_F(GameScene, CallsTheNextBallsWhenThePlayerAsks) {
  auto& config = Prepare(2);
  config.m_totalBalls = 30;
  // With 30 seconds between calls none falls due by itself here, so a new ball can only come from
  // the wish.
  config.m_callInterval = 30;
  Start(7);
  const int before = Round().m_currentBallIndex;
  View().OnInterruptCalls();
  // The wish is not granted at once: after 1.3 seconds nothing has been called, after 1.8 seconds
  // the next balls have.
  game.Pass(1.3f);
  EXPECT_EQ(Round().m_currentBallIndex, before);
  game.Pass(0.5f);
  EXPECT_GT(Round().m_currentBallIndex, before);
  EXPECT_EQ(Scene().GetSummary()->m_SpeedUpCount, 1);
}

TEST_F(GameScene, ForgetsTheWishWhenACallWasDueAnyway) {
  auto& config = Prepare(2);
  config.m_totalBalls = 30;
  config.m_callInterval = 12;
  Start();
  // Remembers the index between its calls. The first one waits for the index to leave -1, the next
  // for another change. It waits without a limit, so a call must still be to come.
  auto pass = [this, before = -1]() mutable {
    while (Round().m_currentBallIndex == before) game.Pass(0.1f);
    before = Round().m_currentBallIndex;
  };
  pass();
  // Eleven of the twelve seconds are over, so the regular call comes before the wish would have
  // been granted. The wish is dropped then, with no extra call two seconds later and nothing
  // counted as sped up.
  game.Pass(11);
  View().OnInterruptCalls();
  pass();
  const int called = Round().m_currentBallIndex;
  game.Pass(2);
  EXPECT_EQ(Round().m_currentBallIndex, called);
  EXPECT_EQ(Scene().GetSummary()->m_SpeedUpCount, 0);
}

TEST_F(GameScene, LetsBalloonsRiseInRoundsThatDaubThemselves) {
  for (int cardOption : {0, 2}) {
    Prepare(cardOption);
    Start(6);
    View().QueueUpClickableBonus(2);
    game.Pass(1.5f);
    std::vector<LMClickableBonus*> balloons;
    for (auto* balloon : View().GetObject().GetAllInChildren<LMClickableBonus>())
      if (balloon->GetObject().IsActive()) balloons.push_back(balloon);
    ASSERT_EQ(balloons.size(), cardOption == 0 ? 0u : 1u);
    for (auto* balloon : balloons) {
      // A click is counted at once, but it does not stop the balloon, which has to be higher half
      // a second later.
      const float height = balloon->GetObject().GetLocalPosition().y;
      balloon->OnBonusClicked();
      EXPECT_EQ(Scene().GetSummary()->m_balloons, 1);
      game.Pass(0.5f);
      EXPECT_GT(balloon->GetObject().GetLocalPosition().y, height);
    }
  }
}

TEST_F(GameScene, BalloonsFadeWithTheVeilAndCountAsLongAsTheyAreSeen) {
  Prepare(2);
  Start(6);
  // A balloon is sent off every tenth of a second until the veil appears, so that they are spread
  // over the whole height by then.
  while (!game.Find("Celebration/Scenery/Veil")) {
    View().QueueUpClickableBonus(1);
    game.Pass(0.1f);
  }
  const auto balloons = View().GetObject().GetAllInChildren<LMClickableBonus>();
  // Halfway means less than 50 away from a height of 450. One balloon has to be there, because the
  // search result is used without a further check.
  const auto isHalfway = [](auto* balloon) { return std::abs(balloon->GetObject().GetLocalPosition().y - 450) < 50; };
  auto* seen = *std::ranges::find_if(balloons, isHalfway);
  for (auto* balloon : balloons) balloon->GetObject().SetActive(balloon == seen);  // none drifts between it and the finger
  game.Tap(*seen->GetObject().FindChild("Body"));
  EXPECT_EQ(Scene().GetSummary()->m_balloons, 1);
  game.Pass(0.4f);
  EXPECT_FALSE(game.Find("Balloons")) << "they would be painted for nobody";
}

}  // namespace

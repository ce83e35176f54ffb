/*
 * Checks how a stage's mastery is shown: on a tile, on its own screen and in a summary that counts
 * up. The fixture gives the player known amounts, then a test either builds a small scene from
 * text around a single view or opens the real screen, and reads the texts back by their paths.
 * Amounts are owned before the view is set up or its screen opened, so the order of these steps
 * matters.
 */
#include <gmock/gmock.h>

#include "assets/VexoResourceManager.h"
#include "kit/CapturedLog.h"
#include "kit/ScreenGame.h"
#include "screens/mastery/MasteryPieceSummary.h"
#include "screens/mastery/MasteryProgress.h"
#include "screens/mastery/StageMasteryView.h"

using testing::Contains;
using testing::HasSubstr;

namespace {

class MasteryTest : public testing::Test {
 protected:
  // Shares of 0.3, 0.4, 0.5, 0 and 0.5.
  void OwnPieces() {
    // The pointer walks along this array without a check, so the stage may have at most six
    // objects. The sixth number is a spare.
    int held[] = {6, 12, 16, 0, 9, 0};
    const int* next = held;
    for (auto& object : game->m_stages->Get("castle_dream")->m_stageMastery.m_masteryObjects)
      game.Own(object.ItemReference, *next++);
  }
  template <class T>
  T& Make(const std::string& text) {
    return *engine::Object::Enter(std::move(engine::ReadSceneText(text, "test").front()))->template Get<T>();
  }
  ScreenGame game;
};

constexpr const char* kTile = R"(Tile: 300x60
  + MasteryProgress PercentComplete=Percent MasteryProgressMeter=Meter/Filling
  Percent: 100x40
    + LMText
  Meter: 300x40
    Filling: fill
      + Image
)";
constexpr const char* kSummary = R"(Summary: 300x60
  + MasteryPieceSummary earnedText=Earned progressText=Pieces progressBar=Bar
  Earned: 100x40
    + LMText
  Pieces: 100x40
    + LMText
  Bar: 100x40
    + Slider
)";

}  // namespace

TEST_F(MasteryTest, TileShowsWholePercent) {
  OwnPieces();
  Make<MasteryProgress>(kTile).Setup(*game->m_stages->Get("castle_dream"));
  // The tile shows the mean of the shares: (0.3 + 0.4 + 0.5 + 0 + 0.5) / 5 = 0.34. The filling
  // gets the same part of the meter's width: 0.34 * 300 = 102.
  EXPECT_EQ(game.Text("Percent"), "34%");
  EXPECT_NEAR(game.Find("Meter/Filling")->GetRect()->GetWidth(), 102, 0.1f);
}

TEST_F(MasteryTest, ScreenShowsStonesAndLeadsBack) {
  OwnPieces();
  auto& objects = game->m_stages->Get("castle_dream")->m_stageMastery.m_masteryObjects;
  game.Own(objects[4].ItemReference, 19);  // more than it has room for
  game.Choose("castle_dream");
  game.Open("StageMastery");
  EXPECT_EQ(game.Text("Common/Waiting/Pieces"), "6/20");
  EXPECT_TRUE(game.Find("Legendary/Won"));
  EXPECT_FALSE(game.Find("Legendary/Waiting"));
  EXPECT_FALSE(game.Find("Common/Won"));
  // Surplus pieces don't lift the total: the fifth share stops at 1, so (0.3 + 0.4 + 0.5 + 0 + 1)
  // / 5 = 0.44.
  EXPECT_EQ(game.Text("Total/Percent"), "44.00%");
  EXPECT_EQ(engine::DeviceSettings().GetText("last_sceneview"), "StageMastery");
  game.Tap("TopBar/Back");
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "GameSetup");
}

TEST_F(MasteryTest, ScreenSaysWhenAStageHasNoStones) {
  auto& stage = *game->m_stages->Get("castle_dream");
  const StageData bare(*game.game, stage.m_stage, stage.m_mode, stage.m_assets,
                       StageMastery(nullptr, *stage.m_stage, *game->m_inventory));
  game.Choose("castle_dream");
  game.Open("StageMastery");
  // Begins after the screen has opened, so that what is taken comes from the second Setup alone.
  CapturedLog log;
  game.Find("Mastery")->Get<StageMasteryView>()->Setup(bare);
  EXPECT_THAT(log.Take(), Contains(HasSubstr("has received a different amount from stage data.")));
}

TEST_F(MasteryTest, SummaryCountsFromWhatWasHeldBefore) {
  auto& summary = Make<MasteryPieceSummary>(kSummary);
  MasteryTierProgressData round;
  round.totalPieces = 5;
  round.extraPieces = 3;
  summary.Setup(10, 10, &round, "");
  // Of the 5 pieces won, 3 are extra and 2 went into the 10 held now, so the count starts at 10 -
  // 2 = 8.
  EXPECT_EQ(game.Text("Pieces"), "8/10");
  EXPECT_EQ(game.Text("Earned"), "x0");
  EXPECT_EQ(summary.GetUncountedExtraPieces(), 3);
  std::string extra;
  while (!summary.IsCountDone()) {
    // CountUp tells whether the piece it counted was an extra one. The two that fill the bar come
    // first, then the three extras.
    extra += summary.CountUp() ? "+" : ".";
    summary.Refresh(true);
    if (extra == "..") {
      EXPECT_EQ(game.Text("Pieces"), "10/10");
    }
  }
  EXPECT_EQ(extra, "..+++");
  EXPECT_EQ(game.Text("Earned"), "x5");
  EXPECT_EQ(game.Text("Pieces"), "10/10");

  summary.Setup(0, 0, nullptr, "");
  EXPECT_TRUE(summary.IsCountDone());
}

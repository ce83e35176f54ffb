/*
 * Checks what a stage offers a player: its bets, the pace of its calls, when it unlocks, what
 * modifiers change and how much of it is mastered. Some tests use Make, which copies the records
 * of a shipped stage, lets the test change them and builds a separate stage from the copies.
 * Others replace whole tables and ask the game's own controllers. Time and levels are set by hand
 * and the draws are scripted, so the expected numbers are exact.
 */
#include <gmock/gmock.h>

#include "kit/CapturedLog.h"
#include "kit/ModifiedGame.h"
#include "kit/RoundGame.h"
#include "kit/ScriptedDraws.h"

namespace {

using testing::ElementsAre;
using testing::Pair;

class StageTest : public testing::Test {
 protected:
  // A stage of its own, over the records that ship.
  StageData Make(const std::function<void(RDStage&, RDMode&)>& change) {
    const auto shipped = m_game->m_stages->Get("stage_1_ref");
    // Copies, because the shipped stage holds the originals and would change along with them. The
    // assets and the mastery are passed on as they are.
    auto stage = std::make_shared<RDStage>(*shipped->m_stage);
    auto mode = std::make_shared<RDMode>(*shipped->m_mode);
    change(*stage, *mode);
    return {*m_game.game, stage, mode, shipped->m_assets, shipped->m_stageMastery};
  }
  RoundGame m_game;
};

TEST_F(StageTest, OffersBetsByLevel) {
  auto stage = Make([](auto&, auto& mode) {
    mode.minimumBetPerRound = 100;
    // Each entry holds a level, a factor and a number of mastery tiles. Tiers count from 0, so
    // tier 1 opens at level 10 and there is no tier 2.
    mode.betMultipliers = {{1, 1, 0}, {10, 2.5f, 2}};
    mode.megaBingoUnlockTier = 1;
  });
  // Fractions of a coin are rounded up: 100 for three cards is 34 each, and 33 * 2.5 = 82.5
  // becomes 83. The highest bet per card starts from the rounded 34, and 34 * 2.5 is 85.
  EXPECT_EQ(stage.GetMinimumBetPerCard(3), 34);
  EXPECT_THAT(stage.GetValidBetTiers(33, 5), ElementsAre(33));
  EXPECT_THAT(stage.GetValidBetTiers(33, 10), ElementsAre(33, 83));
  EXPECT_EQ(stage.GetMaxBetPerCard(3, 10), 85);
  EXPECT_EQ(stage.GetMaxBetPerRound(0), 0);
  EXPECT_EQ(stage.GetMegaBingoUnlockLevel(), 10);
  EXPECT_TRUE(stage.HasMasteryTiles());
  EXPECT_EQ(stage.GetMasteryTilesForBet(1), 2);
  EXPECT_EQ(stage.GetMasteryTilesForBet(2), 0);
  // In single precision, then up: 1.2 times 1500 is a little more than 1800.
  EXPECT_THAT(Make([](auto&, auto& mode) {
                mode.betMultipliers = {{1, 1.2f, 0}};
              }).GetValidBetTiers(1500, 1),
              ElementsAre(1801));
}

TEST_F(StageTest, CallsBallsByTheNumberOfCards) {
  auto stage = Make([](auto& stage, auto& mode) {
    stage.autoDaubThreshold = 8;
    mode.manualCallInterval = 9;
    mode.autoCallInterval = 1.5f;
  });
  EXPECT_EQ(stage.GetCallInterval(7), 9);
  EXPECT_EQ(stage.GetCallInterval(8), 1.5f);
  // The reel rests for 1 less than the interval, 9 - 1 = 8. At 1.5 this would leave 0.5, yet 1 is
  // expected.
  EXPECT_EQ(stage.GetReelIdleTime(7), 8);
  EXPECT_EQ(stage.GetReelIdleTime(8), 1);
}

TEST_F(StageTest, UnlocksByLevelAndHiddenOnesByTheirEvent) {
  auto stage = Make([](auto& stage, auto&) { stage.unlockLevel = 3; });
  m_game.ReachLevel(2);
  EXPECT_FALSE(stage.IsUnlocked());
  m_game.ReachLevel(3);
  EXPECT_TRUE(stage.IsUnlocked());

  RDStageEvent event;
  event.reference = "opening";
  event.stageReference = "hidden";
  event.eventSchedule = "summer";
  RDEventSchedule schedule;
  schedule.reference = "summer";
  schedule.timeSlots = {{engine::DateTime::Parse("2026-07-01T00:00:00Z").value(),
                         engine::DateTime::Parse("2026-07-08T00:00:00Z").value()}};
  m_game.Data().StageEvents_2_1->SetDocuments({event});
  m_game.Data().Schedules_2_1->SetDocuments({schedule});
  auto hidden = Make([](auto& stage, auto&) {
    stage.reference = "hidden";
    stage.lobbyID = 0;
    stage.unlockLevel = 1;
  });
  // The hidden stage is now the only one in the tables, so no shipped stage that opens at level 1
  // can be the answer to GetStageUnlockedAt(1).
  m_game.Data().Stages_2_1->SetDocuments({*hidden.m_stage});
  for (auto [time, isUnlocked] :
       {std::pair{"2026-06-30T12:00:00Z", false}, {"2026-07-02T12:00:00Z", true}, {"2026-07-09T12:00:00Z", false}}) {
    m_game.SetTime(time);
    EXPECT_EQ(hidden.IsUnlocked(), isUnlocked) << time;
    EXPECT_EQ(bool(m_game->m_stages->GetStageUnlockedAt(1)), isUnlocked) << time;
  }
}

TEST_F(StageTest, LetsAModifierChangeWhatItEnables) {
  RDGameModifier modifier;
  modifier.reference = "happy_hour";
  // The name differs from that of the stage in case and must match all the same.
  modifier.stageReferences = {"STAGE_1_ref"};
  modifier.minimumBetPerRound = {true, 50};
  // The first value says whether the change is enabled. Here it isn't, so the 99 is ignored and
  // the stage still opens at level 1.
  modifier.unlockLevel = {false, 99};
  modifier.jackpots = {true, {"grand", "unknown", "minor"}};
  modifier.collectionPointMultiplier = {true, 1.5f};
  Modify(m_game, modifier, "2026-07-03T00:00:00Z", "2026-07-04T00:00:00Z");

  const auto stage = m_game->m_stages->Get("stage_1_ref");
  m_game.SetTime("2026-07-02T12:00:00Z");
  EXPECT_EQ(stage->GetMinimumBetPerRound(), 600);
  EXPECT_TRUE(stage->GetJackpots().empty());
  m_game.SetTime("2026-07-03T12:00:00Z");
  EXPECT_EQ(stage->GetMinimumBetPerRound(), 50);
  EXPECT_EQ(stage->GetUnlockLevel(), 1);
  ASSERT_EQ(stage->GetJackpots().size(), 2u);
  EXPECT_EQ(stage->GetJackpots()[0]->JackpotIndex(), 0);
  // 7 * 1.5 = 10.5 is rounded down, unlike the bets.
  EXPECT_EQ(stage->GetGameModifier()->GetModifiedCollectionPoints(7), 10);
  EXPECT_EQ(m_game->m_stages->Get("castle_dream")->GetMinimumBetPerRound(), 1200);
}

TEST_F(StageTest, SaysWhatIsMissing) {
  CapturedLog log;
  EXPECT_EQ(m_game->m_stages->Get("nowhere"), nullptr);
  EXPECT_EQ(m_game->m_stages->Get("stage_1_ref"), m_game->m_stages->Get("stage_1_ref"));
  EXPECT_EQ(m_game->m_stages->GetAllStages().size(), 5u);
  EXPECT_EQ(m_game->m_stages->GetStageUnlockedAt(6)->reference(), "magma_peak");
  EXPECT_TRUE(m_game->m_stages->GetDefaultBingoRates(*m_game->m_stages->Get("stage_1_ref"), INT32_MAX).empty());
  const auto patterns = m_game->m_stages->ExpandBingoPatternData({"rows", "circles", "diagonals"});
  EXPECT_EQ(patterns.size(), 2u);
  EXPECT_EQ(patterns.back().front(), "XOOOO,OXOOO,OOXOO,OOOXO,OOOOX");
  // The whole log is compared, so the calls above that find what they look for must not write to
  // it.
  EXPECT_THAT(log.Take(), ElementsAre("error: error invalid stage data:nowhere",
                                      "error: ERROR MISSING BINGO RATES FOR STAGE: stage_1_ref",
                                      "warning: Invalid pattern: circles"));
}

// Items and tiers belong together by position: the first pair is for object0, the second for
// object1. The sixth tier gets the rarity 100 instead of 5.
StageMastery MakeMastery(const RoundGame& game, std::vector<std::pair<int, float>> piecesAndWeights) {
  RDStage stage;
  RDStageMastery mastery;
  for (auto [pieces, weight] : piecesAndWeights) {
    const int index = int(mastery.masteryTiers.size());
    stage.masteryItems.push_back("object" + std::to_string(index));
    mastery.masteryTiers.push_back(
        {.rarity = StageMastery::ItemRarity(index == 5 ? 100 : index), .totalPieces = pieces, .weight = weight});
  }
  return {&mastery, stage, *game->m_inventory};
}

TEST_F(StageTest, KnowsHowMuchOfItIsMastered) {
  const auto mastery = MakeMastery(m_game, {{12, 0.4f}, {12, 0.3f}, {8, 0.2f}, {10, 0.1f}, {4, 0.05f}, {1, 0}});
  int index = 0;
  for (int held : {3, 20, 0, 5, 1, 1}) m_game.Own("object" + std::to_string(index++), held);
  // Object0 adds 3 / 12 of its 0.4, which is 0.1. Object1 adds its whole 0.3, as its 20 pieces
  // count for no more than 12. The pieces of the last three objects add nothing.
  EXPECT_FLOAT_EQ(mastery.GetStageMastery(), 0.4f);

  // The draws run over the weights times 1000, 1050 in all. Up to and including 400 they fall on
  // object0, 401 is the first for object1, and 1049 lies in the last 50, those of object4.
  ScriptedDraws draws{0, 400, 401, 1049};
  EXPECT_THAT(mastery.RandomMasteryPieces(4), ElementsAre(Pair("object0", 2), Pair("object1", 1), Pair("object4", 1)));
  const StageMastery none(nullptr, RDStage(), *m_game->m_inventory);
  EXPECT_EQ(none.GetStageMastery(), 0);
  EXPECT_TRUE(none.RandomMasteryPieces(3).empty());
}

TEST_F(StageTest, KeepsTheShareOfMasteryWhenItsPiecesChange) {
  auto& data = m_game.Data();
  RDStage stage;
  stage.reference = "stage";
  stage.mode = "mode";
  RDMode mode;
  mode.reference = "mode";
  mode.masteryReference = "new";
  RDStageMastery before, after;
  before.reference = "standard_mastery";
  after.reference = "new";
  struct Case {
    int held, oldTotal, newTotal, expected;
  };
  // 7 of 10 is the same share as 17.5 of 25, rounded up to 18. Without an old total there is no
  // share to keep, so the pieces stay as they are, but no more than the new total: 3 remains 3,
  // and 30 becomes 10.
  const Case cases[] = {{7, 10, 25, 18}, {10, 10, 5, 5}, {3, 0, 10, 3}, {30, 0, 10, 10}, {0, 10, 25, 0}};
  int index = 0;
  for (auto& [held, oldTotal, newTotal, expected] : cases) {
    stage.masteryItems.push_back("piece" + std::to_string(index++));
    before.masteryTiers.push_back({.totalPieces = oldTotal});
    after.masteryTiers.push_back({.totalPieces = newTotal});
    m_game.Own(stage.masteryItems.back(), held);
  }
  data.Stages_2_1->SetDocuments({stage});
  data.StageModes_2_4->SetDocuments({mode});
  data.StageMasteries_2_1->SetDocuments({before, after});
  const auto record = m_game->m_inventory->GetItem("mastery_migration");
  for (int update = 0; update < 3; ++update) {  // the second one finds nothing to do
    // The pieces were converted already, so the record must return to the new version without a
    // second conversion, which would make 45 of the 18, or 25 with the limit.
    if (update == 2) record->SetItemTrait("mastery_version_mode", "standard_mastery");  // by a device with old tables
    m_game->m_stageMasteries->OnDataUpdated();
    EXPECT_EQ(record->GetTraitString("mastery_version_mode"), "new");
    for (std::size_t i = 0; i < std::size(cases); ++i)
      EXPECT_EQ(m_game.Owned(stage.masteryItems[i]), cases[i].expected) << i;
  }
}

}  // namespace

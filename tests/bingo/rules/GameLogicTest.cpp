/*
 * Plays rounds on known cards to check when cells are daubed, bingos are counted and tiles are
 * collected, and in which order the view hears of it. The tests build a FixedRound, call balls or
 * change cells directly, and then compare the recorded events, the summary or the cells.
 * OnGameStarted has to run first where a test relies on the free centre. The middle row holds 3,
 * 18, the centre, 48 and 63, so those four balls make a bingo there.
 */
#include <gmock/gmock.h>
#include <set>

#include "bingo/rules/FixedRound.h"
#include "bingo/rules/GameLogic.h"
#include "kit/CapturedLog.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

GameLogicConfig Config(int cards = 1, bool autoDaub = false) {
  GameLogicConfig config;
  config.m_totalCards = cards;
  config.m_bEnableAutoDaub = autoDaub;
  return config;
}

TEST(GameLogic, DaubsOnlyCalledNumbersThatAreTouched) {
  FixedRound round(Config(2), {16, 5});
  // Touched before 16 is called, this does nothing and isn't remembered, so the cell on card 0 is
  // still blank at the end.
  round.OnCellTouched(1, 0, 0);
  round.Call(1);
  // Only the first touch daubs: the second repeats it, number 5 is announced but not called, and
  // the others name a column, row or card that doesn't exist.
  for (auto [column, row, card] :
       {std::tuple{1, 0, 1}, {1, 0, 1}, {0, 4, 1}, {7, 0, 0}, {-1, 0, 0}, {0, 9, 0}, {0, 0, 5}})
    round.OnCellTouched(column, row, card);
  EXPECT_THAT(round.heard.Take(), ElementsAre("ball 16+0 then 1", "cell I0 1"));
  EXPECT_FALSE(round.Cell(1, 0).IsDaubed());
}

TEST(GameLogic, TellsABingoBeforeTheCellThatMadeIt) {
  FixedRound round(Config(1, true), {3, 18, 48, 63});
  round.OnGameStarted();
  round.Call(3);
  EXPECT_EQ(round.UpdateNearBingos(), 1);
  EXPECT_EQ(round.GetAllNearBingos(4)[0].size(), 8u) << "also what only the free centre or one call belongs to";
  round.heard.Take();
  round.Call(1);
  // The view hears of the ball last, after everything that its daub caused.
  EXPECT_THAT(round.heard.Take(), ElementsAre("card 0 has 1", "bingos 1", "cell O2 1", "ball 63+0 then 1"));
  EXPECT_EQ(round.summary->bingos, 1);
  EXPECT_EQ(round.UpdateNearBingos(), 0);
}

TEST(GameLogic, CollectsTilesWithTheirCellAndWithABingo) {
  FixedRound round(Config(1, true), {3, 18, 48, 63});
  round.OnGameStarted();
  auto add = [&](int column, CardCellReward::Type type) {
    round.Cell(column, 2).AddReward(std::make_shared<CardCellReward>(type));
  };
  add(0, CardCellReward::DaubTile);
  add(2, CardCellReward::DaubTile);  // on the free centre it stays
  add(3, CardCellReward::CollectionTile);
  // Waits for a bingo through its cell: daubing the cell alone with the first ball leaves it in
  // place.
  round.Cell(0, 2).AddBingoReward(std::make_shared<CardCellReward>(CardCellReward::JackpotTile));
  round.Call(3);
  EXPECT_THAT(round.summary->rewards, ElementsAre(CardCellReward::DaubTile, CardCellReward::CollectionTile));
  EXPECT_EQ(round.summary->jackpots, 0);
  round.Call(1);
  EXPECT_EQ(round.summary->jackpots, 1);
  EXPECT_EQ(round.summary->rewards.back(), CardCellReward::JackpotTile);
  EXPECT_THAT(round.Cell(0, 2).GetBingoCellRewards(), IsEmpty());
  EXPECT_EQ(round.Cell(2, 2).GetCellRewards().size(), 1u);
}

TEST(GameLogic, LeavesAFullCardAlone) {
  auto config = Config(1, true);
  config.m_maxBingosPerCard = 1;
  FixedRound round(config, {3, 18, 48, 63, 1});
  round.OnGameStarted();
  // The fourth ball makes the one bingo that is allowed, and from then on neither calls, touches
  // nor DaubCard change the card.
  round.Call(4);
  round.heard.Take();
  round.Call(1);
  round.OnCellTouched(0, 0, 0);
  round.Card().DaubCard(0, 1, true, true);
  EXPECT_THAT(round.heard.Take(), ElementsAre("ball 1+0 then 1"));
  round.Cell(0, 1).DaubCell(true, true);  // the cell changes, but nobody hears of it
  EXPECT_THAT(round.heard.Take(), IsEmpty());
  EXPECT_TRUE(round.Cell(0, 1).IsDaubed());
  EXPECT_EQ(round.UpdateNearBingos(), 0);
}

TEST(GameLogic, CallsAllBallsOfTheRoundAndNoMore) {
  struct Case {
    int total, perCall, calls;
    const char* last;
  };
  // 29 balls in twos take 14 full calls and one of a single ball; 75 in fours take 18 and a last
  // one of 3.
  for (auto [total, perCall, calls, last] : {Case{29, 1, 29, "ball 29+0 then 0"},
                                             {29, 2, 15, "ball 29+0 then 0"},
                                             {4, 2, 2, "ball 3+1 then 0"},
                                             {75, 4, 19, "ball 73+2 then 0"},
                                             {0, 1, 0, ""}}) {
    auto config = Config();
    config.m_totalBalls = total;
    config.m_numBallsPerCall = perCall;
    FixedRound round(config);
    int called = 0;
    while (round.m_gameData->CallBall()) ++called;
    EXPECT_EQ(called, calls) << total;
    if (called) EXPECT_EQ(round.heard.events.back(), last);
  }
}

TEST(CardData, CountsNoMoreBingosThanItMay) {
  FixedRound round(Config());
  auto& card = round.Card();
  const auto& patterns = round.m_gameData->m_validator.GetPatterns();
  BingoList five(patterns.begin(), patterns.begin() + 5);
  EXPECT_TRUE(card.UpdateBingoCount(five));
  // The list itself is cut to the four bingos that count, so passing it again changes nothing.
  EXPECT_EQ(five.size(), 4u);
  EXPECT_EQ(card.GetBingoCount(), 4);
  EXPECT_FALSE(card.UpdateBingoCount(five));
  EXPECT_THAT(round.heard.Take(), ElementsAre("card 0 has 4"));
}

TEST(CardData, KeepsTheFirstStateOfACell) {
  FixedRound round(Config());
  auto& cell = round.Cell(0, 0);
  cell.DaubCell(false, false);
  cell.DaubCell(true, false);
  cell.FreeDaub(false);
  EXPECT_EQ(cell.m_cellState, CellState::Daubbed);
  EXPECT_THAT(round.heard.Take(), ElementsAre("cell B0 1"));
}

TEST(CardData, FindsACellByItsPlanOrTheNextBest) {
  FixedRound round(Config());
  auto& card = round.Card();
  auto plan = [&](int column, bool daubed, int bingos) {
    round.Cell(column, 0).m_rngDaubbed = daubed;
    round.Cell(column, 0).m_rngBingoCount = bingos;
  };
  auto pick = [&](bool daubed, int bingos) { return card.GetRandomRNGCell(daubed, bingos, true, false); };
  plan(0, true, 1);
  // No cell is planned with 2 bingos, so the one with 1 is taken. Asked for 0 below, the search
  // doesn't go up to it but gives up the planned daub instead.
  EXPECT_EQ(pick(true, 2), &round.Cell(0, 0));
  EXPECT_EQ(pick(true, -1), &round.Cell(0, 0));
  EXPECT_FALSE(pick(true, 0)->m_rngDaubbed);
  plan(1, true, 0);
  EXPECT_EQ(pick(true, 0), &round.Cell(1, 0));
  round.Cell(0, 0).AddBingoReward(std::make_shared<CardCellReward>(CardCellReward::JackpotTile));
  // A cell that already has a bingo reward is passed over, so the count goes down to 0 here.
  EXPECT_EQ(pick(true, 1), &round.Cell(1, 0));
  for (auto& column : card.m_cells)
    for (auto& cell : column) cell.m_isFreeCell = true;
  EXPECT_EQ(pick(true, 3), nullptr);
  // Without a place there is no tile, and no harm.
  auto tile = std::make_shared<CardCellReward>(CardCellReward::JackpotTile);
  EXPECT_EQ(round.m_gameData->AddBingoRewardToRandomCell(tile, true, 5, true), nullptr);
  round.m_gameData->AddRewardToRandomCell(tile, true);
  EXPECT_THAT(round.heard.Take(), IsEmpty());
}

TEST(CardData, SpreadsTilesOverItsBlankCells) {
  FixedRound round(Config(2));
  auto tile = std::make_shared<CardCellReward>(CardCellReward::CollectionTile);
  round.m_gameData->AddRewardToAllCells(tile);
  for (int row = 1; row < 5; ++row)
    for (int column = 0; column < 5; ++column) round.Cell(column, row).DaubCell(true, false);
  // Five tiles over five blank cells give one more to each, so a cell isn't picked again while
  // others have fewer.
  for (int i = 0; i < 5; ++i) round.m_gameData->AddRewardToAllCards(tile);
  for (int column = 0; column < 5; ++column) EXPECT_EQ(round.Cell(column, 0).GetCellRewards().size(), 2u);
  for (auto [asked, found] : {std::pair{-1, 0u}, {3, 3u}, {9, 5u}}) {
    const auto cells = round.Card().GetUniqueUndaubbedCells(asked);
    // The set drops repeats, so its size also proves that the cells differ; the request is capped
    // at the 5 blank cells.
    EXPECT_EQ(std::set(cells.begin(), cells.end()).size(), found);
  }
  for (int i = 0; i < 6; ++i) round.Card().DaubBestCell();  // one more than there are blank cells
  round.Card().SpawnRewardOnCard(tile);
  EXPECT_EQ(round.Cell(0, 0).m_cellState, CellState::PowerupDaub);
}

}  // namespace

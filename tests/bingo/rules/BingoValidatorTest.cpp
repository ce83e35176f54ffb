/*
 * Checks how bingo patterns are read from text and matched against a card. Cells turns a list of
 * patterns into short text, such as "B2I2N2G2O2 " for the middle row, so results compare as
 * strings. The tests that need a card play on a FixedRound, whose numbers are known.
 */
#include <gtest/gtest.h>

#include "bingo/rules/BingoValidator.h"
#include "bingo/rules/FixedRound.h"
#include "kit/CapturedLog.h"

namespace {

// Rows count from 0, and ! marks a cell that is a bingo by itself.
std::string Cells(const BingoList& patterns) {
  std::string text;
  for (auto& pattern : patterns) {
    for (auto [column, row] : pattern->m_patternCells) text += fmt::format("{}{}", "BINGO"[column], row);
    text += pattern->m_instantBingo ? "! " : " ";
  }
  return text;
}

TEST(BingoValidator, ReadsPatterns) {
  struct Case {
    const char *text, *cells;
    std::size_t complaints;
  };
  for (auto [text, cells, complaints] : {
           // X marks a cell, commas separate rows and semicolons separate patterns. An empty row
           // isn't counted, equal patterns are both kept, and a bad pattern is dropped whole while
           // its neighbours stay.
           Case{" XXXXX , OOOOO ;;", "B0I0N0G0O0 ", 1},
           {"OOOOO,,XXXXX", "B1I1N1G1O1 ", 0},
           {"XO,OX", "B0I1 ", 0},
           {"XOOOO;XOOOO", "B0 B0 ", 0},
           {"XOOOO;XOOZO;OX", "B0 I0 ", 1},          // another letter
           {"XOOOOX;O,O,O,O,O,X;OX", "I0 ", 2},      // off the card
           {"OOOOO;OOOOO,OOOOO,OOXOO;X", "B0 ", 2},  // nothing that a ball has to daub
           {"", "", 0},
       }) {
    CapturedLog log;
    EXPECT_EQ(Cells(BingoValidator(text, {}).GetPatterns()), cells) << text;
    EXPECT_EQ(log.Take().size(), complaints) << text;
  }
}

TEST(BingoValidator, CountsCalledNumbersAndFreeDaubs) {
  FixedRound round(GameLogicConfig{}, {3, 18, 48, 63, 1});
  const auto& validator = round.m_gameData->m_validator;
  round.OnGameStarted();
  for (int column : {0, 1, 3}) round.Cell(column, 2).SetState(CellState::Daubbed, false);
  // Number 63 is the fourth ball and isn't called here, yet this cell counts, while 3, 18 and 48
  // have to be called first.
  round.Cell(4, 2).DaubCell(true, false);
  EXPECT_EQ(Cells(validator.ValidateBingo(round.Card())), "");  // three numbers weren't called
  EXPECT_EQ(Cells(validator.GetNearBingos(round.Card(), 1)), "");
  round.Call(2);
  EXPECT_EQ(Cells(validator.GetNearBingos(round.Card(), 1)), "B2I2N2G2O2 ");
  round.Call(1);
  EXPECT_EQ(Cells(validator.ValidateBingo(round.Card())), "B2I2N2G2O2 ");
  EXPECT_EQ(Cells(validator.GetNearBingos(round.Card(), 1)), "");
}

TEST(BingoValidator, FindsCellsThatAreBingosByThemselves) {
  FixedRound round(GameLogicConfig{});
  const auto& validator = round.m_gameData->m_validator;
  auto tile = std::make_shared<CardCellReward>(CardCellReward::BingoTile);
  for (int column : {3, 0}) round.Cell(column, 1).AddReward(tile);
  EXPECT_EQ(Cells(validator.GetNearBingos(round.Card(), 1)), "B1! G1! ");
  EXPECT_EQ(Cells(validator.GetNearBingos(round.Card(), 0)), "");
  for (int column : {3, 0}) round.Cell(column, 1).DaubCell(true, false);
  auto bingos = validator.ValidateBingo(round.Card());
  EXPECT_EQ(Cells(bingos), "B1! G1! ");
  // Patterns for such cells are made anew by each call, so two results can't be compared by
  // pointer.
  EXPECT_NE(bingos[0], validator.ValidateBingo(round.Card())[0]);
}

}  // namespace

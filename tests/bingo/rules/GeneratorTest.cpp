// The steps that plan a round, each by itself.
#include <gmock/gmock.h>
#include <numeric>

#include "bingo/rules/BallOrder.h"
#include "bingo/rules/CardGeneratorCallData.h"
#include "bingo/rules/FixedRound.h"
#include "bingo/rules/GeneratedRounds.h"
#include "bingo/rules/RNGCardGenerator.h"
#include "kit/CapturedLog.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAreArray;

TEST(RNGCardGenerator, DrawsBingosByTheirRates) {
  GameLogicConfig config;
  config.m_maxBingosPerCard = 3;
  config.bingoRates = {0.5f, 0.3f, 0.1f, 0.1f};
  for (auto [draw, bingos] : {std::pair{0.0f, 1}, {0.49f, 1}, {0.5f, 2}, {0.85f, 3}, {0.95f, 0}, {1.0f, 0}})
    EXPECT_EQ(CountFor<RNGCardGenerator>(config, draw).m_finalBingoCount, bingos) << draw;
}

TEST(CardGeneratorCallData, GivesColumnsWhatTheyNeed) {
  for (std::uint64_t seed = 0; seed < 200; ++seed) {
    engine::SeededRandom random(seed);
    GameLogicConfig config;
    CardGeneratorCallData calls(config, random);
    calls.ConfigureNumbers({{4, 4, {}}, {0, 15, {28}}, {5, 15, {21, 21, 7}}, {0, 2, {}}, {1, 15, {14}}}, {0, 3});
    const auto& called = calls.m_calledNumbers;
    EXPECT_EQ(calls.m_FinalCallNumbers.size(), 29u);
    EXPECT_EQ(called[0].size(), 4u);
    EXPECT_GE(called[2].size(), 5u);
    EXPECT_LE(called[3].size(), 2u);
    auto countLate = [&](int column, int after) {
      return std::count_if(called[column].begin(), called[column].end(),
                           [&](int number) { return calls.GetCallOrder(number) >= after; });
    };
    EXPECT_GE(countLate(1, 28), 1);
    EXPECT_GE(countLate(2, 21), 2);
    EXPECT_GE(countLate(2, 7), 3);
    EXPECT_GE(countLate(4, 14), 1);
    EXPECT_EQ(calls.m_extraCallNumbers.size(), 2u);
    std::size_t all = 31;
    for (auto& column : calls.m_uncalledNumbers) all += column.size();
    EXPECT_EQ(all, 75u);
  }
}

TEST(CardGeneratorCallData, KeepsAllNumbersWhenNeedsDontFit) {
  CapturedLog log;
  engine::SeededRandom random(1);
  GameLogicConfig config;
  config.m_totalBalls = 10;
  CardGeneratorCallData calls(config, random);
  calls.ConfigureNumbers({{5, 15, {9, 9}}, {5, 15, {}}, {5, 15, {}}, {5, 15, {}}, {5, 15, {}}}, {});
  std::vector<int> numbers = calls.m_FinalCallNumbers, all(75);
  EXPECT_EQ(numbers.size(), 10u);
  for (auto& column : calls.m_uncalledNumbers) numbers.insert(numbers.end(), column.begin(), column.end());
  std::iota(all.begin(), all.end(), 1);
  EXPECT_THAT(numbers, UnorderedElementsAreArray(all));
  EXPECT_EQ(log.Take().size(), 1u);  // two late balls for one place
}

TEST(OrderBalls, StaysAsPlannedWithoutAWeight) {
  engine::ScriptedRandom none{};
  for (double weight : {0.0, 0.001, 1.5, -1.5, std::numeric_limits<double>::quiet_NaN()}) {
    GameLogicConfig config;
    config.m_RNGBingoShiftWeight = config.m_RNGDaubShiftWeight = weight;
    NumberUse use;
    use.bingoDaubs[9] = 1;
    EXPECT_THAT(OrderBalls({5, 9, 1}, use, config, none), ElementsAre(5, 9, 1));
  }
}

TEST(OrderBalls, MovesNumbersByWhatTheyDo) {
  engine::SeededRandom random(3);
  NumberUse use;
  use.bingoDaubs[30] = 3;
  use.bingoDaubs[10] = 1;
  for (int number : {10, 20, 30, 40}) use.daubs[number] = number / 10;
  GameLogicConfig config;
  config.m_RNGBingoShiftWeight = config.m_RNGDaubShiftWeight = 1;
  EXPECT_THAT(OrderBalls({10, 20, 30, 40}, use, config, random), ElementsAre(30, 10, 40, 20));
  config.m_RNGBingoShiftWeight = 0;
  EXPECT_THAT(OrderBalls({10, 20, 30, 40}, use, config, random), ElementsAre(40, 30, 20, 10));
  config.m_RNGDaubShiftWeight = -1;
  EXPECT_THAT(OrderBalls({10, 20, 30, 40}, use, config, random), ElementsAre(10, 20, 30, 40));
}

TEST(OrderBalls, CallsNoNumberTooEarly) {
  engine::SeededRandom random(4);
  for (int i = 0; i < 600; ++i) {
    std::vector<int> planned(29);
    std::iota(planned.begin(), planned.end(), 1);
    engine::Shuffle(planned, random);
    NumberUse use;
    for (int place = 0; place < 29; ++place) {  // so that the planned order is one that fits
      use.earliest[planned[place]] = random.Int(0, 3) ? place / 7 * 7 : 0;
      use.daubs[planned[place]] = random.Int(0, 5);
      use.bingoDaubs[planned[place]] = random.Int(0, 3);
    }
    GameLogicConfig config;
    config.m_RNGBingoShiftWeight = i % 3 - 1;
    config.m_RNGDaubShiftWeight = i % 2 ? 0.5 : 0;
    auto order = OrderBalls(planned, use, config, random);
    EXPECT_THAT(order, UnorderedElementsAreArray(planned));
    for (int place = 0; place < 29; ++place) EXPECT_GE(place, use.earliest[order[place]]);
  }
}

}  // namespace

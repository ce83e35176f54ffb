// Numbers and times as short texts.
#include <cmath>
#include <gtest/gtest.h>

#include "core/web/VexoTimeController.h"
#include "engine/platform/Application.h"
#include "ui/texts/CountDownTimer.h"
#include "ui/texts/TextHelper.h"

// Digits beyond the asked places are cut off, not rounded: 1'999'999'999 with two places reads
// 1.99B, where rounding would make it 2B. Zeros at the end go too, so 2'300'000 reads 2.3M.
TEST(TextHelperTest, AbbreviatesWithoutRounding) {
  struct Case {
    double quantity, threshold;
    // From the threshold on, places counts and a suffix is added; below it, defaultPlaces counts.
    // So 12.345 with a threshold of 10'000 takes the 1, not the 0, and reads 12.3.
    int places, defaultPlaces;
    const char* text;
  } cases[] = {{12'345'678, 10'000, 2, 0, "12.34M"}, {9'999, 10'000, 2, 0, "9999"},
               {15'000, 10'000, 0, 0, "15K"},        {1'999'999'999, 10'000, 2, 0, "1.99B"},
               {999'999, 10'000, 2, 0, "999.99K"},   {999'999, 1'000'000, 2, 0, "999999"},
               {2'300'000, 10'000, 2, 0, "2.3M"},    {4'100'000, 10'000, 2, 0, "4.1M"},
               {12.345, 10'000, 0, 1, "12.3"},       {-1.5, 10'000, 0, 0, "-1"}};
  for (auto& [quantity, threshold, places, defaultPlaces, text] : cases) {
    EXPECT_EQ(TextHelper::AbbreviateWithThousandsThreshold(quantity, threshold, places, defaultPlaces), text);
  }
  // Walks through 1.00M to 9.99M in steps of 0.01M. A division that lands a hair below its number
  // would lose a hundredth when cut: 2'290'000 would read 2.28M. stod stops at the M, and lround
  // takes up the error of the product by 100.
  for (int hundredths = 100; hundredths < 1000; ++hundredths) {
    std::string text = TextHelper::AbbreviateWithThousandsThreshold(hundredths * 10'000., 10'000, 2, 0);
    EXPECT_EQ(std::lround(std::stod(text) * 100), hundredths) << text;
  }
}

TEST(TextHelperTest, ChoosesPlacesBySize) {
  // Decimals come only from a million on: 999'999 is cut to 999K, while 1'234'567 keeps two
  // places.
  std::pair<double, const char*> condensed[] = {{9'999, "9999"},      {10'000, "10K"}, {999'999, "999K"},
                                                {1'234'567, "1.23M"}, {1e6, "1M"},     {INFINITY, "INFB"}};
  for (auto& [quantity, text] : condensed) EXPECT_EQ(TextHelper::CondenseString(quantity), text);
  std::pair<float, const char*> possible[] = {{55.5f, "55.5"}, {1000, "1000"}, {12'345, "12K"}};
  for (auto& [quantity, text] : possible) {
    EXPECT_EQ(Casual::TextHelper::AbbreviateQuantityWhenPossible(quantity), text);
  }
}

TEST(TextHelperTest, GroupsThousandsAndCountsRanks) {
  EXPECT_EQ(TextHelper::AddThousandsSeperators(1'234'567), "1,234,567");
  EXPECT_EQ(TextHelper::AddThousandsSeperators(-1'234), "-1,234");
  // The sign is no digit, so three digits behind it get no comma in front of them.
  EXPECT_EQ(TextHelper::AddThousandsSeperators(-123), "-123");
  EXPECT_EQ(TextHelper::AddSpaceToThousands(1'234'567), "1\u2009234\u2009567");
  EXPECT_EQ(TextHelper::AddSpaceToThousands(999), "999");
  // Eight digits arrive in exponent form, as 1.234568E+07, and those twelve characters are then
  // split into threes from the right.
  EXPECT_EQ(TextHelper::AddSpaceToThousands(12'345'678), "1.2\u2009345\u200968E\u2009+07") << "by characters";
  // 11, 12 and 112 take "th" in spite of their last digit, but 102 goes by its 2.
  std::pair<int, const char*> ranks[] = {{0, "0th"},   {1, "1st"},   {2, "2nd"},     {3, "3rd"},     {11, "11th"},
                                         {12, "12th"}, {21, "21st"}, {102, "102nd"}, {112, "112th"}, {-1, "-1st"}};
  for (auto& [rank, text] : ranks) EXPECT_EQ(TextHelper::GetRanking(rank), text);
  EXPECT_EQ(TextHelper::ToUpperFirstCharacter("bingo"), "Bingo");
  EXPECT_EQ(TextHelper::ToUpperFirstCharacter(""), "");
  EXPECT_EQ(TextHelper::UnderscoresToSpaces("a_b_c"), "a b c");
}

TEST(CountDownTimerTest, CountsDownOnTheServersClock) {
  engine::HoldRealTime(100);
  VexoTimeController clock({});
  // Real second 100 is tied to server second 1'000'000, so the targets below are server times.
  clock.Configure(100, 100, 1'000'000);
  CountDownTimer timer(engine::DateTime(), &clock);
  EventCountDownTimer event(engine::DateTime(), &clock);
  std::pair<int, const char*> cases[] = {{-5, "00H:00M:00S"},
                                         {5 * 3600 + 3 * 60 + 9, "05H:03M:09S"},
                                         {86399, "23H:59M:59S"},
                                         {86400, "1 Days\n 00H:00M:00S"},
                                         {2 * 86400 + 4 * 3600, "2 Days\n 04H:00M:00S"}};
  for (auto& [seconds, text] : cases) {
    timer.UpdateTargetTime(1'000'000 + seconds);
    event.UpdateTargetTime(1'000'000 + seconds);
    EXPECT_EQ(timer.GetTimerString(), text);
    // The two timers differ only once the target is reached: one stays at zeros, the other says
    // that the event is over.
    EXPECT_EQ(event.GetTimerString(), seconds > 0 ? text : "Event Ended");
    EXPECT_EQ(timer.GetSecondsUntilTarget(), std::max(seconds, 0));
  }
  // The target is still the last one, 2 days and 4 hours ahead; an hour of real time takes one
  // hour off.
  engine::HoldRealTime(100 + 3600);
  EXPECT_EQ(timer.GetTimerString(), "2 Days\n 03H:00M:00S");
  // The held time belongs to no object of this test, so it has to be let go by hand. A failed
  // EXPECT doesn't return, so this line is still reached.
  engine::HoldRealTime({});
}

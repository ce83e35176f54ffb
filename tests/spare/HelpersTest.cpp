/*
 * Checks a dictionary that is stored as JSON, and string helpers for file names and colours. The
 * dictionary is written as parallel lists of keys and values, which must have equal lengths when
 * read back.
 */
#include <gmock/gmock.h>

#include "core/JSONHelper.h"
#include "kit/CapturedLog.h"
#include "spare/SerializableDictionary.h"
#include "spare/StringExtensions.h"

using testing::ElementsAre;

TEST(SerializableDictionary, IsTwoListsWhileItIsStored) {
  SerializableDictionary<std::string, int> sounds;
  sounds.Add("win", 2);
  sounds.Add("lose", 1);
  EXPECT_ANY_THROW(sounds.Add("win", 3));
  const std::string text = JSONHelper::ToJson(sounds);
  EXPECT_EQ(text, R"({"keys":["win","lose"],"values":[2,1]})");
  EXPECT_EQ(JSONHelper::Parse<decltype(sounds)>(text).Data, sounds.Data);
  CapturedLog log;
  // Three keys cannot be paired with two values, so the result is empty, without the pairs that
  // would match, and the error is logged.
  EXPECT_EQ(JSONHelper::Parse<decltype(sounds)>(R"({"keys":["a","b","c"],"values":[1,2]})").Count(), 0);
  EXPECT_THAT(log.Take(), ElementsAre(testing::StartsWith("Invalid JSON:there are 3 keys and 2 values")));
}

TEST(StringExtensions, ReadNamesAndColours) {
  EXPECT_EQ(StringExtensions::RemoveFileExtension("Sprites/a.b/card"), "Sprites/a");
  EXPECT_EQ(StringExtensions::RemoveFileExtension("card"), "card");
  EXPECT_EQ(StringExtensions::GetFileExtension("card.png"), ".png");
  EXPECT_EQ(StringExtensions::GetFileExtension("card"), "");
  // With eight digits alpha comes first, so 80 gives 128 / 255. Short forms double each digit: the
  // 8 in "#8f00" becomes 88, which is 136. Lengths of 5 and 0 give transparent black.
  struct {
    const char* text;
    engine::Color color;
  } cases[] = {{"#80FF0000", {1, 0, 0, 128 / 255.f}}, {"F00", {1, 0, 0, 1}},   {"#8f00", {1, 0, 0, 136 / 255.f}},
               {"0033ff", {0, 0.2f, 1, 1}},           {"12345", {0, 0, 0, 0}}, {"", {0, 0, 0, 0}}};
  for (auto& c : cases) EXPECT_EQ(StringExtensions::ColorFromHexString(c.text), c.color) << c.text;
  // These have accepted lengths, 3 and 6, but contain characters that are not hex digits, so they
  // throw.
  EXPECT_ANY_THROW(StringExtensions::ColorFromHexString("red"));
  EXPECT_ANY_THROW(StringExtensions::ColorFromHexString("-1-1-1"));
}

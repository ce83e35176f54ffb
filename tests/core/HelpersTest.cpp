/*
 * Checks small helpers with tables of inputs and results: lenient conversion of JSON values, JSON
 * parsing that doesn't throw, random selection and conversion of numbers. Where chance decides,
 * the draws are scripted, so each result can be worked out by hand. Where bad input is expected,
 * the log is compared too, as it tells a silent default from a reported one.
 */
#include <gmock/gmock.h>

#include "core/DictionaryExtensions.h"
#include "core/JSONHelper.h"
#include "core/ListHelper.h"
#include "core/VexoMath.h"
#include "kit/CapturedLog.h"
#include "kit/ScriptedDraws.h"

using engine::JsonValue;
using testing::ElementsAre;
using testing::IsEmpty;
using Dict = DictionaryExtensions;

namespace {

// The 7 shows that a field missing from the JSON keeps its default.
struct Prize {
  int coins = 7;
  JSON_RECORD(Prize, coins)
};

}  // namespace

TEST(DictionaryExtensions, ConvertWhatTheyFind) {
  auto map = JSONHelper::ParseLegacy(R"({"half":5.5,"even":4.5,"text":" 12 ","real":"5.0","big":3000000000,"yes":true,
      "no":" FALSE ","null":null,"list":[1],"map":{"a":1},"long":123456789.123456789,"huge":1e300,"word":"x"})");
  // Whole numbers are rounded with halves going to the even side: 5.5 gives 6, 4.5 gives 4. What
  // can't be converted gives the caller's default, -1 here: the text "5.0" is no int though it is
  // a float, and 3000000000 is too large and isn't cut to fit. As text, a real number keeps 15
  // digits.
  struct {
    const char* key;
    int asInt;
    float asFloat;
    bool asBool;
    const char* asString;
  } cases[] = {
      {"half", 6, 5.5f, true, "5.5"},
      {"even", 4, 4.5f, true, "4.5"},
      {"text", 12, 12, true, " 12 "},
      {"real", -1, 5, true, "5.0"},
      {"big", -1, 3e9f, true, "3000000000"},
      {"yes", 1, 1, true, "True"},
      {"no", -1, -1, false, " FALSE "},
      {"null", -1, -1, true, "none"},
      {"missing", -1, -1, true, "none"},
      {"word", -1, -1, true, "x"},
      {"long", 123456789, 123456789.f, true, "123456789.123457"},
  };
  CapturedLog log;
  for (auto& c : cases) {
    EXPECT_EQ(Dict::AsInt(map, c.key, -1), c.asInt) << c.key;
    EXPECT_EQ(Dict::AsFloat(map, c.key, -1), c.asFloat) << c.key;
    // With true as the default, only the row with " FALSE " proves that a text is converted.
    EXPECT_EQ(Dict::AsBool(map, c.key, true), c.asBool) << c.key;
    EXPECT_EQ(Dict::AsString(map, c.key, "none"), c.asString) << c.key;
  }
  EXPECT_EQ(Dict::AsInt(map, "huge", -1), -1);
  EXPECT_EQ(Dict::AsNullableInt(map, "text"), 12);
  EXPECT_EQ(Dict::AsNullableInt(map, "missing", 3), 3);
  EXPECT_THAT(log.Take(), IsEmpty());
  // Stricter than AsInt, which rounds 5.5 to 6: here a fraction gives no value and a warning, and
  // not the default 3 either. That one is for missing keys.
  EXPECT_EQ(Dict::AsNullableInt(map, "half", 3), std::nullopt);
  EXPECT_THAT(log.Take(), ElementsAre("warning: Error parsing data: half"));

  EXPECT_EQ(Dict::AsList(map, "list").size(), 1u);
  // A missing list reads as an empty one, a value of another kind as null, so callers can tell the
  // two apart.
  EXPECT_EQ(Dict::AsList(map, "missing"), JsonValue::array());
  EXPECT_EQ(Dict::AsList(map, "half"), nullptr);
  EXPECT_EQ(Dict::AsInt(Dict::AsDictionary(map, "map"), "a"), 1);
  EXPECT_EQ(Dict::AsDictionary(map, "list"), nullptr);

  EXPECT_EQ(Dict::AsInt(nullptr, "a", 5), 5);
  EXPECT_FALSE(Dict::ContainsKeyAndValueNotNull(nullptr, "a"));
  EXPECT_THAT(log.Take(), ElementsAre("warning: Warning null dictionary when looking up key: a"));
}

TEST(JSONHelper, TurnsWhatItCannotReadIntoOneLineAndNothing) {
  CapturedLog log;
  EXPECT_EQ(JSONHelper::Parse<Prize>("{}").coins, 7);
  // Texts of one letter are not parsed and not logged either, so even a valid "5" gives the
  // default.
  EXPECT_EQ(JSONHelper::Parse<int>("5"), 0) << "one letter counts as nothing to read";
  EXPECT_EQ(JSONHelper::Parse<int>("55"), 55);
  EXPECT_FALSE(JSONHelper::Parse<std::optional<Prize>>(std::nullopt));
  EXPECT_TRUE(JSONHelper::Parse<std::optional<Prize>>("{}"));
  EXPECT_THAT(log.Take(), IsEmpty());
  EXPECT_FALSE(JSONHelper::Parse<std::optional<Prize>>("<html>"));
  EXPECT_THAT(log.Take(), ElementsAre("Invalid JSON:Invalid value. (at byte 0)")) << "a warning is written like a note";

  // The way a number is written decides its kind: 5 stays whole, while 5.0 and 1e3 are real and
  // are written back with a fraction.
  auto loose = JSONHelper::ParseLegacy(R"([{"n":5,"x":5.0,"e":1e3}])")[0];
  EXPECT_TRUE(loose["n"].is_number_integer() && loose["x"].is_number_float() && loose["e"].is_number_float());
  EXPECT_EQ(JSONHelper::ToJson(loose), R"({"n":5,"x":5.0,"e":1000.0})");
  EXPECT_EQ(JSONHelper::ParseLegacy("{nonsense"), nullptr);
  EXPECT_THAT(log.Take(), ElementsAre("Invalid JSON:{nonsense"));
}

TEST(ListHelper, SelectsByWeight) {
  // The item chosen is the first whose running sum is greater than the draw. With 1, 2, 3 a draw
  // of 1 is past the first item and takes the second. A draw equal to the whole sum takes the last
  // item, even if it weighs nothing, as in 2, 0.
  struct {
    std::vector<float> weights;
    double draw;
    int chosen;
  } cases[] = {{{0, 0, 5}, 0, 2}, {{1, 2, 3}, 0.5, 0}, {{1, 2, 3}, 1, 1}, {{1, 2, 3}, 6, 2}, {{2, 0}, 2, 1}};
  auto weight = [](float item) { return item; };
  for (auto& c : cases) {
    ScriptedDraws draws{c.draw};
    // The result points into the list itself and is no copy.
    EXPECT_EQ(ListHelper::TrySelectRandomWeighted(c.weights, weight), &c.weights[std::size_t(c.chosen)]);
  }
  std::vector<float> nothing, zeros{0, 0};
  EXPECT_EQ(ListHelper::TrySelectRandomWeighted(nothing, weight), nullptr);
  EXPECT_EQ(ListHelper::TrySelectRandomWeighted(zeros, weight), nullptr);
  EXPECT_EQ(ListHelper::TrySelectRandom(nothing), nullptr);
}

TEST(ListHelper, ShufflesFromTheEndAndCountsWithoutTheEnd) {
  // The list 1 2 3 4 is shuffled from its end. Draw 0 swaps the last with the first: 4 2 3 1. Draw
  // 1 swaps the third with the second: 4 3 2 1. The last draw swaps the second with itself.
  ScriptedDraws draws{0, 1, 1};  // below 4, below 3, below 2
  EXPECT_THAT(ListHelper::RandomRange(1, 5), ElementsAre(4, 3, 2, 1));
  EXPECT_THAT(ListHelper::Range(3, 3), IsEmpty());
  EXPECT_THAT(ListHelper::Range(5, 3), IsEmpty());
}

TEST(VexoMath, HoldsNumbersWithinTheirRange) {
  // Too large or too small is held at the limit, fractions are cut toward zero and not rounded,
  // and NaN counts as 0.
  EXPECT_EQ(VexoMath::ToInt(1e10), INT32_MAX);
  EXPECT_EQ(VexoMath::ToInt(-2.7), -2);
  EXPECT_EQ(VexoMath::ToInt(std::nan("")), 0);
  EXPECT_EQ(VexoMath::ToInt(std::int64_t(-5'000'000'000)), INT32_MIN);
  EXPECT_TRUE(VexoMath::AlmostEqual(1, 1.0009f));
  EXPECT_FALSE(VexoMath::AlmostEqual(1, 1.001f));
}

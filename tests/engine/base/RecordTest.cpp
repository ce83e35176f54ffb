/*
 * Checks how structs go to and from JSON, and the parts around that: free JSON values, MsgPack
 * turned into JSON, and dates. The structs at the top list their fields in macros, and FromJson
 * and ToJson are tried on them. Lenient reading forgives much, such as numbers in quotes and
 * trailing commas, but damaged, out-of-range or bottomless input must end in a JsonError that says
 * where the trouble is.
 */
#include <gtest/gtest.h>

#include "engine/base/DateTime.h"
#include "engine/base/JsonValue.h"
#include "engine/base/MsgPack.h"
#include "engine/base/Record.h"

using namespace engine;

enum class Shop { all, corner };
JSON_ENUM(Shop, all, corner)

struct Document {
  std::string reference;
  bool enabled = true;
  JSON_RECORD(Document, reference, enabled)
};
struct Bet {
  int amount = 0;
  float multiplier = 1;
  JSON_RECORD(Bet, amount, multiplier)
};
struct Room : Document {
  std::vector<Bet> bets;
  OrderedMap<std::string, int> prizes;
  // A document without a title keeps this text, null empties the field, and "" is stored as an
  // empty title.
  std::optional<std::string> title = "none yet";
  std::shared_ptr<const Bet> special;
  Shop shop = Shop::corner;
  bool isDefault = false;
  // The fields of Document come first in the output. The pair gives isDefault the name "default",
  // which C++ reserves as a keyword.
  JSON_RECORD_FROM(Room, Document, bets, prizes, title, special, shop, (isDefault, "default"))
};

// Lists grow: a name too many is otherwise an error that doesn't say why.
#define ONE_(name) +1
#define SIXTEEN_ x, x, x, x, x, x, x, x, x, x, x, x, x, x, x, x
#define ALL_                                                                                                    \
  SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_, \
      SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_, SIXTEEN_
// Each name turns into +1, so 16 times 16 names must add up to 256.
static_assert(0 FOR_EACH(ONE_, ALL_) == 256);

TEST(Record, ReadsWhatServicesWriteAndWritesItBack) {
  auto room =
      FromJson<Room>(R"({"default":true,"unknown":[{"a":1}],"bets":[{"amount":"5"},{"amount":10,"multiplier":2.5},],
      "prizes":{"z":1,"a":2},"reference":"cove","special":{"amount":7},"shop":"all",})");
  EXPECT_EQ(
      ToJson(room),
      R"({"reference":"cove","enabled":true,"bets":[{"amount":5,"multiplier":1.0},{"amount":10,"multiplier":2.5}],)"
      R"("prizes":{"z":1,"a":2},"title":"none yet","special":{"amount":7,"multiplier":1.0},"shop":0,"default":true})");
  EXPECT_EQ(FromJson<Room>(R"({"title":null})").title, std::nullopt);
  EXPECT_EQ(FromJson<Room>(R"({"title":""})").title, "");
}

TEST(Record, SaysWhatIsWrongWhere) {
  struct {
    const char* text;
    JsonIn::Mode mode;
    const char* complaint;
  } cases[] = {
      {R"({"bets":[{"amount":1},{"amount":[]}]})", JsonIn::Lenient, "bets[1].amount: expected a whole number"},
      {R"({"bets":[{"amount":3000000000}]})", JsonIn::Lenient, "bets[0].amount: 3000000000 is out of range"},
      {R"({"bets":[{"multiplier":"nan"}]})", JsonIn::Lenient, "bets[0].multiplier: expected a number"},
      {R"({"shop":"baker"})", JsonIn::Lenient, "shop: there is no value named \"baker\""},
      {R"({"bets":[{"amuont":1}]})", JsonIn::Strict, "bets[0].amuont: there is no such field"},
      {R"({"bets":[{"amount":"1"}]})", JsonIn::Strict, "bets[0].amount: expected a whole number"},
      {R"({"bets":[)", JsonIn::Lenient, "Invalid value. (at byte 9)"},
      {"<html>", JsonIn::Lenient, "Invalid value. (at byte 0)"},
      {"", JsonIn::Lenient, "The document is empty. (at byte 0)"},
  };
  // The path in a complaint counts list places from 0. Strict refuses unknown fields and numbers
  // in quotes, which Lenient takes; 3000000000 fails because a 32-bit int ends at 2147483647.
  for (auto& c : cases) {
    try {
      FromJson<Room>(c.text, c.mode);
      ADD_FAILURE() << c.text << " was taken";
    } catch (const JsonError& error) {
      EXPECT_STREQ(error.what(), c.complaint);
    }
  }
}

TEST(JsonValue, KeepsEveryKindAndItsOrderAndRefusesTheBottomless) {
  std::string text = R"({"z":[1,2.5,"x",true,null],"a":{"deep":{}}})";
  EXPECT_EQ(JsonText(ParseJsonValue(text)), text);
  // A parser that calls itself for each level could run out of stack here, so the depth must have
  // a limit.
  EXPECT_THROW(ParseJsonValue(std::string(100'000, '[') + std::string(100'000, ']')), JsonError);
  // The second b replaces the value but keeps the place of the first, before a.
  EXPECT_EQ(JsonText(ParseJsonValue(R"({"b":1,"a":2,"b":{"c":3}})")), R"({"b":{"c":3},"a":2})")
      << "the last one counts";
}

TEST(JsonValue, MayEndInsideACharacter) {
  const std::string text = R"({"title": "a text that lies on the heap, \xF0\x9F\x8E\xB1"})";
  for (std::size_t size = 1; size < text.size(); ++size)
    EXPECT_THROW(ParseJsonValue(std::string(text.data(), size)), JsonError) << size;
}

TEST(JsonValue, LosesNoMoreThanAHalfLetter) {
  using Names = std::vector<std::string>;
  // A surrogate half without its partner becomes U+FFFD and the letters around it stay. In the
  // last text the first half is lost and the next two join into U+1F600.
  EXPECT_EQ(FromJson<Names>(R"(["Ana\ud83d", "\uDE00Bo", "\uD83D\uDE00", "\\ud83d", "\ud83d\ud83d\ude00"])"),
            (Names{"Ana\uFFFD", "\uFFFDBo", "\U0001F600", "\\ud83d", "\uFFFD\U0001F600"}));
  EXPECT_THROW(FromJson<Names>(R"(["\ud8zz"])"), JsonError);
}

TEST(JsonValue, ReadsNumbersOfAnySize) {
  // The last one once led outside of a table.
  const std::string tiny = "3.330000000000015392884394015429833894953333333355555530e-333";
  const auto numbers =
      ParseJsonValue("[-0,9223372036854775807,18446744073709551615,0.1,-2.5e-3,1.7976931348623157e308," + tiny + ",0." +
                     std::string(400, '0') + "1]");
  // 9223372036854775807 is the largest signed 64-bit number and stays whole; 18446744073709551615
  // doesn't fit and becomes a double. What is too small for a double becomes 0.0, while what is
  // too large is an error.
  EXPECT_EQ(JsonText(numbers),
            "[0,9223372036854775807,1.8446744073709552e+19,0.1,-0.0025,1.7976931348623157e+308,0.0,0.0]");
  for (const char* tooLarge : {"1e309", "-1.8e308", "0.18e309"}) EXPECT_THROW(ParseJsonValue(tooLarge), JsonError);
}

TEST(MsgPack, HasPlainKeysOnly) {
  // 0x82 opens a map of two pairs; the number 5 as a key becomes the text "5".
  EXPECT_EQ(MsgPackToJson("\x82\xA1z\x01\x05\x02"), R"({"z":1,"5":2})");
  // A map in the key of a map in the key of a map ...: each level would write all quotes of the one below anew.
  const std::string levels(25, '\x81'), values(25, '\x01');
  EXPECT_THROW(MsgPackToJson(levels + "\xA1\"" + values), JsonError);
  EXPECT_THROW(MsgPackToJson("\x81\x90\x01"), JsonError);
}

TEST(DateTime, ReadsAndWritesItsForms) {
  struct {
    const char* text;
    const char* iso;
  } cases[] = {
      {"2026-12-31T14:00:05Z", "2026-12-31T14:00:05Z"},
      {"2026-12-31T12:30:00.2500000Z", "2026-12-31T12:30:00.25Z"},
      {"2026-12-31 23:30:00-02:00", "2027-01-01T01:30:00Z"},
      {"0001-01-01", "0001-01-01T00:00:00"},
      {"9999-12-31T23:59:59.9999999", "9999-12-31T23:59:59.9999999"},
  };
  // 23:30 at -02:00 is 01:30 UTC on the next day; a text without a zone is written back without
  // one.
  for (auto& c : cases) {
    auto date = DateTime::Parse(c.text);
    ASSERT_TRUE(date) << c.text;
    EXPECT_EQ(date->ToIso(), c.iso);
  }
  for (const char* bad : {"", "2026", "2026-02-30", "2026-12-31T25:00:00Z", "2026-12-31T10:00:00Q", "tomorrow"})
    EXPECT_FALSE(DateTime::Parse(bad)) << bad;
  EXPECT_EQ(DateTime::Max(), *DateTime::Parse("9999-12-31T23:59:59.9999999"));
  EXPECT_EQ(DateTime::Max() + TimeSpan::Days(1), DateTime::Max());
  EXPECT_EQ(DateTime::Parse("2026-12-31T00:00:00Z")->WeekDay(), 4);
  // 1.5 seconds before 1970 gives -1: the fraction is cut off toward zero.
  EXPECT_EQ(DateTime::Parse("1969-12-31T23:59:58.5Z")->ToUnix(), -1);
  EXPECT_EQ(DateTime::Max().ToUnix(), INT32_MAX);
}

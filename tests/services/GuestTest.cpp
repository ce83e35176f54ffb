// What somebody can do to others who has a guest's login and writes his calls by himself.
#include <gmock/gmock.h>

#include "kit/GuestCall.h"
#include "kit/ServicesTest.h"

using engine::JsonText;
using engine::JsonValue;
using testing::AllOf;
using testing::HasSubstr;

namespace {

constexpr int kMidnight = 1'780'012'800, kHour = 3600, kDay = 24 * kHour;  // 29 May 2026, a Friday

// Plays guests who hold a valid login but fill in the calls as they like. The helpers send
// whatever names, times, teams and scores they are given, and the tests look at what the services
// make of them.
class GuestTest : public ServicesTest {
 protected:
  GuestTest() { m_server.SetTime(kMidnight + kHour); }

  // The headers are made for exactly the text that is sent, so the call is accepted as the
  // player's own and only its content is in question. Error and body are returned as one text, so
  // a refusal can be matched like an answer.
  std::string Call(const std::string& player, const std::string& path, const std::optional<JsonValue>& body = {}) {
    const std::string text = body ? JsonText(*body) : "";
    engine::WebFetch fetch({.url = m_server.Url(path),
                            .body = body ? std::optional(text) : std::nullopt,
                            .headers = HeadersOf(m_server, player, path, text)});
    StepUntil([] {}, [&] { return fetch.IsDone(); });
    return fetch.Error().value_or("") + fetch.Body();
  }
  // Start, end and source are only what the caller claims.
  static JsonValue Board(const std::string& name, int start, int end, const std::string& source) {
    return {{"name", name}, {"startTime", start}, {"endTime", end}, {"source", source}};
  }
  // The player who calls and the entity that gets the score are separate, so one can try to post
  // for another.
  std::string Post(const std::string& player, const JsonValue& board, const std::string& entity, std::int64_t score) {
    return Call(player, "/scoreboard/api/score",
                {{{"leaderboards", JsonValue::array({board})}, {"entity", {{"entityId", entity}}}, {"score", score}}});
  }
  std::string Join(const std::string& player, const std::string& event, std::int64_t teams) {
    return Call(
        player, "/team/api/teams/assign",
        {{{"eventInfo",
           {{"eventId", event}, {"endTime", kMidnight + kDay}, {"expireTime", kMidnight + kDay}, {"teamCount", teams}}},
          {"userId", player}}});
  }
  std::string ReadLetters(const std::string& player) { return Call(player, "/messages"); }
};

}  // namespace

TEST_F(GuestTest, EndsNoBoardForOthers) {
  const std::string daily = "global_daily_coin_leaderboard|daily|" + std::to_string(kMidnight);
  const std::string posted = Post("eve", Board(daily, kMidnight, kMidnight + kHour + 3, "collection_club"), "eve", 1);
  // Eve claims an end three seconds after one o'clock. The board's name says daily from midnight,
  // so it ends 86,400 seconds after its start, and the source is corrected as well.
  EXPECT_THAT(posted, HasSubstr(R"("startTime":1780012800,"endTime":1780099200,"expiresAt":1780806695)"));
  EXPECT_THAT(posted, HasSubstr(R"("source":"global")"));
  // Five seconds before the day ends, and long after the end that Eve asked for, Ann's score still
  // counts.
  m_server.SetTime(kMidnight + kDay - 5);
  EXPECT_THAT(Post("ann", Board(daily, kMidnight, kMidnight + kDay, "global"), "ann", 500),
              HasSubstr(R"("score":500)"));

  // The name puts the start at the next midnight, and the claimed start of 0 doesn't open the
  // board earlier.
  const std::string tomorrow = "castle_dream|daily|" + std::to_string(kMidnight + kDay);
  m_server.SetTime(kMidnight + kHour);
  EXPECT_THAT(Post("eve", Board(tomorrow, 0, kMidnight + 2 * kHour, "stage_user"), "eve", 1),
              AllOf(HasSubstr("hasn't begun"), HasSubstr(R"("status":400)")))
      << "409 would be for good, and a game whose clock was ahead would forget the score";

  // Here the number in the name is the end, three days ahead. The start is seven days before it:
  // 1780272000 - 604800 = 1779667200.
  const std::string season = "clubs_cupowlsClub" + std::to_string(kMidnight + 3 * kDay);
  EXPECT_THAT(Post("eve", Board(season, 0, kMidnight + 2 * kHour, ""), "eve", 1),
              HasSubstr(R"("startTime":1779667200,"endTime":1780272000,"expiresAt":1780877400)"));
}

TEST_F(GuestTest, FindsRivalsOfHisSizeWhoStayAsTheyAre) {
  const auto own = [&](const char* player, std::int64_t experience) {
    m_server.GetDatabase().Run("INSERT INTO items (player, reference, traits) VALUES (?, 'xp', ?)",
                               {player, JsonText({{"quantity", experience}})});
  };
  own("ann", 1'000), own("eve", 400'000'000);
  m_server.SetTime(kMidnight + kDay - 5);
  // The best score on a stage's board. Nobody has posted there, so it belongs to a rival that the
  // services made up.
  const auto best = [&](const char* player, const char* stage) {
    const JsonValue board = Board(stage + ("|daily|" + std::to_string(kMidnight)), kMidnight, kMidnight + kDay, "");
    const auto answer = JsonValue::parse(
        Call(player, "/scoreboard/api/getscore",
             {{{"leaderboards", JsonValue::array({board})}, {"entityIDs", JsonValue::array({player})}, {"top", 1}}}));
    return answer["entityResults"][player][0]["topEntities"][0]["score"].get<int>();
  };
  // The first to ask settles how strong a board's rivals are: Ann's little experience on one
  // stage, Eve's 400 million on the other. When they change places below, the numbers must stay
  // the same.
  const int few = best("ann", "castle_dream"), many = best("eve", "magma_peak");
  EXPECT_GT(few, 5'000);
  EXPECT_GT(many, 50 * few);
  EXPECT_EQ(best("eve", "castle_dream"), few);
  EXPECT_EQ(best("ann", "magma_peak"), many);
}

TEST_F(GuestTest, TakesNoPointsFromARival) {
  constexpr int kRace = 1'768'521'600;  // 16 January 2026
  m_server.SetTime(kRace + kHour);
  const std::string start = std::to_string(kRace);
  Join("eve", "island_regatta|" + start, 3);
  int taken = 0;
  // Which team Eve was put in is not known here, so she tries all three, and exactly one may take
  // her points.
  for (std::string team : {"Parrots", "Penguins", "Unicorns"}) {
    const auto board = Board("island_regatta|team|" + start, kRace, kRace + 4 * kDay, "leaderboard_event_team");
    taken += Post("eve", board, team, 5).find("leaderboardsScore") != std::string::npos;
    // Taking points away is refused for each team, her own included.
    EXPECT_THAT(Post("eve", board, team, -1'000'000), HasSubstr("loses points"));
  }
  EXPECT_EQ(taken, 1) << "for the own team";
}

TEST_F(GuestTest, KeepsNobodyWaitingByTheNumberOfTeams) {
  // Close to the largest 64-bit number: an assignment that made or went through that many teams
  // would never end. This holds for an event that isn't known, too.
  EXPECT_THAT(Join("eve", "island_regatta|1768521600", 9'000'000'000'000'000'000),
              HasSubstr(R"("newAssignment":true)"));
  EXPECT_THAT(Join("eve", "unknown", 9'000'000'000'000'000'000), HasSubstr(R"("newAssignment":true)"));
}

TEST_F(GuestTest, FillsNobodysInbox) {
  // Sender and subject have 100,000 characters each, and the letter asks to be kept for INT32_MAX
  // seconds, some 68 years.
  const auto send = [&](const JsonValue& data) {
    JsonValue letter{{"sender_name", "Eve\n" + std::string(100'000, 'e')},
                     {"user_ids_to", {"ann"}},
                     {"type", "p2p_gift_message"},
                     {"subject", std::string(100'000, 's')},
                     {"message", "Hello!"},
                     {"data", data},
                     {"ttl", INT32_MAX}};
    return Call("eve", "/messages/bulk", {{{"messages", JsonValue::array({letter})}}});
  };
  EXPECT_EQ(send("{}"), "{}");
  // Sender and subject may be cut short, but data is either kept whole or refused.
  EXPECT_THAT(send(std::string(100'000, 'd')), HasSubstr("too long")) << "half a note would be no prize";
  const std::string letters = ReadLetters("ann");
  // The line break in the name has become a space.
  EXPECT_THAT(letters, HasSubstr(R"("name":"Eve eeee)"));
  EXPECT_LT(letters.size(), 1'000u);
  // After 32 days the letter is gone, whatever lifetime it asked for.
  m_server.SetTime(kMidnight + 32 * kDay);
  EXPECT_THAT(ReadLetters("ann"), HasSubstr(R"("messages":[])"));
}

// What the local services take for a question when many have played: a search among the clubs, a player's place on a
// board, what he has spent, and what is written. "bench_services 300000" fills the board with so many.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fmt/format.h>
#include <httplib.h>
#include <vector>

#include "engine/platform/Crypto.h"
#include "services/Players.h"
#include "services/Server.h"

// Starts a server on an empty folder, fills its two databases directly, and then asks it over HTTP
// like a client, one question after the other. The server's clock is set to kNow, and the ages of
// the events, the board's span and the date in the headers all follow from that moment, so they
// have to be changed together. Each question is put nine times, and the first reply that isn't a
// 200 ends the program.
static constexpr std::int64_t kNow = 1'780'056'000, kDay = 86'400;

static void FillClubs(engine::Database& database, int count) {
  database.Transact([&] {
    for (int club = 0; club < count; ++club) {
      const std::string id = fmt::format("club-{}", club);
      database.Run("INSERT INTO clubs VALUES (?, ?)",
                   {id, fmt::format(R"({{"id":"{}","name":"Club {}","maxMemberCount":20}})", id, club)});
      // The last column but one becomes 0, 1, 2, 2, 2 for the five members of each club.
      for (std::int64_t member = 0; member < 5; ++member)
        database.Run("INSERT INTO club_members VALUES (?, ?, ?, '')",
                     {fmt::format("member-{}-{}", club, member), id, std::min<std::int64_t>(member, 2)});
    }
  });
}

// The factor shares no divisor with 100,000, so the first 100,000 players get different scores in
// scattered order, and after that the scores repeat: with 300,000 players each occurs three times.
// Player 77 gets 609,763 % 100,000 = 9,763. The product is taken in 64 bits, as 300,000 * 7,919 no
// longer fits into 32.
static void FillBoard(engine::Database& database, int count) {
  database.Transact([&] {
    for (int player = 0; player < count; ++player)
      database.Run("INSERT INTO scores VALUES ('castle|daily|1', ?, '1,crown', ?)",
                   {fmt::format("player-{}", player), std::int64_t(player) * 7'919 % 100'000});
  });
}

// Three years of one who plays every day and buys something each week.
static void FillEvents(engine::Database& database, int count) {
  // Makes each row about as long as a real one might be; 100,000 of them hold over 80 MB of text.
  const std::string padding(800, 'x');
  database.Transact([&] {
    for (int event = 0; event < count; ++event) {
      // No two of these can be true at once, since the numbers end in 0, 1 and 2. Of 100,000
      // events 143 are purchases, 10,000 matches and 1,000 openings. All carry the same price in
      // their text, so only the two columns before the time tell a purchase from the rest.
      const bool isPurchase = event % 700 == 0, isMatch = event % 10 == 1, isOpening = event % 100 == 2;
      database.Run(
          "INSERT INTO events VALUES (?, 'me', ?, ?, ?, ?)",
          {fmt::format("event-{}", event),
           isPurchase  ? "iap"
           : isMatch   ? "match"
           : isOpening ? "application"
                       : "tap",
           isPurchase  ? "response"
           : isMatch   ? "start"
           : isOpening ? "open"
                       : "button",
           kNow - 3 * 365 * kDay * (count - event) / count,
           fmt::format(R"({{"event_info":{{"data":{{"status":"success","usd_price":4.99,"more":"{}"}}}}}})", padding)});
    }
  });
}

int main(int argc, char** argv) {
  const int players = argc > 1 ? std::atoi(argv[1]) : 30'000;
  const auto folder = std::filesystem::temp_directory_path() / "lumora-services";
  // A run that ended early through std::exit leaves its folder behind, and its rows would clash
  // with the new ones or add to them.
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  services::Server server({.database = folder / "services.db"});
  server.SetTime(kNow);
  FillClubs(server.GetDatabase(), 3'000);
  FillBoard(server.GetDatabase(), players);
  FillEvents(server.GetEvents(), 100'000);

  httplib::Client client(server.Url());
  const std::string token = "Bearer " + services::IssueAccessToken(server, "me");
  // An empty body means GET, any other POST. A POST is sent without the query although the
  // signature covers it, so the query has to be empty there.
  const auto measure = [&](const char* what, const std::string& path, const std::string& query,
                           const std::string& body) {
    // The same moment as kNow, written out.
    const std::string date = "29 May 2026 12:00:00.000", identity = "bench";
    const std::string signature = engine::Base64Encode(engine::Sha1(path + query + date + body + identity));
    const httplib::Headers headers{
        {"Authorization", token}, {"Vexo-Date", date}, {"Legacy-Authorization", "VXO " + identity + ":" + signature}};
    std::vector<double> times;
    std::size_t size = 0;
    for (int i = 0; i < 9; ++i) {
      const auto start = std::chrono::steady_clock::now();
      const auto reply =
          body.empty() ? client.Get(path + query, headers) : client.Post(path, headers, body, "application/json");
      times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
      if (!reply || reply->status != 200) {
        std::printf("%s: %s\n", what, reply ? reply->body.c_str() : "no answer");
        std::exit(1);
      }
      size = reply->body.size();
    }
    // Of nine sorted times the one at index 4 is the median.
    std::ranges::sort(times);
    std::printf("%-44s%8.1f%9.1f%9zu\n", what, times[times.size() / 2], times.back(), size);
  };

  std::puts("ms a question                                 median  longest    bytes");
  measure("clubs by name, of 3,000", "/club/api/clubs/searchbyname", "?nameMatch=club&limit=20", "");
  // The name is the one FillBoard wrote its rows under, and the span reaches half a day to either
  // side of the server's time.
  const std::string board =
      fmt::format(R"({{"name":"castle|daily|1","startTime":{},"endTime":{},"source":"stage_user"}})", kNow - kDay / 2,
                  kNow + kDay / 2);
  measure(fmt::format("a place on a board of {}", players).c_str(), "/scoreboard/api/getscore", "",
          fmt::format(R"({{"leaderboards":[{}],"entityIDs":["player-77"],"top":50,"above":5,"below":5}})", board));
  measure("what a player of 100,000 events has spent", "/userprofile/api/user/me/common/spending", "", "");
  // What is changed is on the disk before the answer leaves.
  measure("a score for that board", "/scoreboard/api/score", "",
          fmt::format(R"({{"leaderboards":[{}],"entity":{{"entityId":"me"}},"score":5}})", board));
  // The empty object is there to make this a POST.
  measure("a guest's login", "/auth/login/guest", "", "{}");
  std::filesystem::remove_all(folder);
}

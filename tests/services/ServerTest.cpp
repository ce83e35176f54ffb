/*
 * Runs the local server and calls it over real HTTP. Covered are troubles made on purpose, control
 * orders, which pages may call, size limits, unknown paths, restarts, damaged files and repeated
 * calls. Most tests use a small counting route whose answer tells how many calls were carried out,
 * which shows whether a refused or lost call did its work. The last test needs no server and
 * checks the signature rules directly.
 */
#include <gmock/gmock.h>

#include "engine/platform/Crypto.h"
#include "kit/CapturedLog.h"
#include "kit/GuestCall.h"
#include "kit/ServicesTest.h"
#include "services/Server.h"
#include "services/Signature.h"

using engine::WebFetch;
using services::Call;
using services::Reply;
using services::Trouble;
using testing::HasSubstr;

namespace {

class ServerTest : public ServicesTest {
 protected:
  ServerTest() {
    // The number in the answer grows with each call that gets this far: "3 for bob" means two were
    // carried out before it.
    auto count = [this](const Call& call) -> Reply { return std::to_string(++m_count) + " for " + call.Field("who"); };
    m_server.On("GET", "/count/{who}/up", count, services::Server::Access::Open);
  }
  // Only starts the call, so several can be under way at once. A body makes it a POST, even an
  // empty one.
  std::unique_ptr<WebFetch> Start(const std::string& path, std::optional<std::string> body = {},
                                  engine::OrderedMap<std::string, std::string> headers = {}) {
    return std::make_unique<WebFetch>(WebFetch::Request{m_server.Url(path), std::move(body), std::move(headers)});
  }
  // Error and body come as one text, so the same match serves for refusals and answers.
  static std::string Finish(WebFetch& fetch) {
    StepUntil([] {}, [&] { return fetch.IsDone(); });
    return fetch.Error().value_or("") + fetch.Body();
  }
  // Orders carry a header of their own; without it they are refused.
  std::string Order(const std::string& path, const std::string& body) {
    return Finish(*Start("/control/" + path, body, {{"Lumora-Control", "1"}}));
  }
  int m_count = 0;
};

}  // namespace

TEST_F(ServerTest, ShowsABrowserWhatPlayersAgreeTo) {
  EXPECT_THAT(Finish(*Start("/legal/privacy/")), HasSubstr("<h1>Privacy</h1>"));
  EXPECT_THAT(Finish(*Start("/legal/terms-of-service/")), HasSubstr("<h1>Terms of Service</h1>"));
}

TEST_F(ServerTest, MisbehavesAsItIsToldAndRecovers) {
  // Meant for one call only, so the next one to the same route works again.
  EXPECT_EQ(Order("trouble", R"({"kind":"fail","path":"/count","times":1})"), "{}");
  EXPECT_THAT(Finish(*Start("/count/ann/up")), HasSubstr("told to fail"));
  // The path is a beginning: "/count/ann" also hits "/count/ann/up", but Bob's call goes through
  // and leaves the trouble waiting for Ann's.
  m_server.Disturb(Trouble::Rubbish, "/count/ann");
  EXPECT_EQ(Finish(*Start("/count/bob/up")), "1 for bob");
  EXPECT_THAT(Finish(*Start("/count/ann/up")), HasSubstr("<html>"));
  // Only Bob's call was carried out; the failed one and the one answered with rubbish never
  // reached the route.
  EXPECT_EQ(m_count, 1);

  m_server.Disturb(Trouble::LoseReply);
  auto lost = Start("/count/ann/up");
  Finish(*lost);
  EXPECT_NE(lost->Error(), std::nullopt);
  EXPECT_EQ(m_count, 2) << "the call was carried out all the same";

  m_server.Disturb(Trouble::Hang);
  // Forgets the earlier calls, so the wait below ends only when the hanging one has arrived. If
  // Bob's call came first, it would be the one to hang.
  m_server.TakeCalls();
  auto hanging = Start("/count/ann/up");
  StepUntil([&] { hanging->IsDone(); }, [&] { return !m_server.TakeCalls().empty(); });
  EXPECT_EQ(Finish(*Start("/count/bob/up")), "3 for bob") << "only the one call hangs";
  EXPECT_FALSE(hanging->IsDone());
  // Calming the server lets the held call go on. It is carried out only now, after Bob's, and so
  // gets number 4.
  EXPECT_EQ(Order("calm", ""), "{}");
  EXPECT_EQ(Finish(*hanging), "4 for ann");
}

TEST_F(ServerTest, TakesOrdersOnlyFromWhoCanSetHeaders) {
  EXPECT_THAT(Finish(*Start("/control/calm", "")), HasSubstr("403"));
  EXPECT_THAT(Order("trouble", R"({"kind":"explode"})"), HasSubstr("explode"));
  EXPECT_EQ(Order("clock", R"({"time":1900000000})"), "{}");
  // The clock goes on running from the time it was set to, so some seconds are allowed for.
  EXPECT_THAT(m_server.Time() - 1'900'000'000, testing::AllOf(testing::Ge(0), testing::Lt(600)));
}

TEST_F(ServerTest, HearsNoPageButItsOwn) {
  // The port with its colon, such as ":8080".
  const std::string port = m_server.Url().substr(m_server.Url().rfind(':'));
  const auto ask = [&](engine::OrderedMap<std::string, std::string> headers) {
    return Finish(*Start("/count/ann/up", {}, std::move(headers)));
  };
  // Both names of this machine are welcome if the port is right.
  EXPECT_EQ(ask({{"Host", "localhost" + port}}), "1 for ann");
  EXPECT_EQ(ask({{"Origin", "http://127.0.0.1" + port}}), "2 for ann");
  m_server.TakeCalls();
  // The whole host has to match: one without the port, or with a digit too many behind it, is
  // refused like a strange name.
  for (std::string host : {"evil.example" + port, std::string("127.0.0.1"), "127.0.0.1" + port + "0", std::string("")})
    EXPECT_THAT(ask({{"Host", host}}), HasSubstr("403")) << host;
  for (std::string page : {"http://evil.example", "null", "https://localhost", "http://127.0.0.1:1", "127.0.0.1"})
    EXPECT_THAT(ask({{"Origin", page}}), HasSubstr("403")) << page;
  // What was refused neither reached the route nor was noted as a call.
  EXPECT_EQ(m_count, 2);
  EXPECT_THAT(m_server.TakeCalls(), testing::IsEmpty());
}

TEST_F(ServerTest, TakesNoBook) {
  // Shifting by 20 makes megabytes of 1,048,576 bytes. Seven are read and fail only because the
  // route takes no POST; nine are turned away for their size.
  const auto send = [&](int megabytes) {
    return Finish(*Start("/count/ann/up", std::string(std::size_t(megabytes) << 20, 'x'), {{"Content-Type", "text"}}));
  };
  EXPECT_THAT(send(7), HasSubstr("there is no POST"));
  EXPECT_THAT(send(9), HasSubstr("413"));
}

TEST_F(ServerTest, SaysWhatItDoesNotKnow) {
  // A path must have exactly the parts of the route: one missing, one too many or a slash at the
  // end makes it unknown.
  for (std::string path : {"/count/ann", "/count/ann/up/", "/count//up/x", "/count/ann/bob/up"})
    EXPECT_THAT(Finish(*Start(path)), HasSubstr("there is no GET " + path));
  EXPECT_THAT(Finish(*Start("/count/ann/up", "")), HasSubstr("there is no POST /count/ann/up"));
}

TEST_F(ServerTest, KeepsItsStateAndItsPortOverARestart) {
  services::Server::Options options{.database = m_home.Path() / "services.db"};
  {
    services::Server first(options);
    first.GetDatabase().Run("CREATE TABLE coins (amount INT)");
    first.GetDatabase().Run("INSERT INTO coins VALUES (5)");
    std::string url = first.Url();
    // Stopping and starting again must keep the address, since games already hold it.
    first.Stop();
    first.Start();
    EXPECT_EQ(first.Url(), url);
    // From here on the port is asked for by number, so a second server can't move to a free one
    // and has to fail.
    options.port = std::stoi(url.substr(url.rfind(':') + 1));
    EXPECT_THROW(services::Server second(options), std::runtime_error) << "two servers must not share a port";
  }
  services::Server next(options);
  EXPECT_EQ(next.GetDatabase().Run("SELECT amount FROM coins").at(0).Int(0), 5);
}

TEST_F(ServerTest, BeginsAnewBesideADamagedDatabase) {
  services::Server::Options options{.database = m_home.Path() / "services.db"};
  // 5,000 bytes that are no database.
  engine::SaveFile(options.database, std::string(5000, 'x'));
  CapturedLog log;
  services::Server server(options);
  // The damaged file is put aside, not deleted, and one warning tells of it.
  EXPECT_TRUE(std::filesystem::exists(options.database.string() + ".damaged"));
  EXPECT_THAT(log.Take(), testing::ElementsAre(testing::StartsWith("warning: ")));
}

// Killed just after the work, they would do it again: whoever got no answer asks once more.
TEST_F(ServerTest, DoesNothingWhoseAnswerItCannotNote) {
  auto& database = m_server.GetDatabase();
  database.Run("CREATE TABLE coins (amount INT)");
  m_server.On("POST", "/earn", [&](const Call&) -> Reply {
    database.Transact([&] { database.Run("INSERT INTO coins VALUES (5)"); });
    return std::to_string(database.Run("SELECT sum(amount) FROM coins").at(0).Int(0));
  });
  // The same key each time marks these as repeats of one call.
  const auto earn = [&] {
    auto headers = HeadersOf(m_server, "ann", "/earn", "");
    headers["Idempotency-Key"] = "once";
    return Finish(*Start("/earn", "", headers));
  };
  // Makes noting the answer fail after the route has done its work, like a stop between the two.
  database.Run("CREATE TRIGGER death BEFORE INSERT ON carried_out BEGIN SELECT RAISE(ABORT, 'killed'); END");
  EXPECT_THAT(earn(), HasSubstr("killed"));
  database.Run("DROP TRIGGER death");
  // The sum is 5 and not 10: the coins of the failed attempt were taken back along with it.
  EXPECT_EQ(earn(), "5");
  // Now the answer is on record, so it is given again without any new work.
  EXPECT_EQ(earn(), "5");
}

// The largest file is the likeliest to be damaged, and must take nobody's account with it.
TEST_F(ServerTest, KeepsEventsInAFileOfTheirOwn) {
  const services::Server::Options options{.database = m_home.Path() / "services.db"};
  {
    // A database from before the split, with the events still beside the coins: one from the very
    // beginning, one a second later and one from now.
    engine::Database earlier(options.database);
    for (const char* order :
         {"CREATE TABLE coins (amount INT)", "INSERT INTO coins VALUES (5)",
          "CREATE TABLE events (id TEXT PRIMARY KEY, player TEXT, type TEXT, name TEXT, time INTEGER, event TEXT)",
          "INSERT INTO events VALUES ('first', 'me', 'application', 'open', 5, '{}')",
          "INSERT INTO events VALUES ('old', 'me', 'application', 'open', 6, '{}')",
          "INSERT INTO events VALUES ('new', 'me', 'application', 'open', unixepoch(), '{}')"})
      earlier.Run(order);
  }
  // The first start moves the events, and the second has nothing left to move; both must give the
  // same list. The earliest event stays however old it is, and "old" is dropped.
  for (int start = 0; start < 2; ++start) {
    const auto events = services::Server(options).GetEvents().Run("SELECT group_concat(id) FROM events");
    EXPECT_EQ(events.at(0).Text(0), "first,new") << "since when he plays, and his last weeks";
  }
  // With the events damaged, the server still starts: their list is empty and the coins are
  // untouched.
  engine::SaveFile(m_home.Path() / "events.db", std::string(5000, 'x'));
  CapturedLog log;
  services::Server server(options);
  EXPECT_THAT(server.GetEvents().Run("SELECT id FROM events"), testing::IsEmpty());
  EXPECT_EQ(server.GetDatabase().Run("SELECT amount FROM coins").at(0).Int(0), 5);
}

TEST(Signature, NamesWhatIsWrong) {
  const std::string date = "5 Mar 2019 07:04:09.123";
  // Signs as a caller would: SHA-1 over path, query, date, body, identity and key in this order,
  // then Base64.
  auto sign = [](const std::string& data) { return "VXO me:" + engine::Base64Encode(engine::Sha1(data)); };
  struct Case {
    std::string method, path, query, body, date, signature, problem;
  };
  // A slash at the end of the path is left out of the signed text, and so is the parameter "own":
  // "own=1&b=2" is signed as "?b=2". A day with a leading zero, another order of the date or a
  // foreign month name is no date, and that is reported before the signature is compared.
  for (auto& c :
       std::vector<Case>{{"GET", "/x/", "", "", date, sign("/x" + date + "me" + "key"), ""},
                         {"GET", "/x", "a=1&b=2", "", date, sign("/x?a=1&b=2" + date + "mekey"), ""},
                         {"GET", "/x", "own=1&b=2", "", date, sign("/x?b=2" + date + "mekey"), ""},
                         {"POST", "/x", "own=1", "{}", date, sign("/x" + date + "{}mekey"), ""},
                         {"GET", "/x", "a=1&b=2", "", date, sign("/x?b=3" + date + "mekey"), "doesn't fit"},
                         {"POST", "/x", "", "{\"coins\":1}", date, sign("/x" + date + "{}mekey"), "body of 11 bytes"},
                         {"GET", "/x", "", "", date, sign("/x" + date + "meother"), "doesn't fit"},
                         {"GET", "/x", "", "", date, "Bearer token", "isn't \"VXO identity:signature\""},
                         {"GET", "/x", "", "", date, "", "\"Legacy-Authorization\" is missing"},
                         {"GET", "/x", "", "", "05 Mar 2019 07:04:09.123", sign(""), "no date"},
                         {"GET", "/x", "", "", "2019-03-05", sign(""), "no date"},
                         {"GET", "/x", "", "", "5 Mai 2019 07:04:09.123", sign(""), "no date"}}) {
    Call call{c.method, c.path, c.query, {{"vexo-date", c.date}}, c.body, {}};
    // Without a signature the header is left out altogether, so its absence is what gets reported.
    if (!c.signature.empty()) call.headers["legacy-authorization"] = c.signature;
    std::string problem;
    try {
      services::CheckSignature(call, "key");
    } catch (const services::ServiceError& error) {
      EXPECT_EQ(error.status, 401);
      problem = error.what();
    }
    // Every text contains the empty one, so the match below would accept any problem where none is
    // expected. This line rules that out.
    EXPECT_EQ(problem.empty(), c.problem.empty()) << problem;
    EXPECT_THAT(problem, HasSubstr(c.problem));
  }
}

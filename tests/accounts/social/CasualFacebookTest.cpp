/*
 * Checks the two ways to the social network, CasualFacebook and FacebookGraph, against one fake
 * SDK that records queries and answers when the test tells it to. Callbacks append short marks to
 * a string, so a single comparison shows who was told, in which order and with what success. The
 * clock is held and moved by hand, which makes time limits and the age of kept pictures exact. The
 * last test leaves the fake aside and goes through a device connected to the local server.
 */
#include <gmock/gmock.h>

#include "accounts/social/CasualFacebook.h"
#include "accounts/social/FacebookGraph.h"
#include "core/web/VexoTimeController.h"
#include "engine/card/Texture.h"
#include "kit/AccountServices.h"
#include "kit/CapturedLog.h"
#include "kit/FakeSocialNetwork.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SocialTest : public ServicesTest {
 protected:
  SocialTest() {
    // Starting Facebook first checks the network at this address, so stopping the server is enough
    // to make the check fail.
    web.Config.NetworkStatusUrl = m_server.Url("/status");
    SetTime(1000);
  }
  // The hold on real time isn't part of the fixture, so it has to be let go here or later tests
  // would inherit it.
  ~SocialTest() override { engine::HoldRealTime({}); }
  void SetTime(int seconds) {
    // Real time is pinned before the clock is set, so the clock stays at the given second until
    // the next call.
    engine::HoldRealTime(0);
    time.Configure(0, 0, seconds);
  }
  void AskForStart(int callers = 1) {
    // The callers are numbered downwards: three that fail in the order they asked leave "3-2-1-".
    for (; callers > 0; --callers)
      facebook.InitializeFacebook(
          [this, callers](bool success) { told += std::to_string(callers) + (success ? "+" : "-"); });
  }
  void LogIn() {
    sdk.isInitialized = true;
    sdk.token = {"secret", "7"};
  }
  static std::shared_ptr<engine::Texture> Picture() {
    return std::make_shared<engine::Texture>(128, 128, [] { return engine::Pixels{}; });
  }

  std::string told;
  VexoSubroutineController routines;
  VexoWebController web{{}, {}};
  VexoTimeController time{{}};
  NetworkStatusCentre network{time};
  // The wrapper below takes ownership of this object, and the reference stays valid as long as the
  // wrapper lives. The graph uses it too, so it's declared after the wrapper and destroyed before
  // it.
  FakeSocialNetwork& sdk = *new FakeSocialNetwork;
  CasualFacebook facebook{std::unique_ptr<SocialNetwork>(&sdk), network, time};
  FacebookGraph graph{sdk, time, nullptr};
  CapturedLog log;
};

}  // namespace

TEST_F(SocialTest, StartsOnceForAllWhoAskAndGivesUpInTime) {
  AskForStart(3);
  // The SDK is asked only after the network check, which needs the routines to be stepped.
  StepUntil([&] { routines.Update(0); }, [&] { return !sdk.inits.empty(); });
  EXPECT_EQ(sdk.inits.size(), 1);
  facebook.Update(4.9f);
  EXPECT_EQ(told, "");
  // Together with the step before this makes 5.1 seconds, so the limit lies between 4.9 and 5.1.
  facebook.Update(0.2f);
  EXPECT_EQ(told, "3-2-1-");
  sdk.Start();
  EXPECT_EQ(told, "3-2-1-") << "too late for them";
  AskForStart();
  EXPECT_EQ(told, "3-2-1-1+") << "but not for the next one";

  sdk.isInitialized = false;
  m_server.Stop();
  AskForStart();
  StepUntil([&] { routines.Update(0); }, [&] { return told.ends_with("1-"); });
  EXPECT_THAT(sdk.inits, IsEmpty()) << "there was no network";
}

TEST_F(SocialTest, LogsInOnceForAllWhoAsk) {
  auto ask = [&] {
    facebook.Login(
        [&](bool success, auto& token) { told += (success ? "+" : "-") + (token ? token->TokenString : "none"); });
  };
  ask();
  EXPECT_EQ(told, "-none") << "it hasn't started";
  sdk.isInitialized = true;
  using Result = SocialNetwork::LoginResult;
  // The order of the rows matters: after the third has succeeded, a cancelled login still hands
  // out the earlier token "t", though with a failure.
  for (auto& [result, expected] :
       std::vector<std::pair<Result, std::string>>{{{.Cancelled = true}, "-none-none"},
                                                   {{.Error = "bad", .Token = {{"t", "7"}}}, "-none-none"},
                                                   {{.Token = {{"t", "7"}}}, "+t+t"},
                                                   {{.Cancelled = true}, "-t-t"}}) {
    told.clear();
    ask();
    ask();
    ASSERT_EQ(sdk.logins.size(), 1);
    // The list is emptied before the answer is given, so the next round counts its own login and
    // not this one. Both askers hang on the one request.
    std::exchange(sdk.logins, {})[0](result);
    EXPECT_EQ(told, expected);
  }
  EXPECT_THAT(sdk.permissions, ElementsAre("public_profile", "email", "user_friends"));
  sdk.token = {"t", "7"};
  facebook.LogOut();
  EXPECT_FALSE(facebook.IsFacebookLoggedIn());
  // The ID stays known after the logout.
  EXPECT_EQ(facebook.GetFacebookId(), "7");
}

TEST_F(SocialTest, AsksForAPersonOnce) {
  auto ask = [&](const char* id) {
    facebook.QueryUser(id, [&](bool success, auto& user) { told += (success ? "+" : "-") + user.GetFullName() + ";"; });
  };
  ask("9");
  // A person without data has two empty names, and the full name is then just the space between
  // them.
  EXPECT_EQ(told, "- ;") << "nobody is logged in";
  LogIn();
  told.clear();
  ask("9");
  ask("9");
  // A failure goes to both waiting askers but isn't kept, so the next request queries again. The
  // good answer is kept, which is why four requests while logged in make two queries.
  sdk.Answer("", {}, "busy");
  EXPECT_EQ(told, "- ;- ;");
  told.clear();
  ask("9");
  sdk.Answer(R"({"id": "9", "first_name": "Fern", "last_name": "Fox", "installed": true})");
  ask("9");
  EXPECT_EQ(told, "+Fern Fox;+Fern Fox;");
  EXPECT_THAT(sdk.queries,
              ElementsAre("/9?fields=first_name,last_name,installed", "/9?fields=first_name,last_name,installed"));
}

TEST_F(SocialTest, AnIdFromElsewhereLeadsNowhereElse) {
  LogIn();
  // These IDs would change the path instead of naming a person in it. Neither class sends a query
  // for them, as the list of queries below shows.
  for (auto* id : {"", ".", ".."}) {
    graph.GetUserData(id, [&](auto* user) { told += user && !user->m_id ? "unknown " : "?"; });
    facebook.QueryUser(id, [&](bool success, auto&) { told += success ? "?" : "refused "; });
  }
  EXPECT_EQ(told, "unknown refused unknown refused unknown refused ");
  // Reserved characters are escaped, so the whole ID stays one segment of the path: "/" becomes
  // %2F, "?" becomes %3F, "=" becomes %3D and "#" becomes %23.
  graph.GetUserData("me/accounts?x=1#");
  graph.DownloadFacebookProfileImage("../me");
  EXPECT_THAT(sdk.queries,
              ElementsAre("/me%2Faccounts%3Fx%3D1%23?fields=first_name,last_name,installed access_token=secret",
                          "/..%2Fme/picture?type=square&width=128&height=128"));
}

TEST_F(SocialTest, KeepsPicturesForFiveMinutes) {
  LogIn();
  struct Asker {
    const char* name;
    std::function<void()> ask;
  };
  auto count = [&](bool success, const engine::Sprite& sprite) { told += success && sprite ? "+" : "-"; };
  // Each class keeps its own pictures: the second round starts with the same person and still
  // needs a query.
  for (auto& [name, ask] : std::vector<Asker>{{"wrapper", [&] { facebook.QueryFacebookImage("9", count); }},
                                              {"graph", [&] { graph.DownloadFacebookProfileImage("9", count); }}}) {
    SetTime(1000);
    told.clear();
    sdk.queries.clear();
    ask();
    ask();
    sdk.Answer("", Picture());
    // At 299 seconds the picture is still handed out without a query, and at 300 it's fetched
    // again. The two first askers and this one make up "+++".
    SetTime(1299);
    ask();
    EXPECT_EQ(told, "+++") << name;
    EXPECT_EQ(sdk.queries.size(), 1) << name;
    SetTime(1300);
    ask();
    EXPECT_EQ(sdk.queries.size(), 2) << name;
    sdk.Answer("{}");
    EXPECT_EQ(told, "+++-") << name;
  }
}

TEST_F(SocialTest, KeepsTheNewestHundredPicturesOfThousandsOfFriends) {
  LogIn();
  std::weak_ptr<engine::Texture> first;
  // This makes 101 pictures, one more than are kept, so number 0 has to go while 1 and 100 stay.
  // The weak pointer sees that nothing else holds the dropped one.
  for (int i = 0; i <= 100; ++i) {
    const auto picture = Picture();
    if (i == 0) first = picture;
    graph.DownloadFacebookProfileImage(std::to_string(i));
    sdk.Answer("", picture);
  }
  EXPECT_TRUE(first.expired());
  sdk.queries.clear();
  graph.DownloadFacebookProfileImage("1");
  graph.DownloadFacebookProfileImage("100");
  EXPECT_THAT(sdk.queries, IsEmpty());
}

TEST_F(SocialTest, TellsScreensTheNameOfAPerson) {
  auto ask = [&] { graph.GetUserData("9", [&](auto* user) { told += user ? user->fullName() + ";" : "none;"; }); };
  ask();
  EXPECT_EQ(told, " ;");
  LogIn();
  // The good reply comes last because it's kept: any row after it would be answered without a
  // query.
  for (auto& [reply, expected] : std::vector<std::pair<const char*, std::string>>{
           {R"({"error": {"code": 4}})", "none;"},
           {R"({"last_name": "Fox"})", "none;"},
           {"", "none;"},
           {R"({"first_name": "Fern", "last_name": "Fox"})", "Fern Fox;"}}) {
    told.clear();
    log.Take();
    sdk.queries.clear();
    // This request without a callback and the next one with a callback share one query.
    graph.GetUserData("9");  // whoever only wants it at hand
    ask();
    EXPECT_EQ(sdk.queries.size(), 1);
    sdk.Answer(reply);
    EXPECT_EQ(told, expected);
    if (std::string_view(reply).find("code") != std::string_view::npos) {
      EXPECT_THAT(log.Take(), ElementsAre("Failed to receive name for Facebook ID: 9, Error: no message"));
    }
  }
  ask();
  EXPECT_THAT(sdk.waiting, IsEmpty());
}

TEST_F(SocialTest, ReadsThePlayersOwnRecord) {
  // Numbers such as the time zone are turned into text, a null name becomes empty, and the entry 3
  // among the friends is skipped because it isn't an object.
  graph.OnFacebookDataRequestComplete(
      {.RawResult = R"({"id": "7", "first_name": "Ann", "last_name": null, "timezone": 2,
    "currency": {"user_currency": "EUR"}, "age_range": {"min": 21}, "devices": [{"os": "Android"}],
    "friends": {"data": [{"id": "9", "first_name": "Fern", "installed": true}, 3]}})"});
  auto& info = graph.GetUserInfo();
  EXPECT_EQ(info.id + info.firstName + info.lastName + info.timezone + info.currency + info.ageRangeMin, "7Ann2EUR21");
  EXPECT_EQ(info.devices.size(), 1);
  ASSERT_EQ(info.friends.size(), 1);
  EXPECT_TRUE(info.friends[0].m_installed);
  // A reply that isn't an object leaves the earlier record as it was.
  graph.OnFacebookDataRequestComplete({.RawResult = "[1]"});
  EXPECT_EQ(graph.GetUserInfo().id, "7");
  LogIn();
  // The player's own record answers this at once, without a reply from the SDK.
  graph.GetUserData("7", [&](auto* user) { told = user->m_firstName; });
  EXPECT_EQ(told, "Ann");
}

TEST_F(ServicesTest, PeopleOfTheLocalNetworkHaveNamesPicturesAndFriends) {
  AccountDevice phone(m_server);
  EXPECT_TRUE(phone.Await([&](auto done) { phone.facebook.InitializeFacebook(done); }));
  EXPECT_TRUE(phone.Await([&](auto done) { phone.facebook.Login([=](bool success, auto&) { done(success); }); }));
  FacebookSelfData self;
  phone.Await([&](auto done) {
    phone.facebook.QuerySelf([&, done](bool success, auto& told) {
      self = told;
      done(success);
    });
  });
  EXPECT_EQ(self.id, phone.facebook.GetFacebookId());
  EXPECT_GE(self.friends.data.size(), 4);
  std::string friendId = self.friends.data.at(0).id;
  EXPECT_TRUE(phone.Await([&](auto done) {
    phone.facebook.QueryFacebookImage(friendId,
                                      [=](bool success, auto sprite) { done(success && sprite->size.x > 0); });
  }));
  EXPECT_EQ(phone.Await([&](auto done) {
    phone.facebook.SendAppRequest("Play with me", {friendId}, [=](bool, auto& recipients) { done(recipients.size()); });
  }),
            1);
}

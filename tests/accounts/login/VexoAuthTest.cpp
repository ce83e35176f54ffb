// The login on its real way to the local services.
#include <gmock/gmock.h>

#include "accounts/login/LoginSteps.h"
#include "accounts/social/FacebookGraph.h"
#include "engine/platform/SaveLater.h"
#include "kit/AccountServices.h"
#include "kit/CapturedLog.h"

using services::Trouble;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// Runs VexoAuth against a server that the test starts, through AccountDevice, which stands for one
// run of the game on a phone. Making a second device is a restart: it knows what the first one
// left on disk.
class VexoAuthTest : public ServicesTest {
 protected:
  // Sends an order to the services themselves and steps until it is done. The result is the error
  // text, empty when it worked.
  std::string Control(const std::string& path, const std::string& body) {
    engine::WebFetch order(
        {.url = m_server.Url("/control/" + path), .body = body, .headers = {{"Lumora-Control", "1"}}});
    StepUntil([] {}, [&] { return order.IsDone(); });
    return order.Error().value_or("");
  }
  // Takes the calls off the server's list, so a second count sees just what came after the first,
  // and calls to other paths are gone as well.
  int Asked(const std::string& path) {
    int count = 0;
    for (auto& call : m_server.TakeCalls()) count += call.path == path;
    return count;
  }
  CapturedLog log;
};

}  // namespace

TEST_F(VexoAuthTest, MakesAnAccountAtTheFirstStartAndKeepsIt) {
  std::string player, token;
  {
    AccountDevice phone(m_server);
    EXPECT_FALSE(phone.login.IsSignedIn());
    EXPECT_EQ(phone.login.GetAccessToken(), std::nullopt);
    EXPECT_EQ(phone.Login(), VexoAuth::Authenticated);
    player = phone.login.GetUserID();
    token = phone.login.GetAccessToken().value();
    // Each change of player is noted as old>new. There was nobody before, so nothing stands in
    // front of the sign.
    EXPECT_THAT(phone.players, ElementsAre(">" + player));
    EXPECT_EQ(phone.login.FacebookID(), "0");
  }
  // Saving is put off, so it is finished before the raw file is searched for anything readable.
  engine::FinishSaving();
  std::string file = engine::ReadFile(AccountDevice::CredentialPath()).value();
  for (auto& secret : {player, token, std::string("credential")}) EXPECT_THAT(file, Not(HasSubstr(secret)));

  AccountDevice restarted(m_server);
  EXPECT_TRUE(restarted.login.IsSignedIn()) << "offline play knows the player";
  EXPECT_FALSE(restarted.login.IsAuthenticated(0));
  // The failure is spent on the next login, and the one after it succeeds. The same player comes
  // back, so no change is noted.
  m_server.Disturb(Trouble::Fail, "/auth");
  EXPECT_EQ(restarted.Login(), VexoAuth::AuthenticationFailed);
  EXPECT_EQ(restarted.Login(), VexoAuth::Authenticated);
  EXPECT_EQ(restarted.login.GetUserID(), player);
  EXPECT_THAT(restarted.players, ElementsAre());
}

TEST_F(VexoAuthTest, RefusesToLogInBeforeItKnowsWhatIsStored) {
  // LoadContent hasn't been called, so this object can't tell whether a guest is stored. Logging
  // in now could make a second account, which is why it has to fail without sending anything.
  VexoAuth login("", [](auto) { FAIL() << "nothing may be sent"; }, "", nullptr, {});
  int status = -1;
  login.Login([&](auto result) { status = result; });
  EXPECT_EQ(status, VexoAuth::AuthenticationFailed);
}

TEST_F(VexoAuthTest, RenewsItsTokenAndSignsInAgainWhenThatFails) {
  ASSERT_EQ(Control("tokens", R"({"seconds": 20})"), "");
  AccountDevice phone(m_server);
  phone.Login();
  std::string first = phone.login.GetAccessToken().value();
  // A token that lasts 20 seconds is left alone after 18 and renewed at 19, before it runs out.
  phone.Step(18);
  EXPECT_EQ(Asked("/auth/refresh"), 0);
  phone.Step(1);
  phone.WaitFor([&] { return phone.login.GetAccessToken() != first; });
  EXPECT_EQ(phone.login.m_authRefreshStatus, VexoAuth::AuthTokenRefreshStatus::Refreshed);

  // Offline there is no token to be had, and the pauses between the tries grow.
  phone.isOnline = false;
  phone.Step(19);
  EXPECT_EQ(phone.login.m_authRefreshStatus, VexoAuth::AuthTokenRefreshStatus::RefreshFailed);
  EXPECT_THAT(log.Take(), Contains("error: Error refreshing auth token: RefreshFailed"));
  phone.isOnline = true;
  m_server.TakeCalls();
  // Four failures make the fifth login the first to succeed, so the loop sees five tries.
  m_server.Disturb(Trouble::Fail, "/auth/login", 4);
  std::vector<int> seconds;
  // The status may still be Authenticated from before when the loop begins, so it also runs on
  // until a first try has been seen.
  for (int second = 1; phone.login.m_authenticationStatus != VexoAuth::Authenticated || seconds.empty(); ++second) {
    phone.Step(1);
    if (phone.login.m_authenticationStatus != VexoAuth::Authenticating) continue;
    seconds.push_back(second);
    phone.WaitFor([&] { return phone.login.m_authenticationStatus != VexoAuth::Authenticating; });
  }
  // The test looks once a second, so a pause shows as the next whole second after it. The first
  // three pauses are shorter than a second and give 2, 3 and 4; 1.6 seconds after 4 is 5.6, which
  // is seen at 6.
  EXPECT_THAT(seconds, ElementsAre(1, 2, 3, 4, 6)) << "0.2, 0.4, 0.8 and 1.6 seconds after the one before";
  EXPECT_EQ(phone.login.m_authRefreshStatus, VexoAuth::AuthTokenRefreshStatus::Refreshed);
}

TEST_F(VexoAuthTest, SignsAKnownPlayerInOnceTheServiceIsBack) {
  std::string player;
  {
    AccountDevice phone(m_server);
    phone.Login();
    player = phone.login.GetUserID();
  }
  AccountDevice phone(m_server);
  // The first failure goes to the Login below and the other two to the tries at seconds 1 and 3.
  // Second 2 is offline and uses none up, so the try at second 4 succeeds.
  m_server.Disturb(Trouble::Fail, "/auth", 3);
  EXPECT_EQ(phone.Login(), VexoAuth::AuthenticationFailed);
  EXPECT_TRUE(phone.login.IsServiceAway());
  std::vector<int> seconds;
  for (int second = 1; second < 8; ++second) {
    phone.isOnline = second != 2;
    phone.Step(1);
    if (phone.login.m_authenticationStatus != VexoAuth::Authenticating) continue;
    seconds.push_back(second);
    phone.WaitFor([&] { return phone.login.m_authenticationStatus != VexoAuth::Authenticating; });
  }
  EXPECT_THAT(seconds, ElementsAre(1, 3, 4)) << "not offline, and not once it is done";
  EXPECT_EQ(phone.login.m_authenticationStatus, VexoAuth::Authenticated);
  EXPECT_EQ(phone.login.GetUserID(), player);
  // The successful login has also set the clock.
  EXPECT_TRUE(phone.time.IsTimeAccurate());
}

TEST_F(VexoAuthTest, NeverGoesOverToAnotherPlayerByItself) {
  { AccountDevice(m_server).Login(); }
  AccountDevice phone(m_server);
  const std::string player = phone.login.GetUserID();
  // The first login has to fail, so that the later ones are tries the game makes by itself,
  // without the player asking.
  m_server.Disturb(Trouble::Fail, "/auth");
  phone.Login();
  // The service no longer knows the stored secret, so a guest login would open a new account.
  m_server.GetDatabase().Run("UPDATE credentials SET secret = secret || 'x'");  // whoever logs in now is somebody new
  m_server.TakeCalls();
  for (int second = 0; second < 30; ++second) {
    phone.Step(1);
    phone.WaitFor([&] { return phone.login.m_authenticationStatus != VexoAuth::Authenticating; });
  }
  // One try is answered, and that answer ends the trying for the rest of the 30 seconds. The
  // service isn't away then: it did reply, but not with this player.
  EXPECT_EQ(Asked("/auth/login/guest"), 1);
  EXPECT_EQ(phone.login.GetUserID(), player);
  EXPECT_FALSE(phone.login.IsServiceAway() || phone.login.IsAuthenticated(0)) << "the next screen asks him to sign in";
  EXPECT_THAT(phone.players, ElementsAre());
}

TEST_F(VexoAuthTest, RenewsADueTokenWhenTheGameComesBack) {
  AccountDevice phone(m_server);
  phone.Login();
  // Moves the clock to where the token is due without stepping the game, as when it sleeps in the
  // background. Going into the pause starts nothing; coming back does.
  engine::HoldRealTime(1000 + 3600);
  phone.login.OnPauseChanged(true);
  EXPECT_EQ(phone.login.m_authRefreshStatus, VexoAuth::AuthTokenRefreshStatus::Refreshed);
  phone.login.OnPauseChanged(false);
  EXPECT_EQ(phone.login.m_authRefreshStatus, VexoAuth::AuthTokenRefreshStatus::Refreshing);
}

TEST_F(VexoAuthTest, LinksTheSocialAccountAndSignsInWithItFromThenOn) {
  std::string player, person;
  {
    AccountDevice phone(m_server);
    EXPECT_EQ(phone.Link(), FacebookLinkStatus::NotLinked_Error) << "there is nobody to link";
    phone.Login();
    player = phone.login.GetUserID();
    // Makes the social network answer as if the player had closed its window. The order holds
    // until the empty one below takes it back.
    ASSERT_EQ(Control("social", R"({"cancel": true})"), "");
    EXPECT_EQ(phone.Link(), FacebookLinkStatus::NotLinked_Error);
    EXPECT_FALSE(phone.login.IsConnectedToFacebook());
    Control("social", "{}");
    EXPECT_EQ(phone.Link(), FacebookLinkStatus::Linked);
    EXPECT_TRUE(phone.login.IsConnectedToFacebook());
    person = phone.login.FacebookID();
    EXPECT_EQ(person, phone.facebook.GetFacebookId());
    m_server.TakeCalls();
    EXPECT_EQ(phone.Link(), FacebookLinkStatus::Linked);
    EXPECT_TRUE(m_server.TakeCalls().empty()) << "it knows";
  }
  AccountDevice restarted(m_server);
  EXPECT_EQ(restarted.Login(), VexoAuth::Authenticated);
  // A linked player signs in through the social account first, and the guest login isn't needed.
  EXPECT_EQ(Asked("/auth/login/facebook"), 1);
  EXPECT_EQ(restarted.login.GetUserID(), player);
  EXPECT_EQ(restarted.login.FacebookID(), person);
  EXPECT_TRUE(restarted.Await([&](auto done) { restarted.login.UnlinkFacebook(done); }));
  EXPECT_FALSE(restarted.Await([&](auto done) { restarted.login.UnlinkFacebook(done); })) << "it isn't linked any more";
  EXPECT_TRUE(restarted.Await([&](auto done) { restarted.login.UnlinkGuest(done); }));
}

// The web would wait a minute for each.
TEST_F(VexoAuthTest, WaitsForNoSecondLoginWhenTheServiceIsAway) {
  {
    AccountDevice phone(m_server);
    phone.Login();
    ASSERT_EQ(phone.Link(), FacebookLinkStatus::Linked);
  }
  AccountDevice phone(m_server);
  // The social login fails, and the guest login that would normally follow gets no reply. Login
  // must report the failure without sitting out that second request.
  m_server.Disturb(Trouble::Fail, "/auth/login/facebook");
  m_server.Disturb(Trouble::Hang, "/auth/login/guest");
  std::optional<VexoAuth::AuthenticationStatus> status;
  phone.login.Login([&](auto answer) { status = answer; });
  phone.WaitFor([&] {
    phone.Step(0.01f);
    return status.has_value();
  });
  EXPECT_EQ(status, VexoAuth::AuthenticationFailed);
  EXPECT_TRUE(phone.login.IsServiceAway());
  EXPECT_EQ(phone.Login(), VexoAuth::Authenticated);
  // A social login that failed because the service was away hasn't cost the player his link.
  EXPECT_TRUE(phone.login.IsConnectedToFacebook());
}

TEST_F(VexoAuthTest, OnlyThePlayerAndTheServiceTakeALinkAway) {
  std::string player, person;
  {
    AccountDevice phone(m_server);
    phone.Login();
    phone.Link();
    player = phone.login.GetUserID();
    person = phone.login.FacebookID();
  }
  // Three ways in which the social login goes wrong without the service refusing it. The guest
  // login steps in, so the player gets in, and the link has to stay.
  for (auto trouble : {Trouble::Fail, Trouble::Rubbish, Trouble::LoseReply}) {
    m_server.Disturb(trouble, "/auth/login/facebook");
    AccountDevice phone(m_server);
    EXPECT_EQ(phone.Login(), VexoAuth::Authenticated);
    EXPECT_TRUE(phone.login.IsConnectedToFacebook()) << int(trouble);
    EXPECT_EQ(phone.login.FacebookID(), person);
    // Clears what is left of the trouble, so that the next round starts from a working server.
    m_server.Calm();
  }
  m_server.GetDatabase().Run("DELETE FROM people_tokens");  // the network has ended the session
  AccountDevice phone(m_server);
  EXPECT_EQ(phone.Login(), VexoAuth::Authenticated);
  // This time the service itself turned the social login down, so the link goes and FacebookID is
  // back at "0", while the player stays the same through his guest login.
  EXPECT_FALSE(phone.login.IsConnectedToFacebook());
  EXPECT_EQ(phone.login.FacebookID(), "0");
  EXPECT_EQ(phone.login.GetUserID(), player);
}

TEST_F(VexoAuthTest, GoesOverToTheAccountThatTheSocialOneBelongsTo) {
  std::string owner;
  {
    AccountDevice phone(m_server);
    phone.Login();
    phone.Link();
    owner = phone.login.GetUserID();
  }
  engine::FinishSaving();
  // The login has a copy in the second folder, so both must go, or the owner would simply be found
  // again.
  for (auto folder : {engine::Folder::Private, engine::Folder::Persistent})  // as on a new phone
    std::filesystem::remove(engine::FolderPath(folder) / "VexoAuthCredential.ql2");

  AccountDevice phone(m_server);
  FacebookGraph graph(phone.facebook.Sdk(), phone.time, nullptr);
  bool goesOver = true;
  // Runs the splash screen's social login and answers its question whether to change accounts with
  // goesOver. That is captured by reference, so the test can change the answer between calls.
  auto signIn = [&] {
    return phone.Await([&](auto done) {
      LoginSteps::FacebookSplashLogin(
          phone.login, graph, [&](auto onChosen) { onChosen(goesOver); }, done);
    });
  };
  EXPECT_FALSE(signIn()) << "not before there is a guest";
  phone.Login();
  std::string guest = phone.login.GetUserID();
  EXPECT_NE(guest, owner);

  // Await gives back a number, hence the cast. Linking just reports that the social account has an
  // owner; changing over is left to the splash login.
  EXPECT_EQ(phone.Await([&](auto done) { LoginSteps::LinkToFacebook(phone.login, graph, done); }),
            int(FacebookLinkStatus::NotLinked_AccountAlreadyLinked));
  EXPECT_EQ(phone.login.GetUserID(), guest) << "nobody asked for a change";

  // A social login that brings no token is none, and the guest who is signed in instead is no success.
  for (auto trouble : {Trouble::Rubbish, Trouble::Fail}) {
    m_server.Disturb(trouble, "/auth/login/facebook");
    EXPECT_FALSE(signIn());
    EXPECT_EQ(phone.login.m_authenticationStatus, VexoAuth::Authenticated);
    EXPECT_EQ(phone.login.GetUserID(), guest);
    EXPECT_EQ(phone.login.FacebookID(), "0");
  }
  // A player who declines keeps his guest, and the sign-in counts as failed.
  goesOver = false;
  EXPECT_FALSE(signIn());
  EXPECT_EQ(phone.login.GetUserID(), guest);
  goesOver = true;
  EXPECT_TRUE(signIn());
  EXPECT_EQ(phone.login.GetUserID(), owner);
  EXPECT_EQ(phone.players.back(), guest + ">" + owner);

  engine::FinishSaving();
  // On the change the guest's login was put away under his own id. Copied back to the usual place,
  // it opens his account again.
  std::filesystem::copy_file(*FileEncryption::PlayerFilePath(guest, "VexoAuthCredential.ql2"),
                             AccountDevice::CredentialPath(), std::filesystem::copy_options::overwrite_existing);
  AccountDevice again(m_server);
  EXPECT_EQ(again.Login(), VexoAuth::Authenticated);
  EXPECT_EQ(again.login.GetUserID(), guest) << "the way back to him was kept";
}

TEST_F(VexoAuthTest, FindsTheGuestWhomTheServicesKnowBeforeAnybodyNewBegins) {
  // One whole run of the game. Saving is finished at its end because the next run starts from the
  // files.
  const auto play = [&] {
    AccountDevice phone(m_server);
    EXPECT_EQ(phone.Login(), VexoAuth::Authenticated);
    engine::FinishSaving();
    return phone.login.GetUserID();
  };
  // As if now these services answered, and now others.
  const auto know = [&](const std::string& known, const std::string& unknown) {
    auto& database = m_server.GetDatabase();
    database.Run("UPDATE credentials SET secret = ltrim(secret, 'x') WHERE player = ?", {known});
    database.Run("UPDATE credentials SET secret = 'x' || secret WHERE player = ?", {unknown});
  };
  const std::string own = play();
  know("", own);
  const std::string guest = play();
  EXPECT_NE(guest, own) << "nobody who played here is known";
  // The stored login is refused each time the known player changes, and the other one who has
  // played here is tried before a new account is made. Two turns show that this works in both
  // directions and that neither login is lost on the way.
  for (int turn = 0; turn < 2; ++turn) {
    know(own, guest);
    EXPECT_EQ(play(), own);
    m_server.TakeCalls();
    EXPECT_EQ(play(), own);
    EXPECT_EQ(Asked("/auth/login/guest"), 1) << "from then on his login is the first";
    know(guest, own);
    EXPECT_EQ(play(), guest);
  }

  // Where the service goes away after its first answer, nobody new begins either.
  know(own, guest);
  AccountDevice phone(m_server);
  int asked = 0;
  // Lets the first request through to the server, which doesn't know the guest, and fails the ones
  // after it. Whether the other player is known stays open then, so the login has to fail and keep
  // the guest.
  const auto send = [&](std::shared_ptr<WebRequest> request) {
    ++asked == 1 ? phone.Send(*request, request) : request->OnComplete(WebResponse(false, {}, ""), *request);
  };
  VexoAuth login(m_server.Url("/auth"), send, AccountDevice::CredentialPath(), &phone.facebook, {});
  login.LoadContent();
  EXPECT_EQ(phone.Await([&](auto done) { login.Login(done); }), VexoAuth::AuthenticationFailed);
  EXPECT_TRUE(login.IsServiceAway());
  EXPECT_EQ(login.GetUserID(), guest);
}

TEST_F(VexoAuthTest, TakesNoSocialIdThatItsTokenDoesNotProve) {
  AccountDevice phone(m_server);
  phone.Login();
  phone.Link();
  // Goes to the service directly, past VexoAuth, since the game itself would not send an id that
  // doesn't belong to its token.
  auto ask = [&](const char* path, engine::JsonValue body) {
    auto answer = phone.Await([&](auto done) {
      auto request = std::make_shared<WebRequest>(m_server.Url(path), [=](auto& reply, auto&) { done(reply.Success); });
      request->m_parameters = std::move(body);
      phone.Send(*request, request);
    });
    return answer != 0;
  };
  std::string token = phone.facebook.Sdk().CurrentAccessToken()->TokenString;
  std::int64_t id = std::stoll(phone.login.FacebookID());
  EXPECT_TRUE(ask("/auth/login/facebook", {{"access_token", token}, {"facebook_id", id}}));
  // The token is real but belongs to the neighbouring id; in the next case the id is real but the
  // token isn't.
  EXPECT_FALSE(ask("/auth/login/facebook", {{"access_token", token}, {"facebook_id", id - 1}}));
  EXPECT_FALSE(ask("/auth/login/facebook", {{"access_token", "made up"}, {"facebook_id", id}}));
}

TEST_F(VexoAuthTest, SetsTheClockToTheWholeSecondOfTheReply) {
  auto reply = [](const std::string& time) {
    return R"({"access_token": "a.eyJzdWIiOiI0MiIsImlhdCI6MTAwMCwiZXhwIjo0NjAwfQ.b", "refresh_token": "r", "timestamp": ")" +
           time + "\"}";
  };
  AccountDevice phone(m_server);
  // The timestamp is in milliseconds: 1780000000999 / 1000 gives 1780000000, and the 999 are
  // dropped, not rounded up. The second is too large for 32 bits even in seconds and stops at
  // INT32_MAX. Text without a number gives 0, which leaves the clock unset.
  for (auto& [time, seconds] : std::vector<std::pair<std::string, int>>{
           {"1780000000999", 1780000000}, {"99999999999999", INT32_MAX}, {"abc", 0}, {"", 0}}) {
    // The request is answered while it is being sent, so the login is over when Login returns.
    VexoAuth login("", [&](auto request) { request->OnComplete(WebResponse(true, reply(time), ""), *request); },
                   phone.CredentialPath(), &phone.facebook, {});
    login.LoadContent();
    login.Login({});
    VexoTimeController clock{{}};
    // Real time stands still from here, so the clock shows exactly the second it was set to. The
    // empty value at the end of the round lets time run again for the tests that follow.
    engine::HoldRealTime(0);
    LoginSteps::SetClock(login, clock, 0);
    EXPECT_EQ(clock.IsTimeAccurate(), seconds > 0) << time;
    if (seconds) {
      EXPECT_EQ(clock.CurrentUnixTime(), seconds);
    }
    engine::HoldRealTime({});
  }
}

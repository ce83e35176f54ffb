// The game object on its real way to the services, as the shipped environment names them.
#include <cstdlib>
#include <gmock/gmock.h>

#include "accounts/login/VexoAuth.h"
#include "core/device/CasualEnvironment.h"
#include "core/web/VexoWebController.h"
#include "engine/base/Guid.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "kit/TestGame.h"

using services::Trouble;
using testing::HasSubstr;

namespace {

// A FakeGame that really sends its requests. Its web configuration reports every successful
// request to the network status, so an ordinary reply also counts as a sign that the services are
// there.
class OnlineGame : public FakeGame {
  COMPONENT_HERE(OnlineGame, FakeGame)
 public:
  OnlineGame() { usesWeb = true; }
  VexoWebConfig GetWebConfig() override {
    return {.NetworkStatusUrl = m_environment->networkStatusURL,
            .KeyPoint = "",
            .UserIdentifier = engine::NewGuid(),
            .Success = [this](VexoRequest&) { m_networkStatus->ReportSuccessfulRequest(); }};
  }
};

class LocalServicesTest : public ServicesTest {
 protected:
  LocalServicesTest() {
    // Set before the game is made, so that its environment can name the test's server.
    setenv("LUMORA_SERVICES", m_server.Url().c_str(), 1);
    engine::HoldRealTime(m_now);
    game = engine::Object::Make("game")->Add<OnlineGame>();
    game->Create();
    game->Initialize();
    game->LoadContent({});
    game->m_vexoWebController->AddAfterResponseHandler([this](VexoRequest&) { ++replies; });
    m_server.On("POST", "/wallet", [this](const services::Call& call) -> services::Reply {
      // Adds up what it is sent and replies with the sum. Every Ask sends 5, so the sum tells how
      // many requests were carried out: the one below makes it 5, and the first in a test makes it
      // 10.
      return std::to_string(coins += call.Body()["amount"].get<int>());
    });
    Ask("/wallet");
    Answer();  // so the game has heard of the services
    log.Take();
  }
  // The variable and both clocks belong to the process, so they are let go for the tests that
  // follow.
  ~LocalServicesTest() override {
    unsetenv("LUMORA_SERVICES");
    engine::HoldRealTime({});
    engine::HoldDeviceClock({});
  }

  // Moves the held clock and the world by the same amount, in a single frame however long the time
  // is.
  void PassTime(double seconds) {
    engine::HoldRealTime(m_now += seconds);
    world.Step(float(seconds));
  }
  template <class Condition>
  void WaitFor(Condition condition) {  // the game's time stands still meanwhile
    // Steps of zero length let replies come in without any timeout or interval running on.
    StepUntil([&] { world.Step(0); }, condition);
  }
  void Ask(const std::string& path) {
    // Forgets the last answer, so that Answer cannot return the reply to an earlier request.
    answer.reset();
    // Success and failure end up in one text: the reply itself, or "failed: " and the error.
    auto request = std::make_shared<WebRequest>(m_server.Url(path), [&](const WebResponse& response, auto&) {
      answer = response.Success ? response.ResponseText.value() : "failed: " + response.GetError();
    });
    request->m_parameters["amount"] = 5;
    game->WebSend(std::move(request));
  }
  std::string Answer() {
    WaitFor([&] { return answer.has_value(); });
    return *answer;
  }
  void AskForTime() {
    // The ping gives no callback to wait for, so the count of replies shows that one has come.
    int before = replies;
    game->m_time->PingServerForTime(m_server.Url("/time"));
    WaitFor([&] { return replies > before; });
  }

  double m_now = 100;
  CapturedLog log;
  std::atomic<int> coins = 0;
  int replies = 0;
  engine::World world;
  OnlineGame* game = nullptr;
  std::optional<std::string> answer;
};

}  // namespace

TEST_F(LocalServicesTest, ClosesWhatNeedsServersWhileTheyAreGone) {
  Ask("/wallet");
  EXPECT_FALSE(answer) << "it comes in a later frame";
  EXPECT_EQ(Answer(), "10");

  m_server.Stop();
  Ask("/wallet");
  EXPECT_EQ(Answer(), "failed: Unknown failure");
  EXPECT_TRUE(game->IsOnline()) << "one lost request means little";
  // After 61 seconds the status is looked at again, and that turns the game offline.
  PassTime(61);
  WaitFor([&] { return !game->IsOnline(); });
  Ask("/wallet");
  // There is no waiting here: while the game is offline, the answer is set when Ask returns.
  EXPECT_EQ(answer, "failed: Unknown failure") << "refused at once";

  m_server.Start();
  PassTime(0.1);
  WaitFor([&] { return game->IsOnline(); });
  Ask("/wallet");
  // The sum goes from 10 to 15, as neither of the two failed requests reached the wallet.
  EXPECT_EQ(Answer(), "15");
}

TEST_F(LocalServicesTest, GoesOnWhileAServiceIsSlowAndAfterItAnswersRubbish) {
  m_server.Disturb(Trouble::Hang, "/wallet");
  Ask("/wallet");
  // Thirty frames of one second, so that whatever watches the time gets its turn in each of them.
  for (int second = 0; second < 30; ++second) PassTime(1);
  EXPECT_FALSE(answer);
  EXPECT_TRUE(game->IsOnline());
  m_server.Calm();
  // Calm lets the hanging request go on, so it is carried out after all: 5 + 5.
  EXPECT_EQ(Answer(), "10");

  m_server.Disturb(Trouble::LoseReply, "/wallet");
  Ask("/wallet");
  EXPECT_THAT(Answer(), HasSubstr("failed"));
  // A failed answer doesn't mean that nothing was done; sending the same request again would add
  // another 5.
  EXPECT_EQ(coins, 15) << "it was carried out all the same";
  m_server.Disturb(Trouble::Fail, "/wallet");
  Ask("/wallet");
  EXPECT_EQ(Answer(), "failed: the service was told to fail");
  m_server.Disturb(Trouble::Rubbish, "/wallet");
  Ask("/wallet");
  EXPECT_THAT(Answer(), HasSubstr("<html>"));
}

TEST_F(LocalServicesTest, RenewsALoginThatAServiceRefuses) {
  VexoAuth& login = *game->m_authenticator;
  login.Login({});
  WaitFor([&] { return login.m_authenticationStatus == VexoAuth::Authenticated; });
  const auto first = login.GetAccessToken();
  m_server.On("POST", "/closed", [](auto&) -> services::Reply { throw services::ServiceError(401, "who is it?"); });
  // The renewal may be over by the time the refusal has been read, so a changed token counts as
  // much as a refresh under way.
  auto isRenewing = [&] {
    Ask("/closed");
    EXPECT_EQ(Answer(), "failed: who is it?");
    return login.m_authRefreshStatus == VexoAuth::AuthTokenRefreshStatus::Refreshing || login.GetAccessToken() != first;
  };
  // The login is fresh, so a refusal sets off no renewal yet; 61 seconds later the same refusal
  // does.
  EXPECT_FALSE(isRenewing()) << "a new one would be refused as well";
  PassTime(61);
  EXPECT_TRUE(isRenewing());
  WaitFor([&] { return login.GetAccessToken() != first; });
}

TEST_F(LocalServicesTest, KeepsTheServicesTimeWhateverTheDeviceSays) {
  // The game is online from the constructor on, but it has not heard the time from the services
  // yet.
  EXPECT_FALSE(game->IsOnlineAndTimeValid());
  m_server.SetTime(1'900'000'000);
  AskForTime();
  EXPECT_TRUE(game->IsOnlineAndTimeValid());
  int time = game->GetTime();
  // The time may have run on a little since it was set, so up to ten minutes more are allowed.
  EXPECT_THAT(time - 1'900'000'000, testing::AllOf(testing::Ge(0), testing::Lt(600)));

  // The device now claims 1970, and the next two pings bring no usable time. The game's time must
  // still move by just the ten seconds that pass.
  engine::HoldDeviceClock(engine::DateTime::FromUnix(0));
  m_server.Disturb(Trouble::Rubbish, "/time");
  AskForTime();
  m_server.Disturb(Trouble::Fail, "/time");
  AskForTime();
  PassTime(10);
  EXPECT_EQ(game->GetTime(), time + 10);
  EXPECT_THAT(log.Take(), testing::IsSupersetOf<testing::Matcher<std::string>>(
                              {HasSubstr("Invalid JSON:"),
                               testing::Eq("warning: Server Ping Failed! message: the service was told to fail")}));
}

/*
 * Exercises what the game object does around its services: loading them, sending web requests,
 * knowing the player, finding the region, and pausing or cleaning up. The fixture puts a FakeLogin
 * in the place of the authenticator, and the tests steer it through its public fields. Web
 * requests are sent offline or without an address, so their answers come within the call and no
 * server is needed.
 */
#include <gmock/gmock.h>

#include "accounts/login/VexoAuth.h"
#include "core/CasualGameLoader.h"
#include "core/device/Device.h"
#include "core/web/VexoWebController.h"
#include "engine/platform/Device.h"
#include "kit/CapturedLog.h"
#include "kit/TestGame.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct FakeLogin : VexoAuth {
  FakeLogin() : VexoAuth("", {}, "", nullptr, {}) {}
  std::optional<std::string> GetAccessToken() override { return "token"; }
  std::string GetUserID() override { return "ann"; }
  int GetUserCreationTime() override { return 12; }
  bool IsSignedIn() override { return knowsPlayer; }
  // The end is exclusive: with validUntil at 100, the login holds at 99 and has run out at 100.
  bool IsAuthenticated(int currentTime) override { return currentTime < validUntil; }
  bool knowsPlayer = false;
  int validUntil = 0;
};

class CasualGameTest : public testing::Test {
 protected:
  CasualGameTest() {
    // Drops what the making of the game has logged, so that a test reads its own lines only.
    log.Take();
    game->m_authenticator = &login;
  }
  // The order matters: the log listens before the game is made, and the login outlives the game
  // that points to it.
  CapturedLog log;
  FakeLogin login;
  TestGame game;
};

}  // namespace

TEST_F(CasualGameTest, LoadsEveryServiceOnceAtTheStart) {
  // Each controller is one step of the loader, so a service that was left out or registered twice
  // would show here.
  EXPECT_EQ(game->m_casualContentLoader->TotalSteps, int(game->GetControllers().size()));
  EXPECT_TRUE(game->m_casualContentLoader->IsGameReady());
  EXPECT_EQ(game->m_casualContentLoader->LoadSequenceFailures, 0);
  EXPECT_FALSE(game->IsGameReady()) << "nothing has come from the network yet";
}

TEST_F(CasualGameTest, SendsThePlayersTokenUnlessTheRequestHasItsOwn) {
  std::optional<std::string> sent;
  game->m_vexoWebController->AddBeforeRequestHandler([&](VexoRequest& request) {
    auto& headers = request.m_Headers;
    // Asks before it reads, so that a request without the header gives nullopt and not an empty
    // text.
    sent = headers.contains("Authorization") ? std::optional(headers["Authorization"]) : std::nullopt;
    EXPECT_EQ(headers["Tries"], "3");
    EXPECT_EQ(headers["Again"], "True");
  });
  game->usesWeb = true;
  // Even offline the handler above sees the request before the refusal comes, which is how the
  // headers can be checked.
  game.SetOnline(false);
  struct Case {
    VexoAuth::AuthenticationStatus status;
    std::optional<std::string> own, sent;
  };
  // A login that is complete adds "Bearer " and its token, a header set by the caller wins over
  // that, and a login still under way adds nothing.
  for (auto& c : std::vector<Case>{{VexoAuth::Authenticated, {}, "Bearer token"},
                                   {VexoAuth::Authenticated, "mine", "mine"},
                                   {VexoAuth::Authenticating, {}, {}}}) {
    login.m_authenticationStatus = c.status;
    int answers = 0;
    auto request = std::make_shared<WebRequest>("http://somewhere/", [&](const WebResponse& response, auto& asked) {
      ++answers;
      EXPECT_FALSE(response.Success);
      EXPECT_EQ(response.ResponseText, std::nullopt);
      EXPECT_EQ(asked.endpointUrl, "http://somewhere/");
    });
    // A number and a bool go in here; the handler finds them as the texts "3" and "True".
    request->m_headers = {{"Tries", 3}, {"Again", true}};
    if (c.own) request->m_headers["Authorization"] = *c.own;
    game->WebSend(request);
    EXPECT_EQ(answers, 1) << "offline, the answer comes before the call returns";
    EXPECT_EQ(sent, c.sent);
  }
}

TEST_F(CasualGameTest, AnswersEvenARequestWithoutAnAddress) {
  game->usesWeb = true;
  std::string text;
  // The response carries a text here, unlike the offline refusal, whose ResponseText is nullopt.
  game->WebSend(std::make_shared<WebRequest>("", [&](const WebResponse& response, auto&) {
    text = response.ResponseText.value() + "|" + response.GetError();
  }));
  EXPECT_EQ(text, "Null request object returned|Unknown failure");
  // With no callback there is nobody to tell, and the call has to return all the same.
  game->WebSend(std::make_shared<WebRequest>("", nullptr));
}

TEST_F(CasualGameTest, KnowsAPlayerOfflineWhoseLoginHasRunOut) {
  login.knowsPlayer = true;
  // Valid until now means run out already. Online the game goes by IsAuthenticated, offline by
  // IsSignedIn, so each half of the test sets one of the two against the other.
  login.validUntil = game->GetTime();
  EXPECT_FALSE(game->IsSignedIn());
  game.SetOnline(false);
  EXPECT_TRUE(game->IsSignedIn());
  login.knowsPlayer = false;
  EXPECT_FALSE(game->IsSignedIn());
  game.SetOnline(true);
  // Now the login lasts another 60 seconds while knowsPlayer is still false, so online the valid
  // login alone is enough.
  login.validUntil += 60;
  EXPECT_TRUE(game->IsSignedIn());
  game->m_authenticator = nullptr;
  EXPECT_FALSE(game->IsSignedIn());
  EXPECT_EQ(game->GetUserID(), "");
}

TEST_F(CasualGameTest, TakesTheRegionFromTheDevicesLanguage) {
  auto regionOf = [&](const std::string& language, const std::string& country) {
    // The facts are held before the Device is made and let go before it is destroyed. The game's
    // pointer is cleared too, as it would otherwise point to a local that is gone.
    engine::HoldDeviceFacts(engine::DeviceFacts{.language = language, .country = country});
    Device device;
    game->m_vexoDevice = &device;
    std::string region = game->GetUserRegion();
    engine::HoldDeviceFacts({});
    game->m_vexoDevice = nullptr;
    return region;
  };
  EXPECT_EQ(regionOf("en", "US"), "US");
  EXPECT_EQ(regionOf("en", ""), "");
  // A language of three letters yields no region, even with a country beside it.
  EXPECT_EQ(regionOf("gsw", "CH"), "");
  EXPECT_EQ(game->GetUserRegion(), "");
}

TEST_F(CasualGameTest, LooksForTheNetworkBeforeItGoesOnAfterAPause) {
  game.world.Pause(true);
  engine::HoldNetworkReachable(false);
  // The network is gone already, but a paused game has not looked yet; the look comes with the end
  // of the pause.
  EXPECT_TRUE(game->IsOnline());
  game.world.Pause(false);
  EXPECT_FALSE(game->IsOnline());
}

TEST_F(CasualGameTest, LoadsNothingMoreOnceItIsCleanedUp) {
  CasualGameLoader::Completion complete;
  std::vector<std::string> told;
  auto& loader = *game->m_casualNetworkLoader;
  // Keeps the completion instead of calling it, so the load stands in the middle of its first step
  // when the cleanup comes.
  loader.RegisterLoadingEvent("first", [&](auto onComplete) { complete = onComplete; });
  loader.RegisterLoadingEvent("second", [&](auto) { told.push_back("second"); });
  loader.RegisterOnLoadComplete([&](bool) { told.push_back("complete"); });
  loader.LoadNext();
  game->Cleanup();
  // The late completion must start neither the second step nor the completion handlers; it leaves
  // just a line in the log.
  complete(true);
  EXPECT_THAT(told, IsEmpty());
  EXPECT_THAT(log.Take(), testing::Contains("Skipping cancelled loading function"));
}

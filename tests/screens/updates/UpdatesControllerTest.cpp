/*
 * Checks how the game learns from the headers of ordinary replies that it must update or that the
 * account is in use on another device, and how it tells the player. Replies come from a real local
 * server through the game's own web controller, whose handlers the updates controller listens to
 * after it is initialized. Messages are held back until a scene is active, and the sign-out waits
 * for the player's tap.
 */
#include <gmock/gmock.h>

#include "core/scenes/CasualSceneManager.h"
#include "core/web/VexoWebController.h"
#include "engine/ui/Selectable.h"
#include "kit/CapturedLog.h"
#include "kit/MediaGame.h"
#include "screens/updates/UpdatesController.h"
#include "services/Server.h"
#include "ui/popups/OkPopup.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

struct UpdatesControllerTest : testing::Test {
  UpdatesControllerTest() { updates.Initialize(); }

  // A reply of some service, which has nothing to do with updates but for its headers.
  void Hear(std::map<std::string, std::string> headers, int status = 200) {
    // Every call gets a path of its own, so no reply set up earlier can answer it. Headers and
    // status are copied into the handler.
    server.On(
        "GET", "/" + std::to_string(++replies),
        [=](const services::Call&) {
          services::Reply reply;
          reply.status = status;
          reply.headers = headers;
          return reply;
        },
        services::Server::Access::Open);
    bool isAnswered = false;
    int handler = game->m_vexoWebController->AddAfterResponseHandler([&](auto&) { isAnswered = true; });
    game->m_vexoWebController->Send(server.Url("/" + std::to_string(replies)), VexoRequestType::GET, {}, {});
    while (!isAnswered) game.Step(0.001f);
    // The handler refers to a local variable and must be gone before this returns.
    game->m_vexoWebController->afterResponse.Remove(handler);
  }

  void OpenScreen() {
    game->m_sceneManager->m_ActiveSceneController = engine::Object::Make("Screen")->Add<CasualSceneController>();
  }
  std::vector<std::string> Messages() {
    std::vector<std::string> messages;
    for (auto* object : game.world.GetAllObjects())
      if (auto* popup = object->Get<OkPopup>())
        messages.push_back(popup->GetObject().GetInChildren<engine::Text>()->GetText());
    return messages;
  }

  MediaGame game;
  services::Server server;
  int replies = 0;
  int resets = 0;
  // Declared after the game, so it is made after it and destroyed before it.
  UpdatesController updates{[this] { ++resets; }};
  CapturedLog log;
};

}  // namespace

TEST_F(UpdatesControllerTest, HearsFromAnyReplyThatThisVersionIsTooOld) {
  struct Case {
    const char *header, *version, *url;
  };
  Hear({{"Vexo-Force-Update", "2.0.1;store"}}, 500);
  EXPECT_FALSE(updates.m_forceUpdateAvailable) << "a failed reply forces nobody";
  // The text is split at the first semicolon: "a;b;c" gives "a" and "b;c". Without one, the update
  // is still forced, but version and address stay empty and an error is logged.
  for (auto& c : {Case{"2.0.1;store", "2.0.1", "store"}, Case{"a;b;c", "a", "b;c"}, Case{"2.0.1", "", ""}}) {
    updates.m_forceUpdateAvailable = false;
    // Empties the log, so what is found after the loop comes from the last case.
    log.Take();
    Hear({{"vexo-force-update", c.header}});
    EXPECT_TRUE(updates.m_forceUpdateAvailable);
    EXPECT_EQ(updates.m_forceUpdateVersion, c.version);
    EXPECT_EQ(updates.m_forceUpdateUrl, c.url);
  }
  EXPECT_THAT(log.Take(), Contains("error: Error parsing force update header"));
  Hear({});
  EXPECT_TRUE(updates.m_forceUpdateAvailable) << "once said, it stays";
}

TEST_F(UpdatesControllerTest, HearsThatTheAccountIsInUseElsewhere) {
  Hear({{"Vexo-Device-Mutex", "violation"}});
  EXPECT_FALSE(updates.m_mutexViolationDetected);
  // Unlike the forced update, this one is heard from a failed reply.
  Hear({{"vexo-device-mutex", "VIOLATION"}}, 403);
  EXPECT_TRUE(updates.m_mutexViolationDetected);
}

TEST_F(UpdatesControllerTest, SignsOutOnceThereIsAScreenToSaySo) {
  updates.ShowForcedLogoutMessage("first");
  // Two reasons to sign out before there is a screen: only the first may be shown, and later
  // updates must not repeat it.
  updates.ShowMutexViolationMessage();
  updates.Update(0);
  EXPECT_THAT(Messages(), ElementsAre());

  OpenScreen();
  updates.Update(0);
  updates.Update(0);
  EXPECT_THAT(Messages(), ElementsAre("first"));
  game.Step(0.1f, 10);
  // Time alone resets nothing; it takes the tap on Ok.
  EXPECT_EQ(resets, 0);
  game.world.Find("Ok")->GetInChildren<engine::Button>()->GetClick().Raise();
  game.Step(0.1f, 10);
  EXPECT_EQ(resets, 1);
}

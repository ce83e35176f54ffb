/*
 * Builds a core with two controllers that write down each call they get, and drives it through a
 * small world: Create, Initialize, LoadContent, then steps, pause and quit. One of the two throws
 * from each call, which shows that the other is still reached and that the error ends up in the
 * log. Destroying the core's object cleans the controllers up at once and deletes them in a later
 * step.
 */
#include <gmock/gmock.h>

#include "core/CasualGame.h"
#include "core/VexoCore.h"
#include "core/VexoSubroutineController.h"
#include "engine/platform/Application.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Told = std::vector<std::string>;

struct Teller : VexoController {
  Teller(Told& told, std::string name, bool fails = false) : told(told), name(std::move(name)), fails(fails) {}
  ~Teller() override { told.push_back(name + " gone"); }
  // Notes the call before it throws, so the list shows failing calls too. The destructor writes to
  // the list directly, because an exception leaving it would end the program.
  void Tell(const std::string& what) {
    told.push_back(name + " " + what);
    if (fails) throw std::runtime_error(what);
  }
  void Initialize() override { Tell("initialize"); }
  bool LoadContent() override { return Tell("load"), false; }
  void Update(float deltaTime) override { Tell(fmt::format("update {}", deltaTime)); }
  void Cleanup() override { Tell("cleanup"); }
  void OnDataUpdated() override { Tell("data"); }
  Told& told;
  std::string name;
  bool fails;
};

// The core is made without arguments by Add, so the list reaches it this way. It has to be set
// before Create runs.
Told* g_told = nullptr;
class TestCore : public VexoCore {
  COMPONENT_HERE(TestCore, VexoCore)
 public:
  void Create() override {
    VexoCore::Create();
    Register(std::make_unique<Teller>(*g_told, "failing", true));
    auto* last = Register(std::make_unique<Teller>(*g_told, "last"));
    // Registers the same object again, which must be refused with a log line. Two objects of one
    // type are no duplicates: both Tellers stay.
    RegisterController(*last);
  }
  void OnGamePaused(bool paused) override { g_told->push_back(paused ? "paused" : "resumed"); }
  void OnGameQuit() override { g_told->push_back("quit"); }
};

class VexoCoreTest : public testing::Test {
 protected:
  VexoCoreTest() {
    g_told = &told;
    core = engine::Object::Make("game")->Add<TestCore>();
  }
  Told Take() { return std::exchange(told, {}); }
  // Stands before the world, so that it is still there when controllers note their end while the
  // world is torn down.
  Told told;
  CapturedLog log;
  engine::World world;
  engine::Handle<TestCore> core;
};

}  // namespace

TEST_F(VexoCoreTest, CallsEveryServiceInOrderWhateverOneOfThemThrows) {
  core->Create();
  EXPECT_THAT(log.Take(), ElementsAre("Duplicate controller was not registered: (anonymous namespace).Teller"));
  // The two Tellers and the core's own routine controller, which comes first in the list.
  EXPECT_EQ(core->GetControllers().size(), 3u);
  EXPECT_EQ(core->GetControllers().front(), core->m_vexoSubroutineController);

  world.Step(0.25f);
  world.Pause(true);
  EXPECT_THAT(Take(), IsEmpty()) << "nothing runs before Initialize";

  EXPECT_TRUE(core->Initialize());
  // The callback comes even if a controller fails to load; just the returned value tells of it.
  EXPECT_FALSE(core->LoadContent([&] { told.push_back("loaded"); })) << "one of them threw";
  world.Step(0.25f);
  core->OnDataUpdated();
  world.Pause(true);
  world.Quit();
  EXPECT_THAT(Take(),
              ElementsAre("failing initialize", "last initialize", "failing load", "last load", "loaded",
                          "failing update 0.25", "last update 0.25", "failing data", "last data", "paused", "quit"));
  EXPECT_THAT(
      log.Take(),
      ElementsAre("error: (anonymous namespace).Teller: initialize", "error: (anonymous namespace).Teller: load",
                  "error: (anonymous namespace).Teller: update 0.25", "error: (anonymous namespace).Teller: data"));
}

TEST_F(VexoCoreTest, SurvivesASceneAndIsAbsentOnceDestroyed) {
  core->Create();
  world.UnloadScene(world.GetActiveScene());
  world.AddScene("next");
  world.Step(0.1f);
  EXPECT_TRUE(VexoCore::Instance());
  // Drops the line about the duplicate controller.
  log.Take();

  // Destroy calls Cleanup straight away, but the controllers live on until the next step and are
  // then deleted in reverse order.
  core->GetObject().Destroy();
  EXPECT_THAT(Take(), ElementsAre("failing cleanup", "last cleanup")) << "cleaned up also without Initialize";
  EXPECT_FALSE(VexoCore::Instance());
  // Asking for the game still works without a core; it is the use of what isn't there that throws.
  EXPECT_THROW(CasualGame::Get()->GetTime(), engine::AbsentError);
  world.Step(0.1f);
  EXPECT_THAT(Take(), ElementsAre("last gone", "failing gone")) << "what was made first is still there for the others";
  EXPECT_FALSE(VexoSubroutineController::IsAvailable());
  log.Take();
}

TEST_F(VexoCoreTest, IsOnlineByTheDevice) {
  for (bool isReachable : {false, true}) {
    engine::HoldNetworkReachable(isReachable);
    EXPECT_EQ(core->IsOnline(), isReachable);
  }
  // The held state is shared by the whole program and has to be let go for the tests that follow.
  engine::HoldNetworkReachable({});
}

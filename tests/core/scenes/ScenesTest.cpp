#include <gmock/gmock.h>

#include "core/scenes/CasualSceneManager.h"
#include "engine/platform/Device.h"
#include "engine/ui/Input.h"
#include "kit/CapturedLog.h"
#include "kit/TestGame.h"
#include "kit/TestResources.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> g_told;
std::vector<std::string> Take() { return std::exchange(g_told, {}); }

class TestScene : public CasualSceneController {
  COMPONENT_HERE(TestScene, CasualSceneController, m_fails, m_staysAwake)
 public:
  void Tell(const std::string& what) {
    g_told.push_back(GetObject().GetScene()->GetName() + " " + what);
    if (m_fails) throw std::runtime_error(what);
  }
  void Initialize() override {
    EXPECT_FALSE(GetObject().IsActive()) << "asleep until now";
    CasualSceneController::Initialize();
    Tell("initialize");
  }
  void OnSceneLoaded() override {
    CasualSceneController::OnSceneLoaded();
    Tell("loaded");
  }
  void HandleBackButtonPress() override { Tell("back"); }
  void Cleanup() override { Tell("cleanup"); }
  bool ShouldPreventScreenSleep() override { return m_staysAwake; }
  void OnDestroy() override { Tell("destroy"); }

 private:
  bool m_fails = false;
  bool m_staysAwake = false;
};

class TestViews : public SceneViewController {
  COMPONENT_HERE(TestViews, SceneViewController)
 public:
  void Initialize(CasualSceneController& parent) override {
    auto* state = parent.GetSceneState();
    g_told.push_back("views " + (state ? std::to_string(state->m_state) : "without a state"));
  }
  void SetPreviousViewBackground(engine::Sprite sprite) override {
    g_told.push_back("views get " + (sprite ? sprite->name : "nothing"));
  }
};

constexpr const char* kScene = R"(
Screen: fill
  + Canvas
  + TestScene sceneHideDelay=1.5 Background=Screen uiController=Views
  + CasualSceneBackgroundController ActiveBackground=Sky TopBackground=Haze
  Sky: fill
    + Image
  Haze: fill
    + Image
  Views: fill
    + TestViews
)";

engine::Sprite Picture(const std::string& name) {
  return std::make_shared<const engine::SpriteData>(engine::SpriteData{.name = name});
}

class ScenesTest : public testing::Test {
 protected:
  ScenesTest() {
    Take();
    resources.Ship("scenes/One.scene", kScene);
    resources.Ship("scenes/Two.scene", kScene);
    resources.Ship("scenes/Empty.scene", "Nothing: fill\n");
    resources.Ship("scenes/Failing.scene", "Screen: fill\n  + TestScene fails\nOther: fill\n  + TestScene\n");
    log.Take();
  }
  CasualSceneManager& Manager() { return *game->m_sceneManager; }
  CasualSceneController& Active() { return *Manager().m_ActiveSceneController; }
  void Open(const std::string& scene) {
    ASSERT_TRUE(Manager().LoadScene(scene));
    while (Manager().IsSceneLoading() || game.world.GetActiveScene().GetName() != scene) game.Step(1);
    Take();
    log.Take();
    game->events.clear();
  }

  CapturedLog log;
  TestGame game;
  TestResources resources{game.home};
};

}  // namespace

TEST_F(ScenesTest, AChangeWaitsForTheOldSceneAndHandsItsBackgroundOn) {
  ASSERT_TRUE(Manager().LoadScene("One"));
  game.Step(0.1f, 2);
  EXPECT_THAT(Take(), ElementsAre("views without a state", "One initialize", "views get nothing", "One loaded"));
  Active().SetActiveBackground(Picture("sunset"));
  log.Take();

  SceneParameters parameters{{CasualSceneController::PARAM_CURR_SCENE_STATE, CasualSceneState(7)}};
  ASSERT_TRUE(Active().GoToScene("Two", Picture("dawn"), parameters));
  game.Step(0.5f, 3);
  EXPECT_THAT(Take(), IsEmpty()) << "1.5 s to hide are over with the third frame";
  EXPECT_TRUE(Manager().IsSceneLoading());
  EXPECT_FALSE(Manager().LoadScene("One")) << "one scene at a time is loaded";
  game.Step();
  EXPECT_THAT(Take(),
              ElementsAre("One cleanup", "views 7", "Two initialize", "views get dawn", "Two loaded", "One destroy"));
  EXPECT_EQ(Active().GetActiveBackground()->name, "sunset");
  EXPECT_FALSE(Manager().IsSceneLoading());
  EXPECT_THAT(game->events, ElementsAre(R"(application scene_load {"next_scene":"One","current_scene":""})",
                                        R"(application scene_load {"next_scene":"Two","current_scene":"One"})"));
  EXPECT_EQ(CasualSceneManager::GetCanvas(), Active().GetObject().Get<engine::Canvas>());
  EXPECT_THAT(log.Take(), ElementsAre("ViewController missing RootCanvas reference (Screen)"));
}

TEST_F(ScenesTest, TheLatestWishCountsAndCanNameTheSameScene) {
  EXPECT_FALSE(Manager().LoadScene(""));
  Open("One");
  engine::Handle<CasualSceneController> old = &Active();
  EXPECT_TRUE(Manager().LoadScene("Two"));
  game.Step(1);
  EXPECT_TRUE(Manager().LoadScene("One")) << "it takes the other's place and waits anew";
  game.Step(1, 3);
  EXPECT_EQ(game->events.size(), 2u);
  EXPECT_EQ(game.world.GetActiveScene().GetName(), "One");
  EXPECT_FALSE(old);
  EXPECT_FALSE(Active().m_parameters);
  EXPECT_EQ(Active().GetSceneState(), nullptr);
}

TEST_F(ScenesTest, TheBackKeyReachesTheSceneAndTheServicesGoOn) {
  engine::Input::Get().KeyDown(engine::Key::Back);  // nobody is there yet
  game.Step();
  Open("One");
  engine::Input::Get().KeyDown(engine::Key::Back);
  game.Step();
  game.Step();
  EXPECT_THAT(Take(), ElementsAre("One back"));
}

TEST_F(ScenesTest, SaysWhatASceneLacksAndCanStillLeaveIt) {
  ASSERT_TRUE(Manager().LoadScene("Nowhere"));
  game.Step();
  EXPECT_THAT(log.Take(), ElementsAre("error: There is no scene \"Nowhere\""));

  ASSERT_TRUE(Manager().LoadScene("Empty"));
  game.Step(0.1f, 2);
  EXPECT_THAT(log.Take(), ElementsAre("error: Error, loaded scene does not contain a valid SceneController: Empty"));
  EXPECT_FALSE(Manager().m_ActiveSceneController);

  ASSERT_TRUE(Manager().LoadScene("Failing"));
  game.Step(0.1f, 2);
  EXPECT_THAT(Take(), ElementsAre("Failing initialize", "Failing loaded"));
  EXPECT_THAT(log.Take(), ElementsAre("Warning: Multiple SceneControllers present in: Failing",
                                      "error: Failing: initialize", "error: scene Failing: loaded"));
  Open("One");
  EXPECT_TRUE(Manager().m_ActiveSceneController);
}

TEST_F(ScenesTest, MakesDoWithASceneThatHasOnlyItsController) {
  resources.Ship("scenes/Bare.scene", "Screen: fill\n  + TestScene\n");
  ASSERT_TRUE(Manager().LoadScene("Bare"));
  game.Step(0.1f, 2);
  EXPECT_THAT(log.Take(),
              ElementsAre("error: Error SceneController does not have a viewController assigned! Bare:Screen"));
  auto* canvas = CasualSceneManager::GetCanvas();
  EXPECT_EQ(canvas->GetObject().GetName(), "TempCanvas");
  EXPECT_EQ(canvas->GetObject().GetParent(), &Active().GetObject());
  EXPECT_THAT(log.Take(), ElementsAre("ViewController missing RootCanvas reference (Screen)",
                                      "Warning, No Canvas found in scene - creating a temporary one"));
  EXPECT_EQ(CasualSceneManager::GetCanvas(), canvas);
  EXPECT_FALSE(Active().GetActiveBackground());
  EXPECT_THAT(log.Take(), ElementsAre("Trying to get a Background where none exists."));
}

TEST_F(ScenesTest, ABackgroundFadesIntoTheNext) {
  Open("One");
  auto* sky = game.world.Find("Sky")->Get<engine::Image>();
  auto* haze = game.world.Find("Haze")->Get<engine::Image>();
  Active().SetActiveBackground(Picture("old"));
  Active().AnimateToActiveBackground(Picture("new"), 1);
  EXPECT_EQ(sky->GetSprite()->name, "new");
  EXPECT_EQ(haze->GetSprite()->name, "old");
  EXPECT_EQ(haze->GetColor().a, 1);
  game.Step(0.25f);
  EXPECT_FLOAT_EQ(haze->GetColor().a, 0.75f);
  game.Step(0.75f);
  EXPECT_FALSE(haze->GetSprite());
}

TEST_F(ScenesTest, FitsTheScreenThatItRunsOn) {
  auto before = engine::TheScreen();
  engine::TheScreen().width = 2000, engine::TheScreen().height = 1000;
  engine::TheScreen().safeArea = {100, 0, 1800, 950};
  Open("One");
  Active().AdjustUIToSafeArea();
  auto* place = Active().m_uiController->GetObject().GetRect();
  EXPECT_EQ(place->GetAnchorMin(), engine::Vec2(0.05f, 0));
  EXPECT_EQ(place->GetAnchorMax(), engine::Vec2(0.95f, 0.95f));
  EXPECT_EQ(engine::TheScreen().sleepTimeout, engine::Screen::kSleepsAsTheSystemWants);
  engine::TheScreen() = before;
}

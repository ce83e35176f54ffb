/*
 * Reads scenes and templates from small texts and checks the objects, fields and complaints that
 * come out. Each test writes its files into a folder that SetUp has made the resource folder, then
 * either asks the world for a scene or hands a text straight to ReadSceneText. LoadScene only
 * begins a load, and the tests look for the objects after the next Step of the world. What
 * components did is read from g_told, a list shared by the whole program, so TakeTold is called to
 * empty it before the part that matters.
 */
#include <filesystem>
#include <gmock/gmock.h>

#include "Probe.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFile.h"

using namespace engine;
using testing::ElementsAre;

class SceneFileTest : public testing::Test {
 protected:
  // The list g_told outlives a test and so is emptied first. The folder is removed in case an
  // earlier run that broke off left files there. The template gives its root Probe 1 and its
  // Label's Probe 2, so that later checks can tell which of them a scene has changed.
  void SetUp() override {
    g_told.clear();
    std::filesystem::remove_all(folder);
    SetResourceFolder(folder);
    Write("templates/ui/button", "Button: 200x80\n  + Probe number=1\n  Label: fill\n    + Probe number=2\n");
  }
  // Templates and the resource folder aren't members of this class, so without these calls the
  // next test would meet what this one left. The world is still alive here; it goes with the
  // fixture afterwards.
  void TearDown() override {
    ForgetTemplates();
    SetResourceFolder({});
    std::filesystem::remove_all(folder);
  }
  // Takes a name without its ending, which may hold slashes: "scenes/shop" becomes
  // scenes/shop.scene, and the folders between are made first.
  void Write(const std::string& name, const std::string& text) {
    auto path = folder / (name + ".scene");
    std::filesystem::create_directories(path.parent_path());
    SaveFile(path, text);
  }
  // The process number keeps test programs that run at the same time out of each other's files.
  std::filesystem::path folder = std::filesystem::temp_directory_path() / ("scenes-" + std::to_string(getpid()));
  World world;
};

// One scene holds many ways of writing things at once: a list, quotes, a comment behind a value, a
// field on a line of its own, and a template whose parts are changed from outside.
TEST_F(SceneFileTest, ReadsObjectsPlacesFieldsAndTemplates) {
  Write("scenes/shop", R"(# a shop
Shop: fill
  + Probe other=Buy color=#FF000080 list=[Label, "Title"]
    friend=Title
  Title: top 0,-40 900x120 scale=2 off  # "later": a note
    + Probe
  Line: wide 0x40
  Buy = ui/button: bottom 0,60
    + Probe number=5 pressed=Shop.Press
    .Label
      + Probe number=6
)");
  auto load = world.LoadScene("shop");
  ASSERT_TRUE(load);
  // A name without a file is answered with null at once and not first in a later Step.
  EXPECT_EQ(world.LoadScene("nowhere"), nullptr);
  world.LoadScene("shop");
  world.Step(0.1f);
  Object* shop = world.Find("Shop");
  ASSERT_TRUE(shop);
  auto* probe = shop->Get<Probe>();
  Object* title = shop->FindChild("Title");
  Object* buy = shop->FindChild("Buy");
  // The Probe names Title and Buy before their lines have come, so names can't be looked up until
  // the whole text is read.
  EXPECT_EQ(probe->m_friend, title);
  // The last two of the eight digits are the opacity: 0x80 is 128, of 255.
  EXPECT_EQ(probe->m_color, Color::Rgb(0xFF0000, 128 / 255.f));
  // The text names an object, but the field points to a component, so the Probe on that object is
  // taken.
  EXPECT_EQ(probe->m_other, buy->Get<Probe>());
  EXPECT_FALSE(title->IsActive());
  EXPECT_EQ(title->GetScale(), (Vec3{2, 2, 2}));
  EXPECT_EQ(title->GetRect()->GetSizeDelta(), (Vec2{900, 120}));
  EXPECT_EQ(title->GetRect()->GetPivot(), (Vec2{0.5f, 1}));
  EXPECT_EQ(world.Find("Line")->GetRect()->GetSizeDelta(), (Vec2{0, 40})) << "0x40 is no hexadecimal number";
  EXPECT_EQ(buy->GetRect()->GetSizeDelta(), (Vec2{200, 80})) << "what the template says holds until it is changed";
  // The Probe line below a copy changes the Probe that the template brought, from 1 to 5. In the
  // same way .Label reaches into the copy and turns its 2 into 6.
  EXPECT_EQ(buy->Get<Probe>()->m_number, 5);
  EXPECT_EQ(buy->GetChild(0)->Get<Probe>()->m_number, 6);
  // The changes belong to the copy; the template still has its 1 for whoever uses it next.
  EXPECT_EQ(LoadTemplate("ui/button").Get<Probe>()->m_number, 1);
  TakeTold();
  buy->Get<Probe>()->m_pressed.Raise();
  EXPECT_THAT(TakeTold(), ElementsAre("Shop press"));
}

// Each text holds one mistake, and the whole message is compared, with the file, the line, the
// object and the field it names.
TEST_F(SceneFileTest, RefusesWhatIsWrongWithFileObjectAndField) {
  Write("templates/loop", "Loop\n  Inner = loop\n");
  Write("templates/tinted", "Tinted: $palette=Blue\n  Inner\n    + Probe color=$palette.tab\n");
  SaveFile(folder / "colors.json", R"({"Blue": {"tab": "#0000FF"}})");
  SetResourceFolder(folder);
  std::pair<const char*, const char*> cases[] = {
      {"Shop\n  + Probe nummer=1", "shop: line 2: Shop: Probe.nummer: there is no such field"},
      {"Shop\n  + Probe number=many", "shop: line 2: Shop: Probe.number: expected a whole number"},
      {"Shop\n  + Probe friend=Door", "shop: line 2: Shop: Probe.friend: there is no object \"Door\""},
      {"Shop\n  + Probe friend=List/Row\n  List\n    View\n      Row",
       "shop: line 2: Shop: Probe.friend: there is no object \"List/Row\", but \"List/View/Row\""},
      {"Shop\n  + Probe friend=\"Door # 1\"", "shop: line 2: Shop: Probe.friend: there is no object \"Door # 1\""},
      {"Shop\n  + Probe other=Door\n  Door", "shop: line 2: Shop: Probe.other: \"Door\" has no such component"},
      {"Shop\n  + Probe pressed=Open", "shop: line 2: Shop: Probe.pressed: nobody here handles \"Open\""},
      {"Shop\n  + Proble", "shop: line 2: Shop: there is no component \"Proble\""},
      {"Shop\n  + NeedsLink", "shop: Shop: NeedsLink.title is missing"},
      {"Shop\n  Buy = ui/buton", "shop: line 2: Buy: there is no template \"ui/buton\""},
      {"Shop\n  Buy = ui/button\n    .Lable", "shop: line 3: Buy: the template has no \"Lable\""},
      {"Shop: middle", "shop: line 1: Shop: \"middle\" says nothing about a place"},
      {"Shop: tilt=3", "shop: line 1: Shop: there is no \"tilt\" of a place"},
      {"Shop\n  + Probe color=red", "shop: line 2: Shop: Probe.color: there is no colour \"red\""},
      {"Shop\n  + Probe color=#red",
       "shop: line 2: Shop: Probe.color: \"#red\" is no colour like #RRGGBB or #RRGGBBAA"},
      {"Shop\n  + Probe color=$tint", "shop: line 2: Shop: Probe.color: there is no parameter $tint"},
      {"Buy = ui/button: colour=Red", "shop: line 1: Buy: neither the template nor a place has a \"colour\""},
      {"Buy = tinted: palette=Rot", "shop: line 1: Inner: Probe.color: there is no colour \"Rot.tab\""},
      {"Shop\n  + Probe list=[Shop", "shop: line 2: a list has no end"},
      {"A = loop", "shop: templates/loop: the template \"loop\" holds itself"},
  };
  // A text that is read without complaint fails the test, yet the remaining cases still run.
  for (auto& [text, complaint] : cases) {
    try {
      ReadSceneText(text, "shop");
      ADD_FAILURE() << text << " was taken";
    } catch (const SceneError& error) {
      EXPECT_STREQ(error.what(), complaint);
    }
  }
}

// Two templates deep: the scene gives values to price, which hands them on to two copies of label.
// What isn't given keeps the default from the template's first line.
TEST_F(SceneFileTest, TemplatesTakeParametersAndPassThemOn) {
  SaveFile(folder / "colors.json", R"({"Night": "#000080", "Blue": {"tab": "#0000FF"}, "Red": {"tab": "#FF0000"}})");
  Write("templates/label", "Label: $count=1 $color=Night@50\n  + Probe number=$count color=$color\n");
  Write("templates/price", R"(Price: $palette=Blue $count=2 $press=null
  + Probe pressed=$press friend=Price
  Left = label: count=$count color=$palette.tab
  Right = label: count=$count+10
)");
  // Shop has a Probe too, so there are two that could take Press, which is written here without
  // the name of an object.
  Write("scenes/shop", R"(Shop
  + Probe
  Usual = price
  Other = price: 10,20 palette=Red count=5 press=Press
    .Right
      + Probe number=6
)");
  world.LoadScene("shop");
  world.Step(0.1f);
  auto see = [&](const char* price, const char* label) {
    auto* probe = world.Find(price)->FindChild(label)->Get<Probe>();
    return std::pair(probe->m_number, probe->m_color);
  };
  EXPECT_EQ(see("Usual", "Left"), std::pair(2, Color::Rgb(0x0000FF)));
  // Usual gives no count, so price's own 2 holds, and $count+10 makes 12. Right gets no colour
  // from price and keeps label's Night@50, which is Night at half opacity.
  EXPECT_EQ(see("Usual", "Right"), std::pair(12, Color::Rgb(0x000080, 0.5f)));
  EXPECT_EQ(see("Other", "Left"), std::pair(5, Color::Rgb(0xFF0000)));
  // The 5 would make 15 here, but the line below .Right comes over it with 6. The red palette
  // doesn't show, since price passes it to Left alone.
  EXPECT_EQ(see("Other", "Right"), std::pair(6, Color::Rgb(0x000080, 0.5f)));
  auto* other = world.Find("Other")->Get<Probe>();
  EXPECT_EQ(other->m_friend, &other->GetObject()) << "a template's own names hold whatever its copy is called";
  TakeTold();
  other->m_pressed.Raise();
  EXPECT_THAT(TakeTold(), ElementsAre("Other press")) << "the nearest that has the handler";
}

// Pins down the order in which one scene takes the place of another, all within a single Step.
TEST_F(SceneFileTest, AReplacedSceneLivesUntilTheLoadedCallsHaveReturned) {
  Write("scenes/one", "One\n  + Probe\n");
  Write("scenes/two", "Two\n  + Probe\n");
  world.LoadScene("one");
  world.Step(0.1f);
  Object* kept = Object::Make("kept");
  world.Keep(*kept);
  // Drops what One told when it woke, so that the list below begins with the change.
  TakeTold();
  // Looks for One from inside of the call, which shows that the old scene can still be reached
  // there.
  world.OnSceneLoaded(
      [&](Scene& scene) { g_told.push_back("loaded " + scene.GetName() + (world.Find("One") ? " beside One" : "")); });
  auto load = world.LoadScene("two");
  EXPECT_FALSE(load->done);
  world.Step(0.1f);
  EXPECT_TRUE(load->done);
  // Two wakes before One is switched off, but it starts and gets its first frame after One has
  // been destroyed.
  EXPECT_THAT(TakeTold(), ElementsAre("Two wake", "Two enable", "loaded two beside One", "One disable", "One destroy",
                                      "Two start", "Two frame"));
  // An object given to Keep belongs to neither scene and survives the change as the same object.
  EXPECT_EQ(world.Find("kept"), kept);
  EXPECT_EQ(world.GetActiveScene().GetName(), "two");
}

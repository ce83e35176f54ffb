/*
 * Opens a drop-down, chooses from it and closes it in several ways, with pointer and keys as a
 * player would. The scene holds a list that is switched off and serves as a pattern; what is
 * opened is looked up under an object named Choices. The caption and the listener of GetChanged
 * then show what was chosen.
 */
#include <gmock/gmock.h>

#include "Stage.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/ScrollView.h"

using namespace engine;
using testing::ElementsAre;

class DropdownTest : public testing::Test {
 protected:
  // The pattern row Item stays the first child of Rows in the open list as well, so Choice looks
  // for option 0 at child 1.
  Stage stage{R"(
Age: 0,-300 300x60
  + Graphic
  + Dropdown caption=Caption list=List item=Item options=[zero, one, two]
  Caption: fill
    + Text
  List: wide-bottom 0,-10 0x300 pivot=0.5,1 off
    + Graphic
    + ScrollView vertical content=Rows viewport=View
    View: fill
      + Mask
      Rows: wide-top
        + Column fit
        Item: wide-top 0x60
          + Graphic
          + Toggle whenOn=Chosen
          Chosen: 10x10
          Name: fill
            + Text
)"};
  Dropdown& age = stage.Get<Dropdown>("Age");
  std::string Caption() { return stage.Get<Text>("Caption").GetText(); }
  // Of the open list.
  Object* Choice(int index) { return stage["Choices"].FindChild("Rows")->GetChild(index + 1); }
};

TEST_F(DropdownTest, ATapOnAnOptionChoosesIt) {
  std::vector<int> told;
  age.GetChanged().AddListener([&](int index) { told.push_back(index); });
  EXPECT_EQ(Caption(), "zero");
  stage.Click(stage.At("Age"));
  ASSERT_TRUE(age.IsOpen());
  EXPECT_EQ(Choice(2)->GetInChildren<Text>()->GetText(), "two");
  EXPECT_TRUE(Choice(0)->FindChild("Chosen")->IsActive());
  EXPECT_FALSE(Choice(1)->FindChild("Chosen")->IsActive());
  Object* list = stage["Choices"].GetChild(0);
  // Three rows of 60 make 180, although the pattern is 300 high.
  EXPECT_EQ(list->GetRect()->GetSize(), (Vec2{300, 180})) << "as wide as the drop-down, no longer than its options";

  auto place = stage.screen->Get<Canvas>()->ToScreen(Choice(2)->GetPosition());
  // A row hangs from its upper edge, so its position is on the border; 30 lower is the middle of
  // its 60.
  stage.Click(place - Vec2{0, 30});
  EXPECT_FALSE(age.IsOpen());
  EXPECT_EQ(Caption(), "two");
  // Told once, for the choice itself; opening the list tells nothing.
  EXPECT_THAT(told, ElementsAre(2));
}

TEST_F(DropdownTest, TheBackKeyOrATapBesideItClosesTheListOnly) {
  stage.Click(stage.At("Age"));
  stage.Press(Key::Back);
  EXPECT_FALSE(age.IsOpen());
  EXPECT_FALSE(Input::Get().WentBackDown()) << "it was for the list";
  stage.Click(stage.At("Age"));
  stage.Click({10, 10});
  EXPECT_FALSE(age.IsOpen());
  stage.Click(stage.At("Age"));
  // Switching off the drop-down takes its open list along.
  stage["Age"].SetActive(false);
  EXPECT_FALSE(age.IsOpen());
}

TEST_F(DropdownTest, ALongListStaysOnTheScreenAndShowsWhatIsChosen) {
  // These are 101 options, far more than the list of 300 has room for.
  std::vector<std::string> ages;
  for (int i = 0; i <= 100; ++i) ages.push_back(std::to_string(i));
  age.SetOptions(ages);
  EXPECT_EQ(Caption(), "0");
  age.SetIndex(50);
  age.Open();
  Object* list = stage["Choices"].GetChild(0);
  // The position is the list's upper edge. Below the drop-down that would be at 200 and the list
  // would reach 100 beyond the screen, so it is moved up to 300.
  EXPECT_EQ(stage.screen->Get<Canvas>()->ToScreen(list->GetPosition()).y, 300) << "its lower end is on the screen's";
  // Option 50 of 0 to 100 is the middle one, so the list opens scrolled halfway.
  EXPECT_FLOAT_EQ(list->Get<ScrollView>()->GetNormalizedPosition().y, 0.5f);
}

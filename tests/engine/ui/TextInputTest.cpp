/*
 * Types into two text fields as a user would and checks their text, caret, selection and hold on
 * the keyboard. Name is a single line of at most twelve letters inside a masked frame, and Message
 * takes several lines. Text goes to whichever field has the keyboard, so tests click a field
 * first, or reach it with Tab, before they type. Where the caret stands is mostly seen from where
 * the next letter appears.
 */
#include <gmock/gmock.h>

#include "Stage.h"
#include "engine/ui/TextInput.h"

using namespace engine;
using testing::ElementsAre;

class TextInputTest : public testing::Test {
 protected:
  Stage stage{R"(
Name: 0,200 400x60
  + Graphic
  + TextInput label=Name/Frame/Label marks=Name/Frame/Label/Marks hint=Hint limit=12 done=Ring
  + Ear
  Hint: fill
  Frame: fill
    + Mask
    Label: fill
      + Text align=left size=40
      Marks: fill
        + TextMarks
Message: 0,-100 400x200
  + Graphic
  + TextInput label=Message/Label marks=Message/Label/Marks lines
  Label: fill
    + Text align=left stand=top wrap size=40
    Marks: fill
      + TextMarks
)"};
  // These references are read out of stage while the fixture is built, so stage has to be declared
  // above them.
  TextInput& name = stage.Get<TextInput>("Name");
  TextInput& message = stage.Get<TextInput>("Message");

  void Type(const std::string& text) { Input::Get().Type(text), stage.Step(); }
  void Press(std::initializer_list<Key> keys, bool shift = false) {
    // Each key gets a step of its own, whereas Type sends a whole text within one step.
    for (Key key : keys) stage.Press(key, shift);
  }
};

TEST_F(TextInputTest, WritesAtTheCaretAndTellsEachChange) {
  std::vector<std::string> told;
  name.GetChanged().AddListener([&](const std::string& text) { told.push_back(text); });
  Type("x");
  EXPECT_EQ(name.GetText(), "") << "nobody has the keyboard";
  EXPECT_TRUE(stage["Hint"].IsActive());
  stage.Click(stage.At("Name"));
  EXPECT_TRUE(Input::Get().IsTyping());
  Type("Jörg");
  EXPECT_FALSE(stage["Hint"].IsActive());
  // Two steps left from the end of "Jörg" put the caret behind the "ö", which goes as one letter
  // although it takes two bytes in UTF-8. That leaves "Jrg", and the "e" typed next makes it
  // "Jerg".
  Press({Key::Left, Key::Left, Key::Backspace});
  Type("e");
  Press({Key::End, Key::Backspace, Key::Home, Key::Delete});
  // Five entries for five changes: moving the caret with Left, Home and End tells nothing.
  EXPECT_THAT(told, ElementsAre("Jörg", "Jrg", "Jerg", "Jer", "er"));
}

TEST_F(TextInputTest, GoesAndDeletesByWords) {
  stage.Click(stage.At("Name"));
  // Makes the caret visible: types "|" where it stands, reads the text and deletes the mark again.
  // Text and caret stay as the keys left them, so each expectation below goes on from the one
  // before.
  const auto keys = [&](std::initializer_list<Key> keys) {
    Press(keys);
    Type("|");
    const std::string text = name.GetText();
    Press({Key::Backspace});
    return text;
  };
  name.SetText("Jö  bell c");
  EXPECT_EQ(keys({Key::End, Key::WordLeft}), "Jö  bell |c");
  EXPECT_EQ(keys({Key::WordLeft, Key::WordLeft}), "|Jö  bell c");
  // The caret is already at the start, so WordLeft changes nothing. WordRight then stops at the
  // end of a word, while WordLeft stops at the beginning of one.
  EXPECT_EQ(keys({Key::WordLeft, Key::WordRight}), "Jö|  bell c");
  EXPECT_EQ(keys({Key::WordRight}), "Jö  bell| c");
  EXPECT_EQ(keys({Key::WordBackspace}), "Jö  | c");
  // Between them the two deletions take the " c" behind the caret.
  EXPECT_EQ(keys({Key::WordDelete, Key::WordDelete}), "Jö  |");
}

TEST_F(TextInputTest, ReplacesWhatIsChosenAndKeepsItsLimit) {
  stage.Click(stage.At("Name"));
  Type("Ann\nBell");
  EXPECT_EQ(name.GetText(), "AnnBell") << "a single line";
  // With shift held, four steps left choose "Bell", which Cut removes and keeps for Paste.
  Press({Key::Left, Key::Left, Key::Left, Key::Left}, true);
  Press({Key::Cut});
  EXPECT_EQ(name.GetText(), "Ann");
  Press({Key::Home, Key::Paste});
  EXPECT_EQ(name.GetText(), "BellAnn");
  // Copies the seven letters of "BellAnn" and pastes them at the end. Fourteen would be too many,
  // so just the first five of the pasted ones fit.
  Press({Key::SelectAll, Key::Copy, Key::End, Key::Paste});
  EXPECT_EQ(name.GetText(), "BellAnnBellA") << "no more than twelve letters";
  Press({Key::SelectAll});
  // Everything is still chosen, so a single letter replaces it all.
  Type("é");
  EXPECT_EQ(name.GetText(), "é");
}

TEST_F(TextInputTest, TheKeyboardGoesWithEnterTheBackKeyATapElsewhereOrItsObject) {
  stage.Click(stage.At("Name"));
  Ear::Take();
  Press({Key::Enter});
  EXPECT_FALSE(Input::Get().IsTyping());
  EXPECT_THAT(Ear::Take(), ElementsAre("Name rings"));
  stage.Click(stage.At("Name"));
  Press({Key::Back});
  // The field uses up the back key, so the rest of the game does not see it pressed.
  EXPECT_FALSE(Input::Get().IsTyping() || Input::Get().WentBackDown());
  stage.Click(stage.At("Name"));
  // A corner of the screen, outside both fields.
  stage.Click({5, 5});
  EXPECT_FALSE(Input::Get().IsTyping());
  stage.Click(stage.At("Name"));
  stage["Name"].SetActive(false);
  EXPECT_FALSE(Input::Get().IsTyping());
}

TEST_F(TextInputTest, TabGoesToTheNextField) {
  stage.Click(stage.At("Name"));
  Press({Key::Tab});
  Type("Hello");
  EXPECT_EQ(message.GetText(), "Hello");
  EXPECT_TRUE(Input::Get().IsTyping());
  Press({Key::Tab}, true);
  Type("Ann");
  EXPECT_EQ(name.GetText(), "Ann");
}

TEST_F(TextInputTest, MovesBetweenLines) {
  stage.Click(stage.At("Message"));
  Type("first");
  // In a field with lines, Enter writes a line break instead of ending the input.
  Press({Key::Enter});
  Type("second");
  EXPECT_EQ(message.GetText(), "first\nsecond");
  // Up and Home lead to the start of "first", and Down keeps that column, so the star comes before
  // "second".
  Press({Key::Up, Key::End, Key::Home, Key::Down});
  Type("*");
  EXPECT_EQ(message.GetText(), "first\n*second");
}

TEST_F(TextInputTest, ALongLineMovesSoThatTheCaretIsSeen) {
  // Both fields have an object called Label. This test needs the one in Name, which lies in the
  // masked frame.
  auto& label = stage["Label"];
  stage.Click(stage.At("Name"));
  Type("WWWWWWWWWWWW");
  // Twelve wide letters at size 40 don't fit into 400, so the label is shifted left until its end
  // shows.
  EXPECT_LT(label.GetRect()->GetAnchoredPosition().x, 0);
  Press({Key::Home});
  EXPECT_EQ(label.GetRect()->GetAnchoredPosition().x, 0);
  Press({Key::End});
  // End has shifted the label again. Deleting everything must bring it back to 0, too.
  Press({Key::SelectAll, Key::Delete});
  EXPECT_EQ(label.GetRect()->GetAnchoredPosition().x, 0);
}

TEST_F(TextInputTest, APointerPutsTheCaretAndChooses) {
  name.SetText("WWWW");
  auto& label = stage.Get<Text>("Label");
  // The place on the screen just behind the given number of letters.
  auto at = [&](int letter) {
    return stage.screen->Get<Canvas>()->ToScreen(label->ToWorld({label.GetCaret(letter).x, 0, 0}));
  };
  stage.Down(at(1));
  stage.Move(at(3));
  stage.Up(at(3));
  // Dragging from behind the first letter to behind the third has chosen the two in the middle,
  // and the dash replaces them.
  Type("-");
  EXPECT_EQ(name.GetText(), "W-W");
}

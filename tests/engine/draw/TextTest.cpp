/*
 * Draws single texts and judges them by the box around their ink, by their carets and by the sizes
 * they report. ShowText replaces the last scene with a new one, and FindInk scans the picture that
 * comes out. The language is shared by all texts, so the tests that try several return to English.
 * Where glyph pages run full, pictures from before and after are compared pixel by pixel.
 */
#include "engine/draw/Picture.h"
#include "engine/draw/Text.h"
#include "engine/letters/Font.h"

using namespace engine;

class TextTest : public PictureTest {
 protected:
  // The rows and columns between which something is drawn, from the middle.
  Rect FindInk() {
    auto picture = TakePicture(display);
    // The limits start the wrong way round, so the first pixel found replaces them all; a picture
    // without ink gives a negative width.
    int left = 999, right = -999, low = 999, high = -999;
    for (int y = 0; y < picture.height; ++y) {
      for (int x = 0; x < picture.width; ++x) {
        // Judged by blue alone: white letters and blue outlines count, red ones don't.
        if ((picture.argb[std::size_t(y * picture.width + x)] & 0xFF) < 0x60) continue;
        // Left and low are a pixel's near edges, right and high its far ones, so that a single
        // pixel at column 100 gives 0 to 1 and a width of 1.
        left = std::min(left, x - 100), right = std::max(right, x - 99);
        low = std::min(low, 49 - y), high = std::max(high, 50 - y);
      }
    }
    return {float(left), float(low), float(right - left), float(high - low)};
  }
  static void ExpectSame(const std::vector<std::uint32_t>& picture, const std::vector<std::uint32_t>& other) {
    for (std::size_t i = 0; i < other.size(); ++i) ASSERT_COLOR(int(picture[i]), int(other[i])) << i;
  }
  Text& ShowText(const std::string& fields, const std::string& place = "center 0,0 180x90") {
    // Otherwise the old words would still be drawn, and FindInk would measure both.
    if (screen) screen->Destroy();
    Show("  Words: " + place + "\n    + Text " + fields + "\n");
    return Find<Text>("Words");
  }
};

TEST_F(TextTest, StandsOnTheMiddleOfItsCapitals) {
  for (std::string font : {"title", "number"}) {
    ShowText("text=HHH size=40 font=" + font);
    Rect ink = FindInk();
    EXPECT_NEAR(ink.Center().x, 0, 1.5) << font;
    EXPECT_NEAR(ink.Center().y, 0, 1) << font;
    EXPECT_NEAR(ink.height, 28, 4) << font;
    ShowText("text=Hgy size=40 font=" + font);  // what hangs below the line moves nothing
    EXPECT_NEAR(FindInk().Top(), ink.Top(), 1) << font;
  }
  ShowText("text=HH size=30 align=left stand=top");
  // The box is 180 wide, so its edges are at -90 and 90; the tolerance leaves room for the space
  // beside a letter.
  EXPECT_NEAR(FindInk().x, -90, 3);
  EXPECT_GT(FindInk().y, 10);
  ShowText("text=HH size=30 align=right stand=bottom");
  EXPECT_NEAR(FindInk().Right(), 90, 3);
  EXPECT_LT(FindInk().Top(), -10);
}

TEST_F(TextTest, WritesTheLettersOfAllLanguages) {
  struct Case {
    const char *language, *text;
  };
  for (auto [language, text] : std::initializer_list<Case>{{"en", "1\u2009000"},
                                                           {"de", "Grüße"},
                                                           {"tr", "İğne Şık"},
                                                           {"ru", "Джекпот"},
                                                           {"ja", "ビンゴ漢字"},
                                                           {"ko", "빙고"},
                                                           {"zh-CN", "宾果游戏"},
                                                           {"zh-TW", "賓果遊戲"},
                                                           {"en", "名前 Имя 이름"},
                                                           {"en", "محمد علي"},
                                                           {"en", "שלום"},
                                                           {"en", "สวัสดี"},
                                                           {"en", "😀❤️"},
                                                           {"ja", "👍🏽🇩🇪"},
                                                           {"ko", "– × – ×"},  // its font lists them, but empty
                                                           {"ko", "Имя"}}) {
    // Set before the text is made, as the same signs may come from other fonts in another
    // language.
    SetTextLanguage(language);
    ShowText("text=\"" + std::string(text) + "\" size=28");
    Rect written = FindInk();
    EXPECT_GT(written.width, 40) << language;
    // A letter that no font has comes out as the same box for all.
    ShowText("text=\"\U000E0FFF\U000E0FFF\" size=28");
    // The width alone proves little, as boxes have one too; the ink must also differ from that of
    // two letters without a glyph.
    EXPECT_NE(written, FindInk()) << language;
  }
  SetTextLanguage("en");
}

TEST_F(TextTest, CaretsStandWhereALetterBegins) {
  auto& text = ShowText("text=\"נעה\" size=30");
  // Hebrew letters take two bytes each and run from right to left, so a later byte has its caret
  // further left.
  for (int byte : {0, 2, 4}) EXPECT_GT(text.GetCaret(byte).x, text.GetCaret(byte + 2).x) << byte;
  // The way back from a place to its byte, the end of the text at 6 included.
  for (int byte : {0, 2, 4, 6}) EXPECT_EQ(text.FindCaret(text.GetCaret(byte)), byte);
}

TEST_F(TextTest, TowersOfMarksStayOnTheirLine) {
  std::string tower = "ก";
  for (int i = 0; i < 60; ++i) tower += "้";
  ShowText("text=\"" + tower + "\" size=20");
  // Sixty marks piled up would rise far beyond this, over whatever stands above.
  EXPECT_LT(FindInk().height, 60);
}

TEST_F(TextTest, NumbersFitIntoCellsInAllLanguages) {
  std::set<float> widths;
  for (const char* language : {"en", "ru", "ja", "ko", "zh-CN"}) {
    SetTextLanguage(language);
    widths.insert(ShowText("text=\"48\" size=40 font=card").GetPreferredWidth());
  }
  SetTextLanguage("en");
  // One entry means that the widths are equal to the last bit, whichever language is set.
  EXPECT_EQ(widths.size(), 1u);
}

TEST_F(TextTest, WrapsAndMeasures) {
  auto& text = ShowText("text=\"one two three\" size=20 wrap", "center 0,0 60x90");
  float line = 20 * 1.15f;
  // Each word gets a line of its own in a width of 60, and a line is 1.15 times the size, here 23.
  EXPECT_NEAR(text.GetPreferredHeight(), 3 * line, 0.1f);
  text.SetText("one\ntwo");
  EXPECT_NEAR(text.GetPreferredHeight(), 2 * line, 0.1f);
  text.SetText("一二三四五六七八九。");  // no spaces; the full stop may not begin a line
  EXPECT_NEAR(text.GetPreferredHeight(), 4 * line, 0.1f);
  text.SetText("一二三四五六!”");
  EXPECT_NEAR(text.GetPreferredHeight(), 3 * line, 0.1f) << "nor may what closes a sentence";
  text.SetText("一二三四");  // three to a line would leave one alone
  EXPECT_NEAR(text.GetPreferredHeight(), 2 * line, 0.1f);
  // Three and one would need two lines as well, but be 60 wide, so it is the width that tells them
  // apart.
  EXPECT_NEAR(text.GetPreferredWidth(), 2 * 20, 2) << "two and two";
  text.SetText("unbreakable");
  EXPECT_NEAR(text.GetPreferredHeight(), line, 0.1f) << "a long word is never cut";
  // It sticks out of its box instead.
  EXPECT_GT(text.GetPreferredWidth(), 60);
  text.SetText("");
  EXPECT_EQ(text.GetPreferredWidth(), 0);
}

TEST_F(TextTest, ShrinksUntilItFits) {
  auto& text = ShowText("text=\"A long title\" size=60 shrink=10", "center 0,0 100x40");
  EXPECT_LE(FindInk().width, 101);
  EXPECT_GT(FindInk().width, 80) << "no smaller than need be";
  text.SetText("A");
  Step();
  // Capitals are about 0.7 of the size, so 42 means that the full 60 is back.
  EXPECT_NEAR(FindInk().height, 42, 4) << "and grows again";
  text.SetText("000,000");
  Step();
  const float height = FindInk().height;
  text.SetText("111,111");
  Step();
  // The ones are narrower and could be larger, but the same pattern of digits keeps the size found
  // for the zeros.
  EXPECT_NEAR(FindInk().height, height, 1.5) << "but not while a number rolls";
  // A text of another pattern in between makes the size be sought anew, so that 111,111 then gets
  // the larger one it has room for.
  text.SetText("1");
  Step();
  text.SetText("111,111");
  Step();
  EXPECT_GT(FindInk().height, height + 2);
  text.SetText("112,345");  // which doesn't fit any more
  Step();
  // Back to the height that 000,000 had, rather than to the largest at which these very digits
  // fit.
  EXPECT_NEAR(FindInk().height, height, 1.5) << "as small as the widest one needs it, so that it shrinks only once";
}

TEST_F(TextTest, StaysAsItIsWhenTheLettersOfOthersFillTheirPage) {
  Show(
      "  Words: center 0,20 180x40\n    + Text text=Bingo size=30\n"
      "  Others: center 0,-20 180x40\n    + Text size=30\n");
  const auto before = TakePicture(display).argb;
  auto& others = Find<Text>("Others");
  others.SetText("ABCDEFGHIJKLMNOPQRSTUVWXYZ");
  // 26 letters in 70 sizes are 1820 glyphs, far more than the one word beside them needs. Its own
  // glyphs must survive this or be made again.
  for (int size = 20; size < 90; ++size) {
    others.SetSize(float(size));
    Step();
  }
  others.SetText("");
  Step();
  const auto after = TakePicture(display).argb;
  ExpectSame(after, before);
}

TEST_F(TextTest, FindsRoomForItsLettersHoweverLargeTheyAre) {
  const auto draw = [this](const std::string& fields) {
    SetTextLanguage("en");  // after which all texts are made anew
    ShowText(fields);
    return TakePicture(display).argb;
  };
  const auto before = draw("text=Bingo size=30");
  // A single letter is now higher than the whole screen, so its glyph needs much more room than
  // usual; the small text drawn afterwards must not suffer from it.
  draw("text=ABCDEFGHIJKLMNOPQRSTUVWXYZ size=300 align=left outline=#0000FF");
  EXPECT_GT(FindInk().height, 90);
  ExpectSame(draw("text=Bingo size=30"), before);  // as sharp as ever
}

TEST_F(TextTest, ColoursWordsAndEdges) {
  auto& text = ShowText("text=\"<color=#FF0000>I</color>I <b>\" size=60 rich");
  EXPECT_EQ(text.GetCaret(0).x, text.GetCaret(15).x) << "marks take no room";
  Rect ink = FindInk();
  // A little to the right of the caret, to hit the stem of the letter and not the gap before it.
  auto stroke = [&](int byte) { return int(text.GetCaret(byte).x + 8); };
  EXPECT_COLOR(At(stroke(15), 0), 0xFF0000);
  EXPECT_COLOR(At(stroke(24), 0), 0xFFFFFF);
  // The <b> isn't understood and is written out as it stands, which makes the line this wide.
  EXPECT_GT(ink.width, 90) << "what is no colour stays";

  ShowText("text=I size=60 color=#FFFFFF outline=#0000FF");
  EXPECT_COLOR(At(0, 0), 0xFFFFFF);
  // The outline is blue, so FindInk counts it, and its lowest rows belong to the edge and not to
  // the letter.
  EXPECT_COLOR(At(0, int(FindInk().y) + 3), 0x0000FF) << "the lip below";
}

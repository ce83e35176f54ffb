/*
 * Lays out short texts and checks where letters stand when Hebrew meets Latin and digits, and
 * where lines end when space is short. Both tests turn the letters into something easy to compare:
 * byte offsets from left to right, or the text with a bar at each break. Offsets count UTF-8
 * bytes, two for a Hebrew letter.
 */
#include <gtest/gtest.h>

#include "engine/letters/TextLayout.h"

using namespace engine;

TEST(TextLayoutTest, WritesEachLanguageFromTheSideItIsReadFrom) {
  // The letters as they stand, from the left and line by line, by the byte at which each begins in the text.
  const auto places = [](const char* text, float width = 0) {
    const TextLayout layout({text, FontUse::title, false, 10, 0, 1, width, 0, width > 0, TextAlign::left});
    std::vector<std::pair<Vec2, int>> standing;
    for (auto& letter : layout.letters) standing.push_back({letter.pen, letter.byte});
    // y grows downwards, so this gives the lines from the top, each from the left.
    std::ranges::stable_sort(standing, [](auto& a, auto& b) {
      return a.first.y == b.first.y ? a.first.x < b.first.x : a.first.y < b.first.y;
    });
    std::vector<int> bytes;
    for (auto& [pen, byte] : standing) bytes.push_back(byte);
    return bytes;
  };
  EXPECT_EQ(places("No a"), (std::vector{0, 1, 2, 3}));
  // The Hebrew letters begin at 0 and 2, the space at 4 and L at 5; read from the right, L ends up
  // leftmost.
  EXPECT_EQ(places("נע L"), (std::vector{5, 4, 2, 0})) << "with its space";
  EXPECT_EQ(places("נע 12"), (std::vector{5, 6, 4, 2, 0})) << "numbers are read from the left everywhere";
  EXPECT_EQ(places("a נע"), (std::vector{0, 1, 4, 2}));
  EXPECT_EQ(places("נע\nבד"), (std::vector{2, 0, 7, 5}));
  EXPECT_EQ(places("נענענע בד", 30), (std::vector{10, 8, 6, 4, 2, 0, 15, 13})) << "the first words stand on top";
}

TEST(TextLayoutTest, EndsLinesBetweenWordsAlsoWithoutSpaces) {
  const auto lines = [](const std::string& text, float letters) {
    const TextLayout layout({text, FontUse::title, false, 10, 0, 1, letters * 10, 0, true, TextAlign::left});
    std::string broken;
    for (std::size_t i = 0; i < layout.letters.size(); ++i) {
      auto& letter = layout.letters[i];
      if (i > 0 && letter.pen.y > layout.letters[i - 1].pen.y) broken += '|';
      // A letter's text runs up to the next letter's byte, so bytes without a letter of their own
      // stay with the one before.
      const std::size_t end = i + 1 < layout.letters.size() ? layout.letters[i + 1].byte : text.size();
      broken += text.substr(letter.byte, end - letter.byte);
    }
    return broken;
  };
  // 9.5 leaves room for nine letters, yet the line ends after three, where a word does.
  EXPECT_EQ(lines("番号を入力してください。", 9.5f), "番号を|入力してください。");
  EXPECT_EQ(lines("今日もお友達のプレゼント", 8.5f), "今日もお友達の|プレゼント");
  EXPECT_EQ(lines("終わり。また明日", 5.5f), "終わり。|また明日") << "a sentence is over before hiragana, too";
  EXPECT_EQ(lines("賞品を受け取る", 5.5f), "賞品を|受け取る") << "two verbs in one";
  EXPECT_EQ(lines("画像を読み込み中", 6.5f), "画像を|読み込み中");
  EXPECT_EQ(lines("もう一度お試しください", 9.5f), "もう一度|お試しください") << "polite words begin with hiragana";
  EXPECT_EQ(lines("新しい目標", 4.5f), "新しい|目標") << "an adjective is a word by itself";
  EXPECT_EQ(lines("ああああああああ", 3.5f), "あああ|あああ|ああ") << "no word may stand out over its place";
  EXPECT_EQ(lines("輸入驗證碼後繼續", 5.5f), "輸入驗證碼|後繼續") << "Chinese ends its lines anywhere";
}

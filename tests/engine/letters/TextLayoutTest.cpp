#include <gtest/gtest.h>

#include "engine/letters/TextLayout.h"

using namespace engine;

TEST(TextLayoutTest, WritesEachLanguageFromTheSideItIsReadFrom) {
  // The letters as they stand, from the left and line by line, by the byte at which each begins in the text.
  const auto places = [](const char* text, float width = 0) {
    const TextLayout layout({text, FontUse::title, false, 10, 0, 1, width, 0, width > 0, TextAlign::left});
    std::vector<std::pair<Vec2, int>> standing;
    for (auto& letter : layout.letters) standing.push_back({letter.pen, letter.byte});
    std::ranges::stable_sort(standing, [](auto& a, auto& b) {
      return a.first.y == b.first.y ? a.first.x < b.first.x : a.first.y < b.first.y;
    });
    std::vector<int> bytes;
    for (auto& [pen, byte] : standing) bytes.push_back(byte);
    return bytes;
  };
  EXPECT_EQ(places("No a"), (std::vector{0, 1, 2, 3}));
  EXPECT_EQ(places("נע L"), (std::vector{5, 4, 2, 0})) << "with its space";
  EXPECT_EQ(places("נע 12"), (std::vector{5, 6, 4, 2, 0})) << "numbers are read from the left everywhere";
  EXPECT_EQ(places("a נע"), (std::vector{0, 1, 4, 2}));
  EXPECT_EQ(places("נע\nבד"), (std::vector{2, 0, 7, 5}));
  EXPECT_EQ(places("נענענע בד", 30), (std::vector{10, 8, 6, 4, 2, 0, 15, 13})) << "the first words stand on top";
}

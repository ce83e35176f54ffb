/*
 * Checks that counting and cutting UTF-8 text goes by whole characters, not by bytes.
 */
#include <gtest/gtest.h>

#include "engine/base/Letters.h"

TEST(Letters, AreNeverCutApart) {
  const std::string name = "Zoë 🐙!";
  EXPECT_EQ(engine::CountLetters(name), 6u);
  EXPECT_EQ(engine::FirstLetters(name, 3), "Zoë");
  EXPECT_EQ(engine::FirstLetters(name, 5), "Zoë 🐙");
  EXPECT_EQ(engine::FirstLetters(name, 9), name);
  EXPECT_EQ(engine::FirstLetters(name, 0), "");
  // The literal is split because \x would take c and d as further hex digits.
  EXPECT_EQ(engine::FirstLetters("\xAB"
                                 "cd",
                                 2),
            "\xAB"
            "c")
      << "damaged";
}

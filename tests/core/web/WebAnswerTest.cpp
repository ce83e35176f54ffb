/*
 * Hands ReadAnswer successful and failed responses and compares the JSON it returns, as text, with
 * "none" where it returns nothing.
 */
#include <gtest/gtest.h>

#include "core/web/WebAnswer.h"

TEST(WebAnswer, IsNoneWhenTheServiceDidNotDoIt) {
  const auto read = [](const std::string& text, bool success = true) {
    const auto answer = ReadAnswer(WebResponse(success, text, ""));
    return answer ? engine::JsonText(*answer) : "none";
  };
  // A null error and a status of 200 are no refusal.
  EXPECT_EQ(read(R"({"coins":5,"error":null,"status":200})"), R"({"coins":5,"error":null,"status":200})");
  for (std::string refusal : {"", "<html>Welcome to our hotel", R"({"error":"busy"})", R"({"status":503})"})
    EXPECT_EQ(read(refusal), "none");
  EXPECT_EQ(read("{}", false), "none");
  EXPECT_EQ(read(std::string(100'000, '[')), "none");
  // These brackets are balanced, so the text can't be refused as cut off.
  EXPECT_EQ(read(std::string(100'000, '[') + std::string(100'000, ']')), "none") << "no depth ends the game";
}

/*
 * Sends a support letter to the local server and reads it back from the database, to show that
 * quotes, line breaks, markup and characters beyond ASCII arrive unchanged along with the player's
 * ID and the version.
 */
#include <gtest/gtest.h>

#include "accounts/support/HDKController.h"
#include "kit/AccountServices.h"
#include "kit/CapturedLog.h"

using services::Trouble;

class HDKControllerTest : public ServicesTest {};

TEST_F(HDKControllerTest, OpensACaseWithTheLetterAsItWasTyped) {
  AccountDevice phone(m_server);
  CapturedLog log;
  phone.Login();
  HDKController support(
      m_server.Url("/feedback"), "Lumora", "1.2.3", [&] { return phone.login.GetUserID(); },
      [&](auto request) { phone.Send(*request, request); });
  const std::string letter = "It's \"great\"!\n\\ <b>Größe</b> 🎉 '; DROP TABLE support_cases; --";
  auto send = [&] {
    return phone.Await([&](auto done) {
      support.SendFeedback("Amara", "a@b.de", letter, "7", "Lumora Issue", [done](bool error, auto&) { done(error); });
    });
  };
  // The callback passes on whether there was an error, so false means that the letter was sent.
  EXPECT_FALSE(send());
  auto rows = m_server.GetDatabase().Run("SELECT letter FROM support_cases");
  ASSERT_EQ(rows.size(), 1u);
  const auto stored = engine::ParseJsonValue(rows[0].Text(0));
  EXPECT_EQ(stored["text"], letter);
  EXPECT_EQ(stored["guid"], phone.login.GetUserID());
  EXPECT_EQ(stored["version"], "1.2.3");

  // A lost reply counts as an error too, because the game can't know whether the case was opened.
  for (auto trouble : {Trouble::Fail, Trouble::Rubbish, Trouble::LoseReply}) {
    m_server.Disturb(trouble, "/feedback");
    EXPECT_TRUE(send());
  }
}

/*
 * Presses the button that deletes an account and checks what is left on the server and on the
 * device. A deletion first unlinks the login, then asks for the scrub, and at last wipes the
 * device. Until the login is gone, a failure means that the whole is tried again; afterwards only
 * the scrub is left to ask for, and the device is wiped even if that fails.
 */
#include <gmock/gmock.h>

#include "accounts/support/AccountDeletion.h"
#include "kit/AccountServices.h"
#include "kit/CapturedLog.h"

using services::Trouble;
using testing::ElementsAre;

namespace {

class AccountDeletionTest : public ServicesTest {
 protected:
  // What one press on the button came to, and what was asked for it.
  std::string Press() {
    std::string outcome;
    // The callback is set anew for each press, because it refers to the outcome of this one.
    m_wipe = [&] { outcome = "wiped"; };
    // Calls from the login or an earlier press are thrown away, so m_calls holds what this press
    // asked for.
    m_server.TakeCalls();
    m_deletion.Start([&] { outcome = "failed"; });
    m_phone.WaitFor([&] { return !outcome.empty(); });
    m_calls.clear();
    for (auto& call : m_server.TakeCalls()) m_calls.push_back(call.path + " " + call.body);
    return outcome;
  }

  AccountDevice m_phone{m_server};
  CapturedLog m_log;
  std::function<void()> m_wipe;
  AccountDeletion m_deletion{m_phone.login,
                             {.scrubRequestURL = m_server.Url("/scrub"), .gameID = "lumora"},
                             [this](auto request) { m_phone.Send(*request, request); },
                             [this] { m_wipe(); }};
  std::vector<std::string> m_calls;
};

}  // namespace

TEST_F(AccountDeletionTest, ForgetsThePlayerEverywhere) {
  m_phone.Login();
  const std::string player = m_phone.login.GetUserID();
  auto& database = m_server.GetDatabase();
  database.Run(
      "INSERT INTO scores (board, entity, data, score)"
      " VALUES ('castle|daily|1', ?, '', 100), ('castle|daily|1', 'another', '', 50)",
      {player});
  m_server.GetEvents().Run("INSERT INTO events (id, player) VALUES ('1', ?), ('2', 'another')", {player});
  EXPECT_FALSE(AccountDeletion::IsUnfinished());
  EXPECT_EQ(Press(), "wiped");
  EXPECT_THAT(m_calls, testing::Contains(R"(/scrub {"game_id":"lumora"})"));
  EXPECT_TRUE(database.Run("SELECT 1 FROM credentials WHERE player = ?", {player}).empty());
  // The rows of the other player have to survive, in the scores as well as in the events.
  const auto ranked = database.Run("SELECT entity FROM scores");
  ASSERT_EQ(ranked.size(), 1u);
  EXPECT_EQ(ranked[0].Text(0), "another");
  EXPECT_EQ(m_server.GetEvents().Run("SELECT 1 FROM events").size(), 1u);
}

TEST_F(AccountDeletionTest, TriesTheWholeAgainWhileTheLoginIsThere) {
  m_phone.Login();
  for (const auto trouble : {Trouble::Fail, Trouble::Rubbish}) {
    m_server.Disturb(trouble, "/auth/unlink");
    EXPECT_EQ(Press(), "failed");
    // The login still exists, so there is nothing for the next start to finish.
    EXPECT_FALSE(AccountDeletion::IsUnfinished());
  }
  EXPECT_EQ(Press(), "wiped") << "also when the services have forgotten the player already";
}

TEST_F(AccountDeletionTest, EndsWithTheDeviceOnceTheLoginIsGone) {
  m_phone.Login();
  m_server.Disturb(Trouble::Rubbish, "/scrub");
  EXPECT_EQ(Press(), "failed");
  EXPECT_TRUE(AccountDeletion::IsUnfinished()) << "the next start goes on from here";
  // This time the scrub fails outright, yet the device is wiped, and no second unlink is asked
  // for.
  m_server.Disturb(Trouble::Fail, "/scrub");
  EXPECT_EQ(Press(), "wiped");
  EXPECT_THAT(m_calls, ElementsAre(R"(/scrub {"game_id":"lumora"})"));
}

TEST_F(AccountDeletionTest, WorksForLinkedAccountsToo) {
  m_phone.Login();
  m_phone.Link();
  EXPECT_EQ(Press(), "wiped");
}

/*
 * Posts messages between players, first with an inbox that lives in the player's own inventory,
 * then with one behind a service. OlderInboxTest needs no server: a post is kept as an inventory
 * item, and its callback has run by the time PostMessage returns. OlderInboxServiceTest switches
 * the feature inbox_backend on, after which messages go through m_server and Settle has to run
 * before answers are looked at. What was posted before the switch has to reach the service later,
 * once.
 */
#include <gmock/gmock.h>

#include "economy/messages/Inbox.h"
#include "kit/CapturedLog.h"
#include "kit/MailGame.h"
#include "kit/ServicesTest.h"
#include "refdata/records/SettingRecords.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int kWeek = 604800;

std::vector<std::string> Subjects(const std::vector<InboxMessageData>& messages) {
  std::vector<std::string> subjects;
  for (auto& message : messages) subjects.push_back(message.subject);
  return subjects;
}

// The store is a second view of the same inventory that the game's inbox writes to, so it shows
// what was really kept. The string told gathers one sign per callback, which shows both the
// results and how often they came.
struct OlderInboxTest : testing::Test {
  void Post(const std::string& subject) {
    game->m_inbox->PostMessage("Amara", {"ben", "cleo"}, subject, "text", "gift", "{}",
                               [this](bool success) { told += success ? "+" : "-"; });
  }
  std::vector<std::string> Unread() { return Subjects(store.GetUnreadFakeMessages()); }
  void PassTime(int seconds) { game->m_time->Configure(0, 0, game->GetTime() + seconds); }

  RealGame game;
  FakeBackendInventoryObject store{*game->m_inventory, [this] { return game->GetTime(); }};
  std::string told;
};

}  // namespace

TEST_F(OlderInboxTest, KeepsMessagesWithTheirSenderForAWeek) {
  Post("first");
  Post("second");
  // Two posts to two receivers make two messages, not four; the copy that is kept names the first
  // receiver.
  ASSERT_EQ(game->m_inbox->GetMessages().size(), 2u);
  const auto first = game->m_inbox->GetMessages().front();
  EXPECT_EQ(first.id.size(), 36u);
  EXPECT_EQ(first.from + ">" + first.to, "player>ben");
  EXPECT_EQ(first.expiration, game->GetTime() + kWeek);
  EXPECT_EQ(told, "++");
  game->m_inbox->MarkMessagesAsRead({first.id, "unknown"}, [this](bool) { told += "."; });
  // One call with two ids answers twice, also for the id that nobody knows.
  EXPECT_EQ(told, "++..");
  EXPECT_THAT(Unread(), ElementsAre("second"));
  Post("third");
  EXPECT_THAT(Unread(), ElementsAre("third", "second")) << "in the place of what was read";
  // The expiration is the time of the post plus a week, and at exactly that second a message is
  // already gone.
  PassTime(kWeek);
  EXPECT_THAT(Unread(), IsEmpty());
  // The third message took over the item of the one that was read, so a third item was never
  // needed.
  EXPECT_FALSE(game->m_inventory->HasItem("inbox_2"));
  EXPECT_THAT(game->requests, IsEmpty());
}

TEST_F(OlderInboxTest, MakesRoomForTheLatest) {
  // Posts are a second apart, which gives them an order in time; the twenty-first must push one
  // out and come first.
  for (int i = 0; i < 21; ++i, PassTime(1)) Post(std::to_string(i));
  EXPECT_EQ(Unread().size(), 20u);
  EXPECT_EQ(Unread().front(), "20");
}

TEST_F(OlderInboxTest, TellsWhoFindsNoRoom) {
  CapturedLog log;
  game->m_inventory->Cleanup();  // nothing can be kept now
  Post("lost");
  EXPECT_EQ(told, "-");
}

TEST_F(OlderInboxTest, TidiesUpDamagedItems) {
  CapturedLog log;
  Post("message");
  const auto item = game->m_inventory->GetItem("inbox_0");
  const std::string old = R"({"id": "1", "expiration": )" + std::to_string(game->GetTime() + 1) + "}";
  item->SetItemTrait("inbox_msg_0", old);
  // Called for what it does on the way: reading also clears messages that have run out. This one
  // has a second left and must stay.
  Unread();
  EXPECT_EQ(item->GetTraitString("inbox_msg_0"), old);
  PassTime(1);
  Unread();
  EXPECT_EQ(item->GetTraitString("inbox_msg_0"), "");
  item->SetItemTrait("msg_type", "");
  log.Take();
  EXPECT_THAT(Unread(), IsEmpty());
  EXPECT_THAT(log.Take(), ElementsAre("error: Error bad type in inbox msg item, deleting item"));
  // The broken item was deleted by the first reading, so the second finds nothing to complain
  // about.
  EXPECT_THAT(Unread(), IsEmpty());
  EXPECT_THAT(log.Take(), IsEmpty());
}

// ---------- with the service

namespace {

struct OlderInboxServiceTest : ServicesTest {
  // From now on, as if the next load had brought it.
  static void OpenService(MailGame& game) {
    RDFeature feature;
    feature.reference = "inbox_backend";
    static_cast<LMDataStoreController*>(game->m_dataStoreController)->Data().Features_2_1->SetDocuments({feature});
    // The table alone changes nothing for a running game; this call makes it notice the feature,
    // and Settle then lets the requests that follow come to an end.
    game->OnDataUpdated();
    game.Settle();
  }
  std::vector<std::string> BensGifts() {
    MailGame ben(m_server, "ben");
    OpenService(ben);
    // Empty until the callback runs, so a missing answer is not mistaken for a failure.
    std::optional<bool> success;
    ben->m_inbox->QueryData([&](bool answer) { success = answer; });
    ben.Settle();
    EXPECT_EQ(success, true);
    return Subjects(ben->m_inbox->GetMessages());
  }
  CapturedLog log;
};

}  // namespace

// Three messages wait without a service, and the first sending of one fails. Amara's game ends at
// the close of each block, so the message left over has to outlive it. The next game delivers it,
// which puts it last in Ben's list, and the one after that must not send it again.
TEST_F(OlderInboxServiceTest, IsSentWhatWasLeftOnce) {
  {
    MailGame amara(m_server, "amara");
    for (auto* subject : {"first", "second", "third"})
      amara->m_inbox->PostMessage("", {"ben"}, subject, "", "gift", "");
    amara.Load();
    for (auto& call : m_server.TakeCalls()) EXPECT_FALSE(call.path.starts_with("/inbox")) << "it has no service yet";
    m_server.Disturb(services::Trouble::Fail, "/inbox/send_gifts");
    OpenService(amara);
  }
  EXPECT_THAT(BensGifts(), ElementsAre("second", "third"));
  for (int i = 0; i < 2; ++i) {
    {
      MailGame amara(m_server, "amara");
      m_server.Disturb(services::Trouble::Fail, "/inbox/get_gifts");  // it was sent all the same
      OpenService(amara);
      m_server.Calm();
    }
    EXPECT_THAT(BensGifts(), ElementsAre("second", "third", "first"));
  }
}

TEST_F(OlderInboxServiceTest, MarksWhatWasReadAndSeen) {
  MailGame amara(m_server, "amara");
  OpenService(amara);
  std::string told;
  auto note = [&](bool success) { told += success ? "+" : "-"; };
  amara->m_inbox->PostMessage("Amara", {"amara"}, "to myself", "", "gift", "", note);
  amara->m_inbox->PostMessage("Amara", {}, "to nobody", "", "gift", "", note);
  amara.Settle();
  // The two requests may be answered in either order; the one without a receiver fails.
  EXPECT_THAT(told, testing::AnyOf("+-", "-+"));
  const std::string id = amara->m_inbox->GetMessages().at(0).id;
  amara->m_inbox->MarkMessagesAsRead({id}, note);
  amara->m_inbox->MarkMessagesAsSeen({id}, note);
  amara.Settle();
  // The first round sees the marks as the game holds them, the second sees them after a fresh
  // query, which must not bring back the unread state.
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(amara->m_inbox->GetMessages().at(0).isRead);
    EXPECT_TRUE(amara->m_inbox->GetMessages().at(0).isSeen);
    amara->m_inbox->QueryData();
    amara.Settle();
  }
}

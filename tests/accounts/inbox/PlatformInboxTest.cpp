/*
 * Drives PlatformInbox through three functions that the fixture hands it: one collects its
 * requests, one gives a fixed time, one notes the gifts it wants to show. A request stays open
 * until a test calls Answer, which serves the one that has waited longest, so the test decides
 * when replies come. Results are compared as short texts: Unread lists messages, Told lists what
 * the callbacks heard.
 */
#include <gmock/gmock.h>

#include "accounts/inbox/PlatformInbox.h"
#include "core/web/WebRequest.h"
#include "engine/base/DateTime.h"
#include "kit/CapturedLog.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Code = PlatformInboxResponseCode;

namespace {

// Unix seconds. It is large enough that adding a ttl of 2147483647 passes the end of a 32-bit int.
constexpr int kNow = 1'780'000'000;

class PlatformInboxTest : public testing::Test {
 protected:
  // To the oldest request, whose address is answered.
  std::string Answer(const std::string& text, bool success = true) {
    // The copy keeps the request alive, and it leaves the list before it is answered, because
    // OnComplete may send the next request and so append to the same list.
    auto request = m_requests.front();
    m_requests.erase(m_requests.begin());
    request->OnComplete(WebResponse(success, text, text), *request);
    return request->endpointUrl;
  }
  // Takes the messages as bare JSON objects with commas between them. No other request may be
  // waiting, or Answer would serve that one and the address would not match.
  void Fill(const std::string& messages) {
    inbox.QueryData();
    EXPECT_EQ(Answer(R"({"messages": [)" + messages + "]}"), "base/messages");
  }
  std::vector<std::string> Unread() {
    std::vector<std::string> ids;
    for (auto& message : inbox.GetUnreadMessages()) ids.push_back(message->msgData.id + " " + message->From());
    return ids;
  }
  // The trailing auto... swallows whatever else a callback is given, so one helper fits queries,
  // posts and marks.
  auto Note(const std::string& name) {
    return [this, name](Code code, auto...) { m_told.push_back(name + " " + std::to_string(int(code))); };
  }
  // Empties the list as it reads it, so each check sees just what was told since the last one.
  std::vector<std::string> Told() { return std::exchange(m_told, {}); }

  // These lists stand before the inbox because its functions write to them: members are destroyed
  // in reverse order, so the lists outlive it.
  std::vector<std::shared_ptr<WebRequest>> m_requests;
  std::vector<std::string> m_told, m_toasts;
  CapturedLog m_log;
  PlatformInbox inbox{"base",
                      [this](auto request) { m_requests.push_back(request); },
                      {.GetTime = [] { return kNow; },
                       .ShowGift =
                           [this](auto& gift) {
                             m_toasts.push_back(gift.msgData.id);
                             return gift.msgData.id != "shown";
                           }}};
};

std::string At(int time) { return engine::DateTime::FromUnix(time).ToIso(); }

}  // namespace

// A message is over once created_at plus ttl is reached: made 10 seconds ago, a ttl of 10 is over
// now and one of 11 has a second left. The sum for "numbered" doesn't fit an int, yet it has to be
// listed. An unreadable created_at means no end, and entries that are no proper message are passed
// over without spoiling the rest.
TEST_F(PlatformInboxTest, ListsWhatIsUnreadAndNotOver) {
  Fill(R"({"id": "old", "ttl": 10, "created_at": ")" + At(kNow - 10) + R"("},
          {"id": "new", "ttl": 11, "created_at": ")" +
       At(kNow - 10) + R"("},
          {"id": "read", "read": true, "ttl": 99, "created_at": ")" +
       At(kNow) + R"("},
          {"id": "named", "ttl": 99, "created_at": ")" +
       At(kNow) + R"(", "user_from": {"id": "7", "name": "Amara"}},
          {"id": "numbered", "ttl": 2147483647, "created_at": ")" +
       At(kNow) + R"(", "user_from": {"id": "7"}},
          {"id": ["no", "text"], "ttl": "soon"}, 5, null,
          {"id": "endless", "ttl": 99, "created_at": "someday"})");
  EXPECT_THAT(Unread(), ElementsAre("new Guest", "named Amara", "numbered 7", "endless Guest"));
  // What is over stays in the full list; just the unread list leaves it out.
  EXPECT_EQ(inbox.GetMessages().front()->msgData.id, "old");
  EXPECT_TRUE(inbox.IsComplete());
  // A new query takes the old answer away at once, before its own reply is there.
  inbox.QueryData();
  EXPECT_THAT(Unread(), IsEmpty());
  EXPECT_FALSE(inbox.IsComplete());
}

TEST_F(PlatformInboxTest, KeepsTheLatestOfAnswersThatOvertakeEachOther) {
  inbox.QueryData();
  inbox.QueryData();
  // After the swap the second query is answered first, with two messages. The reply to the first
  // query comes last, with one message, and must not replace them.
  std::swap(m_requests[0], m_requests[1]);
  Answer(R"({"messages": [{"id": "1", "ttl": 2147483647}, {"id": "2", "ttl": 2147483647}]})");
  Answer(R"({"messages": [{"id": "1", "ttl": 2147483647}]})");
  EXPECT_THAT(Unread(), ElementsAre("1 Guest", "2 Guest"));
  EXPECT_TRUE(inbox.IsComplete());
}

TEST_F(PlatformInboxTest, TakesNoOtherAnswerForAnEmptyInbox) {
  struct Case {
    const char* text;
    bool success;
    int code;
  };
  // A reply counts as an inbox only if it holds a list of messages. A failure passes on its
  // vexoStatus, as with 403, but a status of 0 becomes 500, since 0 is what callbacks get for
  // success.
  for (auto [text, success, code] : {Case{"<html>Log in first", true, 500},
                                     {"{}", true, 500},
                                     {R"({"messages": 5})", true, 500},
                                     {"", false, 500},
                                     {R"({"vexoStatus": 0})", false, 500},
                                     {R"({"vexoStatus": 403})", false, 403}}) {
    inbox.QueryData(Note("query"));
    Answer(text, success);
    EXPECT_THAT(Told(), ElementsAre("query " + std::to_string(code))) << text;
    EXPECT_FALSE(inbox.IsComplete());
  }
}

TEST_F(PlatformInboxTest, SendsWhatIsPostedInOneFrameTogether) {
  auto post = [&](const std::string& subject) {
    inbox.PostMessage({"7"}, "Me", subject, "text", "{}", "kind", Note(subject), 60);
  };
  post("first");
  inbox.PostMessage({"7"}, "", "silent", "", "", "", {});
  post("second");
  // Update sends what has gathered up to here as one request, so "late" has to wait for the next
  // Update.
  inbox.Update(0);
  post("late");
  ASSERT_EQ(m_requests.size(), 1u);
  EXPECT_EQ(
      engine::JsonText(m_requests[0]->m_parameters["messages"][0]),
      R"({"sender_name":"Me","user_ids_to":["7"],"type":"kind","message":"text","subject":"first","data":"{}","ttl":60})");
  EXPECT_EQ(m_requests[0]->m_parameters["messages"].size(), 3u);
  // A successful post is followed by a query, and the posters hear of it after that query is
  // answered. The failed post further down is told at once and asks for nothing.
  EXPECT_EQ(Answer("{}"), "base/messages/bulk");
  EXPECT_THAT(Told(), IsEmpty()) << "first the messages are asked for";
  EXPECT_EQ(Answer(R"({"messages": []})"), "base/messages");
  EXPECT_THAT(Told(), ElementsAre("first 0", "second 0"));
  inbox.Update(0);
  Answer(R"({"vexoStatus": 403})", false);
  EXPECT_THAT(Told(), ElementsAre("late 403"));
  EXPECT_THAT(m_requests, IsEmpty()) << "nothing is repeated";
}

TEST_F(PlatformInboxTest, MarksMessagesAndThenAsksOnce) {
  inbox.MarkMessageAsRead("a/b", Note("mark"));
  inbox.MarkMessageAsRead("c", Note("mark"));
  // This id is refused without a request, so its callback is the first to be told. The slash in
  // "a/b" is escaped instead, to stay within one part of the address.
  inbox.MarkMessageAsRead("..", Note("bad"));
  EXPECT_EQ(Answer(""), "base/messages/a%2Fb/read");
  Answer("<html>Log in first");
  EXPECT_THAT(Told(), ElementsAre("bad 500", "mark 0", "mark 500"));
  ASSERT_EQ(m_requests.size(), 1u);
  EXPECT_EQ(Answer(""), "base/messages");
}

TEST_F(PlatformInboxTest, ShowsNothingTwiceWhileMarksAreSlow) {
  const std::string messages = R"({"id": "1", "ttl": 2147483647}, {"id": "2", "ttl": 2147483647})";
  Fill(messages);
  for (const char* id : {"1", "2"}) inbox.MarkMessageAsRead(id);
  EXPECT_THAT(Unread(), IsEmpty());
  EXPECT_FALSE(inbox.HasUnreadMessages());
  // Both marks hide their message at once. The first then succeeds and the second fails, so when
  // the reply still lists both as unread, 1 stays hidden and 2 comes back.
  Answer("");
  Answer("", false);
  EXPECT_EQ(Answer(R"({"messages": [)" + messages + "]}"), "base/messages");  // it was written before the mark came
  EXPECT_THAT(Unread(), ElementsAre("2 Guest"));
}

TEST_F(PlatformInboxTest, TrustsTheServiceAndThePlayerHimself) {
  // The sender's id decides, and a missing or empty one counts as the service. A name equal to the
  // player's id proves nothing, as the last case shows.
  for (auto& [from, isTrusted] : {std::pair(R"({})", true),
                                  {R"({"user_from": null})", true},
                                  {R"({"user_from": {}})", true},
                                  {R"({"user_from": {"id": "", "name": "Lumora"}})", true},
                                  {R"({"user_from": {"id": "me"}})", true},
                                  {R"({"user_from": {"id": "7", "name": "me"}})", false}})
    EXPECT_EQ(PlatformInboxMessage(engine::FromJson<UserMessageResponse>(from)).IsTrusted("me"), isTrusted) << from;
}

TEST_F(PlatformInboxTest, ShowsOneNoticeOfGiftsAQuery) {
  auto gift = [](const std::string& id) { return R"({"ttl": 9, "type": "p2p_gift_message", "id": ")" + id + "\"}"; };
  // ShowGift returns false for "shown", so the inbox goes on to "second". That returns true, and
  // "third" is never offered.
  Fill(gift("shown") + "," + gift("second") + "," + gift("third"));
  EXPECT_THAT(m_toasts, ElementsAre("shown", "second"));
}

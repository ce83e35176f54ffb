/*
 * Checks how owned keys open a stage event for a limited time and are taken away afterwards. Each
 * test sets the clock by hand, steps the world so that the tickets are checked, and then looks at
 * the event, the transactions and the number of keys left. Times are seconds after kStart, and the
 * last second of a window still counts as open.
 */
#include <gmock/gmock.h>

#include "economy/player/IAPRecord.h"
#include "events/tickets/EventTickets.h"
#include "kit/RoundGame.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kStart = 1'780'000'000, kHour = 3600;

// A stage that is never open by itself, and a key that opens it for an hour.
class EventTicketsTest : public testing::Test {
 protected:
  EventTicketsTest() {
    RDStageEvent event;
    event.reference = "night";
    m_game.Data().StageEvents_2_1->SetDocuments({event});
    SetDuration(kHour);
  }
  void SetDuration(int seconds) {
    RDEventTicketItem ticket;
    ticket.reference = "key";
    ticket.eventDepot = "RDStageEvent";
    ticket.itemReference = "night";
    ticket.duration = seconds;
    m_game.Data().EventTicketItems_2_4->SetDocuments({ticket});
  }
  // The clock has to be set before the step, as the check within the step goes by it.
  bool IsOpenAfter(int seconds) {
    m_game->m_time->Configure(0, 0, kStart + seconds);
    m_game.world.Step(11);  // to the next check
    return m_game->m_StageEvents->Get("night")->IsResourceActive();
  }
  // Clears the transactions last, so that the tests see only what happens after the window has
  // opened.
  void Own(int quantity) {
    m_game.Own("key", quantity);
    m_game.world.Step(0.01f);  // which opens the window
    m_game->transactions.clear();
  }
  RoundGame m_game;
};

TEST_F(EventTicketsTest, OpenTheirEventForAWhile) {
  EXPECT_FALSE(IsOpenAfter(0));
  Own(1);
  EXPECT_TRUE(IsOpenAfter(4));
  EXPECT_EQ(m_game->m_StageEvents->Get("night")->ResourceEndTime().ToUnix(), kStart + kHour);
  EXPECT_TRUE(IsOpenAfter(kHour));
  EXPECT_THAT(m_game->transactions, IsEmpty());
  EXPECT_FALSE(IsOpenAfter(1 + kHour));
  EXPECT_THAT(m_game->transactions, ElementsAre("key -1 ticket_expiration event_ticket_controller"));
  EXPECT_EQ(m_game.Owned("key"), 0);
}

TEST_F(EventTicketsTest, StartAnewWithEveryFurtherOne) {
  Own(1);
  EXPECT_TRUE(IsOpenAfter(kHour / 2));
  // Doesn't go through Own(), which would clear the very transaction that is looked for. The new
  // hour begins at 1800, so the window now lasts through 5400 and is closed at 5401.
  m_game.Own("key", 3);
  m_game.world.Step(0.01f);
  EXPECT_THAT(m_game->transactions, testing::Contains("key -2 ticket_expiration event_ticket_controller"));
  EXPECT_TRUE(IsOpenAfter(kHour + kHour / 2));
  EXPECT_FALSE(IsOpenAfter(kHour + kHour / 2 + 1));
}

TEST_F(EventTicketsTest, AreNoShorterWithAnotherOne) {
  EXPECT_FALSE(IsOpenAfter(0));
  Own(1);
  // The second key alone would end the window after about an hour; the later end set here has to
  // win.
  m_game->m_eventTickets->Prolong("RDStageEvent", "night", engine::DateTime::FromUnix(kStart + 5 * kHour));
  Own(2);
  EXPECT_TRUE(IsOpenAfter(5 * kHour));
  EXPECT_FALSE(IsOpenAfter(5 * kHour + 1));
}

TEST_F(EventTicketsTest, BeginAnewAfterAClockThatWasAYearAhead) {
  constexpr int kYear = 365 * 86400;
  EXPECT_FALSE(IsOpenAfter(kYear));
  Own(1);
  EXPECT_TRUE(IsOpenAfter(kYear + 1));
  // The clock falls back by a year. Had the window kept its old end, it would stay open for that
  // year and an hour; instead it is over by kHour + 12.
  EXPECT_TRUE(IsOpenAfter(0));
  EXPECT_FALSE(IsOpenAfter(kHour + 12));
}

TEST_F(EventTicketsTest, KeepTheirTimeWhileTheClockIsWeeksBehind) {
  // Unlike in the test before, logins are on record when the clock falls back. Being open at 600
  // shows that the window wasn't moved to the wrong month, and being closed at 3720 that it didn't
  // start again at 600, which would have lasted until 4200.
  IAPRecord logins(*m_game.game);
  for (const int second : {0, 60}) {
    m_game->m_time->Configure(0, 0, kStart + second);
    logins.RecordLoginTimestamp();
  }
  Own(1);
  EXPECT_TRUE(IsOpenAfter(120));
  m_game->m_time->Configure(0, 0, kStart - 30 * 86400);
  logins.RecordLoginTimestamp();
  m_game.world.Step(11);
  EXPECT_TRUE(IsOpenAfter(600));
  EXPECT_EQ(m_game.Owned("key"), 1);
  EXPECT_FALSE(IsOpenAfter(120 + kHour));
}

TEST_F(EventTicketsTest, WaitWhileThePlayerIsOffline) {
  engine::HoldNetworkReachable(false);
  // Lets the game run a step without a network before the key arrives.
  m_game.world.Step(0.01f);
  Own(1);
  EXPECT_FALSE(IsOpenAfter(0));
  EXPECT_FALSE(m_game->m_inventory->GetItem("key")->GetTraitBool("isActivated"));
}

TEST_F(EventTicketsTest, WithoutADurationLeaveTheEventAsItIs) {
  // Replaces the ticket that the constructor has set. With no duration the ticket is active but
  // has no window, so nothing runs out and no key is taken.
  SetDuration(0);
  Own(2);
  EXPECT_FALSE(IsOpenAfter(0));
  const auto& tickets = m_game->m_eventTickets->GetActiveTickets();
  ASSERT_EQ(tickets.size(), 1u);
  EXPECT_FALSE(tickets[0].m_window);
  EXPECT_THAT(m_game->transactions, IsEmpty());
}

// Nobody asks for the event here.
TEST_F(EventTicketsTest, AreTakenOnceTheyAreOver) {
  Own(1);
  // Does the same as IsOpenAfter() but without its IsResourceActive(), since taking the key must
  // not depend on that question.
  for (int second : {0, kHour + 1}) {
    m_game->m_time->Configure(0, 0, kStart + second);
    m_game.world.Step(11);
  }
  EXPECT_EQ(m_game.Owned("key"), 0);
}

}  // namespace

// Two players with a device each, at the same services: what one does on the page of his friends, the other one finds.
#include <gmock/gmock.h>

#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "screens/friends/FriendList.h"
#include "screens/friends/Phone.h"
#include "screens/topbar/HUDMenuView.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/Localizations.h"

using services::Trouble;
using testing::HasSubstr;

namespace {

using FriendLumora = ConnectedLumora<MailLumora>;

// One player's device, opened on the friends tab. Connect has to come before CardOf, GiftFor and
// Send, since they read cards that are there only after the friends have loaded.
class Phone : public PhoneOf<FriendLumora> {
 public:
  Phone(services::Server& server, const Player& player) : PhoneOf(server, player, "FriendTab") {}
  void Connect() {
    Tap("Alone/Connect");
    WaitFor([&] { return Find("Cards/Friend"); });
  }
  // What can be pressed or read below a friend's name: "Send", "Sent" or nothing.
  std::string GiftFor(const Player& player) {
    const auto& card = CardOf(player);
    // A part that isn't running is hidden, so an empty answer means that neither is shown. Both
    // parts must exist in the card, as the result is used without a check.
    for (const char* part : {"Send", "Sent"})
      if (engine::FindInScope(card, part)->IsRunning()) return part;
    return "";
  }
  const engine::Object& CardOf(const Player& player) {
    // The friend needs a card at this moment: a long list keeps cards only for the part in view,
    // and Find gives null for the others.
    return Find("Known/List")->Get<FriendList>()->Find(player.person)->GetObject();
  }
  void Send(const Player& player) { Tap(*engine::FindInScope(CardOf(player), "Send")); }
};

class FriendsTest : public ServicesTest {
 protected:
  CapturedLog m_log;
  // 86,400 seconds are 24 hours. Only the server's clock moves; a phone that stays open must be
  // set to the new time on its own.
  void PassDay() { m_server.SetTime(m_server.Time() + 86'400); }
};

}  // namespace

TEST_F(FriendsTest, SendEachOtherAGiftADay) {
  for (int day = 0; day < 2; ++day) {
    for (const auto& [sender, receiver] : {std::pair(kAmara, kBen), {kBen, kAmara}}) {
      {
        Phone phone(m_server, sender);
        phone.Connect();
        EXPECT_EQ(phone.Text("Today/Count"), "10");
        phone.Send(receiver);
        EXPECT_EQ(phone.GiftFor(receiver), "Sent");
        EXPECT_EQ(phone.Text("Today/Count"), "9");
      }
      Phone phone(m_server, receiver);
      phone.Connect();  // the first gift was there before
      phone.Load();
      const auto messages = phone->m_platformInbox->GetUnreadMessages();
      ASSERT_EQ(messages.size(), 1u);
      EXPECT_EQ(messages[0]->msgData.subject, sender.name);
      const int before = phone.Owned("coins");
      // Opening, loading and opening again must pay the 500 coins once, which shows that an opened
      // gift doesn't come back.
      phone.OpenAll();
      phone.Load();
      phone.OpenAll();
      EXPECT_EQ(phone.Owned("coins"), before + 500);
    }
    PassDay();
  }
}

TEST_F(FriendsTest, ReadInEachLanguageWhatAGiftBrings) {
  Phone phone(m_server, kAmara);
  phone.Connect();
  // Gives the left or right border of an object in world space. The two objects compared below
  // have rects in their own local spaces, so plain rect values couldn't be compared.
  const auto edge = [&](const char* path, bool isRight) {
    const auto& object = *phone.Find(path);
    const auto rect = object.GetRect()->GetRect();
    return object.ToWorld({isRight ? rect.Right() : rect.x, 0, 0}).x;
  };
  EXPECT_EQ(phone.Find("Brings")->GetAllInChildren<engine::Text>().size(), 1u)
      << "how much it is depends on the friend's level, and the sender doesn't know it";
  for (auto& [name, language] : engine::JsonEnumNames<Localizations::LanguageKey>::values) {
    phone->m_localization->SetCurrentLanguage(language);
    phone.Settle();
    EXPECT_LT(edge("Brings/Words", true), edge("Today/Count", false)) << name;
  }
}

TEST_F(FriendsTest, GetNewGiftsWhileThePageStaysOpen) {
  Phone phone(m_server, kAmara);
  phone.Connect();
  // Nine of the day's ten gifts go to others, past the page's buttons, so the next one is the
  // last.
  phone->m_gifts->Get("friend_gift")->Send({"1", "2", "3", "4", "5", "6", "7", "8", "9"}, "", "", {}, "");
  phone.Settle();
  phone.Send(kBen);
  EXPECT_EQ(phone.GiftFor(kBen), "Sent");
  EXPECT_EQ(phone.GiftFor({"", "100200300400502", ""}), "") << "none is left for her";
  EXPECT_THAT(phone.Text("Gifts/Next"), HasSubstr("New gifts in "));
  PassDay();
  FriendLumora::token = services::IssueAccessToken(m_server, kAmara.id);  // the old one has run out
  // The phone keeps its own clock, so it is set to the server's new day; from this the page learns
  // that ten gifts are there again.
  phone->m_time->Configure(engine::RealTime(), engine::RealTime(), int(m_server.Time()));
  phone.Settle();
  EXPECT_EQ(phone.Text("Today/Count"), "10");
  EXPECT_EQ(phone.GiftFor(kBen), "Send");
}

TEST_F(FriendsTest, ArentCountedWhenTheirGiftFails) {
  Phone phone(m_server, kAmara);
  phone.Connect();
  // The trouble strikes one request: nothing lifts it here, yet the second Send below succeeds.
  m_server.Disturb(Trouble::Fail, "/messages/bulk");
  phone.Send(kBen);
  ASSERT_TRUE(PopupView::GetFrontMostPopup()) << "the player is told";
  PopupView::GetFrontMostPopup()->ClosePopup();
  phone.Settle();
  EXPECT_EQ(phone.Text("Today/Count"), "10");
  phone.Send(kBen);
  EXPECT_EQ(phone.GiftFor(kBen), "Sent");
}

TEST_F(FriendsTest, AreAskedForAgainWhenTheyCantBeReached) {
  Phone phone(m_server, kAmara);
  m_server.Disturb(Trouble::Rubbish, "/social/graph/me/friends");
  phone.Tap("Alone/Connect");
  phone.WaitFor([&] { return phone.Find("Alone/Retry"); });
  // The account is connected by now and only the list is missing, so Retry takes the place of
  // Connect.
  EXPECT_FALSE(phone.Find("Alone/Connect"));
  phone.Tap("Alone/Retry");
  phone.WaitFor([&] { return phone.Find("Cards/Friend"); });
}

TEST_F(FriendsTest, KnowHisFaceAndNameWhereverHeConnects) {
  for (const bool inSettings : {true, false}) {
    Phone phone(m_server, inSettings ? kAmara : kBen);
    const auto face = [&] { return phone.Find("Portrait/Icon")->Get<engine::Image>()->GetSprite(); };
    const auto before = face();
    if (inSettings) {
      phone.Find("TopBar")->Get<HUDMenuView>()->ShowSettings(*phone.Find("Profile")->Get<CasualView>(), true, true);
      phone.Settle();
      phone.Tap("Account/Connect");
      phone.WaitFor([&] { return !phone.Find("Account/Connect"); });
      phone.Find("TopBar")->Get<HUDMenuView>()->OnBackButtonClicked();
      phone.Settle();
    } else {
      phone.Connect();
    }
    // The portrait may come later than the connection. Up to 50 rounds wait for it, and an
    // unchanged face fails the check below.
    for (int look = 0; look < 50 && face() == before; ++look) phone.Settle();
    EXPECT_FALSE(face() == before);
    phone.Tap("StatsTab");
    // The page shows the name without its closing dot, so the dot is put back before comparing.
    EXPECT_EQ(phone.Text("Player/Name") + ".", inSettings ? kAmara.name : kBen.name);
  }
}

TEST_F(FriendsTest, ScrollWithFewCardsHoweverManyThereAre) {
  Phone phone(m_server, kAmara);
  phone.Connect();
  FriendList::People people;
  for (int i = 0; i < 1000; ++i) people.push_back({std::to_string(i), "Friend", std::to_string(i), true});
  auto* list = phone.Find("Known/List")->Get<FriendList>();
  list->Setup(people, {});
  EXPECT_TRUE(list->Find("0"));
  EXPECT_FALSE(list->Find("999"));
  auto* scroll = phone.Find("Known/List")->Get<engine::ScrollView>();
  // Position 0 is the bottom of the list and 1 the top, so friend 999 shows first and friend 0
  // after scrolling back.
  for (const auto& [position, shown, hidden] : {std::tuple(0.f, "999", "0"), {1.f, "0", "999"}}) {
    scroll->SetNormalizedPosition({0, position});
    phone.Settle();
    EXPECT_TRUE(list->Find(shown));
    EXPECT_FALSE(list->Find(hidden));
  }
  EXPECT_LT(scroll->GetContent()->GetChildCount(), 20);
}

TEST_F(FriendsTest, ComeByALinkAndBothAreThankedOnce) {
  std::string page;
  {
    Phone phone(m_server, kAmara);
    phone.Tap("Invitation/Invite");
    const std::string message = engine::Input::Get().GetClipboardText(), start = m_server.Url();
    ASSERT_THAT(message, HasSubstr("Come Play! Get a reward for playing! " + start));
    // Cuts the server's address off, since Fetch takes a path; the link has to be the last thing
    // in the message.
    page = phone.Fetch(message.substr(message.find(start) + start.size()));
    EXPECT_THAT(phone.Fetch("/referral/join/<b>"), Not(HasSubstr("<b>")));
    for (const char* language : {"de", "ko", "zh-TW"})
      EXPECT_THAT(phone.Fetch("/referral/join/none", {}, {{"Accept-Language", language}}),
                  HasSubstr(fmt::format("lang=\"{}\"", language)));
  }
  const std::string command = "./play --invited-by ";
  ASSERT_THAT(page, HasSubstr(command));
  // The code is the eight characters after the command. The assertion above comes first, because a
  // failed find would give npos and a wrong position.
  const std::string code = page.substr(page.find(command) + command.size(), 8);

  {
    MailGame guest(m_server, kBen.id, code);
    guest->m_inventory->Transaction("xp", int(ExpUtils::TotalExpForLevel(5)), "test", "test");
    guest.Settle();
  }
  // Both open their messages twice: 5 tokens each in the first round, then 0, so no reward is paid
  // again.
  for (const auto& [player, tokens] : {std::pair(kBen, 5), {kAmara, 5}, {kBen, 0}, {kAmara, 0}}) {
    Phone phone(m_server, player);
    const int before = phone.Owned("tokens");
    phone.OpenAll();
    EXPECT_EQ(phone.Owned("tokens") - before, tokens) << player.id;
    if (player.id == kAmara.id) EXPECT_EQ(phone.Text("Invitation/Count"), "1/50");
  }
}

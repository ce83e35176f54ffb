#include <gmock/gmock.h>

#include "accounts/inbox/PlatformInbox.h"
#include "bonuses/gifts/Gifts.h"
#include "engine/ui/ScrollView.h"
#include "kit/ScreenGame.h"
#include "screens/inbox/InboxListItem.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class InboxTest : public testing::Test {
 protected:
  std::string Message(const std::string& id, const std::string& sender, const std::string& type = "",
                      engine::JsonValue data = {}) {
    engine::JsonValue message = {{"id", id},
                                 {"subject", "About " + id},
                                 {"text", "Words"},
                                 {"type", type},
                                 {"data", data.is_null() ? "" : engine::JsonText(data)},
                                 {"ttl", 86400},
                                 {"created_at", engine::DateTime::FromUnix(RealGame::kServerTime).ToIso()}};
    if (!sender.empty()) message["user_from"] = {{"id", sender}};
    return engine::JsonText(message);
  }
  void AnswerQuery(const std::vector<std::string>& messages) {
    const auto query = std::ranges::find(game->requests, "/messages", &WebRequest::endpointUrl);
    ASSERT_NE(query, game->requests.end());
    std::swap(*query, game->requests.front());
    game.Answer("/messages", fmt::format("{{\"messages\": [{}]}}", fmt::join(messages, ",")));
  }
  void Open(const std::vector<std::string>& messages) {
    game->m_platformInbox->QueryData();
    AnswerQuery(messages);
    game.Open("Inbox");
    game->transactions.clear();
  }
  std::vector<std::string> Rows() {
    std::vector<std::string> rows;
    for (auto* row : game.Find("List")->GetAllInChildren<InboxListItem>()) rows.push_back(row->GetObject().GetName());
    return rows;
  }
  size_t CountRows() { return Rows().size(); }
  const engine::Object& Row(int n) {
    return game.Find("List")->GetAllInChildren<InboxListItem>()[size_t(n)]->GetObject();
  }
  void Collect(int row) {
    Row(row).GetInChildren<InboxListItem>()->OnOpenClick();
    game.Pass(0.6f);
  }

  ScreenGame game;
};

const engine::JsonValue kPrize = {{"item", "coins"}, {"qty", 1500}, {"src", "board"}};

}  // namespace

TEST_F(InboxTest, WaitsForWhatTheServiceHas) {
  game->m_platformInbox->QueryData();  // as the lobby does
  game.Open("Inbox");
  EXPECT_TRUE(game.Find("Panel/Waiting"));
  EXPECT_FALSE(game.Find("Empty")) << "nobody knows yet";
  game.Answer("/messages", "<html>");
  game.Pass(0.1f);
  EXPECT_FALSE(game.Find("Panel/Waiting"));
  game.Tap("Panel/Missing/Again");
  AnswerQuery({Message("first", "amara")});
  game.Pass(0.1f);
  EXPECT_FALSE(game.Find("Panel/Missing"));
  EXPECT_EQ(CountRows(), 1u);

  game->m_platformInbox->QueryData();
  AnswerQuery({Message("second", "amara"), Message("first", "amara")});
  game.Pass(0.1f);
  EXPECT_EQ(CountRows(), 2u) << "what comes meanwhile joins the list";
}

TEST_F(InboxTest, PaysForWhatIsOpened) {
  Open({Message("prize", "player", "inbox_reward_message", kPrize),
        Message("forged", "mallory", "inbox_reward_message", kPrize),
        Message("gift", "amara", "p2p_gift_message", {{"giftReference", "friend_gift"}})});
  ASSERT_EQ(CountRows(), 3u);
  EXPECT_EQ(Row(0).GetAllInChildren<InboxItemGiftIcon>().size(), 1u);
  EXPECT_EQ(Row(0).GetInChildren<InboxItemGiftIcon>()->GetObject().GetInChildren<engine::Text>()->GetText(), "1,500");
  EXPECT_THAT(Row(1).GetAllInChildren<InboxItemGiftIcon>(), IsEmpty());
  EXPECT_FALSE(game.Find("Empty"));

  Collect(0);
  EXPECT_THAT(game->transactions, IsEmpty()) << "the service hasn't said yes";
  game.Answer("/messages/prize/read", "");
  EXPECT_THAT(game->transactions, ElementsAre("coins +1500 inbox About prize"));
  Collect(0);
  game.Answer("/messages/forged/read", "");
  Collect(0);
  EXPECT_TRUE(game.Find("Panel/Waiting")) << "the last one isn't open yet";
  EXPECT_FALSE(game.Find("Empty"));
  game.Answer("/messages/gift/read", "");
  EXPECT_THAT(game->transactions, ElementsAre("coins +1500 inbox About prize", "coins +500 gifting friend_gift"));
  while (game->m_platformInbox->IsAsking()) AnswerQuery({});
  game.Pass(0.1f);
  EXPECT_TRUE(game.Find("Empty"));
}

TEST_F(InboxTest, ListsAgainWhatCouldntBeOpened) {
  const std::vector letters = {Message("prize", "", "inbox_reward_message", kPrize),
                               Message("gift", "amara", "p2p_gift_message", {{"giftReference", "friend_gift"}})};
  Open(letters);
  for (auto* letter : {"prize", "gift"}) {
    Collect(0);
    EXPECT_EQ(CountRows(), 1u);
    game.Answer(fmt::format("/messages/{}/read", letter), "", false);
    game.Pass(0.1f);
    EXPECT_EQ(CountRows(), 2u);
  }
  EXPECT_FALSE(game->m_platformInbox->IsAsking()) << "it is still here";
}

TEST_F(InboxTest, AGiftPaysWhatItsRowSays) {
  Open({Message("gift", "amara", "p2p_gift_message", {{"giftReference", "friend_gift"}})});
  game.ReachLevel(11);  // by another letter, say; a gift is worth three times as much there
  game->transactions.clear();
  EXPECT_EQ(Row(0).GetInChildren<InboxItemGiftIcon>()->GetObject().GetInChildren<engine::Text>()->GetText(), "500");
  Collect(0);
  game.Answer("/messages/gift/read", "");
  EXPECT_THAT(game->transactions, ElementsAre("coins +500 gifting friend_gift"));
}

TEST_F(InboxTest, KeepsWhatThePurseHasNoRoomFor) {
  Open({Message("prize", "player", "inbox_reward_message", kPrize)});
  game.Own("coins", INT32_MAX - 1499);
  Collect(0);
  EXPECT_EQ(CountRows(), 1u);
  game.Tap("Ok");
  game.Pass(1);
  game.Own("coins", INT32_MAX - 1500);
  Collect(0);
  game.Answer("/messages/prize/read", "");
  EXPECT_EQ(game.Owned("coins"), INT32_MAX);
}

TEST_F(InboxTest, KeepsLongNamesWithinTheirRow) {
  auto message =
      engine::JsonValue::parse(Message("gift", "amara", "p2p_gift_message", {{"giftReference", "friend_gift"}}));
  message["subject"] = std::string(40, 'W') + " sent you a gift!";
  Open({engine::JsonText(message)});
  auto* head = game.Find("List/View/Rows/Message/Head")->Get<engine::Text>();
  EXPECT_THAT(head->GetText(), testing::EndsWith("W... sent you a gift!"));
  head->SetSize(28);  // the smallest that it takes
  EXPECT_LE(head->GetPreferredWidth(), head->GetObject().GetRect()->GetWidth());
}

TEST_F(InboxTest, OffersNoGiftThatItWontPay) {
  std::vector<std::string> gifts;
  for (int i = 0; i < 13; ++i)
    gifts.push_back(Message(std::to_string(i), "friend", "p2p_gift_message", {{"giftReference", "friend_gift"}}));
  Open(gifts);
  EXPECT_TRUE(game.Find("List"));
  std::size_t opened = 0;
  for (; CountRows() > 0; ++opened) {
    Collect(0);
    game.Answer("/read", "");
    ASSERT_EQ(game->transactions.size(), opened + 1);
  }
  EXPECT_EQ(opened, 11u);
  AnswerQuery({gifts[11], gifts[12]});
  EXPECT_EQ(game->m_platformInbox->GetUnreadMessages().size(), 2u);
  EXPECT_TRUE(game->m_gifts->GetMessagesToOpen().empty());
  game->m_time->Configure(0, 0, game->GetTime() + 23 * 3600);
  EXPECT_EQ(game->m_gifts->GetMessagesToOpen().size(), 2u) << "another day's";
}

TEST_F(InboxTest, ShowsAllThatAMessageBrings) {
  const auto bringing = [this](int count) {
    engine::JsonValue rewards = engine::JsonValue::array();
    for (int i = 1; i <= count; ++i)
      rewards.push_back({{"itemReference", "item" + std::to_string(i)}, {"quantity", i}});
    return Message(std::to_string(count), "", "reward_data", {{"legacyRewards", rewards}});
  };
  Open({bringing(2), bringing(6), bringing(8)});
  const auto amounts = [this](int row) {
    std::string amounts;
    for (auto* icon : Row(row).GetAllInChildren<InboxItemGiftIcon>())
      amounts += icon->GetObject().GetInChildren<engine::Text>()->GetText() + " ";
    return amounts;
  };
  EXPECT_EQ(amounts(0), "1 2 ");
  EXPECT_EQ(amounts(1), "1 2 3 4 5 6 ");
  EXPECT_EQ(amounts(2), "1 2 3 4 5 +3 ");
}

TEST_F(InboxTest, TellsForWhichRankAPrizeIs) {
  const auto prize = [this](const std::string& board, int rank) {
    engine::JsonValue data = kPrize;
    data["src"] = board;
    if (rank) data["rank"] = rank;
    return Message(board + std::to_string(rank), "", "inbox_reward_message", data);
  };
  Open({prize("global_weekly_coin_leaderboard|weekly|1", 3), prize("castle_dream|daily|1", 12),
        prize("castle_dream|daily|1", 0), prize("a stage that is no more|daily|1", 1), prize("welcome", 1)});
  const auto see = [this](int row, const char* part) {
    const auto* object = engine::FindInScope(Row(row), part);
    return object && object->IsRunning() ? object->Get<engine::Text>()->GetText() : "";
  };
  EXPECT_TRUE(engine::FindInScope(Row(0), "Won/Medal")->IsRunning());
  EXPECT_EQ(see(0, "Won/Period"), "Weekly");
  EXPECT_EQ(see(0, "Gift/Amount"), "1,500");
  EXPECT_FALSE(engine::FindInScope(Row(1), "Won/Medal")->IsRunning());
  EXPECT_EQ(see(1, "Won/Rank"), "12th");
  EXPECT_EQ(see(2, "Won/Rank"), "") << "from an older game";
  EXPECT_EQ(see(2, "Won/Period"), "Daily");
  for (int other : {3, 4}) EXPECT_FALSE(Row(other).FindChild("Won"));
}

TEST_F(InboxTest, ADoubleTapOpensOneMessage) {
  Open({Message("one", "", "inbox_reward_message", kPrize), Message("two", "", "inbox_reward_message", kPrize)});
  const auto place = PlaceOf(*Row(0).FindChild("Collect"));
  const auto tap = [&] {
    engine::Input::Get().PointerDown(place);
    game.Pass(0.06f);
    engine::Input::Get().PointerUp(place);
    game.Pass(0.06f);
  };
  tap();
  tap();
  game.Pass(1);
  EXPECT_EQ(CountRows(), 1u);
  tap();
  game.Pass(1);
  EXPECT_EQ(CountRows(), 0u) << "the other one lay there by then";
}

TEST_F(InboxTest, PaysAlsoWhenThePlayerHasLeft) {
  const std::string prize = Message("prize", "", "inbox_reward_message", kPrize);
  Open({prize});
  Collect(0);
  game.Tap("TopBar/Back");
  game.Pass(2);
  ASSERT_EQ(game.Scene(), "Lobby");
  AnswerQuery({prize});  // asked by the lobby before the mark came through
  game.Open("Inbox");
  EXPECT_TRUE(game.Find("Empty")) << "nobody sees it twice";
  game.Answer("/messages/prize/read", "");
  EXPECT_THAT(game->transactions, testing::Contains("coins +1500 inbox About prize").Times(1));
}

TEST_F(InboxTest, MakesRowsAsTheyAreNeeded) {
  std::vector<std::string> messages;
  for (int i = 0; i < 1000; ++i) messages.push_back(Message(std::to_string(i), "amara"));
  messages.push_back(messages.front());  // the same id again
  Open(messages);
  EXPECT_LT(CountRows(), 20u);
  auto* list = game.Find("List")->Get<engine::ScrollView>();
  for (size_t before = 0; before < CountRows();) {
    before = CountRows();
    list->SetNormalizedPosition({0, 0});
    game.Pass(0.1f);
  }
  EXPECT_EQ(CountRows(), 1000u);
}

TEST_F(InboxTest, SaysThatNothingIsThere) {
  Open({});
  EXPECT_TRUE(game.Find("Empty"));
  EXPECT_FALSE(game.Find("Full"));
}

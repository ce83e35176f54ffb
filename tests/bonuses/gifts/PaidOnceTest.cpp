// What reaches a player from outside is paid once, whatever the network does and whenever the game ends.
#include <chrono>
#include <gtest/gtest.h>
#include <thread>

#include "accounts/inbox/MessageData.h"
#include "bonuses/gifts/MessageRewards.h"
#include "economy/inventory/Phone.h"
#include "events/boards/PrizeMail.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "services/Players.h"

using services::Trouble;

namespace {

// One run of the game, as far as messages and what they bring go.
class MailPhone : public Phone {
 public:
  MailPhone(services::Server& server, const std::filesystem::path& home, const std::string& player,
            const std::string& token)
      : Phone(server, home, player, token),
        inbox(server.Url(), [this](auto request) { Send(std::move(request)); },
              {.GetTime = [&server] { return int(server.Time()); }, .ShowGift = {}}),
        rewards(inbox, *store,
                [this](auto& group, auto& event, auto& source) {
                  for (auto& reward : group.Rewards)
                    store->Transaction(reward.ItemName, reward.GetQuantity(), event, source);
                  return std::vector<FinalizedReward>();
                }),
        prizes(
            inbox, *store, [this] { return isOnline; }, [this](auto& letter) { told.push_back(letter.prize.src); }) {}

  // Until nothing is under way, or the phone is dead.
  void Settle() {
    for (int quiet = 0; quiet < 5 && !isDead;) {
      Step(0.5f);
      if (!isDead) inbox.Update(0);
      if (!isDead) rewards.Update(0);
      if (!isDead) prizes.Update(0);
      if (IsWaiting()) std::this_thread::sleep_for(std::chrono::microseconds(300));
      quiet = IsWaiting() ? 0 : quiet + 1;
    }
  }
  void Load() {
    Ask();
    TakeWhatCame();
  }
  void Ask() {
    Connect([](bool) {});
    Settle();
    if (isDead) return;
    inbox.QueryData();
    Settle();
  }
  void Hear() {  // all that was asked, and do nothing about it yet
    do Step(0);
    while (IsWaiting());
  }
  void TakeWhatCame() {
    if (isDead) return;
    store->GetItem("finished_boards");  // the service knows it, as it knows whoever has been to the lobby
    if (isBoardOver) TakeResults();
    for (auto& revision : store->GetUnProcessedRevisions())
      if (revision.IsGift()) rewards.PassOn(revision);
    Settle();
  }
  void TakeResults() {  // he has won something there
    if (store->QuantityOfItem("finished_boards") > 0) return;
    prizes.Send({"Vexo", "Leaderboard Prize", "", {50, "coins", "board"}, true});
    store->Transaction("finished_boards", 1, "", "");
    store->Save();
  }
  void OpenAll() {
    if (isDead) return;
    Open(inbox.GetUnreadMessages());
  }
  void Open(const PlatformInbox::Messages& messages) {
    for (int tap = 0; tap < 2; ++tap)  // an impatient finger
      for (auto& message : messages) rewards.Open(*message);
    Settle();
  }

  PlatformInbox inbox;
  MessageRewards rewards;
  PrizeMail prizes;
  std::vector<std::string> told;
  bool isBoardOver = true;
};

class PaidOnceTest : public ServicesTest {
 protected:
  void Control(const char* order, const engine::JsonValue& body) {
    engine::WebFetch fetch({m_server.Url("/control/") + order, engine::JsonText(body), {{"Lumora-Control", "1"}}});
    while (!fetch.IsDone()) std::this_thread::yield();
    ASSERT_FALSE(fetch.Error()) << *fetch.Error();
  }
  std::unique_ptr<MailPhone> Make(const char* folder) {
    std::filesystem::create_directories(m_folder / folder);
    return std::make_unique<MailPhone>(m_server, m_folder / folder, m_player, m_token);
  }
  std::unique_ptr<MailPhone> Open(const char* folder, bool isBoardOver = true) {
    auto phone = Make(folder);
    phone->isBoardOver = isBoardOver;
    phone->Load();
    return phone;
  }
  void Begin() {
    m_player = "player" + std::to_string(++m_runs);
    m_token = services::IssueAccessToken(m_server, m_player);
    m_folder = m_home.Path() / m_player;
    std::filesystem::create_directories(m_folder);
    Control("revision", {{"player", m_player}, {"item_reference", "coins"}, {"value", 100}, {"reason", 0}});
    Control("message", {{"user_ids_to", {m_player}},
                        {"type", InboxRewardData::data_type},
                        {"data", R"({"legacyRewards": [{"itemReference": "coins", "quantity": 7}]})"},
                        {"ttl", 1000}});
  }
  // Answers whether it lived to the end.
  bool Play(int stepsToLive = 0, const char* folder = "") {
    std::filesystem::create_directories(m_folder / folder);
    MailPhone phone(m_server, m_folder / folder, m_player, m_token);
    phone.stepsToLive = stepsToLive;
    phone.Load();
    phone.OpenAll();
    return !phone.isDead;
  }
  // In the end, when all is well again and the player has opened everything.
  int Coins() {
    m_server.Calm();
    for (int run = 0; run < 5; ++run) {
      MailPhone phone(m_server, m_folder, m_player, m_token);
      phone.Load();
      if (phone.inbox.GetUnreadMessages().empty()) return phone.store->QuantityOfItem("coins");
      phone.OpenAll();
    }
    return -1;
  }

  CapturedLog m_log;
  VexoSubroutineController m_routines;
  std::filesystem::path m_folder;
  std::string m_player, m_token;
  int m_runs = 0;
};

}  // namespace

TEST_F(PaidOnceTest, WhateverTheNetworkDoes) {
  for (auto trouble : {Trouble::Fail, Trouble::Rubbish, Trouble::LoseReply})
    for (auto path : {"/messages", "/messages/", "/messages/bulk", "/inventory", "/revisions"})
      for (int times : {1, 3}) {
        Begin();
        m_server.Disturb(trouble, path, times);
        Play();
        EXPECT_EQ(Coins(), 157) << int(trouble) << " at " << path << ", " << times << " times";
      }
}

TEST_F(PaidOnceTest, AndTellsOfAPrizeOnceItLiesInTheInbox) {
  for (auto trouble : {Trouble::Fail, Trouble::LoseReply}) {
    Begin();
    const auto phone = Open("phone", false);
    m_server.Disturb(trouble, "/messages/bulk", 1);
    phone->TakeResults();
    phone->Settle();
    EXPECT_TRUE(phone->told.empty());
    for (int query = 0; query < 2; ++query) {
      phone->inbox.QueryData();
      phone->Settle();
    }
    EXPECT_EQ(phone->told, std::vector<std::string>{"board"});
  }
}

TEST_F(PaidOnceTest, WheneverTheGameIsKilled) {
  bool livedOn = false;
  for (int steps = 1; !livedOn; ++steps) {
    Begin();
    livedOn = Play(steps);
    EXPECT_EQ(Coins(), 157) << "killed after " << steps << " steps";
  }
}

TEST_F(PaidOnceTest, WheneverThePhoneIsLost) {
  bool livedOn = false;
  for (int steps = 1; !livedOn; steps += 3) {  // each moment that counts lasts longer
    Begin();
    livedOn = Play(steps, "lost");
    EXPECT_EQ(Coins(), 157) << "lost after " << steps << " steps";
  }
}

// The inbox was left and opened again while a mark was slow.
TEST_F(PaidOnceTest, AlsoWhenAListIsOlderThanThePayment) {
  Begin();
  const auto phone = Open("phone");
  phone->inbox.QueryData();
  phone->Settle();
  const auto older = phone->inbox.GetUnreadMessages();
  ASSERT_EQ(older.size(), 3u);
  for (int visit = 0; visit < 2; ++visit) phone->Open(older);
  EXPECT_EQ(phone->store->QuantityOfItem("coins"), 157);
}

TEST_F(PaidOnceTest, AlsoWhenTwoDevicesStartTogether) {
  bool livedOn = false;
  for (int steps = 1; !livedOn; steps += 2) {  // of a third one, which leaves things half done
    Begin();
    livedOn = Play(steps, "lost");
    const auto first = Make("first"), second = Make("second");
    for (auto* phone : {first.get(), second.get()}) phone->Ask();
    for (auto* phone : {first.get(), second.get()}) phone->TakeWhatCame();
    EXPECT_EQ(Coins(), 157) << "the third one was lost after " << steps << " steps";
  }
}

TEST_F(PaidOnceTest, AlsoWhenTwoDevicesFindALetterThatNobodyHasSent) {
  Begin();
  {
    const auto dead = Open("dead", false);
    m_server.Disturb(Trouble::Fail, "/messages/bulk");
    dead->TakeResults();
    dead->Settle();
  }
  const auto first = Make("first"), second = Make("second");
  for (auto* phone : {first.get(), second.get()}) {
    phone->Connect([](bool) {});
    phone->Hear();
  }
  for (auto* phone : {first.get(), second.get()}) {
    phone->inbox.QueryData();
    phone->Hear();
  }
  for (auto* phone : {first.get(), second.get()}) phone->Settle();
  EXPECT_EQ(Coins(), 157);
}

TEST_F(PaidOnceTest, AlsoOnADeviceThatWasOvertaken) {
  Begin();
  auto first = Open("first");
  auto second = Open("second");
  first->OpenAll();
  EXPECT_TRUE(first->isDead) << "it is told to start anew";
  second->inbox.QueryData();
  second->Settle();
  EXPECT_EQ(second->inbox.GetUnreadMessages().size(), 3u) << "nothing was taken from the player";
  second->OpenAll();
  EXPECT_EQ(second->store->QuantityOfItem("coins"), 157);
  first.reset();
  EXPECT_EQ(Open("first")->store->QuantityOfItem("coins"), 157);
}

TEST_F(PaidOnceTest, WhoeverOfTwoDevicesFindsThePrizeFirst) {
  for (bool isOldOneFirst : {true, false}) {
    Begin();
    auto old = Open("old", false), current = Open("current", false);
    for (bool isOld : {isOldOneFirst, !isOldOneFirst}) {
      auto& phone = isOld ? *old : *current;
      phone.TakeResults();
      phone.Settle();
    }
    EXPECT_TRUE(old->isDead) << "it is told to start anew";
    current->OpenAll();
    old.reset();
    Open("old")->OpenAll();
    EXPECT_EQ(Coins(), 157) << isOldOneFirst;
  }
}

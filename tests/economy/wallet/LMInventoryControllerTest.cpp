/*
 * Checks that changes to the inventory reach listeners as signals, that the operations listeners
 * answer with are carried out, and that the token exchange with the inventory service copes with a
 * second device. The fixture is itself the listener and the leaderboard: it notes what it hears in
 * m_heard and answers level-ups with m_answer. No network is used; web requests land in
 * m_requests, where a test completes the newest one by hand.
 */
#include <gmock/gmock.h>

#include "core/VexoSubroutineController.h"
#include "core/web/WebRequest.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "economy/wallet/Badges.h"
#include "economy/wallet/LMInventoryController.h"
#include "economy/wallet/PlayerItems.h"
#include "engine/platform/SaveLater.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

using testing::ElementsAre;

class LeaderboardDefinition {};

namespace {

class LMInventoryTest : public testing::Test,
                        public engine::Living,
                        public ISignalsAndStorageListener,
                        public ILeaderboardPosts {
 protected:
  LMInventoryTest() {
    m_inventory.Initialize();
    m_inventory.LoadContent();
    m_inventory.m_signalsAndStorageController = &m_signals;
    m_signals.RegisterListener(this);
    // The second registration must add nothing: the lists expected below hold each signal once.
    m_signals.RegisterListener(this);
  }
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override {
    if (auto* level = dynamic_cast<const LevelUpSignal*>(&signal)) {
      m_heard.push_back(fmt::format("level {} after {}", level->m_currentLevel, level->m_previousLevel));
      return m_answer;
    }
    auto& update = dynamic_cast<const InventoryUpdatedSignal&>(signal);
    m_heard.push_back(
        fmt::format("{} {} after {}", update.m_itemName, update.m_currentQuantity, update.m_previousQuantity));
    // Thrown after the signal is noted, to play a listener that fails in the middle of a payment.
    if (update.m_itemName == "broken") throw std::runtime_error("no");
    return {};
  }
  bool CanPostToLeaderboards() override { return m_canPost; }
  void PostEvent(const LeaderboardDefinition&, const std::string& entity, const std::string&, int value) override {
    m_heard.push_back(fmt::format("post {} {}", entity, value));
  }

  TempHome m_home;
  CapturedLog m_log;
  VexoSubroutineController m_runner;
  LMInventoryController m_inventory{"coins",
                                    "tokens",
                                    [] { return "ann"; },
                                    [] { return 1000; },
                                    {},
                                    [this](auto request) { m_requests.push_back(request); },
                                    {}};
  SignalsAndStorageController m_signals{this, &m_inventory};
  std::vector<std::shared_ptr<WebRequest>> m_requests;
  std::vector<std::string> m_heard;
  std::vector<BatchableOperation> m_answer;
  bool m_canPost = true;
};

}  // namespace

TEST_F(LMInventoryTest, RaisesSignalsAndStoresWhatListenersWant) {
  m_answer = {InventoryBatchableOperation{"coins", 10, "level_up", "level"},
              LeaderboardBatchableOperation{"ann", "", 3, std::make_shared<LeaderboardDefinition>()},
              LeaderboardBatchableOperation{"nobody", "", 3, nullptr}};
  EXPECT_TRUE(m_inventory.Transaction("xp", 710, "round", "stage"));
  // The level-up and all that it sets off are heard before the update of the item itself. The
  // answer for "nobody" has no definition and isn't posted.
  EXPECT_THAT(m_heard, ElementsAre("level 3 after 1", "post ann 3", "coins 10 after 0", "xp 710 after 0"));
  m_heard.clear();
  m_canPost = false;
  EXPECT_TRUE(m_inventory.Transaction("xp", 2000, "round", "stage"));
  // A quantity of 0 returns false, yet still raises a signal with equal quantities, 2710 after
  // 2710.
  EXPECT_FALSE(m_inventory.Transaction("xp", 0, "round", "stage"));
  EXPECT_THAT(m_heard, ElementsAre("level 4 after 3", "coins 20 after 10", "xp 2710 after 710", "xp 2710 after 2710"));
}

TEST_F(LMInventoryTest, ForgetsListenersThatAreGone) {
  struct Guest : engine::Living, ISignalsAndStorageListener {
    std::vector<BatchableOperation> SignalBroadcasted(const Signal&) override {
      ++heard;
      return {};
    }
    int heard = 0;
  };
  auto guest = std::make_unique<Guest>();
  m_signals.RegisterListener(guest.get());
  m_inventory.Transaction("coins", 5, "e", "s");
  EXPECT_EQ(guest->heard, 1);
  guest.reset();
  m_inventory.Transaction("coins", 5, "e", "s");
  // One signal for each transaction: the fixture still hears the second one after the guest is
  // gone.
  EXPECT_EQ(m_heard.size(), 2u);
}

TEST_F(LMInventoryTest, PaysAllPartsOfARewardAlthoughAListenerFails) {
  m_inventory.Transaction({{"broken", 1}, {"coins", 5}}, "reward", "event");
  EXPECT_EQ(m_inventory.QuantityOfItem("coins"), 5);
}

TEST_F(LMInventoryTest, StopsWhenAnotherDeviceHoldsTheInventory) {
  int messages = 0;
  m_inventory.ShowMutexViolationMessage = [&] { ++messages; };
  m_inventory.SetBaseURL("http://service");
  auto send = [&] {
    m_inventory.SendInventory();
    engine::FinishSaving();
    m_runner.Update(0);
  };
  auto answer = [&](const std::string& text, bool success) {
    // Needs a request to be waiting. The copy keeps it alive while the list is cleared, and
    // clearing comes before completing because the answer may put the next request into the same
    // list.
    auto request = m_requests.back();
    m_requests.clear();
    request->OnComplete(WebResponse(success, text, text), *request);
  };
  // Three requests follow one another, each sent on the answer to the one before: first comes an
  // empty token, then "mine", then the items.
  m_inventory.QueryInventoryToken([&](bool) { m_inventory.QueryInventory([](bool) {}); });
  answer(R"({"token":""})", true);
  answer(R"({"token":"mine"})", true);
  answer(R"({"token":"mine","items":[]})", true);
  m_inventory.Transaction("coins", 5, "e", "s");
  send();
  answer(R"({"timestamp":1,"status":"403","message":"another device"})", false);
  EXPECT_EQ(messages, 1);
  // The refused coins stay marked as unsent, but the next attempt sends nothing, as another device
  // holds the inventory.
  EXPECT_TRUE(m_inventory.itemIsDirty("coins"));
  send();
  EXPECT_TRUE(m_requests.empty());
  EXPECT_FALSE(m_inventory.IsTokenValid()) << "screens must not start another round";
  m_inventory.LoadContent();  // of a game that was killed now
  EXPECT_FALSE(m_inventory.HasServiceAnswered());
  m_inventory.QueryInventoryToken([](bool) {});
  answer(R"({"token":"mine"})", true);
  EXPECT_EQ(m_requests.size(), 1u) << "the token that was refused holds no longer, so it asks for another";
}

TEST_F(LMInventoryTest, NoticesThatAnotherDeviceHasGoneOn) {
  m_inventory.SetBaseURL("http://service");
  // Answers the three requests of one start: the token found at first, the one created after it,
  // and an inventory with so many coins.
  auto load = [&](const std::string& token, const std::string& created, int coins) {
    m_inventory.QueryInventoryToken([&](bool) { m_inventory.QueryInventory([](bool) {}); });
    for (auto& text :
         {R"({"token":")" + token + R"("})", R"({"token":")" + created + R"("})",
          R"({"token":")" + created + fmt::format(R"(","items":[{{"reference":"coins","quantity":{}}}]}})", coins)}) {
      // A copy, since completing the request may add to the list and move its elements.
      const auto request = m_requests.back();
      request->OnComplete(WebResponse(true, text, text), *request);
    }
  };
  load("other", "mine", 100);
  EXPECT_FALSE(m_inventory.TellWhetherReplaced()) << "there was nothing here";
  load("theirs", "mine2", 300);
  EXPECT_FALSE(m_inventory.TellWhetherReplaced()) << "all was sent";
  // Makes 350 coins here, 50 of them unsent. The 400 from the service replace them instead of
  // adding up, and the loss is told once.
  m_inventory.Transaction("coins", 50, "e", "s");
  load("theirs2", "mine3", 400);
  EXPECT_EQ(m_inventory.QuantityOfItem("coins"), 400);
  EXPECT_TRUE(m_inventory.TellWhetherReplaced());
  EXPECT_FALSE(m_inventory.TellWhetherReplaced());
}

TEST_F(LMInventoryTest, RemembersThePlayer) {
  auto data = m_inventory.GetItem<PlayerDataItem>(PlayerDataItem::mc_sReference);
  // A win of 0 leaves the field unset rather than storing 0.
  data->UpdatePlayerWinnings(0);
  EXPECT_TRUE(data->GetViewModelValue("greatest_win").is_null());
  data->UpdatePlayerWinnings(500);
  data->UpdatePlayerWinnings(300);
  EXPECT_EQ(data->GreatestWin(), 500);
  EXPECT_EQ(data->TotalWinnings(), 800);
  data->IncrementStagePlayed("stage_1");
  EXPECT_EQ(data->GetStagePlayed("stage_1"), 1);
  EXPECT_EQ(data->GetStagePlayed("stage_2"), 0);
  EXPECT_EQ(data->ActiveDauberRef(), "default_dauber");

  Badges badges(&m_inventory);
  badges.SetBadge("max_bet_badge", true);
  // Setting a badge twice doesn't count up: the one removal below is enough.
  badges.SetBadge("max_bet_badge", true);
  EXPECT_TRUE(badges.IsBadgeActive("max_bet_badge"));
  badges.SetBadge("max_bet_badge", false);
  EXPECT_FALSE(badges.IsBadgeActive("max_bet_badge"));
}

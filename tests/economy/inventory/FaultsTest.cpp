// Money under fire: games that are played on two devices while the network and the services fail in every way, and that
// are killed between any two steps. Whatever the player was told of and the phone had saved must be there in the end,
// once.
#include <algorithm>
#include <chrono>
#include <gtest/gtest.h>
#include <map>
#include <set>
#include <thread>

#include "core/FileEncryption.h"
#include "economy/inventory/Phone.h"
#include "engine/base/Random.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "kit/Unreadable.h"
#include "services/Players.h"

using services::Trouble;

namespace {

constexpr int kParts = 8;
constexpr int kChanges = 50;  // in each schedule

constexpr const char* kItems[] = {"coins", "tokens", "xp", "ticket_1", "ticket_2", "gems"};

// One state that an item has been in. Every change gives it a new number, which the item carries along as a trait, so
// that each copy of it, here or at the service, tells what it must hold and which changes are in it.
struct State {
  int before = 0;  // the number of the state that this change was made to; 0: there was no item
  int quantity = 0;
  int best = -1000;
  std::set<std::string> gifts;
};
using Ledger = std::map<std::string, int>;  // the number of each item's state

// Two devices of one player, on which he plays by turns. A second copy of the game is started on either now and then.
class Schedule {
 public:
  Schedule(services::Server& server, std::filesystem::path home, int seed)
      : m_server(server),
        m_home(std::move(home)),
        m_random(std::uint64_t(seed)),
        m_player("player" + std::to_string(seed)) {
    m_token = services::IssueAccessToken(m_server, m_player);
    for (auto* device : {&m_devices[0], &m_devices[1], &m_third}) {
      device->home = m_home / std::to_string(device == &m_third ? 2 : device - m_devices);
      std::filesystem::create_directories(device->home);
    }
  }

  void Run() {
    Start(*m_played);
    for (int changes = 0; changes < kChanges;) {
      int draw = m_random.Int(0, 100);
      if (draw < 60) {
        Change();
        ++changes;
      } else if (draw < 75) {
        PassTime(m_random.Float(0.1f, 2));
      } else if (draw < 82) {
        m_played->phone->store->SendInventory();
      } else if (draw < 90) {
        Disturb();
      } else if (draw < 93) {
        Give();
      } else if (draw < 94) {
        if (m_random.Int(0, 8) == 0) LoseData();
      } else if (draw < 95) {
        EXPECT_FALSE(engine::OnlyCopy(m_played->home / "running").IsFirst()) << "a second copy must not play";
      } else if (draw < 97) {
        m_played = &m_devices[m_played == m_devices];
        if (!m_played->phone) Start(*m_played);
      } else if (m_played->phone->stepsToLive == 0) {
        m_played->phone->stepsToLive = m_random.Int(1, 12);
      }
      if (m_played->phone->isDead) Start(*m_played);
      LookAtService();
    }
    m_server.Start();
    m_server.Calm();
    for (auto& device : m_devices)  // what hung until now may still take the inventory over
      while (device.phone && device.phone->IsWaiting()) Frame(device);
    Settle(*m_played);
    const Ledger left = m_played->ledger;  // a device that never shared anything may still bring what is empty here
    for (auto* device : {&m_devices[m_played == m_devices], &m_third}) {
      Settle(*device);
      for (auto& [item, state] : left)
        if (state > 0) EXPECT_EQ(device->ledger[item], state) << item << " on another device";
    }
    std::set<std::string> taken;
    for (auto& [item, state] : left) taken.merge(std::set(m_states[std::size_t(state)].gifts));
    EXPECT_EQ(taken, m_given) << "each gift arrives, and once";
  }

 private:
  struct Device {
    std::filesystem::path home;
    std::unique_ptr<Phone> phone;
    Ledger ledger, saved;
    bool mayLose = false;  // the other device has held the inventory since
  };

  void Start(Device& device) {
    device.phone.reset();
    device.ledger = device.saved;
    device.phone = std::make_unique<Phone>(m_server, device.home, m_player, m_token);
    EXPECT_TRUE(device.phone->IsOnlyCopy()) << "a killed game locks nobody out";
    device.phone->onSaved = [this, &device] {
      FollowStore(device);
      device.saved = device.ledger;
    };
    Compare(device, "the file of a game that was killed");
    for (auto& other : m_devices)
      if (&other != &device) other.mayLose = true;
    device.phone->Connect([this, &device](bool) {
      FollowStore(device);
      if (device.phone->store->HasServiceAnswered() && device.phone->store->InventoryToken == ServiceToken() &&
          !IsAnotherAsking(device))
        device.mayLose = false;
      TakeGifts(device);
    });
    if (m_random.Int(0, 3) > 0) Wait(device);
  }

  // ---------- what the player does

  template <class Edit>
  void Note(Device& device, const std::string& item, Edit edit) {
    State state = m_states[std::size_t(device.ledger[item])];
    state.before = device.ledger[item];
    edit(state);
    device.ledger[item] = int(m_states.size());
    device.phone->store->GetItem(item)->SetItemTrait("state", int(m_states.size()));
    m_states.push_back(std::move(state));
  }

  void Change() {
    std::string item = kItems[m_random.Int(0, 5)];
    int what = m_random.Int(0, 10), amount = m_random.Int(-50, 100);
    auto& store = *m_played->phone->store;
    if (what == 0 && item.starts_with("ticket")) {
      store.DeleteItems({item});
      if (auto gone = m_played->ledger.extract(item)) m_deleted.insert(gone.mapped());
    } else if (what < 3) {
      store.GetItem(item)->SetItemTrait("best", amount);
      Note(*m_played, item, [&](State& state) { state.best = amount; });
    } else if (amount != 0) {
      store.Transaction(item, amount, "round", "stage");
      Note(*m_played, item, [&](State& state) { state.quantity += amount; });
    }
  }

  void TakeGifts(Device& device) {
    for (auto& gift : device.phone->store->GetUnProcessedRevisions()) {
      const int amount = gift.value.get<int>();
      device.phone->store->Transaction(gift.item_reference, amount, "revision", "gift");
      device.phone->store->ConsumeRevision(gift.id);
      Note(device, gift.item_reference, [&](State& state) {
        state.quantity += amount;
        EXPECT_TRUE(state.gifts.insert(gift.id).second) << "a gift came twice";
      });
    }
  }

  // ---------- what happens to him

  void Disturb() {
    static constexpr Trouble kTroubles[] = {Trouble::Fail, Trouble::Hang, Trouble::Rubbish, Trouble::LoseReply};
    int draw = m_random.Int(0, 8);
    if (draw < 4) return m_server.Disturb(kTroubles[draw], "/", m_random.Int(1, 4));
    if (draw == 4) return void(m_played->phone->isOnline = false);
    if (draw == 5 && m_random.Int(0, 5) == 0) return m_server.Stop();  // slow
    m_played->phone->isOnline = true;
    m_server.Start();
    m_server.Calm();
  }

  // Some are of an item that nobody has yet.
  void Give() {
    engine::JsonValue gift = {{"player", m_player},
                              {"item_reference", m_random.Int(0, 2) ? "coins" : "gems"},
                              {"value", m_random.Int(1, 1000)},
                              {"reason", 1}};
    engine::WebFetch order({m_server.Url("/control/revision"), engine::JsonText(gift), {{"Lumora-Control", "1"}}});
    while (!order.IsDone()) std::this_thread::yield();
    if (!order.Error()) m_given.insert(engine::ParseJsonValue(order.Body()).value("id", ""));
  }

  // All that was at the service has to come back from the device that is played on, if it has the latest.
  void LoseData() {
    m_server.Start();
    m_server.Calm();
    for (auto& device : m_devices)
      while (device.phone && device.phone->IsWaiting()) Frame(device);
    auto& store = *m_played->phone->store;
    if (m_played->phone->isDead || m_played->mayLose || store.InventoryToken != ServiceToken()) return;
    for (const char* table : {"items", "inventories", "runs"})
      m_server.GetDatabase().Run(fmt::format("DELETE FROM {} WHERE player = ?", table), {m_player});
    m_accepted.clear();
    if (m_random.Int(0, 2)) {  // a new phone asks first, and is switched off
      const auto home = m_home / fmt::format("new{}", m_states.size());
      std::filesystem::create_directories(home);
      Phone phone(m_server, home, m_player, m_token);
      phone.Connect([](bool) {});
      do phone.Step(0);
      while (phone.IsWaiting());
    }
    Settle(*m_played);
  }

  void PassTime(float seconds) {
    m_played->phone->Step(seconds);
    for (int frame = 0; frame < 5 && m_played->phone->IsWaiting() && !m_played->phone->isDead; ++frame)
      Frame(*m_played);
  }
  void Frame(Device& device) {
    device.phone->Step(0);
    std::this_thread::sleep_for(std::chrono::microseconds(300));
  }
  void Wait(Device& device) {
    for (int frame = 0; frame < 30 && device.phone->IsWaiting() && !device.phone->isDead; ++frame) Frame(device);
  }

  // The trouble is over; the game is started once more and plays on until all has been sent.
  void Settle(Device& device) {
    auto wait = [&] {
      do Frame(device);
      while (device.phone->IsWaiting());
    };
    if (device.phone) {
      device.phone->stepsToLive = 0;
      device.phone->isOnline = true;
      wait();
      if (!device.phone->isDead) device.phone->store->Save();
    }
    Start(device);
    wait();
    auto isDirty = [&](auto& item) { return device.phone->store->itemIsDirty(item.first); };
    for (int second = 0; second == 0 || (second < 20 && std::ranges::any_of(device.ledger, isDirty)); ++second) {
      device.phone->Step(1);
      wait();
    }
    device.phone->store->SendInventory();  // deletions alone wait for this
    wait();
    LookAtService();
    EXPECT_FALSE(device.phone->isDead) << "nobody else plays now";
    Compare(device, "a device that has sent all");
    // An item is empty here when all that was ever done to it was taken back.
    for (auto& item : kItems)
      EXPECT_EQ(device.ledger.contains(item) && device.ledger[item] > 0, m_accepted.contains(item)) << item;
  }

  // ---------- what must hold

  bool IsIn(int before, int state) const {
    while (state > before) state = m_states[std::size_t(state)].before;
    return state == before;
  }

  // After a download the store may hold what the other device did. Whatever was done here goes only then.
  void FollowStore(Device& device) {
    for (std::string item : kItems) {
      auto stored = device.phone->store->GetBaseItemFromReference(item);
      const int now = stored ? stored->GetTraitInt("state", 0) : 0;
      const int before = device.ledger.contains(item) ? device.ledger[item] : 0;
      if (now == before) continue;
      EXPECT_TRUE(device.mayLose || IsIn(before, now)) << item << " has lost what was done on this device alone";
      device.ledger[item] = now;
    }
    Compare(device, "what came from the service");
  }

  // The service never replaces what it has accepted by something that was made without it.
  void LookAtService() {
    Ledger accepted = ReadService();
    auto isKept = [&](auto& entry) {
      auto& [item, before] = entry;
      return (accepted.contains(item) && IsIn(before, accepted[item])) ||
             std::ranges::any_of(m_deleted, [&, before = before](int state) { return IsIn(before, state); });
    };
    // In the middle of a batch an item may be gone that the same batch brings anew.
    for (int look = 0; look < 100 && !std::ranges::all_of(m_accepted, isKept); ++look) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      accepted = ReadService();
    }
    for (auto& entry : m_accepted) EXPECT_TRUE(isKept(entry)) << "the service has lost " << entry.first;
    m_accepted = std::move(accepted);
  }
  Ledger ReadService() {
    Ledger accepted;
    for (auto& row : m_server.GetDatabase().Run("SELECT reference, traits FROM items WHERE player = ?", {m_player}))
      accepted[row.Text(0)] = engine::ParseJsonValue(row.Text(1)).value("state", 0);
    return accepted;
  }
  // A game that was started earlier may still get the inventory, when the service hears it late.
  bool IsAnotherAsking(const Device& device) const {
    return std::ranges::any_of(
        m_devices, [&](auto& other) { return &other != &device && other.phone && other.phone->IsWaiting(); });
  }
  std::string ServiceToken() {
    auto rows = m_server.GetDatabase().Run("SELECT token FROM inventories WHERE player = ?", {m_player});
    return rows.empty() ? "" : rows[0].Text(0);
  }

  void Compare(Device& device, const char* where) {
    for (std::string item : kItems) {
      auto stored = device.phone->store->GetBaseItemFromReference(item);
      EXPECT_EQ(stored != nullptr, device.ledger.contains(item)) << item << " in " << where;
      if (!stored || !device.ledger.contains(item)) continue;
      auto& state = m_states[std::size_t(device.ledger[item])];
      EXPECT_EQ(stored->Quantity(), state.quantity) << item << " in " << where;
      EXPECT_EQ(stored->GetTraitInt("best", -1000), state.best) << item << " in " << where;
    }
  }

  services::Server& m_server;
  std::filesystem::path m_home;
  engine::SeededRandom m_random;
  std::string m_player, m_token;
  Device m_devices[2], m_third;
  Device* m_played = m_devices;
  std::vector<State> m_states{State()};
  std::set<int> m_deleted;  // the last states of items that were deleted
  Ledger m_accepted;        // what the service held at the last look
  std::set<std::string> m_given;
};

// Every save waits for the disk, and these games save thousands of times. Made first, so that their folder lies there.
struct FilesInMemory {
  FilesInMemory() {
    if (std::filesystem::is_directory("/dev/shm")) setenv("TMPDIR", "/dev/shm", 1);
  }
  ~FilesInMemory() { unsetenv("TMPDIR"); }
};

class FaultsTest : private FilesInMemory, public ServicesTest {
 protected:
  template <class Call>
  bool Finish(Phone& phone, Call call) {
    std::optional<bool> success;
    call([&](bool result) { success = result; });
    StepUntil([&] { phone.Step(0); }, [&] { return success && !phone.IsWaiting(); });
    return *success;
  }
  std::unique_ptr<Phone> Start(const char* device = "a") {
    const auto home = m_home.Path() / device;
    std::filesystem::create_directories(home);
    auto phone = std::make_unique<Phone>(m_server, home, "ann", services::IssueAccessToken(m_server, "ann"));
    EXPECT_TRUE(Finish(*phone, [&](auto done) { phone->Connect(done); }));
    return phone;
  }
  // Whether the service took them.
  bool Earn(Phone& phone, int coins) {
    phone.store->Transaction("coins", coins, "e", "s");
    return Finish(phone, [&](auto done) { phone.store->SendInventory(done); });
  }
  static int Coins(const Phone& phone) { return phone.store->QuantityOfItem("coins"); }

  CapturedLog m_log;
  VexoSubroutineController m_runner;
};

}  // namespace

// A few of them, always the same. 200 others, with 10,000 changes, in each turn of
//   test_economy_inventory --gtest_filter=*Schedules* --gtest_shuffle --gtest_repeat=10
class SchedulesTest : public FaultsTest, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Part, SchedulesTest, testing::Range(0, kParts));

TEST_P(SchedulesTest, NoCoinIsLostOrDoubled) {
  const bool isLong = GTEST_FLAG_GET(shuffle);
  const int count = isLong ? 25 : 5, turn = isLong ? testing::UnitTest::GetInstance()->random_seed() : 0;
  const int first = (turn * kParts + GetParam()) * count + 1;
  for (int seed = first; seed < first + count && !HasFailure(); ++seed) {
    SCOPED_TRACE("schedule " + std::to_string(seed));
    Schedule(m_server, m_home.Path() / std::to_string(seed), seed).Run();
    m_server.Start();
    m_server.Calm();
  }
}

// Where the system keeps no locks, nothing stops the second copy.
TEST_F(FaultsTest, ARefusedCopyWritesNothingOverWhatTheOtherHasWon) {
  auto first = Start();
  EXPECT_TRUE(Earn(*first, 100));
  auto second = Start();
  EXPECT_TRUE(Earn(*second, 50));
  Finish(*first, [&](auto done) { first->store->QueryInventoryToken(done); });
  EXPECT_FALSE(Earn(*first, 1)) << "asking again makes no copy later than the other";
  first.reset();
  second.reset();
  EXPECT_EQ(Coins(*Start()), 150);
}

TEST_F(FaultsTest, ABatchThatIsHeardTooLateUndoesNothing) {
  auto phone = Start();
  EXPECT_TRUE(Earn(*phone, 100));
  m_server.Disturb(Trouble::Hang, "/inventory");
  phone->SetPatience(1);
  EXPECT_FALSE(Earn(*phone, 20)) << "nobody answers";
  EXPECT_TRUE(Earn(*phone, 3));
  m_server.Stop();  // not before all has been answered
  m_server.Start();
  phone.reset();
  std::filesystem::remove_all(m_home.Path() / "a");
  EXPECT_EQ(Coins(*Start()), 123);
}

TEST_F(FaultsTest, WhatAFullDiskDidNotTakeComesFromTheService) {
  auto phone = Start();
  EXPECT_TRUE(Earn(*phone, 100));
  // Nobody writes to a file whose name a folder has.
  const std::filesystem::path block = *FileEncryption::PlayerFilePath("ann", "Inventory.json") + ".new";
  for (int coins : {200, 300}) {
    std::filesystem::create_directories(block);
    EXPECT_TRUE(Earn(*phone, 99));
    EXPECT_TRUE(Earn(*phone, 1));
    phone.reset();
    std::filesystem::remove(block);
    phone = Start();
    EXPECT_EQ(Coins(*phone), coins);
    EXPECT_FALSE(phone->store->TellWhetherReplaced()) << "there is no other device";
  }
}

TEST_F(FaultsTest, WhatNeitherDiskNorServiceTakeIsToldOnce) {
  auto phone = Start();
  const std::filesystem::path block = *FileEncryption::PlayerFilePath("ann", "Inventory.json") + ".new";
  const auto isTold = [&] {
    engine::FinishSaving();
    return phone->store->TellWhetherUnkept();
  };
  std::filesystem::create_directories(block);
  EXPECT_TRUE(Earn(*phone, 100));
  EXPECT_FALSE(isTold()) << "the service has it";
  m_server.Disturb(Trouble::Fail, "/inventory", 1000);
  EXPECT_FALSE(Earn(*phone, 100));
  EXPECT_TRUE(isTold());
  phone->store->Save();
  EXPECT_FALSE(isTold()) << "he knows";
  std::filesystem::remove(block);
  phone->store->Save();
  EXPECT_FALSE(isTold()) << "the disk has it";
  std::filesystem::create_directories(block);
  phone->store->Transaction("coins", 100, "e", "s");
  phone->store->Save();
  EXPECT_TRUE(isTold()) << "it is full again";
  m_log.Take();
}

TEST_F(FaultsTest, AFileThatCantBeReadOnceLosesNothingThatWasWonOffline) {
  const auto file = [] { return std::filesystem::path(*FileEncryption::PlayerFilePath("ann", "Inventory.json")); };
  auto phone = Start();
  EXPECT_TRUE(Earn(*phone, 100));
  phone->isOnline = false;
  EXPECT_FALSE(Earn(*phone, 23));
  phone.reset();

  const auto begin = [&] {
    return std::make_unique<Phone>(m_server, m_home.Path() / "a", "ann", services::IssueAccessToken(m_server, "ann"));
  };
  const auto connect = [&] { EXPECT_TRUE(Finish(*phone, [&](auto done) { phone->Connect(done); })); };
  {
    const Unreadable away(file());
    phone = begin();
    phone->store->Transaction("coins", 1, "e", "s");
    EXPECT_FALSE(phone->store->Save()) << "over what may be whole";
  }
  connect();
  EXPECT_EQ(Coins(*phone), 123);
  EXPECT_TRUE(Earn(*phone, 1));
  phone.reset();

  std::filesystem::rename(file(), m_home.Path() / "whole");
  std::filesystem::create_symlink(file(), file());
  const std::filesystem::path block = file().string() + ".new";
  std::filesystem::create_directories(block);
  phone = begin();
  connect();
  EXPECT_EQ(Coins(*phone), 124) << "from the service, when it stays so";
  EXPECT_TRUE(std::filesystem::is_symlink(file())) << "as long as nothing else can be saved";
  std::filesystem::remove(block);
  EXPECT_TRUE(Earn(*phone, 1));
  EXPECT_TRUE(std::filesystem::is_symlink(file().string() + ".damaged"));
}

TEST_F(FaultsTest, OnePhoneAtATimeHoldsTheAccount) {
  auto a = Start("a");
  EXPECT_TRUE(Earn(*a, 100));
  auto b = Start("b");
  EXPECT_EQ(Coins(*b), 100);
  EXPECT_TRUE(Earn(*b, 20));
  EXPECT_FALSE(Earn(*a, 3)) << "the second phone took over";

  a = Start("a");  // signs in again
  EXPECT_EQ(Coins(*a), 120);
  EXPECT_TRUE(Earn(*a, -50));
  EXPECT_EQ(Coins(*Start("b")), 70);
}

TEST_F(FaultsTest, AServiceThatHasLostAllItemsGetsThemBack) {
  {
    const auto a = Start("a");
    EXPECT_TRUE(Earn(*a, 100));
    a->store->Save();  // from now on its file knows that the service has taken them
  }
  EXPECT_EQ(Coins(*Start("b")), 100);
  m_server.GetDatabase().Run("DELETE FROM items");
  {
    const auto a = Start("a");
    EXPECT_EQ(Coins(*a), 100) << "this device has the last copy";
    EXPECT_TRUE(Earn(*a, 1));
  }
  EXPECT_EQ(Coins(*Start("new")), 101);
}

TEST_F(FaultsTest, ADeviceIsToldWhenItsPlayerWasDeletedOnAnother) {
  auto phone = Start();
  EXPECT_TRUE(Earn(*phone, 100));
  EXPECT_TRUE(Finish(*phone, [&](auto done) {
    auto request =
        std::make_shared<WebRequest>(m_server.Url("/scrub"), [done](auto& response, auto&) { done(response.Success); });
    request->m_parameters["game_id"] = "lumora";
    phone->Send(std::move(request));
  }));
  EXPECT_FALSE(Earn(*phone, 100));
  EXPECT_TRUE(phone->isDead);
}

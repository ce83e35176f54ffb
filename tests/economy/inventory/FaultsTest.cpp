// Money under fire: games that are played while the network and the services fail in every way, and that are killed
// between any two steps. Whatever the player was told of and the phone had saved must be there in the end, once.
#include <chrono>
#include <gtest/gtest.h>
#include <map>
#include <set>
#include <thread>

#include "economy/inventory/Phone.h"
#include "engine/base/Random.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "services/Players.h"

using services::Trouble;

namespace {

constexpr int kSchedules = 200;
constexpr int kChanges = 50;  // in each

// What the player owns, told by his own book-keeping.
struct Ledger {
  std::map<std::string, int> quantities;
  std::map<std::string, int> traits;
  std::set<std::string> gifts;
  int gifted = 0;
  bool operator==(const Ledger&) const = default;
};

class Schedule {
 public:
  Schedule(services::Server& server, std::filesystem::path home, int seed)
      : m_server(server),
        m_home(std::move(home)),
        m_random(std::uint64_t(seed)),
        m_player("player" + std::to_string(seed)) {
    std::filesystem::create_directories(m_home / "first");
    std::filesystem::create_directories(m_home / "second");
    m_token = services::IssueAccessToken(m_server, m_player);
  }

  void Run() {
    Start();
    for (int changes = 0; changes < kChanges;) {
      int draw = m_random.Int(0, 100);
      if (draw < 60) {
        Change();
        ++changes;
      } else if (draw < 75) {
        PassTime(m_random.Float(0.1f, 2));
      } else if (draw < 82) {
        m_phone->store->SendInventory();
      } else if (draw < 92) {
        Disturb();
      } else if (draw < 95) {
        Give();
      } else if (m_phone->stepsToLive == 0) {
        m_phone->stepsToLive = m_random.Int(1, 12);
      }
      if (m_phone->isDead) Start();
    }
    Settle();
    EXPECT_EQ(m_ledger.gifted, m_given) << "each gift arrives once";
    Compare(*m_phone, "the phone that was played on");
    m_phone.reset();
    m_phone = std::make_unique<Phone>(m_server, m_home / "second", m_player, m_token);
    Connect();
    Compare(*m_phone, "a new phone");
  }

 private:
  void Start() {
    m_phone.reset();
    m_ledger = m_saved;
    m_phone = std::make_unique<Phone>(m_server, m_home / "first", m_player, m_token);
    m_phone->onSaved = [this] { m_saved = m_ledger; };
    Compare(*m_phone, "the file of a phone whose game was killed");
    m_phone->Connect([this](bool) { TakeGifts(); });
    if (m_random.Int(0, 3) > 0) Wait();
  }

  void TakeGifts() {
    for (auto& gift : m_phone->store->GetUnProcessedRevisions()) {
      EXPECT_TRUE(m_ledger.gifts.insert(gift.id).second) << "a gift came twice";
      m_phone->store->Transaction(gift.item_reference, gift.value.get<int>(), "revision", "gift");
      m_phone->store->ConsumeRevision(gift.id);
      m_ledger.quantities[gift.item_reference] += gift.value.get<int>();
      m_ledger.gifted += gift.value.get<int>();
    }
  }

  void Change() {
    static constexpr const char* kItems[] = {"coins", "coins", "coins", "tokens", "xp", "ticket_1", "ticket_2"};
    std::string item = kItems[m_random.Int(0, 7)];
    int what = m_random.Int(0, 10), amount = m_random.Int(-50, 100);
    if (what == 0 && item.starts_with("ticket")) {
      m_phone->store->DeleteItems({item});
      m_ledger.quantities.erase(item);
      m_ledger.traits.erase(item);
    } else if (what < 3) {
      m_phone->store->GetItem(item)->SetItemTrait("best", amount);
      m_ledger.traits[item] = amount;
      m_ledger.quantities[item] += 0;
    } else if (amount != 0) {
      m_phone->store->Transaction(item, amount, "round", "stage");
      m_ledger.quantities[item] += amount;
    }
  }

  void Disturb() {
    static constexpr Trouble kTroubles[] = {Trouble::Fail, Trouble::Hang, Trouble::Rubbish, Trouble::LoseReply};
    int draw = m_random.Int(0, 8);
    if (draw < 4) return m_server.Disturb(kTroubles[draw], "/", m_random.Int(1, 4));
    if (draw == 4) return void(m_phone->isOnline = false);
    if (draw == 5 && m_random.Int(0, 5) == 0) return m_server.Stop();  // slow
    m_phone->isOnline = true;
    m_server.Start();
    m_server.Calm();
  }

  void Give() {
    int amount = m_random.Int(1, 1000);
    engine::JsonValue gift = {{"player", m_player}, {"item_reference", "coins"}, {"value", amount}, {"reason", 1}};
    engine::WebFetch order({m_server.Url("/control/revision"), engine::JsonText(gift), {{"Lumora-Control", "1"}}});
    while (!order.IsDone()) std::this_thread::yield();
    if (!order.Error()) m_given += amount;
  }

  void PassTime(float seconds) {
    m_phone->Step(seconds);
    for (int frame = 0; frame < 5 && m_phone->IsWaiting() && !m_phone->isDead; ++frame) Frame();
  }
  void Frame() {
    m_phone->Step(0);
    std::this_thread::sleep_for(std::chrono::microseconds(300));
  }
  void Wait() {
    for (int frame = 0; frame < 30 && m_phone->IsWaiting() && !m_phone->isDead; ++frame) Frame();
  }

  // The trouble is over; the game is started once more and plays on until all has been sent.
  void Settle() {
    m_server.Start();
    m_server.Calm();
    m_phone->stepsToLive = 0;
    m_phone->isOnline = true;
    while (m_phone->IsWaiting()) Frame();
    m_phone->store->Save();
    Start();
    m_server.Calm();
    while (m_phone->IsWaiting()) Frame();
    do {
      m_phone->Step(1);
      while (m_phone->IsWaiting()) Frame();
    } while (IsAnythingDirty());
    m_phone->store->SendInventory();  // deletions alone wait for this
    while (m_phone->IsWaiting()) Frame();
  }
  void Connect() {
    std::optional<bool> connected;
    m_phone->Connect([&](bool success) { connected = success; });
    while (!connected) Frame();
    EXPECT_TRUE(*connected);
  }
  bool IsAnythingDirty() {
    for (auto& [item, quantity] : m_ledger.quantities)
      if (m_phone->store->itemIsDirty(item)) return true;
    return false;
  }

  void Compare(Phone& phone, const char* where) {
    for (auto item : {"coins", "tokens", "xp", "ticket_1", "ticket_2"}) {
      auto stored = phone.store->GetBaseItemFromReference(item);
      auto quantity = m_ledger.quantities.find(item);
      EXPECT_EQ(stored != nullptr, quantity != m_ledger.quantities.end()) << item << " on " << where;
      if (!stored || quantity == m_ledger.quantities.end()) continue;
      EXPECT_EQ(stored->Quantity(), quantity->second) << item << " on " << where;
      auto trait = m_ledger.traits.find(item);
      EXPECT_EQ(stored->GetTraitInt("best", -1000), trait == m_ledger.traits.end() ? -1000 : trait->second)
          << item << " on " << where;
    }
  }

  services::Server& m_server;
  std::filesystem::path m_home;
  engine::SeededRandom m_random;
  std::string m_player, m_token;
  std::unique_ptr<Phone> m_phone;
  Ledger m_ledger, m_saved;
  int m_given = 0;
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
  VexoSubroutineController m_runner;
};

}  // namespace

TEST_F(FaultsTest, NoCoinIsLostOrDoubled) {
  for (int seed = 1; seed <= kSchedules && !HasFailure(); ++seed) {
    SCOPED_TRACE("schedule " + std::to_string(seed));
    CapturedLog log;
    Schedule(m_server, m_home.Path() / std::to_string(seed), seed).Run();
    m_server.Start();
    m_server.Calm();
  }
}

TEST_F(FaultsTest, OnePhoneAtATimeHoldsTheAccount) {
  CapturedLog log;
  for (auto name : {"a", "b"}) std::filesystem::create_directories(m_home.Path() / name);
  const std::string token = services::IssueAccessToken(m_server, "ann");
  auto connect = [&](Phone& phone) {
    std::optional<bool> connected;
    phone.Connect([&](bool success) { connected = success; });
    StepUntil([&] { phone.Step(0); }, [&] { return connected.has_value(); });
    EXPECT_TRUE(*connected);
  };
  auto send = [&](Phone& phone) {
    std::optional<bool> sent;
    phone.store->SendInventory([&](bool success) { sent = success; });
    StepUntil([&] { phone.Step(0); }, [&] { return !phone.IsWaiting(); });
    return sent;
  };
  Phone a(m_server, m_home.Path() / "a", "ann", token);
  connect(a);
  a.store->Transaction("coins", 100, "e", "s");
  EXPECT_EQ(send(a), true);

  Phone b(m_server, m_home.Path() / "b", "ann", token);
  connect(b);
  EXPECT_EQ(b.store->QuantityOfItem("coins"), 100);
  b.store->Transaction("coins", 20, "e", "s");
  EXPECT_EQ(send(b), true);
  a.store->Transaction("coins", 3, "e", "s");
  EXPECT_EQ(send(a), false) << "the second phone took over";

  connect(a);
  EXPECT_EQ(a.store->QuantityOfItem("coins"), 120);
  a.store->Transaction("coins", -50, "e", "s");
  EXPECT_EQ(send(a), true);
  connect(b);
  EXPECT_EQ(b.store->QuantityOfItem("coins"), 70);
}

// Real money under fire: whatever fails between the tap on a price and the last word to the service, in the end there
// are as many goods as payments.
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "services/Players.h"
#include "store/purchases/Shopper.h"

using services::Trouble;

namespace {

// Two players with one account at the store, on two devices.
class Schedule {
 public:
  Schedule(services::Server& server, std::filesystem::path home, int seed)
      : m_server(server), m_home(std::move(home)), m_random(std::uint64_t(seed)) {
    for (auto* name : {"ann", "bob"}) {
      const std::string player = name + std::to_string(seed);
      m_players.push_back({player, services::IssueAccessToken(server, player, 1'000'000)});
    }
  }

  void Run() {
    m_ordersBefore = Count("store_orders");
    const bool areNew = m_random.Int(0, 5) == 0;  // to whom nothing can be sold in the first seconds
    for (auto& player : m_players) {
      m_player = &player;
      Start();
      if (!areNew) Settle();
    }
    for (int step = 0; step < 40; ++step) {
      const int draw = m_random.Int(0, 100);
      if (draw < 25) {
        Pass(m_random.Float(0, 3));
        m_shopper->answer = m_random.Int(0, 4) ? LocalStore::Answer::Buy : LocalStore::Answer(m_random.Int(1, 4));
        m_shopper->Buy(m_random.Int(1, 4), Shopper::kGoods[std::size_t(m_random.Int(0, 2))]);
      } else if (draw < 27) {
        m_shopper->provider->ResetSystem();
      } else if (draw < 55) {
        Pass(m_random.Float(0.1f, 2));
      } else if (draw < 65) {
        m_shopper->OpenLobby();
      } else if (draw < 75) {
        m_shopper->OpenStore();
      } else if (draw < 86) {
        Disturb();
      } else if (draw < 93) {
        if (m_shopper->phone.stepsToLive == 0) m_shopper->phone.stepsToLive = m_random.Int(1, 15);
      } else if (draw < 95) {
        m_device = 1 - m_device;
        Start();
      } else if (draw < 97) {
        m_player = &m_players[m_player == &m_players[0]];
        Start();
      } else {
        m_server.SetTime(m_server.Time() + 100);
      }
      if (m_shopper->phone.isDead) Start();
    }
    Calm();
    m_server.SetTime(m_server.Time() + 1000);

    // Each player comes back, on a new device.
    for (auto& player : m_players) {
      m_player = &player;
      m_device = ++m_newest;
      Start();
      Settle();
      // What was granted may still be open at the store, until somebody wants to buy there again.
      for (int product = 1; product <= 3; ++product) {
        m_shopper->answer = LocalStore::Answer::Cancel;
        m_shopper->Buy(product);
        Finish();
      }
      Settle();
    }
    m_server.SetTime(m_server.Time() + 1000);  // an order may have been heard only now, and be paid later
    for (auto& player : m_players) {
      m_player = &player;
      m_device = ++m_newest;
      Start();
      Settle();
      int orders = 0;
      for (auto& goods : Shopper::kGoods) {
        const int paid = CountPaid(player.name, goods);
        EXPECT_EQ(m_shopper->phone.store->QuantityOfItem(goods), paid) << player.name << " has paid for each " << goods;
        orders += paid;
      }
      EXPECT_EQ(m_shopper->phone.store->QuantityOfItem("coins"), Shopper::kCoins * orders) << player.name;
      m_ordersBefore += orders;
    }
    EXPECT_EQ(Count("store_orders"), m_ordersBefore) << "each was made for a purchase";
    EXPECT_EQ(Count("store_orders WHERE open = 1"), 0) << "purchases that the store still holds";
    EXPECT_EQ(Count("purchases WHERE state = 'valid'"), 0) << "purchases that were never finalised";
  }

 private:
  struct Player {
    std::string name, token;
  };

  void Start() {
    m_shopper.reset();
    const auto home = m_home / std::to_string(m_device);
    std::filesystem::create_directories(home);
    m_shopper = std::make_unique<Shopper>(m_server, home, m_player->name, m_player->token);
    m_shopper->Load();
    Pass(0);
  }
  void Frame(float seconds) {
    engine::World::Get().Step(seconds);
    m_shopper->Step(seconds);
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
  void Pass(float seconds) {
    Frame(seconds);
    for (int frame = 0; frame < 80 && m_shopper->phone.IsWaiting() && !m_shopper->phone.isDead; ++frame) Frame(0);
  }
  void Disturb() {
    static constexpr Trouble kTroubles[] = {Trouble::Fail, Trouble::Hang, Trouble::Rubbish, Trouble::LoseReply};
    static constexpr const char* kPlaces[] = {"/", "/purchases", "/platformstore", "/inventory"};
    const int draw = m_random.Int(0, 7);
    if (draw < 4) return m_server.Disturb(kTroubles[draw], kPlaces[m_random.Int(0, 4)], m_random.Int(1, 4));
    if (draw == 4) return void(m_shopper->phone.isOnline = false);
    Calm();
  }
  void Calm() {
    m_shopper->phone.isOnline = true;
    m_server.Calm();
  }
  void Finish() {
    do Frame(0);
    while (m_shopper->phone.IsWaiting());
  }
  void Settle() {
    for (int second = 0; second < 7; ++second) {
      Finish();
      second % 2 ? m_shopper->OpenLobby() : m_shopper->OpenStore();
      Frame(1);
    }
    EXPECT_FALSE(m_shopper->phone.isDead);
  }
  int CountPaid(const std::string& player, const std::string& goods) {
    return int(m_server.GetDatabase()
                   .Run("SELECT count(*) FROM store_orders o JOIN purchases p ON p.id = o.transaction_id"
                        " WHERE p.player = ? AND p.payload ->> 'reference' = ?",
                        {player, goods})[0]
                   .Int(0));
  }
  int Count(const std::string& rows) {
    return int(m_server.GetDatabase().Run("SELECT count(*) FROM " + rows)[0].Int(0));
  }

  services::Server& m_server;
  const std::filesystem::path m_home;
  engine::SeededRandom m_random;
  std::vector<Player> m_players;
  Player* m_player = nullptr;
  int m_device = 0, m_newest = 1, m_ordersBefore = 0;
  std::unique_ptr<Shopper> m_shopper;
};

struct FilesInMemory {
  FilesInMemory() {
    if (std::filesystem::is_directory("/dev/shm")) setenv("TMPDIR", "/dev/shm", 1);
  }
  ~FilesInMemory() { unsetenv("TMPDIR"); }
};

class PurchaseFaultsTest : private FilesInMemory, public ServicesTest {
 protected:
  engine::World m_world;
  VexoSubroutineController m_runner;
};

}  // namespace

// A few schedules, always the same. 200 others in each turn of
//   test_store_purchases --gtest_filter=PurchaseFaults* --gtest_shuffle --gtest_repeat=10
TEST_F(PurchaseFaultsTest, GoodsAreAsManyAsPayments) {
  const bool isLong = GTEST_FLAG_GET(shuffle);
  const int count = isLong ? 200 : 25;
  const int first = isLong ? testing::UnitTest::GetInstance()->random_seed() * count + 1 : 1;
  for (int seed = first; seed < first + count && !HasFailure(); ++seed) {
    SCOPED_TRACE("schedule " + std::to_string(seed));
    CapturedLog log;
    Schedule(m_server, m_home.Path() / std::to_string(seed), seed).Run();
    m_server.Calm();
  }
}

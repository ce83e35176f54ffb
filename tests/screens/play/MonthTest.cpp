// A player's life with the game: he comes every day, plays, collects and buys, is offline on the train, and one day has
// a new phone. His club plays in the league all the while. All coins and gems that come stand on a sign, and what a
// sign promises comes. LUMORA_DAYS=30 lives a month; the usual checks live some days of it.
#include <cstdlib>
#include <gmock/gmock.h>

#include "competition/clubs/ClubsController.h"
#include "economy/inventory/InventoryController.h"
#include "engine/draw/Text.h"
#include "engine/platform/Device.h"
#include "engine/platform/WebFetch.h"
#include "kit/ServicesTest.h"
#include "screens/base/BoughtPopup.h"
#include "screens/play/Footprint.h"
#include "screens/popups/LevelUpPopup.h"
#include "store/purchases/VexoPaymentProvider.h"
#include "ui/popups/RewardPopup.h"

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;

class MonthTest : public ServicesTest {
 protected:
  void Open(int day, int hour) {
    Close();
    m_server.SetTime(m_firstDay + day * kDay + hour * kHour);
    m_player.emplace(m_server);
    m_player->onFrame = [this, next = 0.]() mutable {
      if (m_player->Now() < next) return;
      next = m_player->Now() + 0.3;
      ReadSums();
    };
  }
  void Close() {
    if (m_player) m_player->Pass(10);  // all that he has done reaches the services
    m_player.reset();
  }
  void ComeToLobby() {
    m_player->ComeToLobby();
    m_player->Pass(3);
    m_player->ClosePopups();
    m_player->FindWayToLobby();  // an event may have opened its page
  }

  void Connect() {
    m_player->Tap("Buttons/Connect");
    m_player->WaitFor("the lobby", [&] { return m_player->Scene() == "Lobby" && m_player->Find("Bottom"); });
    m_player->Pass(3);
    m_player->ClosePopups();
    m_player->FindWayToLobby();  // an event may have opened its page
  }
  // The first person that connected is who signs in on any device from now on.
  void RememberPerson() {
    const auto rows = m_server.GetDatabase().Run("SELECT person FROM people_devices");
    engine::WebFetch order({.url = m_server.Url("/control/social"),
                            .body = engine::JsonText({{"person", std::to_string(rows.at(0).Int(0))}}),
                            .headers = {{"Lumora-Control", "1"}}});
    while (!order.IsDone()) std::this_thread::yield();
  }

  void FoundClub() {
    auto& clubs = *Player::Game().m_clubs;
    clubs.CreateClub({.name = "Sunny Ducks"}, Player::Game().GetScoreboardUserData(), {});
    m_player->WaitFor("the club", [&] { return clubs.GetClub() != nullptr; });
  }
  // Each season that is over has paid him, and none twice.
  void CompareWithLeague(int days) {
    const auto count = [this](const char* what) {
      return m_server.GetDatabase()
          .Run(std::string("SELECT ") + what + " FROM messages WHERE player = ? AND data ->> 'src' = 'clubs_cup'",
               {Player::Game().GetUserID()})[0]
          .Int(0);
    };
    constexpr int kWeek = 7 * kDay, kMonday = 4 * kDay;
    const auto weekOf = [&](int day) { return (m_firstDay + day * kDay - kMonday) / kWeek; };
    EXPECT_EQ(count("count(DISTINCT created / 86400)"), weekOf(days - 1) - weekOf(0));
    EXPECT_EQ(count("count(*)"), count("count(DISTINCT (created / 86400) || (data ->> 'item'))"));
  }

  // So has each race of the Island Regatta in which he has sailed.
  void CompareWithRegatta() {
    const auto read = [this](const std::string& query) {
      std::vector<std::string> rows;
      for (auto& row : m_server.GetDatabase().Run(query, {Player::Game().GetUserID()})) rows.push_back(row.Text(0));
      return rows;
    };
    const auto races = read(
        "SELECT scores.board FROM scores JOIN scoreboards ON name = scores.board WHERE entity = ?"
        " AND scoreboards.board ->> 'source' = 'leaderboard_event_user' AND ends < " +
        std::to_string(m_server.Time() - kDay));
    const std::string letters = " FROM messages WHERE player = ? AND data ->> 'src' LIKE 'island_regatta|%'";
    EXPECT_THAT(read("SELECT DISTINCT data ->> 'src'" + letters), testing::UnorderedElementsAreArray(races));
    EXPECT_EQ(read("SELECT id" + letters).size(),
              read("SELECT DISTINCT (data ->> 'src') || (data ->> 'item')" + letters).size());
    fmt::print("{} races\n", races.size());
  }

  void PlayRounds(const char* stage, int count) {
    m_player->ChooseStage(stage);
    m_player->StartRound(Cards::Fifteen);
    m_player->PlayRound();
    for (; count > 1; --count) {
      m_player->Replay();
      m_player->PlayRound();
    }
    m_player->FindWayToLobby();
  }
  // All that waits on a screen behind one of the lobby's buttons.
  void CollectAt(const std::string& button) {
    m_player->Tap("Bottom/" + button);
    m_player->Pass(4);
    for (int taken = 0; taken < 20 && m_player->Find("Collect"); ++taken) {
      m_player->Tap("Collect");
      m_player->Pass(2);
      m_player->ClosePopups();
    }
    m_player->FindWayToLobby();
  }
  void Buy() {
    m_player->WaitFor("the local store", [] { return Player::Game().m_paymentProvider->IsIAPInitialized(); });
    m_player->Tap("Bottom/Store");
    m_player->Pass(1);
    const int before = m_player->Coins();
    m_player->Buy("Products/Product/Buy");
    m_player->WaitFor("the goods", [&] { return m_player->Coins() > before; });
    m_player->FindWayToLobby();
  }

  // What analytics know of has come in and gone out since they began to watch; late events are waited for.
  void CompareWithAnalytics() {
    const auto unexplained = [&] {
      return m_player->Coins() - m_server.GetEvents()
                                     .Run(
                                         "SELECT sum(iif(data ->> 'type' = 'credit', 1, -1) * (data ->> 'quantity'))"
                                         " FROM (SELECT event -> '$.event_info.data' AS data FROM events"
                                         "       WHERE player = ? AND type = 'currency_transaction')"
                                         " WHERE data ->> 'currency' = 'soft_currency'",
                                         {Player::Game().GetUserID()})[0]
                                     .Int(0);
    };
    // Events are sent in the time of the machine, which is slower than the player's.
    for (int frame = 0; frame < 400 && unexplained() != m_before; ++frame) {
      m_player->Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    if (!m_before) m_before = unexplained();
    EXPECT_EQ(unexplained(), m_before);
  }
  static void ReadNumbers(std::string words, std::set<std::int64_t>& numbers) {
    constexpr const char* kDigits = "0123456789";
    std::erase(words, ',');
    for (std::size_t at = 0; (at = words.find_first_of(kDigits, at)) != words.npos;
         at = words.find_first_not_of(kDigits, at))
      numbers.insert(std::atoll(words.c_str() + at));
  }
  // Every number that stands on a letter, a card, a sign or a banner.
  void ReadSums() {
    for (auto* text : m_player->FindAll<engine::Text>()) ReadNumbers(text->GetText(), m_shown);
    for (auto* popup : m_player->FindAll<PopupView>()) {
      const bool isThanks =
          dynamic_cast<RewardPopup*>(popup) || dynamic_cast<BoughtPopup*>(popup) || dynamic_cast<LevelUpPopup*>(popup);
      if (!isThanks) continue;
      for (auto* text : popup->GetObject().GetAllInChildren<engine::Text>())
        if (text->IsRunning()) ReadNumbers(text->GetText(), m_promised);
    }
  }
  // What a sign said that he has got did come. Small numbers may be a level, or how many there are of something.
  void CompareWithPromises() {
    std::set<std::int64_t> paid;
    for (const char* together :
         {"rowid", "event ->> 'event_time', name, coalesce(data ->> 'currency', data ->> 'item')"})
      for (auto& row : m_server.GetEvents().Run(
               std::string("SELECT sum(data ->> 'quantity') FROM"
                           " (SELECT rowid, name, event, event -> '$.event_info.data' AS data FROM events"
                           "  WHERE player = ? AND rowid > ? AND type IN ('currency_transaction', 'item_transaction'))"
                           " WHERE data ->> 'type' = 'credit' GROUP BY ") +
                   together,
               {Player::Game().GetUserID(), m_lastEvent}))
        paid.insert(row.Int(0));
    for (const auto sum : m_promised) EXPECT_TRUE(sum < 100 || paid.contains(sum)) << sum;
    m_promised.clear();
  }
  // What has come into his purse today stood there, to the coin and to the gem. Several new levels at once are one sum,
  // and surplus pieces are only a part of one.
  void CompareWithSigns() {
    for (auto& row : m_server.GetEvents().Run(
             "SELECT sum(data ->> 'quantity'), name, data ->> 'currency', max(number) FROM"
             " (SELECT rowid AS number, name, event -> '$.event_info.data' AS data, event ->> 'event_time' AS at"
             "  FROM events WHERE player = ? AND type = 'currency_transaction' AND name != 'extra_mastery_piece'"
             "  AND rowid > ?)"
             " WHERE data ->> 'type' = 'credit' GROUP BY at, name, data ->> 'currency'",
             {Player::Game().GetUserID(), m_lastEvent})) {
      EXPECT_TRUE(m_shown.contains(row.Int(0))) << row.Int(0) << " " << row.Text(2) << " for " << row.Text(1);
      m_lastEvent = std::max(m_lastEvent, row.Int(3));
    }
    m_shown.clear();
  }

  // Everything that he owns is what the inventory service has for him.
  void CompareWithServices() {
    EXPECT_EQ(m_player->CoinsAtServices(), m_player->Coins());
    for (auto& row : m_server.GetDatabase().Run("SELECT reference, traits ->> 'quantity' FROM items WHERE player = ? "
                                                "AND traits ->> 'quantity' IS NOT NULL",
                                                {Player::Game().GetUserID()}))
      EXPECT_EQ(row.Int(1), Player::Game().m_inventory->QuantityOfItem(row.Text(0))) << row.Text(0);
  }

  const std::int64_t m_firstDay = m_server.Time() / kDay * kDay;
  std::optional<Player> m_player;
  std::set<std::int64_t> m_shown;        // today
  std::set<std::int64_t> m_promised;     // of these, what stood on signs that thank or congratulate him
  std::int64_t m_lastEvent = 0;          // its row
  std::optional<std::int64_t> m_before;  // the coins that he had when analytics began to watch
};

}  // namespace

TEST_F(MonthTest, EveryEveningTheDeviceAndTheServicesAgree) {
  const char* wanted = std::getenv("LUMORA_DAYS");
  const int days = wanted ? std::atoi(wanted) : 3, newPhoneOn = days * 2 / 3;
  std::optional<TempHome> newPhone;
  std::vector<std::size_t> objects;
  for (int day = 0; day < days; ++day) {
    SCOPED_TRACE("day " + std::to_string(day));
    if (day > 0 && day == newPhoneOn) {
      const int coins = m_player->Coins();
      Close();
      newPhone.emplace();
      Open(day, 7);
      Connect();
      EXPECT_GE(m_player->Coins(), coins) << "his account is there with all that he owned";
    } else {
      Open(day, 7);
      day == 0 ? Connect() : ComeToLobby();
      if (day == 0) {
        RememberPerson();
        FoundClub();
      }
    }
    CollectAt("Inbox");
    PlayRounds("Coconut Cove", 2);
    objects.push_back(m_player->world.GetAllObjects().size());

    Open(day, 13);  // on the train
    ComeToLobby();
    if (day % 2) m_server.Stop();
    PlayRounds("Coconut Cove", 1);
    if (day % 2) m_server.Start();
    m_player->Pass(60);

    Open(day, 20);
    ComeToLobby();
    if (day % 3 == 1) Buy();
    PlayRounds("Coconut Cove", 2);
    CollectAt("Goals");
    CompareWithServices();
    CompareWithAnalytics();
    CompareWithPromises();
    CompareWithSigns();
    fmt::print("day {}: level {}, {} coins, {} gems, {} objects\n", day, Player::Game().m_inventory->GetUserLevel(),
               m_player->Coins(), Player::Game().m_inventory->QuantityOfItem("tokens"), objects.back());
  }
  CompareWithLeague(days);
  CompareWithRegatta();
  EXPECT_GT(m_player->Coins(), 600) << "he can play on tomorrow";
}

// Offers in the real game, over the local services: refused, bought, and there again after a restart.
#include <gmock/gmock.h>

#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "events/offers/DynamicOfferSets.h"
#include "kit/ServicesTest.h"
#include "screens/offers/DynamicOfferPopup.h"
#include "screens/play/Player.h"
#include "store/purchases/VexoPaymentProvider.h"

namespace {

class OffersPlayTest : public ServicesTest {
 protected:
  // An hour after the last time.
  void Start() {
    if (m_player) m_player->Pass(10);  // all that he has done reaches the services
    m_player.reset();
    m_server.SetTime(m_server.Time() + 3600);
    m_offersSeen = 0;
    m_player.emplace(m_server);
    m_player->onFrame = [this, before = false]() mutable {
      const bool isOpen = m_player->Find("Items") && !m_player->FindAll<DynamicOfferPopup>().empty();
      m_offersSeen += isOpen && !std::exchange(before, isOpen);
    };
    m_player->ComeToLobby();
    m_player->Pass(3);
    m_player->ClosePopups();
  }
  void TapIcon() {
    const auto icons = m_player->FindAll<engine::Image>();
    const auto isIcon = [](auto* image) { return image->GetSprite() == engine::FindSprite("icons/shopping-bags"); };
    const auto icon = std::ranges::find_if(icons, isIcon);
    ASSERT_NE(icon, icons.end()) << "there is no icon";
    // On days with many events, it lies at their end.
    const auto hasNextPage = [this] {
      auto* arrow = m_player->Find("Events/Right");
      return arrow && arrow->Get<engine::Selectable>()->IsInteractable();
    };
    while (hasNextPage()) {
      m_player->Tap("Events/Right");
      m_player->Pass(1);
    }
    m_player->Tap((*icon)->GetObject());
    m_player->Pass(1);
    ASSERT_TRUE(m_player->Find("Items/Item/Amount"));
  }
  // The VIP tier adds to them, and so do some days of the year.
  int CoinsOnOffer() {
    std::string digits = m_player->Find("Items/Item/Amount")->Get<engine::Text>()->GetText();
    std::erase(digits, ',');
    return std::stoi(digits);
  }
  int TimeLeft() { return Player::Game().m_offerSets->Get("special_offers")->GetTimeRemaining(); }
  std::optional<Player> m_player;
  int m_offersSeen = 0;
};

}  // namespace

TEST_F(OffersPlayTest, StandUntilTheyAreBoughtAndThenGoOn) {
  constexpr std::int64_t kDay = 86400;
  m_server.SetTime(m_server.Time() / kDay * kDay + kDay / 2);  // so that a few hours lead to no other day
  Start();
  Player::Game().m_inventory->Transaction("xp", int(ExpUtils::TotalExpForLevel(8)), "gift", "test");
  EXPECT_EQ(m_offersSeen, 0) << "nobody is sold anything on his first evening";
  Start();
  EXPECT_EQ(m_offersSeen, 1);
  const int left = TimeLeft();
  Start();
  EXPECT_EQ(m_offersSeen, 0) << "a no holds for today";
  EXPECT_NEAR(TimeLeft(), left - 3600, 60);

  TapIcon();
  const int coins = CoinsOnOffer();
  EXPECT_GE(coins, 180'000);
  m_player->WaitFor("the local store", [] { return Player::Game().m_paymentProvider->IsIAPInitialized(); });
  const int before = m_player->Coins();
  m_player->Buy("Buy");
  m_player->WaitFor("the goods", [&] { return m_player->Coins() > before; });
  m_player->ClosePopups();
  EXPECT_EQ(m_player->Coins(), before + coins);
  EXPECT_EQ(m_player->CoinsAtServices(), m_player->Coins());

  TapIcon();
  EXPECT_GE(CoinsOnOffer(), 2 * coins) << "the next one";
}

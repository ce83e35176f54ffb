// Offers in the real game, over the local services: refused, bought, and there again after a restart.
#include <gmock/gmock.h>

#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "events/offers/DynamicOfferSets.h"
#include "kit/ServicesTest.h"
#include "screens/lobby/LMHudIconView.h"
#include "screens/offers/DynamicOfferPopup.h"
#include "screens/offers/PurchaseItemView.h"
#include "screens/play/Player.h"
#include "store/purchases/VexoPaymentProvider.h"

namespace {

class OffersPlayTest : public ServicesTest {
 protected:
  void Start() {
    m_player.reset();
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
    for (auto* icon : m_player->FindAll<LMHudIconView>()) {
      auto& button = *icon->GetObject().FindChild("Button");
      if (button.FindChild("Icon")->Get<engine::Image>()->GetSprite() != engine::FindSprite("icons/shopping-bags"))
        continue;
      m_player->Tap(button);
      return m_player->Pass(1);
    }
    FAIL() << "there is no icon";
  }
  std::string Items() {
    std::string items;
    for (auto* line : m_player->FindAll<PurchaseItemView>())
      items += line->GetObject().FindChild("Amount")->Get<engine::Text>()->GetText() + " " +
               line->GetObject().FindChild("Name")->Get<engine::Text>()->GetText() + ", ";
    return items;
  }
  int TimeLeft() { return Player::Game().m_offerSets->Get("special_offers")->GetTimeRemaining(); }
  std::optional<Player> m_player;
  int m_offersSeen = 0;
};

}  // namespace

TEST_F(OffersPlayTest, StandUntilTheyAreBoughtAndThenGoOn) {
  Start();
  Player::Game().m_inventory->Transaction("xp", int(ExpUtils::TotalExpForLevel(8)), "gift", "test");
  EXPECT_GT(m_player->CoinsAtServices(), 0);
  EXPECT_EQ(m_offersSeen, 0) << "nobody is sold anything on his first evening";
  Start();
  EXPECT_EQ(m_offersSeen, 1);
  const int left = TimeLeft();
  Start();
  EXPECT_EQ(m_offersSeen, 0) << "a no holds for today";
  EXPECT_NEAR(TimeLeft(), left, 60);

  TapIcon();
  EXPECT_EQ(Items(), "180,000 Coins, 55 Gems, ");
  m_player->WaitFor("the local store", [] { return Player::Game().m_paymentProvider->IsIAPInitialized(); });
  const int before = m_player->Coins();
  m_player->Tap("Buy");
  m_player->WaitFor("the question whether to pay", [&] { return m_player->Find("Payment/Window/Panel") != nullptr; });
  m_player->Pass(3);
  m_player->Tap("Payment/Window/Panel/Buy");
  m_player->WaitFor("the goods", [&] { return m_player->Coins() > before; });
  m_player->ClosePopups();
  EXPECT_EQ(m_player->Coins(), before + 180'000);
  EXPECT_EQ(m_player->CoinsAtServices(), m_player->Coins());

  TapIcon();
  EXPECT_EQ(Items(), "900,000 Coins, ") << "now he is a spender, and this one brings twice as much";
}

// A new player spends his first gems on a box.
#include <gtest/gtest.h>
#include <numeric>

#include "economy/daubers/Daubers.h"
#include "economy/inventory/InventoryController.h"
#include "kit/ServicesTest.h"
#include "screens/boxes/GachaRewardView.h"
#include "screens/play/Player.h"

namespace {

class BoxesPlayTest : public ServicesTest {
 protected:
  // How many pieces of each dauber he owns.
  std::vector<int> Pieces() {
    // One number for each kind that he has, so the size tells the kinds and the sum the pieces.
    std::vector<int> pieces;
    for (auto& dauber : Player::Game().m_daubers->GetDaubersOfType(EDauberType::eGeneral))
      if (dauber->HasLevels() && dauber->GetQuantity() > 0) pieces.push_back(dauber->GetQuantity());
    return pieces;
  }
  Player player{m_server};
};

}  // namespace

TEST_F(BoxesPlayTest, TheFirstGemsAreEnoughForABox) {
  player.ComeToLobby();
  player.ClosePopups();
  player.Tap("Bottom/Boxes");
  player.WaitFor("the boxes", [&] { return player.Find("Halves/Left/Pull"); });
  player.Pass(1);
  player.Tap("Halves/Left/Pull");
  // The box holds three cards, and the hand has to be tapped once for each.
  for (int card = 0; card < 3; ++card) {
    player.WaitFor("the hand", [&] { return player.Find("Opening/Hand"); });
    player.Tap("Opening/Hand");
  }
  player.Pass(2);
  player.PressBack();
  player.WaitFor("the summary", [&] { return player.Find("Summary/Collect"); });
  player.Pass(1);
  // Read before the button is tapped: the pieces are already his when the summary shows them.
  const auto pieces = Pieces();
  EXPECT_EQ(std::accumulate(pieces.begin(), pieces.end(), 0), 3);
  // Pieces of the same dauber share a view. If the three came as two of one kind and one of
  // another, there would be two views.
  EXPECT_EQ(player.FindAll<GachaRewardView>().size(), pieces.size());
  player.Tap("Summary/Collect");
  player.Pass(1.5f);
  EXPECT_EQ(Player::Game().m_inventory->QuantityOfItem("tokens"), 5);
  player.PressBack();
  player.Pass(1);
  // Nothing is expected after this; it is enough that a stage can still be chosen once the boxes
  // are left.
  player.ChooseStage("Coconut Cove");
}

// What the top bar doesn't count would come in silence.
TEST_F(BoxesPlayTest, TheTicketInTheFirstLetterIsSeen) {
  player.ComeToLobby();
  player.ClosePopups();
  player.Tap("Bottom/Inbox");
  player.WaitFor("the letter", [&] { return player.Find("Collect") != nullptr; });
  player.Pass(1);
  player.Tap("Collect");
  // Must be seen before the popups are closed, as that would also remove the news of the ticket.
  player.WaitFor("the ticket", [&] { return player.WordsInSight().find("Box Ticket") != std::string::npos; });
  player.ClosePopups();
  player.Pass(1);
  EXPECT_FALSE(player.FindPopup());
  EXPECT_EQ(Player::Game().m_inventory->QuantityOfItem("gacha_ticket"), 1);
}

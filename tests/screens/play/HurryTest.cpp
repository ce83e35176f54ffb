// Somebody who waits for nothing still hears of each level that he reaches.
#include <gtest/gtest.h>

#include "bingo/round/LMGameSummaryData.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "kit/ServicesTest.h"
#include "screens/play/Player.h"
#include "screens/popups/LevelUpPopup.h"
#include "screens/round/LMGameSceneController.h"

class HurryTest : public ServicesTest {
 protected:
  int Level() { return Player::Game().m_inventory->GetUserLevel(); }
  // Up to its celebration. The cards bring the next level.
  void PlayRound() {
    player.ChooseStage("Coconut Cove");
    player.StartRound(Cards::Two);
    auto& round = *player.FindAll<LMGameSceneController>().at(0);
    auto tile = std::make_shared<CardCellReward>(CardCellReward::PowerupTile);
    // Exactly the experience missing for a whole level, so the round brings at least one more
    // however badly it goes.
    tile->m_rewards.AddReward("xp", int(ExpUtils::ExpRequiredToLevelUp(Level())));
    round.GetSummary()->AddCardCellRewards(0, {tile});
    player.WaitFor("the last ball", [&] { return round.GetGameController()->IsRoundOver(); });
  }
  Player player{m_server};
};

TEST_F(HurryTest, MissesNoLevel) {
  int told = 1;
  // Looks at each frame, because the helpers below may close the popup before the test could
  // search for it. It keeps the last level told.
  player.onFrame = [&] {
    for (auto* news : player.FindAll<LevelUpPopup>())
      told = std::stoi(news->GetObject().FindChild("Level")->GetInChildren<engine::Text>()->GetText());
  };
  player.ComeToLobby();
  // The first two are moments at which he goes back, the others are paths of buttons in the
  // summary. Whoever leaves during the celebration also goes back from the summary if he gets
  // there.
  for (const std::string way : {"in the celebration", "in the summary", "Ways/Replay", "Ways/Bet"}) {
    SCOPED_TRACE(way);
    const int before = Level();
    PlayRound();
    if (way == "in the celebration") player.PressBack();
    player.WaitFor("the end of the round", [&] { return player.Scene() != "Game"; });
    player.PlayBonusGame();
    if (player.Scene() == "GameSummary") way.starts_with("Ways") ? player.Tap(way) : player.PressBack();
    player.Pass(2);
    player.FindWayToLobby();
    EXPECT_GT(Level(), before);
    // Compared after each round, so news that comes a round late is noticed.
    EXPECT_EQ(told, Level());
  }
}

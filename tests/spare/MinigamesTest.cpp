/*
 * Checks a minigame round from payment to reward, paid either with tickets or with coins. The
 * fixture is itself the view that MinigameLogic calls back, and it counts started rounds and
 * visits to the store. A round goes through setting the cost, starting, rolling the prize,
 * OnRoundStartComplete with the chosen reward and OnRoundEnded. The recorded transactions then
 * show what was paid and granted. Scripted draws make the rolls predictable.
 */
#include <gmock/gmock.h>

#include "bingo/minigames/Minigames.h"
#include "core/scenes/CasualSceneController.h"
#include "kit/CapturedLog.h"
#include "kit/RoundGame.h"
#include "kit/ScriptedDraws.h"
#include "refdata/records/RewardRecords.h"
#include "spare/MinigameLogic.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class MinigameScene : public CasualSceneController {
  COMPONENT_HERE(MinigameScene, CasualSceneController)
 public:
  // Counts the request to leave, so that a test can see when the logic closes the scene.
  void HandleBackButtonPress() override { ++left; }
  int left = 0;
};

RDRewardGroup Group(const std::string& reference, std::vector<Reward> rewards) {
  RDRewardGroup group;
  group.reference = reference;
  group.grantMethod = GrantMethod::Random;
  group.Rewards = std::move(rewards);
  return group;
}

// A game for 50 coins or any number of tickets, with two prizes and a jackpot.
class MinigamesTest : public testing::Test, public IMinigameView {
 protected:
  MinigamesTest() {
    game.Data().RewardGroups_2_1->SetDocuments(
        {Group("small", {{.ItemName = "coins", .QuantityMin = 100, .QuantityMax = 100, .IsScalable = true},
                         {.ItemName = "tokens", .QuantityMin = 0, .QuantityMax = 0, .Weight = 3, .IsScalable = true}}),
         Group("big", {{.ItemName = "coins", .QuantityMin = 9000, .QuantityMax = 9000}})});
    RDMinigame record;
    record.reference = "darts";
    record.rewards = "small";
    record.jackpots = "big";
    record.costType = "coins";
    // With a single play allowed, the currency test can reach the limit after one round.
    record.maxPlaysPerTrigger = 1;
    record.minActions = 1;
    record.maxActions = 5;
    record.mostFrequentActions = 3;
    record.rewardScalar = 2;
    game.Data().Minigames_2_4->SetDocuments({record});
    RDEventTicketItem ticket;
    ticket.reference = "jackpot_minigame_ticket";
    ticket.eventDepot = "RDMinigame";
    ticket.itemReference = "darts";
    ticket.eventTicketScalar = 1.5f;
    game.Data().EventTicketItems_2_4->SetDocuments({ticket});
    // Drops whatever the setup recorded, since the tests compare the complete list of
    // transactions.
    game->transactions.clear();
  }
  void OnRoundStarted() override { ++started; }
  void ShowStore() override { ++sentToStore; }

  RoundGame game;
  MinigameScene* scene = engine::Object::Make("scene")->Add<MinigameScene>();
  int started = 0, sentToStore = 0;
};

}  // namespace

TEST_F(MinigamesTest, ATicketRunPlaysAllTicketsAtOnce) {
  EXPECT_THAT(game->m_minigames->GetActiveTickets(), IsEmpty());
  // Two keys turn into two jackpot tickets, but these are listed as one entry because a single run
  // uses them all.
  game.Own("minigame_key", 2);
  const auto tickets = game->m_minigames->GetActiveTickets();
  ASSERT_EQ(tickets.size(), 1u);
  EXPECT_EQ(game.Owned("jackpot_minigame_ticket"), 2) << "for the keys";
  game->transactions.clear();

  MinigameLogic logic(*game.game, game->m_minigames->Get(tickets[0].m_ticket->itemReference), *this, *scene);
  logic.SetCostAndScalarByTicket(tickets[0]);
  // Two tickets with a scalar of 1.5 give 3, while the transaction below still takes just 2
  // tickets.
  EXPECT_EQ(logic.GetCost(), 3);
  EXPECT_FALSE(logic.CanPlayWithCurrency());
  logic.StartRoundWithTickets();
  EXPECT_EQ(started, 1);
  const auto rewards = logic.GetRewards();
  // The tokens reward has a quantity of 0 in the record, yet it is raised to 1 here.
  EXPECT_EQ(rewards[1].QuantityMin, 1) << "never nothing";
  int drawn = -1;
  {
    ScriptedDraws draws{0.25, 0.5};  // no jackpot, which would be one in five; the first reward
    EXPECT_FALSE(logic.RollIsJackpotPrize());
    drawn = logic.RollRewardIndex();
  }
  logic.OnRoundStartComplete(rewards[std::size_t(drawn)], 3);
  logic.OnRoundEnded();
  // The 600 fits 100 coins times 2 tickets times 1.5 times the rewardScalar of 2.
  EXPECT_THAT(game->transactions,
              ElementsAre("jackpot_minigame_ticket -2 minigame darts", "coins +600 minigame darts"));

  // Without tickets no round starts, and the logic asks the scene to go back instead.
  logic.StartRoundWithTickets();  // none is left
  EXPECT_EQ(started, 1);
  EXPECT_EQ(scene->left, 1);
}

TEST_F(MinigamesTest, ACurrencyRunIsPaidOnceAndEnds) {
  CapturedLog log;
  MinigameLogic logic(*game.game, game->m_minigames->Get("darts"), *this, *scene);
  logic.SetCostAndScalar(1, 50);
  EXPECT_TRUE(logic.CanPlayWithCurrency());
  logic.StartRoundWithCurrency();
  // The second start comes while the first round is open. It must only warn, and the single charge
  // of 50 coins below proves that it did not pay again.
  logic.StartRoundWithCurrency();
  EXPECT_THAT(log.Take(), ElementsAre("warning: A game is already in progress!"));
  {
    // A draw of 0.1 lies below the one in five chance of a jackpot, where the 0.25 in the ticket
    // test lay above it.
    ScriptedDraws draws{0.1, 0.5};
    EXPECT_TRUE(logic.RollIsJackpotPrize());
    EXPECT_EQ(logic.RollJackpotIndex(), 0);
  }
  logic.OnRoundStartComplete(logic.GetJackpotRewards().front(), 1);
  logic.OnRoundEnded();
  // The big reward is not marked as scalable, so its 9000 coins are paid unchanged.
  EXPECT_THAT(game->transactions, ElementsAre("coins -50 minigame darts", "coins +9000 minigame darts"));
  EXPECT_FALSE(logic.CanPlayWithCurrency()) << "one play was all";
  // One coin short of the price of 50, the start leads to ShowStore and OnRoundStarted is not
  // called.
  game.Own("coins", 49);
  logic.StartRoundWithCurrency();
  EXPECT_EQ(started, 1);
  EXPECT_EQ(sentToStore, 1);
}

TEST_F(MinigamesTest, ActionsStayInTheirRange) {
  struct Case {
    int min, max, mode;
    double drawn;
    int actions;
  };
  // A draw of 0 gives the minimum and 1 the maximum, while 0.5 gives the mode when it lies midway.
  // Equal bounds must still give their one value, although the range has no width. A mode of 9
  // outside 1 to 5 is returned as it is.
  for (auto [min, max, mode, drawn, actions] :
       {Case{1, 5, 3, 0, 1}, Case{1, 5, 3, 0.5, 3}, Case{1, 5, 3, 1, 5}, Case{1, 5, 1, 0.0001, 1}, Case{1, 5, 5, 1, 5},
        Case{2, 2, 2, 0, 2}, Case{1, 5, 9, 0, 9}}) {
    RDMinigame record;
    record.minActions = min, record.maxActions = max, record.mostFrequentActions = mode;
    MinigameLogic logic(*game.game, std::make_shared<Minigame>(Minigame{std::make_shared<RDMinigame>(record), {}, {}}),
                        *this, *scene);
    ScriptedDraws draws{drawn};
    EXPECT_EQ(logic.RollNumberOfActions(), actions) << min << " to " << max << ", mostly " << mode << ", " << drawn;
  }
}

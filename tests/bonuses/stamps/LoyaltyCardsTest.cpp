/*
 * Puts one weekly loyalty card into a test economy and follows its stamps until they are redeemed
 * or run out of time. Stamps are counted from the inventory, while tracked purchases decide the
 * reward. The fixture has to set the card's data, announce it and step the game before a test
 * starts. Later tests move the clock forwards and back to see that the expiry holds.
 */
#include "bonuses/stamps/LoyaltyCards.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/Item.h"
#include "kit/EconomyGame.h"

using testing::Eq;

namespace {

class LoyaltyCardsTest : public testing::Test {
 protected:
  LoyaltyCardsTest() {
    m_game.Data().LoyaltyCards_2_4->SetDocuments({Card(10)});
    m_game->OnDataUpdated();
    m_game.Step(1.1f, 2);
  }
  static RDLoyaltyCard Card(int stamps) {
    RDLoyaltyCard card;
    card.reference = "loyalty_card";
    card.requiredStamps = stamps;
    card.rewardMultiplier = 5;
    card.rewardType = "coins";
    card.schedule = "weekly";
    return card;
  }
  LoyaltyCard& TheCard() { return *m_game->m_loyaltyCards->Get("loyalty_card"); }
  static RewardGroup WithStamp() {
    RewardGroup group;
    group.AddReward("coins", 100);
    group.AddReward("loyalty_stamps", 1);
    return group;
  }

  EconomyGame m_game;
};

}  // namespace

TEST_F(LoyaltyCardsTest, AFullCardPaysByWhatWasSpentAndBeginsAnew) {
  m_game.Give("loyalty_stamps", 9);
  m_game->m_loyaltyCards->TrackLoyaltyPurchase(WithStamp(), 15);
  // Only purchases that bring a stamp count: 15 + 5 = 20, and 20 * 5 / 10 stamps agrees with the
  // 10 coins below.
  m_game->m_loyaltyCards->TrackLoyaltyPurchase(WithStamp(), 5);
  m_game->m_loyaltyCards->TrackLoyaltyPurchase(RewardGroup(), 1000);  // it brought no stamp
  EXPECT_FALSE(TheCard().RedeemCard()) << "one stamp is missing";
  // Tracking added no stamps to the inventory, so the 9 given still need this tenth.
  m_game.Give("loyalty_stamps", 1);
  EXPECT_TRUE(TheCard().RedeemCard());
  EXPECT_EQ(m_game.Take(),
            "coins +10 loyalty_card loyalty_card_redemption\n"
            "loyalty_stamps -10 loyalty_card reset_after_redemption\n");
  EXPECT_EQ(TheCard().GetRewards().Rewards[0].GetQuantity(), 1) << "the least that a card pays";
}

TEST_F(LoyaltyCardsTest, ItsTimeEndsOnceAndIsWrittenOnce) {
  const int expiry = TheCard().GetExpiry();
  EXPECT_GT(expiry, m_game->GetTime());
  m_game.Give("loyalty_stamps", 3);
  int changes = m_game.inventory.CountChanges();
  m_game.Step(1.1f, 5);
  EXPECT_EQ(m_game.inventory.CountChanges(), changes);
  m_game->m_time->Configure(0, 0, expiry + 10);
  // Two steps run past the expiry, yet only one reset may be written.
  m_game.Step(1.1f, 2);
  EXPECT_EQ(m_game.Take(), "loyalty_stamps -3 loyalty_card reset_after_expiry\n");
  EXPECT_GT(TheCard().GetExpiry(), expiry);
}

TEST_F(LoyaltyCardsTest, LastsNoLongerAfterAClockThatWasAYearAhead) {
  const int now = m_game->GetTime(), expiry = TheCard().GetExpiry();
  m_game->m_time->Configure(0, 0, now + 365 * 86400);
  m_game.Step(1.1f, 2);
  // Given only now, because the jump ahead ends the card's term and would take earlier stamps.
  m_game.Give("loyalty_stamps", 3);
  m_game->m_time->Configure(0, 0, now);
  m_game.Step(1.1f, 2);
  EXPECT_EQ(TheCard().GetExpiry(), expiry);
  EXPECT_EQ(TheCard().GetTotalStamps(), 3);
}

TEST_F(LoyaltyCardsTest, KeepsItsStampsWhileTheClockIsWeeksBehind) {
  const int now = m_game->GetTime(), expiry = TheCard().GetExpiry();
  m_game.Give("loyalty_stamps", 3);
  for (const int time : {now, now, now - 30 * 86400, now}) {
    m_game->m_time->Configure(0, 0, time);
    m_game.profiler.RecordLoginTimestamp();
    m_game.Step(1.1f, 2);
  }
  EXPECT_EQ(TheCard().GetExpiry(), expiry);
  EXPECT_EQ(TheCard().GetTotalStamps(), 3);
}

TEST_F(LoyaltyCardsTest, ACardThatNeedsNoStampsCantBeRedeemed) {
  // Holding 0 stamps already meets a need of 0, so such a card has to be refused apart from the
  // count.
  m_game.Data().LoyaltyCards_2_4->SetDocuments({Card(0)});
  m_game->OnDataUpdated();
  EXPECT_FALSE(TheCard().RedeemCard());
}

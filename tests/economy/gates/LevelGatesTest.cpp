#include <gmock/gmock.h>

#include "kit/RoundGame.h"

TEST(LevelGates, OpenWithTheirLevel) {
  RoundGame game;
  RDLevelGate goals, offers;
  goals.reference = "goals";
  offers.reference = "offers";
  goals.unlockLevel = offers.unlockLevel = 10;
  offers.announcementTicket = "hello";
  game.Data().LevelGates_2_4->SetDocuments({goals, offers});
  auto& gates = *game->m_levelGates;
  for (int level : {9, 10}) {
    game.ReachLevel(level);
    EXPECT_EQ(gates.IsUnlocked("goals"), level == 10);
    EXPECT_TRUE(gates.IsUnlocked("anything else"));
  }
  EXPECT_EQ(gates.UnlocksAt("goals"), 10);
  EXPECT_EQ(gates.UnlocksAt("anything else"), 1);
  EXPECT_THAT(gates.GetUnlockedAnnouncements(10), testing::ElementsAre("hello"));
}

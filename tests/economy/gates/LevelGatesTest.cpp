/*
 * Sets up two gates that open at level 10 and checks them just below and at that level, both
 * directly and through a user segment whose qualifier asks for one of them.
 */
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
  UserQualifier hasGoals;
  hasGoals.comparisonData = UserQualifier::QualifierData::LevelGate;
  hasGoals.comparisonFunction = QualifierComparison::LevelGate;
  // The qualifier finds its gate by this name.
  hasGoals.stringValue = "goals";
  RDUserSegment players;
  players.reference = "players with goals";
  players.bingoQualifiers = {{hasGoals}};
  game.Data().UserSegments_2_1->SetDocuments({players});
  for (int level : {9, 10}) {
    game.ReachLevel(level);
    EXPECT_EQ(gates.IsUnlocked("goals"), level == 10);
    EXPECT_EQ(game->m_userSegments->Evaluate("players with goals"), level == 10);
    // A name without a gate is open from level 1.
    EXPECT_TRUE(gates.IsUnlocked("anything else"));
  }
  EXPECT_EQ(gates.UnlocksAt("goals"), 10);
  EXPECT_EQ(gates.UnlocksAt("anything else"), 1);
  // Both gates open at 10, but only "offers" has something to announce.
  EXPECT_THAT(gates.GetUnlockedAnnouncements(10), testing::ElementsAre("hello"));
}

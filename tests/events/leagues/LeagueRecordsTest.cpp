/*
 * Checks the rules of the league records at chosen moments, without a game or a service: when a
 * season's result is due, how long a board key holds and how tiers are numbered.
 */
#include <gtest/gtest.h>

#include "events/leagues/League.h"
#include "events/leagues/LeagueSavedData.h"

TEST(LeagueSavedData, KnowsWhichSeasonsAreToBePaid) {
  LeagueSavedData data;
  EXPECT_TRUE(data.ShouldQueryResults("cup", 50));
  data.UpdateCurrentSeason("cup", 100, 50);
  EXPECT_EQ(data.m_prevLeagueId, "");
  // The end still belongs to the season: with an end of 100, results are due from 101 on.
  EXPECT_FALSE(data.ShouldQueryResults("cup", 100));
  EXPECT_TRUE(data.ShouldQueryResults("cup", 101)) << "it is over";
  EXPECT_TRUE(data.ShouldQueryResults("other", 60));

  data.UpdateCurrentSeason("cup", 100, 101);
  EXPECT_EQ(data.m_prevLeagueId, "") << "the service hasn't begun a new one";
  // Another season pushes the cup into the previous place. Until its end, 100, is marked as paid,
  // results stay due although the new season runs to 200.
  data.UpdateCurrentSeason("other", 200, 100);
  EXPECT_EQ(data.m_prevLeagueId, "cup");
  EXPECT_EQ(data.m_prevSeasonEndTime, 100);
  EXPECT_TRUE(data.ShouldQueryResults("other", 110));
  data.UpdateLastResultEndTime(100);
  EXPECT_FALSE(data.ShouldQueryResults("other", 110));
  data.UpdateLastResultEndTime(90);
  EXPECT_FALSE(data.ShouldQueryResults("other", 110)) << "what is paid stays paid";
}

TEST(LeaderboardKey, NamesTheBoardOfASeason) {
  const LeaderboardKey key{"cup", "owls", EntityType::Club, 1000, 2000};
  EXPECT_EQ(key.GetKeyString(), "cupowlsClub2000");
  // The board outlives its season by the season's length and 600 seconds: 2000 + 1000 + 600 =
  // 3600.
  EXPECT_EQ(key.GetScoreboardDefinition().expiresAt, 3600);
  // Both the start and the end are outside.
  for (auto [now, isValid] : {std::pair(1000, false), {1001, true}, {1999, true}, {2000, false}})
    EXPECT_EQ(key.IsValid("cup", "owls", EntityType::Club, now), isValid) << now;
  EXPECT_FALSE(key.IsValid("cup", "foxes", EntityType::Club, 1500));

  constexpr int kNow = 1'780'000'000, kWeek = 604'800;
  const LeaderboardKey real{"cup", "owls", EntityType::Club, kNow, kNow + kWeek};
  EXPECT_EQ(real.GetScoreboardDefinition().expiresAt, kNow + 2 * kWeek + 600);
}

TEST(LeagueTier, CountsInRomanNumerals) {
  for (auto [number, text] : {std::pair(0, ""), {1, "I"}, {4, "IV"}, {10, "X"}, {11, ""}})
    EXPECT_EQ(League::Tier::ToRomanNumeral(number), text);
}

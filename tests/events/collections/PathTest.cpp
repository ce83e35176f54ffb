// What needs no game: the path of prizes, and how points are spread over a card.
#include <gmock/gmock.h>
#include <limits>

#include "events/collections/CollectionPath.h"
#include "events/collections/RewardDistributors.h"
#include "kit/ScriptedDraws.h"

namespace {

using testing::ElementsAre;
using testing::FloatEq;
using testing::IsEmpty;

TEST(CollectionPathTest, TellsHowFarPointsHaveCome) {
  // Four tiers lie in two mountains, 0 and 1 in the first, 2 and 3 in the second. Costs are totals
  // counted from the start.
  const CollectionPath path({10, 30, 60, 100}, 2);
  struct Case {
    int points, tier, mountain;
    float intoTier, intoMountain;
  };
  // The way into a mountain is measured in tiers, not in points: 29 points are (29 - 10) / 20 =
  // 0.95 into tier 1, hence (1 + 0.95) / 2 = 0.975 into mountain 0. Past the last cost the path
  // stays in tier 3 with both shares at 1.
  for (auto& [points, tier, mountain, intoTier, intoMountain] :
       std::initializer_list<Case>{{0, 0, 0, 0, 0},
                                   {5, 0, 0, 0.5f, 0.25f},
                                   {29, 1, 0, 0.95f, 0.975f},
                                   {30, 2, 1, 0, 0},
                                   {80, 3, 1, 0.5f, 0.75f},
                                   {100, 3, 1, 1, 1},
                                   {std::numeric_limits<int>::max(), 3, 1, 1, 1}}) {
    SCOPED_TRACE(points);
    EXPECT_EQ(path.GetTier(points), tier);
    EXPECT_EQ(path.GetCurrentMountain(points), mountain);
    EXPECT_THAT(path.GetPercentageIntoTier(points), FloatEq(intoTier));
    EXPECT_THAT(path.GetPercentageIntoMountain(points), FloatEq(intoMountain));
    EXPECT_EQ(path.IsComplete(points), points >= 100);
  }
  EXPECT_EQ(path.GetNumberOfMountains(), 2);
  EXPECT_THAT(path.GetTierSet(1), ElementsAre(2, 3));
  EXPECT_EQ(path.GetTierCost(path.GetFinalTierInMountain(0)), 30);
  EXPECT_EQ(path.GetTierCost(path.GetFinalTierInMountain(2)), std::numeric_limits<int>::max());
}

TEST(CollectionPathTest, PaysEachPrizeOnce) {
  const CollectionPath path({10, 20, 20, 40}, 4);
  // A tier is reached when its cost lies above the old points and not above the new ones, so 9 to
  // 10 pays tier 0 and a start from 10 doesn't pay it again.
  EXPECT_THAT(path.GetTiersReached(0, 9), IsEmpty());
  EXPECT_THAT(path.GetTiersReached(9, 10), ElementsAre(0));
  EXPECT_THAT(path.GetTiersReached(10, 19), IsEmpty()) << "two prizes of one cost come together";
  EXPECT_THAT(path.GetTiersReached(19, 45), ElementsAre(1, 2, 3));
  EXPECT_THAT(path.GetTiersReached(40, 1000), IsEmpty());
  // A prize that costs 0 can't be passed that way; it comes with the first point.
  const CollectionPath gift({0, 5}, 2);
  EXPECT_THAT(gift.GetTiersReached(0, 0), IsEmpty());
  EXPECT_THAT(gift.GetTiersReached(0, 1), ElementsAre(0));
  EXPECT_THAT(gift.GetTiersReached(1, 5), ElementsAre(1));
}

TEST(CollectionPathTest, TakesRecordsThatLackSomething) {
  const CollectionPath whole({10, 20, 30}, 0), empty({}, 0);
  EXPECT_EQ(whole.GetNumberOfMountains(), 1);
  EXPECT_EQ(empty.GetNumberOfMountains(), 1) << "its bar divides by them";
  EXPECT_EQ(CollectionPath({10, 20}, 3).GetNumberOfMountains(), 1);
  EXPECT_THAT(whole.GetTierSet(0), ElementsAre(0, 1, 2));
  EXPECT_TRUE(empty.IsComplete(0));
  EXPECT_EQ(empty.GetTier(5), 0);
  EXPECT_THAT(empty.GetPercentageIntoMountain(0), FloatEq(1));
  EXPECT_THAT(empty.GetTiersReached(0, 100), IsEmpty());
}

class DistributorTest : public testing::Test {
 protected:
  // The record is copied here, so a change to m_record counts only for distributors made after it.
  RewardDistributor Make() { return RewardDistributor(std::make_shared<const RDRewardDistributor>(m_record)); }
  RDRewardDistributor m_record;
};

TEST_F(DistributorTest, GivesACardPointsForItsBet) {
  m_record.pointMultiplier = 0.5f;
  m_record.maxPointsPerCard = 100;
  // An override takes the place of the 0.5 and isn't multiplied with it: 25 * 2 = 50. A mode whose
  // override names no multiplier is switched off.
  m_record.modeOverrides = {{.modeReference = "double", .PointMultiplier = 2}, {.modeReference = "none"}};
  EXPECT_EQ(Make().GetTotalCollectiblePoints("any", 25), 13) << "rounded up";
  EXPECT_EQ(Make().GetTotalCollectiblePoints("any", 2'000'000'000), 100);
  EXPECT_EQ(Make().GetTotalCollectiblePoints("double", 25), 50);
  EXPECT_TRUE(Make().IsActiveForStage("double"));
  EXPECT_FALSE(Make().IsActiveForStage("none"));
  EXPECT_THAT(Make().GetDistributorTiles("none", 25), IsEmpty());
  EXPECT_THAT(Make().GetDistributorTiles("any", 25), IsEmpty()) << "no tiles to lay them on";
}

TEST_F(DistributorTest, SpreadsThemOverTheTiles) {
  m_record.pointMultiplier = 1;
  m_record.globalMinTiles = 4;
  m_record.distributionVariance = 0;
  {
    ScriptedDraws draws{0, 0.3, 0.6, 1};
    // 10 / 4 = 2.5 is cut to 2 on each tile, so 8 of the 10 points are laid. Without variance the
    // draws change nothing.
    EXPECT_THAT(Make().GetDistributorTiles("any", 10), ElementsAre(2, 2, 2, 2));
  }
  m_record.distributionVariance = 0.5f;
  EXPECT_EQ(Make().GetMaxPointsPerTile("any", 40), 15);
  // The mean is 40 / 4 = 10, and the variance moves it by up to half: a draw of 0 gives 5, a draw
  // of 1 gives 15.
  ScriptedDraws draws{0, 0, 1, 1};  // 5, 5, 15 and 15 of 40
  EXPECT_THAT(Make().GetDistributorTiles("any", 40), ElementsAre(5, 5, 15, 15));
}

}  // namespace

#include <gtest/gtest.h>

#include "bingo/round/GameTips.h"
#include "kit/EconomyGame.h"

namespace {

TEST(GameTips, ShowsThoseForThisPlayer) {
  EconomyGame game;
  RDGameTip tip;
  tip.reference = tip.tips = "for the rich";
  tip.userSegement = "rich";
  game.store.Data().GameTips_2_1->SetDocuments({tip});
  RDUserSegment rich;
  rich.reference = "rich";
  rich.bingoQualifiers.emplace().emplace_back().comparisonData = UserQualifier::QualifierData::SoftCurrency;
  rich.bingoQualifiers->at(0).comparisonFunction = QualifierComparison::Above;
  game.store.Data().UserSegments_2_1->SetDocuments({rich});

  GameTips tips(&game.store, &game.segments, &game.profiler);
  EXPECT_EQ(tips.GetRandomGameTip(), nullptr);
  game.Give("coins", 1);
  ASSERT_NE(tips.GetRandomGameTip(), nullptr);
  EXPECT_EQ(tips.GetRandomGameTip()->Tip(), "for the rich");
}

}  // namespace

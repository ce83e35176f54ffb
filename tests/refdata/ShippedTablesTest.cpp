/*
 * Loads the tables that ship with the game and checks that they fit together: references lead to
 * records, lists read side by side have equal lengths, level rows reach far enough, and goals that
 * players already hold stay within reach. The fixture fills one store, and the tests only read
 * from it through data. When a test ends the captured log must be empty, so a complaint while
 * loading or reading fails a test whose own checks pass.
 */
#include <gmock/gmock.h>
#include <set>

#include "engine/platform/Files.h"
#include "kit/CapturedLog.h"
#include "refdata/LMDataStoreController.h"
#include "refdata/records/BonusGameRecords.h"
#include "refdata/records/BonusRecords.h"
#include "refdata/records/GoalRecords.h"
#include "refdata/records/ItemRecords.h"
#include "refdata/records/LobbyRecords.h"
#include "refdata/records/PatternRecords.h"
#include "refdata/records/PowerupRecords.h"
#include "refdata/records/RewardRecords.h"
#include "refdata/records/SettingRecords.h"
#include "refdata/records/StageRecords.h"

namespace {

class ShippedTables : public testing::Test {
 protected:
  ShippedTables() {
    store.Initialize();
    EXPECT_TRUE(store.LoadContent());
  }
  // This body runs before the members are destroyed, so the log can still be read, but lines
  // written while the store is torn down come too late to be seen.
  ~ShippedTables() override { EXPECT_THAT(log.Take(), testing::IsEmpty()); }
  // Declared above the store so that it already captures when the store is built and is still
  // there when the store goes.
  CapturedLog log;
  // Only the version is given, with neither a host nor a sender, so no table can come from the
  // service.
  LMDataStoreController store{{.currentVersion = Version(1, 0)}};
  LMDataStoreModel& data = store.Data();
};

}  // namespace

TEST_F(ShippedTables, HoldWhatTheCodeAsksForByName) {
  // Each row pairs a record class with references that must exist in its depot. Renaming such a
  // record means changing the code that asks for it as well.
  std::pair<const char*, std::vector<const char*>> asked[] = {
      {"RDItem", {"fallback", "coins", "tokens", "xp", "vip_points"}},
      {"RDStage", {"stage_1_ref"}},
      {"RDDauber", {"default_dauber"}},
      {"RDPowerupConfig", {"MasteryTile"}},
      {"RDHudIcon", {"default"}},
      {"RDStore", {"coin_store_ref", "gem_store"}},
      {"RDStageMastery", {"standard_mastery"}},
      {"RDGlobalLeaderboard", {"global_daily_coin_leaderboard", "global_weekly_coin_leaderboard"}},
      {"RDGameModifier", {"tutorial1_game_modifier", "tutorial2_game_modifier"}},
      {"RDUserSegment", {"daily_bonus_ad_segment"}},
  };
  for (auto& [className, references] : asked)
    for (auto* reference : references)
      EXPECT_TRUE(data.GetDepotByClass(className)->GetBaseEntityDocument(reference)) << className << " " << reference;
}

// What would let a round start and then spoil it, without a word in the log.
TEST_F(ShippedTables, MakeStagesThatCanBePlayedAtEveryLevel) {
  // A new player must be able to pay two rounds on the first stage at the lowest bet: with a
  // minimum of 50 they need at least 100 coins.
  const int coins = data.InventoryDefaults_2_1->Get("coins")->quantity;
  EXPECT_GE(coins, 2 * data.StageModes_2_4->Get(data.Stages_2_1->Get("stage_1_ref")->mode)->minimumBetPerRound);
  // Takes the highest maxLevel, whatever the order of the rows. A table that ends at 125 fails,
  // one that ends at 126 passes, and an empty one counts as 0 and fails. A last row left open with
  // INT32_MAX is refused as well.
  auto reaches = [](const auto& rows) {
    int last = 0;
    for (auto& row : rows) last = std::max(last, row->maxLevel);
    return last >= 126 && last < INT32_MAX;
  };
  for (auto& stage : data.Stages_2_1->GetDocuments()) {
    SCOPED_TRACE(stage->reference);
    EXPECT_FALSE(stage->cardOptions.empty());
    auto mode = data.StageModes_2_4->Get(stage->mode);
    // Has to be an ASSERT, because the lines below read through mode.
    ASSERT_TRUE(mode);
    EXPECT_EQ(mode->bingoPayoutMultiplier.size(), 4u);
    EXPECT_EQ(mode->shapeRateModifier.size(), mode->bingoShapes.size());
    ASSERT_FALSE(mode->betMultipliers.empty());
    EXPECT_EQ(mode->betMultipliers[0].m_minLevel, 1);
    // The unlock tier must be a valid index into the multipliers: tier 3 needs at least four of
    // them.
    EXPECT_GT(int(mode->betMultipliers.size()), mode->megaBingoUnlockTier);
    std::vector<std::shared_ptr<const RDBingoRateConfig>> rates;
    for (auto& reference : mode->bingoRateConfigs) rates.push_back(data.BingoRateConfigs_2_1->Get(reference));
    EXPECT_TRUE(reaches(rates));
    for (auto& row : rates) EXPECT_EQ(row->bingoRates.size(), 4u);
    // One mastery item belongs to each tier, so adding a tier means adding an item to every stage
    // that uses it.
    EXPECT_EQ(stage->masteryItems.size(), data.StageMasteries_2_1->Get(mode->masteryReference)->masteryTiers.size());
    EXPECT_TRUE(data.RemoteBundles_2_1->Get(data.StageAssets_2_1->Get(stage->assetDataRef)->assetBundle))
        << "its art could never be fetched";
  }
  // Every placement is exactly 29 characters long and has at least one X among them.
  for (auto& pattern : data.BingoPatterns_2_1->GetDocuments())
    for (auto& placement : pattern->pattern)
      EXPECT_TRUE(placement.size() == 29 && placement.find('X') != placement.npos) << pattern->reference;
  // Entries with the same index belong together, so each multiplier needs its own weight and its
  // own chance of a colour match.
  for (auto& game : data.FiftyFifty_2_1->GetDocuments()) {
    EXPECT_EQ(game->m_multipliers.size(), game->m_multiplierWeights.size());
    EXPECT_EQ(game->m_multipliers.size(), game->m_colorMatchChance.size());
  }
  EXPECT_TRUE(reaches(data.LevelUpBonuses_2_1->GetDocuments()));
  // The default dauber is put in by hand, so it need not be a level-up reward. The set collects
  // the names of all level-up rewards, and those that aren't daubers do no harm, since only dauber
  // references are looked up in it.
  std::set<std::string> won{"default_dauber"};
  for (auto& row : data.LevelUpBonuses_2_1->GetDocuments())
    for (auto& reward : data.RewardGroups_2_1->Get(row->rewardSetReference)->Rewards) won.insert(reward.ItemName);
  for (auto& dauber : data.Daubers_2_1->GetDocuments()) {
    EXPECT_TRUE(won.contains(dauber->reference)) << "nobody ever gets a " << dauber->reference;
    if (dauber->duplicateReward.empty()) continue;
    for (auto& reward : data.RewardGroups_2_1->Get(dauber->duplicateReward)->Rewards)
      EXPECT_TRUE(reward.IsScalable) << "ten surplus pieces are worth as much as one";
    // The last entry must cover a single value: one from 50 to 50 passes, one from 50 to 100 would
    // take pieces that raise nothing.
    const auto last = data.ScaleSets_2_1->Get(dauber->levelDefinition)->scaleSetEntries.back();
    EXPECT_EQ(last.lowerBound, last.upperBound) << "pieces after the last level bring nothing";
  }
  EXPECT_TRUE(reaches(data.BonusConfigs_2_1->GetDocuments()));
  // Only the presence of these settings is checked, not whether their values can be read.
  for (auto* setting :
       {"XpTileMultiplier", "CoinTileMultiplier", "GemTileMultiplier", "DailyBonusBaseAmount", "TimedBonusInterval"})
    EXPECT_TRUE(data.GameSettings_2_1->Get(setting)) << setting;
}

// Each power-up that brings bonus points puts one tile on every card.
TEST_F(ShippedTables, LetEveryChoiceOfCardsWinTheBonusGame) {
  for (auto& stage : data.Stages_2_1->GetDocuments()) {
    const auto& mode = *data.StageModes_2_4->Get(stage->mode);
    const auto& slots = data.PowerupMachines_2_1->Get(stage->powerupMachine)->slots;
    // Counts slots, not references: a slot that lists the bonus tile twice still counts once.
    const auto powerups = std::ranges::count_if(slots, [&](auto& slot) {
      const auto record = data.PowerupSlots_2_1->Get(slot);
      return std::ranges::any_of(record->powerupReferences,
                                 [](auto& one) { return one.configReference == "BonusRoundTile"; });
    });
    if (powerups == 0) continue;  // its rounds show no meter
    // Two such slots on four cards at 5 points each make 40, which is enough for a threshold of 40
    // but not of 41. The choice with the fewest cards is the hardest to satisfy. Automatic and
    // manual daubing each have their own points and threshold, and the two must not be mixed.
    for (auto& option : stage->cardOptions)
      EXPECT_GE(float(powerups * option.cardCount) *
                    (option.autoDaub ? mode.autoBonusPointsPerPowerup : mode.manualBonusPointsPerPowerup),
                option.autoDaub ? mode.autoBonusGamePointThreshold : mode.manualBonusGamePointThreshold)
          << stage->reference << ", " << option.cardCount << " cards";
  }
}

TEST_F(ShippedTables, TellOfEventsThatTicketsOpen) {
  // The reference only has to be filled in; whether it leads to a record is not checked here.
  for (auto& ticket : data.EventTicketItems_2_4->GetDocuments()) EXPECT_NE(ticket->alertRef, "") << ticket->reference;
}

// Somebody may have finished them before the update, and collects them after it.
TEST_F(ShippedTables, AskNoMoreOfGoalsThatPlayersHold) {
  // These are the requirements players may already have met. Lowering one passes, while raising
  // 50000 to 60000 would take a finished goal away from its owner.
  const std::pair<const char*, int> held[] = {
      {"week_winner", 50000}, {"pebble_beach", 15}, {"blue_depths", 8}, {"high_hopes", 12}, {"trail_3", 2}};
  for (auto& [goal, requirement] : held) {
    const auto record = data.Goals_2_4->Get(goal);
    ASSERT_TRUE(record) << goal;
    EXPECT_LE(record->baseRequirement, requirement) << goal;
    // A scale set could change what is asked, and the base requirement alone would then prove
    // nothing.
    EXPECT_TRUE(record->requirementScaleSetReference.empty()) << goal;
  }
}

// Two may run at a time, and then stand one below the other in the week's list.
TEST_F(ShippedTables, NameTheStepsOfEachTrailApart) {
  std::map<std::string, std::string> trailOf;
  for (const std::string trail : {"treasure_trail_pool", "box_trail_pool"})
    for (auto& goal : data.GoalPools_2_4->Get(trail)->goalsInPool) {
      const std::string name = data.Goals_2_4->Get(goal)->displayName;
      // try_emplace keeps the first trail seen for a name. A name repeated within one trail
      // passes, as goals do return there, but the same name in the other trail yields the first
      // trail and fails.
      EXPECT_EQ(trailOf.try_emplace(name, trail).first->second, trail) << name;
    }
}

// Whoever is on a trail stands at one of its steps. New ones come behind them.
TEST_F(ShippedTables, KeepTheStepsOfTrails) {
  // Each step is written as its goal and the scalar of its requirement, in order. The closing
  // comma and space matter: without them a last step of x12 would also match x120.
  const std::pair<const char*, const char*> held[] = {
      {"treasure_trail_pool",
       "trail_1 x1, trail_2 x1, trail_3 x1, trail_1 x4, trail_2 x4, "
       "trail_1 x8, trail_2 x8, trail_1 x14, trail_2 x12, "},
      {"box_trail_pool",
       "golden_1 x1, golden_2 x1, golden_1 x4, golden_2 x4, golden_box x3, "
       "golden_1 x8, golden_2 x8, golden_1 x14, golden_2 x12, "}};
  for (auto& [trail, steps] : held) {
    const auto pool = data.GoalPools_2_4->Get(trail);
    const auto scalars = data.GoalSegmentedScalars_2_1->Get(pool->goalSegmentedScalars.front());
    std::string now;
    for (auto& goal : pool->goalsInPool) {
      // The step's number is worked out from its address, so goal must stay a reference into the
      // pool; a copy would give a meaningless number. The first step is 0, and the fourth, number
      // 3, finds the scalar 4 of "trail_1 x4".
      const auto* scalar = scalars->goalScalarSets.Find(int(&goal - pool->goalsInPool.data()));
      ASSERT_TRUE(scalar) << trail << " asks too little of its last steps";
      now += fmt::format("{} x{}, ", std::string(goal), scalar->requirementsScalar);
    }
    // Comparing only the beginning lets new steps be added at the end, while inserting, removing
    // or reordering the old ones fails.
    EXPECT_THAT(now, testing::StartsWith(steps)) << trail;
  }
}

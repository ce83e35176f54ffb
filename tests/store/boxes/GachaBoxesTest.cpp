#include <gmock/gmock.h>
#include <regex>

#include "core/ListHelper.h"
#include "economy/inventory/MetadataItem.h"
#include "kit/CapturedLog.h"
#include "kit/EconomyGame.h"
#include "refdata/records/BonusRecords.h"
#include "store/boxes/GachaBoxes.h"
#include "store/videos/AdConfigs.h"
#include "store/videos/AdsController.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::UnorderedElementsAre;

namespace {

class GachaBoxesTest : public testing::Test {
 protected:
  // A box for three gems, whose tiers each hold one item of their own name.
  RDGachaBox MakeRecord(int numRolls, const std::vector<std::pair<std::string, int>>& tiersWithGuarantees) {
    RDGachaBox record;
    record.reference = "box";
    record.currencyItem = "tokens";
    record.cost = 3;
    record.numRolls = numRolls;
    std::vector<RDRewardGroup> groups;
    for (auto& [item, guarantee] : tiersWithGuarantees) {
      record.prizeTiers.push_back({10, item, "", guarantee});
      groups.emplace_back().reference = item;
      groups.back().Rewards = {{.ItemName = item, .QuantityMin = 1, .QuantityMax = 9}};
    }
    m_game.Data().RewardGroups_2_1->SetDocuments(groups);
    return record;
  }
  std::shared_ptr<GachaBox> Sell(const RDGachaBox& record) {
    m_game.Data().GachaBoxes_2_4->SetDocuments({record});
    return m_boxes.Get("box");
  }
  static std::vector<std::string> Names(const GachaBox::Rolls& rolls) {
    std::vector<std::string> names;
    for (auto& roll : rolls) names.push_back(roll.rewards.at(0).ItemName);
    return names;
  }
  EconomyGame m_game;
  GachaBoxes m_boxes{*m_game.game, m_game->m_dataStoreController};
};

}  // namespace

TEST_F(GachaBoxesTest, GuaranteesComeFirstAndAsFarAsThereAreRolls) {
  using Tiers = std::vector<std::pair<std::string, int>>;
  const std::tuple<int, Tiers, int, int> cases[]{
      {5, {{"a", 2}, {"b", 1}}, 2, 1}, {1, {{"a", 2}, {"b", 1}}, 1, 0}, {3, {{"a", 0}, {"b", 3}}, 0, 3}, {2, {}, 0, 0}};
  for (auto& [rolls, tiers, leastA, leastB] : cases) {
    GachaBox box(*m_game.game, std::make_shared<RDGachaBox>(MakeRecord(rolls, tiers)));
    for (int i = 0; i < 50; ++i) {
      const auto names = Names(box.MakeGachaPull());
      EXPECT_EQ(names.size(), tiers.empty() ? 0u : std::size_t(rolls));
      EXPECT_GE(std::ranges::count(names, "a"), leastA);
      EXPECT_GE(std::ranges::count(names, "b"), leastB);
    }
  }
}

TEST_F(GachaBoxesTest, OpensInTimeWhateverATableAsksFor) {
  GachaBox box(*m_game.game, std::make_shared<RDGachaBox>(MakeRecord(2'000'000'000, {{"a", 2'000'000'000}, {"b", 0}})));
  EXPECT_EQ(box.MakeGachaPull().size(), 100u);
}

// What the store says about a box, and what its content says, is what comes out of it.
TEST_F(GachaBoxesTest, KeepsItsWordAboutTheChances) {
  constexpr int kPulls = 1000, kRolls = 100;
  engine::SeededRandom draws(30);
  engine::SetTheRandom(&draws);
  auto records = m_game.Data().GachaBoxes_2_4->GetDocuments();
  ASSERT_FALSE(records.empty());
  for (auto& shipped : records) {
    RDGachaBox record = *shipped;
    record.numRolls = kRolls;
    for (auto& tier : record.prizeTiers) tier.guarantee = 0;
    GachaBox box(*m_game.game, std::make_shared<RDGachaBox>(record));
    std::map<std::string, double> drawn, drawnByRarity, told;
    for (int pull = 0; pull < kPulls; ++pull)
      for (auto& item : Names(box.MakeGachaPull())) {
        drawn[item] += 100. / kPulls / kRolls;
        drawnByRarity[std::string(engine::EnumName(m_game.daubers.Get(item)->rarity()))] += 100. / kPulls / kRolls;
      }
    const auto content = GachaBoxes::GetGachaContent(box, true);
    EXPECT_EQ(content.size(), drawn.size());
    for (auto& member : content)
      EXPECT_NEAR(drawn[member.reward.ItemName], member.weight, 0.5) << member.reward.ItemName;

    const std::regex chance("([A-Z][a-z]+) ([0-9]+)%");
    const std::string words = record.description;
    for (std::sregex_iterator found(words.begin(), words.end(), chance), end; found != end; ++found)
      told[(*found)[1]] = std::stod((*found)[2]);
    EXPECT_EQ(told.size(), drawnByRarity.size());
    for (auto& [rarity, percent] : drawnByRarity) EXPECT_NEAR(percent, told[rarity], 0.5) << rarity;
  }
  engine::SetTheRandom(nullptr);
}

TEST_F(GachaBoxesTest, TakesThePriceAndGrantsWhatItShows) {
  auto box = Sell(MakeRecord(2, {{"coins", 1}, {"xp", 1}}));
  m_game.Give("tokens", 3);
  const auto shown = GachaBoxes::GachaResultsToDeltas(m_boxes.PurchaseGachaBox(*box, false).results);
  EXPECT_EQ(shown.size(), 2u);
  EXPECT_EQ(m_game.Take(), "") << "only drawn";

  const auto pull = m_boxes.PurchaseGachaBox(*box);
  std::string expected = "tokens -3 gacha_box gacha_cost\n";
  for (auto& [item, quantity] : GetGrantedItems(pull.finalizedRewards))
    expected += fmt::format("{} +{} gacha_box box\n", item, quantity);
  EXPECT_EQ(m_game.Take(), expected);
  EXPECT_EQ(pull.results.size(), 2u);

  CapturedLog log;
  EXPECT_TRUE(m_boxes.PurchaseGachaBox(*box).results.empty());
  EXPECT_THAT(log.Take(), ElementsAre("warning: GachaBoxes: Attempting to purchase gacha without enough tickets"));
  EXPECT_EQ(m_game.Take(), "");
}

TEST_F(GachaBoxesTest, AnEmptyBoxCostsNothing) {
  auto record = MakeRecord(3, {{"coins", 0}});
  record.prizeTiers[0].rewardGroup = "nothing";
  auto box = Sell(record);
  m_game.Give("tokens", 3);
  CapturedLog log;
  EXPECT_TRUE(m_boxes.PurchaseGachaBox(*box).results.empty());
  EXPECT_THAT(log.Take(), testing::Each(HasSubstr("GachaPrizeTier with null or invalid RewardGroup reference")));
  EXPECT_EQ(m_game.Take(), "");
}

TEST_F(GachaBoxesTest, PiecesBeyondTheLastLevelBecomeWhatTheyAreWorth) {
  auto record = MakeRecord(3, {{"parrot", 0}});
  m_game.Data().RewardGroups_2_1->SetDocuments([&] {
    RDRewardGroup parrot, extra;
    parrot.reference = "parrot";
    parrot.Rewards = {{.ItemName = "parrot"}};
    extra.reference = "spare_common";
    extra.Rewards = {{.ItemName = "coins", .QuantityMin = 10, .QuantityMax = 10, .IsScalable = true}};
    return std::vector{parrot, extra};
  }());
  auto box = Sell(record);
  m_game.Give("tokens", 3);
  m_game.Give("parrot", m_game.daubers.Get("parrot")->PiecesRequiredForMaxLevel() - 1);
  const auto granted = GetGrantedItems(m_boxes.PurchaseGachaBox(*box).finalizedRewards);
  EXPECT_THAT(granted, UnorderedElementsAre(testing::Pair("parrot", 1), testing::Pair("coins", 20)));
  EXPECT_EQ(m_game.Take(),
            "tokens -3 gacha_box gacha_cost\ncoins +20 item_Duplicate parrot\nparrot +1 gacha_box box\n");
}

TEST_F(GachaBoxesTest, GivesTheOtherRewardForWhatItRefuses) {
  struct OnceOnly : GachaBox {
    using GachaBox::GachaBox;
    bool CanAwardItem(const std::string& item, const Rolls& before) const override {
      return std::ranges::none_of(before, [&](auto& roll) { return roll.original.at(0).ItemName == item; });
    }
  };
  auto record = MakeRecord(3, {{"a", 3}, {"coins", 0}});
  record.prizeTiers[0].alternateReward = "coins";
  int duplicates = 0;
  for (auto& roll : OnceOnly(*m_game.game, std::make_shared<RDGachaBox>(record)).MakeGachaPull()) {
    EXPECT_EQ(roll.original.at(0).ItemName, "a");
    EXPECT_EQ(roll.rewards.at(0).ItemName, roll.isDuplicate ? "coins" : "a");
    duplicates += roll.isDuplicate;
  }
  EXPECT_EQ(duplicates, 2);
}

TEST_F(GachaBoxesTest, DoesNotExistForASegmentThatDoesNot) {
  auto record = MakeRecord(1, {{"coins", 0}});
  record.userSegments = {"everyone", "unknown"};
  EXPECT_FALSE(Sell(record));
  record.userSegments = {"everyone"};
  const auto box = Sell(record);
  ASSERT_TRUE(box);
  EXPECT_TRUE(box->PassesUserSegmentsCheck());
  EXPECT_EQ(m_boxes.Get("box"), box);
  EXPECT_FALSE(m_boxes.Get(""));
}

// ---------- free pulls

class FreePullsTest : public GachaBoxesTest {
 protected:
  FreePullsTest() {
    auto record = MakeRecord(1, {{"coins", 0}});
    record.usesFreePulls = true;
    record.freePullCooldown = 3600;
    record.freePullBuyoutCostPerMin = 0.1f;
    record.m_adConfigGroup = "box_videos";
    record.m_adCooldownReductionMinutes = 20;
    m_box = Sell(record);
    m_game.Give("tokens", 5);
  }
  std::shared_ptr<GachaBox> m_box;
};

TEST_F(FreePullsTest, ComeBackAfterTheirTime) {
  EXPECT_TRUE(m_box->IsFreePullAvailable());
  m_boxes.PurchaseGachaBox(*m_box);
  EXPECT_FALSE(m_box->IsFreePullAvailable());
  EXPECT_EQ(m_box->CooldownTimeRemaining(), engine::TimeSpan::Seconds(3600));
  EXPECT_EQ(m_box->GetBuyoutCost(), 6);
  m_game.Step(3600);
  EXPECT_TRUE(m_box->IsFreePullAvailable());
  EXPECT_EQ(m_box->GetBuyoutCost(), 1);
}

TEST_F(FreePullsTest, FindTheTimeOfAnOlderGameAndOfAnotherDevice) {
  const int now = m_game->GetTime();
  auto item = m_game.inventory.GetItem<MetadataItem>("gacha_free_pulls");
  item->SetTraitValue("box_next_pull_time", fmt::format("{}.5", now));
  EXPECT_EQ(m_box->GetNextPullEpochSeconds(), now + 3600);
  m_game.inventory.DeleteItems({"gacha_free_pulls"});
  EXPECT_TRUE(m_box->IsFreePullAvailable());
  m_box->UpdateLastPullTime(now);
  EXPECT_EQ(m_game.inventory.GetItem<MetadataItem>("gacha_free_pulls")->GetTraitInt("box_lastpull"), now);
  m_box->UpdateLastPullTime(now + 365 * 86400);
  EXPECT_TRUE(m_box->IsFreePullAvailable()) << "whose clock was a year ahead";
}

TEST_F(FreePullsTest, CanBeBoughtByWhoCanPay) {
  m_box->UpdateLastPullTime(m_game->GetTime());
  EXPECT_FALSE(m_boxes.BuyoutCooldown(*m_box, m_box->GetBuyoutCost()));
  EXPECT_FALSE(m_box->IsFreePullAvailable());
  m_game.Give("tokens", 1);
  EXPECT_TRUE(m_boxes.BuyoutCooldown(*m_box, m_box->GetBuyoutCost()));
  EXPECT_TRUE(m_box->IsFreePullAvailable());
  EXPECT_EQ(m_game.Take(), "tokens -6 gacha_box gacha_cost\n");
}

TEST_F(FreePullsTest, ComeSoonerForVideosSoManyADay) {
  RDAdConfig config;
  config.reference = "short";
  config.maxAdViews = 2;
  config.payoutQuantity = 5;
  config.payoutScaleSetReference = "levels";
  m_game.Data().AdConfigs_2_1->SetDocuments({config});
  RDAdsConfigGroup group;
  group.reference = "box_videos";
  group.adsConfigs = {"unknown", "short"};
  m_game.Data().AdsConfigGroups_2_4->SetDocuments({group});
  RDScaleSet levels;
  levels.reference = "levels";
  levels.scaleSetEntries = {{.lowerBound = 2, .upperBound = 9, .scalar = 1.5f}};
  m_game.Data().ScaleSets_2_1->SetDocuments({levels});
  auto& ads = *m_game->m_adController;
  EXPECT_EQ(m_game->m_adConfigs->Get("short")->GetScaledPayoutQuantity(1), 5);
  EXPECT_EQ(m_game->m_adConfigs->Get("short")->GetScaledPayoutQuantity(2), 8);

  m_box->UpdateLastPullTime(m_game->GetTime());
  EXPECT_FALSE(m_box->HasAdViews()) << "nobody shows videos";
  for (int left : {2, 1, 0}) {
    EXPECT_EQ(ads.VideoAdCherryViewsRemaining("box_videos"), left);
    if (left > 0) m_box->ReducePullCooldown();
  }
  EXPECT_EQ(m_box->CooldownTimeRemaining(), engine::TimeSpan::Seconds(1200));
  m_game.SetTime("2036-01-01T00:00:00Z");
  EXPECT_EQ(ads.VideoAdCherryViewsRemaining("box_videos"), 2);
  ads.RecordVideoAdView("box_videos");
  m_game.SetTime("2026-06-01T00:00:00Z");
  EXPECT_EQ(ads.VideoAdCherryViewsRemaining("box_videos"), 2) << "the clock was years ahead";
}

TEST_F(GachaBoxesTest, HasNoFreePullsUnlessItSaysSo) {
  auto box = Sell(MakeRecord(1, {{"coins", 0}}));
  box->UpdateLastPullTime(5);
  EXPECT_FALSE(m_game.inventory.HasItem("gacha_free_pulls"));
  EXPECT_EQ(box->GetNextPullDate(), engine::DateTime::Max());
  EXPECT_FALSE(box->IsFreePullAvailable());
  EXPECT_EQ(box->CooldownTimeRemaining(), engine::TimeSpan());
}

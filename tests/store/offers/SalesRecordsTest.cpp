#include <gtest/gtest.h>

#include "kit/RealGame.h"
#include "refdata/records/OfferRecords.h"
#include "store/offers/Sale.h"
#include "store/offers/SalesRecordController.h"

namespace {

class SalesRecordsTest : public testing::Test {
 protected:
  SalesRecordsTest() { SetSets(31); }
  void SetSets(int count) {
    std::vector<RDDynamicOfferSet> sets;
    for (int set = 0; set < count; ++set) sets.emplace_back().reference = "set" + std::to_string(set);
    m_game.Data().DynamicOfferSets_2_4->SetDocuments(sets);
  }
  bool Reserve(const std::string& set, int viewEnd = kNow + 50, int end = kNow + 100) {
    return m_records.ReserveSalesRecord(set, 0, m_sale, viewEnd, end, "test");
  }
  static constexpr int kNow = RealGame::kServerTime;
  RealGame m_game;
  SalesRecordController& m_records = *m_game->m_salesRecords;
  Sale m_sale{*m_game.game, {.reference = "sale"}, {}};
};

}  // namespace

TEST_F(SalesRecordsTest, HoldThirtyOffers) {
  for (int set = 0; set < 30; ++set) EXPECT_TRUE(Reserve("set" + std::to_string(set)));
  EXPECT_FALSE(Reserve("set30"));
  EXPECT_EQ(m_records.GetActiveRecords().size(), 30u);
  EXPECT_TRUE(m_records.GetActiveRecords("other").empty());

  SetSets(29);  // the last one is no longer offered, so its slot is free
  EXPECT_TRUE(Reserve("set28b"));
  SetSets(31);
  m_game.SetTime("2026-05-28T20:28:20Z");  // a hundred seconds later
  EXPECT_TRUE(m_records.GetActiveRecords().empty());
  EXPECT_FALSE(Reserve("set30", kNow + 100)) << "it would be over at once";
}

TEST_F(SalesRecordsTest, EndWithAClockThatWasAYearAhead) {
  constexpr int kYear = 365 * 86400;
  m_game->m_time->Configure(0, 0, kNow + kYear);
  ASSERT_TRUE(Reserve("set1", kNow + kYear + 50, kNow + kYear + 100));
  m_game->m_time->Configure(0, 0, kNow);
  EXPECT_TRUE(m_records.GetActiveRecords().empty());
}

TEST_F(SalesRecordsTest, OutliveTheRun) {
  ASSERT_TRUE(Reserve("set1"));
  m_records.AddPurchase("set1");
  m_records.RecordSaleView("set1");
  EXPECT_EQ(m_records.GetExistingSalesRecord("set1")->GetPopupViewCount(), 1);

  SalesRecordController next(*m_game.game);
  EXPECT_FALSE(next.GetExistingSalesRecord("set1"));
  next.OnDataUpdated();
  const auto record = next.GetExistingSalesRecord("set1");
  ASSERT_TRUE(record);
  EXPECT_EQ(record->GetSaleReference(), "sale");
  EXPECT_EQ(record->GetViewExpiry(), kNow + 50);
  EXPECT_EQ(record->GetPurchaseCount(), 1);
  EXPECT_EQ(record->GetLastViewedTime(), kNow);
  EXPECT_EQ(record->GetPopupViewCount(), 0) << "views count for one run";
}

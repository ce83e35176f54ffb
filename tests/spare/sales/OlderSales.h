// Tables with two sales of the older kind, of which a player may buy each once within an hour, and a chain of them. The
// sales were offered to him by an older game.
#pragma once
#include "economy/inventory/MetadataItem.h"
#include "events/schedules/EventSchedules.h"
#include "kit/Named.h"
#include "kit/RealGame.h"
#include "refdata/records/PlayerRecords.h"
#include "refdata/records/RewardRecords.h"
#include "refdata/records/ScheduleRecords.h"
#include "store/sales/SaleItems.h"

// Fills the tables and the player's records while it is built, so whatever reads them has to be
// made after it. It keeps references into the game, which must outlive it.
class OlderSales {
 public:
  explicit OlderSales(RealGame& game) : game(game) {
    // The time comes first: Offer counts its minutes from it, and it has to lie within the
    // schedule june.
    game.SetTime("2026-06-01T12:00:00Z");
    game.ReachLevel(30);
    auto& tables = game.Data();
    tables.UserSegments_2_1->SetDocuments(
        {Named<RDUserSegment>("everybody", [](auto& segment) { segment.bingoQualifiers.emplace(); })});
    tables.RewardGroups_2_1->SetDocuments({Named<RDRewardGroup>("coins", [](auto& group) { Pay(group, 25'000); }),
                                           Named<RDRewardGroup>("tokens", [](auto& group) { Pay(group, 50); })});
    tables.Products_2_1->SetDocuments(
        {Named<RDProduct>("coins", [](auto& product) { product.rewardGroup = "coins"; }),
         Named<RDProduct>("gems", [](auto& product) { product.rewardGroup = "tokens"; })});
    products.OnDataUpdated();
    // Both chests have the same content and differ in name only. DynamicSalePopupTest reads the
    // description and the upper badge text from the popup.
    auto sale = [](auto& record) {
      record.iapProduct = "price_2";
      record.productReferences = {"coins", "gems"};
      record.bingoPrefabType = 1;
      record.backgroundImageSourceType = RDSaleItem::ImageSourceType::None;
      record.descriptionLongFormatString = "Only today";
      record.showsBadge = true;
      record.badgeTextTopFormatString = "2x";
      record.badgeTextBottomFormatString = "VALUE";
    };
    tables.SaleItems_2_1->SetDocuments({Named<RDSaleItem>("chest_small", sale), Named<RDSaleItem>("chest_big", sale)});
    tables.Schedules_2_1->SetDocuments({Named<RDEventSchedule>("june", [](auto& schedule) {
      schedule.timeSlots = {{Time("2026-06-01T00:00:00Z"), Time("2026-06-30T00:00:00Z")}};
    })});
    game->m_schedules->OnDataUpdated();
    tables.DynamicSaleItems_2_1->SetDocuments({Limited("small", 2), Limited("big", 3)});
    Offer(0, "small");
    Offer(1, "big");
  }

  LMDataStoreController* Store() const { return static_cast<LMDataStoreController*>(game->m_dataStoreController); }
  // Writes one record as traits that begin with the number of the slot. Offer(1, "big") at noon
  // sets 1_sale_item_reference to chest_big and an end at 13:00. A slot that is used again is
  // overwritten, and its count of purchases goes back to 0. The iteration is the start of the june
  // slot in Unix seconds, whereas the end is stored in ticks.
  void Offer(int slot, const std::string& sale, int minutes = 60) {
    const auto item = game->m_inventory->GetItem<MetadataItem>("sales_records");
    const auto end = game->GetCurrentTime() + engine::TimeSpan::Seconds(minutes * 60.);
    for (auto& [trait, value] :
         std::map<std::string, std::string>{{"_dynamic_sale_item_reference", sale},
                                            {"_sale_item_reference", "chest_" + sale},
                                            {"_iteration", std::to_string(Time("2026-06-01T00:00:00Z").ToUnix())},
                                            {"_purchase_count", "0"},
                                            {"_timer_end_time", std::to_string(end.Ticks())}})
      item->SetTraitValue(std::to_string(slot) + trait, value);
  }

 private:
  static engine::DateTime Time(const char* text) { return engine::DateTime::Parse(text).value(); }
  // The reward is named after its group, so Named has to set the reference before it calls this,
  // and a group must have the name of an item. Equal bounds make the quantity exact.
  static void Pay(RDRewardGroup& group, int quantity) {
    group.Rewards = {{.ItemName = group.reference, .QuantityMin = quantity, .QuantityMax = quantity}};
  }
  // The tests count on these numbers: one purchase, two views at least 10 minutes apart, and a
  // quantity that sinks from 100 as the time runs out. The time left takes the place of {0}, as in
  // "Ends in 30m 00s".
  static RDDynamicSaleItem Limited(const std::string& name, int surfacePoint) {
    return Named<RDDynamicSaleItem>(name, [&](auto& record) {
      record.saleItemReferences = {{"chest_" + name}};
      record.bingoSurfacePoints = {{surfacePoint}};
      record.scheduleRef = "june";
      record.purchaseLimit = 1;
      record.viewLimit = 2;
      record.viewIntervalInMinutes = 10;
      record.startingQuantity = 100;
      record.timerDescriptionFormatString = "Ends in {0}";
    });
  }

 public:
  // The game has to stay the first of these members, because the two below are initialised through
  // it.
  RealGame& game;
  Products& products = *game->m_products;
  SaleItems& saleItems = *game->m_saleItems;
};

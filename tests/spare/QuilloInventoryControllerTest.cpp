/*
 * Checks an inventory store that compares version numbers with the server to know when its items
 * are out of date. The fixture collects requests in place of a network, and the test answers them
 * one by one. The order matters, as nothing is sent until a first download has succeeded.
 */
#include "economy/inventory/TestStore.h"
#include "spare/QuilloInventoryController.h"

namespace {
class QuilloTest : public StoreTest<QuilloInventory::InventoryController> {
 protected:
  std::unique_ptr<Store> Make() override {
    return std::make_unique<Store>(
        "coins", "tokens", [this] { return m_player; }, nullptr, [this] { return m_time; },
        [this](auto request) { m_requests.push_back(request); }, nullptr);
  }
};
}  // namespace

TEST_F(QuilloTest, CountsVersions) {
  EXPECT_THROW(store->SetServerToken("token"), std::logic_error);
  EXPECT_FALSE(store->IsInventoryOutOfDate());
  store->Transaction("coins", 5, "e", "s");
  store->SendInventory();
  FinishSending();
  EXPECT_TRUE(m_requests.empty()) << "nothing goes before the first download";

  store->QueryInventory([](bool success) { EXPECT_TRUE(success); });
  // A bare list carries no version, and the store then stands at version 1.
  Answer(R"([{"reference":"coins","quantity":8}])");
  EXPECT_EQ(store->InventoryVersion(), 1);
  store->Transaction("coins", 1, "e", "s");
  store->SendInventory();
  EXPECT_EQ(Sent("version"), "1");
  Answer(R"({"inventory_version":2})");
  EXPECT_EQ(store->InventoryVersion(), 2);
  EXPECT_EQ(engine::JsonText(store->GetSaveStorageDict()["version"]), "2");
  // The 8 downloaded coins plus the later 1; the 5 added before the download are not included.
  EXPECT_EQ(store->GetInventoryState().at("coins"), 9);

  store->SetServerVersion(7);
  EXPECT_TRUE(store->IsInventoryOutOfDate());
  store->QueryInventory([](bool success) { EXPECT_TRUE(success); });
  // This form of answer brings its own version, as text, and it replaces the counted 2.
  Answer(R"({"version":"7","items":[]})");
  EXPECT_EQ(store->InventoryVersion(), 7);
  EXPECT_TRUE(store->IsTokenValid());
}

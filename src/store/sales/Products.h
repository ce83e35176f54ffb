// What older offers sell: a group of rewards of which the first is shown, with badges and pictures.
#pragma once
#include <optional>
#include <vector>

#include "refdata/LMDepotController.h"
#include "refdata/records/OldSaleRecords.h"
#include "refdata/rewards/RewardGroup.h"

class CasualGame;

class Product {
 public:
  enum class DisplayText { BadgeTop, BadgeBottom };
  Product(CasualGame& game, std::shared_ptr<const RDProduct> record);

  const std::optional<RewardGroup>& GetRewards() const { return m_rewards; }
  std::optional<Reward> GetVisualizedReward() const;
  // With what the player's VIP tier adds. A range is drawn anew on every call, also by the texts.
  int GetPurchaseScaledQuantity() const;
  std::string GetQuantityAdjustedDisplayName() const;
  // {0} is the name, {1} the quantity, {2} the bonus as a factor, {3} in percent.
  std::string FormatDisplayText(const std::string& format) const;
  std::string GetDisplayText(DisplayText which) const;

  bool ShowsBadge() const { return m_productData->showsBadge; }
  float BonusMultiplier() const { return m_productData->bonusMultiplier; }
  bool IsVisible() const;
  bool IsURLImage() const;
  std::string GetImagePath() const;
  std::vector<std::string> GetImageURLs() const;  // all that must be fetched to show it

 private:
  CasualGame& m_game;
  std::shared_ptr<const RDProduct> m_productData;
  std::optional<RewardGroup> m_rewards;
};

class Products : public LMDepotController<RDProduct> {
 public:
  Products(CasualGame& game, LMDataStoreController* dataStoreController)
      : LMDepotController(dataStoreController), m_game(game) {}
  void OnFreshTables() override { m_Products = Data().Products_2_1; }

  virtual std::optional<Product> Get(const std::string& reference) const;
  virtual std::vector<Product> Get(const std::vector<std::string>& references) const;  // without those that don't exist

 private:
  CasualGame& m_game;
  std::shared_ptr<DepotEntity<RDProduct>> m_Products;  // that of the last update of the data
};

/*
 * Works out what a product of an older offer shows: its name, quantity, badge texts and pictures.
 * Nearly all of it rests on GetVisualizedReward, which picks the reward afresh on each call, so
 * the answers follow what the player can be awarded at that moment. The group of rewards itself is
 * looked up once, when a Product is built from its record.
 */
#include "store/sales/Products.h"

#include <fmt/format.h>

#include "core/CasualGame.h"
#include "core/TemplateText.h"
#include "economy/items/ItemController.h"
#include "economy/items/RewardTables.h"
#include "economy/vip/VIPController.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"

Product::Product(CasualGame& game, std::shared_ptr<const RDProduct> record)
    : m_game(game), m_productData(std::move(record)), m_rewards(game.m_rewardGroups->Get(m_productData->rewardGroup)) {}

std::optional<Reward> Product::GetVisualizedReward() const {
  // A product whose group of rewards wasn't found is treated like one with an empty group: there
  // is no reward to show.
  const auto rewards = m_rewards ? m_rewards->GetRewards([this](auto& item) { return m_game.CanAwardItem(item); })
                                 : std::vector<Reward>();
  return rewards.empty() ? std::nullopt : std::optional(rewards[0]);
}

int Product::GetPurchaseScaledQuantity() const {
  const auto reward = GetVisualizedReward();
  if (!reward) return 0;
  const int quantity = reward->GetQuantity();
  // Only scalable rewards look up the tier, so the others keep their plain quantity. A quantity of
  // 1000 with a multiplier of 1.5 gives 1500.
  const auto tier = reward->IsScalable ? m_game.m_vipController->GetCurrentVIPTier(true) : nullptr;
  return tier ? engine::RoundToInt(float(quantity) * tier->PurchaseScaleMultiplier) : quantity;
}

std::string Product::GetQuantityAdjustedDisplayName() const {
  const auto reward = GetVisualizedReward();
  return reward ? m_game.GetInventoryItemName(reward->ItemName, GetPurchaseScaledQuantity()) : "";
}

std::string Product::FormatDisplayText(const std::string& format) const {
  // A format that can't be filled is returned as it stands, placeholders included.
  return FillTemplate(format, {GetQuantityAdjustedDisplayName(), std::to_string(GetPurchaseScaledQuantity()),
                               fmt::format("{}", BonusMultiplier()), fmt::format("{}", m_productData->percentBonus)})
      .value_or(format);
}

std::string Product::GetDisplayText(DisplayText which) const {
  return FormatDisplayText(which == DisplayText::BadgeTop ? m_productData->badgeTextTopFormatString
                                                          : m_productData->badgeTextBottomFormatString);
}

bool Product::IsVisible() const {
  const auto reward = GetVisualizedReward();
  return reward && m_game.m_items->Get(reward->ItemName)->IsVisible();
}

bool Product::IsURLImage() const {
  return m_productData->itemImageSourceType != RDProduct::ImageSourceType::Sprite &&
         !m_productData->itemImageSourcePath.empty();
}

std::string Product::GetImagePath() const {
  // A path in the record wins. The item's own picture is the fallback, and GetImageURLs doesn't
  // list it.
  if (!m_productData->itemImageSourcePath.empty()) return m_productData->itemImageSourcePath;
  const auto reward = GetVisualizedReward();
  return reward ? m_game.m_items->Get(reward->ItemName)->GetProductImage() : "";
}

std::vector<std::string> Product::GetImageURLs() const {
  std::vector<std::string> urls;
  if (IsURLImage()) urls.push_back(m_productData->itemImageSourcePath);
  if (m_productData->backgroundImageSourceType == RDProduct::ImageSourceType::URL &&
      !m_productData->backgroundImageSourcePath.empty())
    urls.push_back(m_productData->backgroundImageSourcePath);
  return urls;
}

std::optional<Product> Products::Get(const std::string& reference) const {
  // The table is null until OnFreshTables has run, and then no product is found.
  auto record = m_Products ? m_Products->Get(reference) : nullptr;
  return record ? std::optional(Product(m_game, std::move(record))) : std::nullopt;
}

std::vector<Product> Products::Get(const std::vector<std::string>& references) const {
  std::vector<Product> products;
  for (auto& reference : references) {
    auto product = Get(reference);
    if (product) {
      // The order of the references is kept, but a missing one leaves no gap, so positions in the
      // two lists may differ.
      products.push_back(std::move(*product));
    } else {
      engine::LogError("Error product not found: {}", reference);
    }
  }
  return products;
}

/*
 * Turns a line of a sale into rewards for this player, and into what is shown of them. Both
 * constructors fill the same optional group, one with a single item, the other from a stored
 * reward group. GetScaledRewards reads that group and applies the purchase scale, and both the
 * granting and the display go through it.
 */
#include "store/catalogue/PurchaseItems.h"

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/items/ItemController.h"
#include "economy/items/RewardTables.h"

PurchaseItem::PurchaseItem(CasualGame& game, const std::string& item, int quantity, bool showsBadge, float percentage,
                           bool isBonus)
    : m_game(game), m_rewards(std::in_place) {
  // A quantity of 200 at a percentage of 1.5 makes 300. A count of zero or less leaves the group
  // empty, so that GivesSomething is false.
  const int count = engine::RoundToInt(float(quantity) * percentage);
  if (count > 0)
    m_rewards->AddReward({.ItemName = item, .QuantityMin = count, .QuantityMax = count, .IsScalable = true});
  if (!showsBadge) return;
  // At 1.5 the badge says 50% for a sale, which is the part above 1, but 150% for a bonus.
  m_badgeTextTop = std::to_string(engine::RoundToInt(100 * (isBonus ? percentage : percentage - 1))) + "%";
  m_badgeTextBottom = "purchase_item_badge_text_bottom";
}

PurchaseItem::PurchaseItem(CasualGame& game, const RDPurchaseItem& record)
    : m_game(game),
      m_rewards(game.m_rewardGroups->Get(record.rewardGroup)),
      m_badgeTextTop(record.badgeTextTop),
      m_badgeTextBottom(record.badgeTextBottom),
      m_imageURL(record.imageURL) {}

std::vector<Reward> PurchaseItem::GetScaledRewards() const {
  auto rewards = m_rewards ? m_rewards->GetRewards([this](auto& item) { return m_game.CanAwardItem(item); })
                           : std::vector<Reward>();
  for (auto& reward : rewards) {
    const int quantity = reward.GetQuantity();
    // Rewards that aren't scalable keep their quantity; a scalable 100 at a scale of 1.25 becomes
    // 125.
    const float scale = reward.IsScalable ? m_game.GetTotalPurchaseScale(reward.ItemName) : 1;
    reward.SetQuantity(engine::RoundToInt(float(quantity) * scale));
  }
  return rewards;
}

void PurchaseItem::AddTo(Items& items) const {
  // Reads QuantityMin, and so relies on SetQuantity having put the scaled amount there.
  for (auto& reward : GetScaledRewards()) VexoMath::AddTo(items, reward.ItemName, reward.QuantityMin);
}

std::optional<Reward> PurchaseItem::GetVisualizedReward() const {
  const auto rewards = GetScaledRewards();
  return rewards.empty() ? std::nullopt : std::optional(rewards.front());
}

std::shared_ptr<const ItemView> PurchaseItem::GetItem(const Reward& reward) const {
  return m_game.m_items->Get(reward.ItemName);
}

// Without an image URL of its own, the line needs a reward whose item exists.
std::string PurchaseItem::GetImagePath(const Reward& reward) const {
  return IsURLImage() ? m_imageURL : GetItem(reward)->GetProductImage();
}

std::shared_ptr<const PurchaseItem> PurchaseItems::Get(const std::string& reference) {
  const auto table = Data().PurchaseItems();
  // Leaves before the cache is asked, so that a lookup made while there is no table can't settle
  // what the cache holds for good.
  if (reference.empty() || !table) return nullptr;
  return m_cachedPurchaseItems.Get(reference, [&]() -> std::shared_ptr<const PurchaseItem> {
    const auto record = table->Get(reference);
    return record ? std::make_shared<PurchaseItem>(m_game, *record) : nullptr;
  });
}

/*
 * Runs the stamp card on what the inventory holds: the stamps are an item's quantity, while spend
 * and expiry are traits of a metadata item. The card object keeps no progress itself, so one built
 * anew goes on where the last stopped. TrackLoyaltyPurchase adds prices to the spend, RedeemCard
 * turns the spend into a prize and empties the card, and Update looks about once a second whether
 * its time is over.
 */
#include "bonuses/stamps/LoyaltyCards.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Numbers.h"
#include "store/catalogue/Stores.h"

static constexpr const char *kEvent = "loyalty_card", *kExpiry = "expiry", *kSpend = "total_spend";

std::shared_ptr<Item> LoyaltyCard::Record() const { return m_game.m_inventory->GetItem("loyalty_card_metadata"); }
int LoyaltyCard::GetTotalStamps() const { return m_game.m_inventory->QuantityOfItem(STAMP_ITEM); }

int LoyaltyCard::GetExpiry() const {
  auto record = Record();
  return record ? record->GetTraitInt(kExpiry) : 0;
}

void LoyaltyCard::AddSpend(float spend) {
  if (auto record = Record()) record->SetItemTrait(kSpend, record->GetTraitFloat(kSpend) + spend);
}

float LoyaltyCard::GetSpend() const {
  auto record = Record();
  return record ? record->GetTraitFloat(kSpend) : 0;
}

int LoyaltyCard::GetPrize(float spend) const {
  const auto byLevel = m_game.m_scaleSets->Get(m_loyaltyCardData->scaleSetReference);
  // The average price per stamp, scaled by the card and the player's level. A spend of 50 on 10
  // stamps gives 5 with both factors at 1; a purchase scale of 200 makes that 1000. The inner max
  // keeps a card without required stamps from dividing by zero, the outer one pays at least 1.
  const float each = spend / float(std::max(1, GetRequiredStamps())) * m_loyaltyCardData->rewardMultiplier *
                     byLevel.GetScalarForBoundsValue(m_game.m_inventory->GetUserLevel(), 1);
  return std::max(1, engine::RoundToInt(m_game.GetTotalPurchaseScale(m_loyaltyCardData->rewardType) * each));
}

RewardGroup LoyaltyCard::GetRewards() const {
  RewardGroup group;
  group.AddReward(m_loyaltyCardData->rewardType, GetPrize(GetSpend()));
  return group;
}

int LoyaltyCard::GetLeastPrize(float lowestPrice) const {
  // Each missing stamp is taken to cost the lowest price: 12 spent, 4 of 10 stamps and a price of
  // 2 give 12 + 6 * 2 = 24.
  return GetPrize(GetSpend() + lowestPrice * float(std::max(0, GetRequiredStamps() - GetTotalStamps())));
}

std::optional<std::vector<FinalizedReward>> LoyaltyCard::RedeemCard() {
  if (!CanRedeem() || !m_game.m_stores->HasRoomFor(GetRewards())) return {};
  // Paid before the card is emptied, because the prize is worked out from the spend that Empty
  // sets to 0.
  auto rewards = m_game.Transaction(GetRewards(), kEvent, "loyalty_card_redemption");
  Empty("reset_after_redemption");
  return rewards;
}

// Each write marks the item as changed, so only what changes is written.
void LoyaltyCard::Empty(const char* why) {
  if (auto record = Record(); record && record->GetTraitFloat(kSpend) != 0) record->SetItemTrait(kSpend, 0);
  if (const int stamps = GetTotalStamps(); stamps != 0)
    m_game.m_inventory->Transaction(STAMP_ITEM, -stamps, kEvent, why);
}

// One that lasts longer than its period was begun while the services' clock ran ahead. It keeps its stamps. A clock
// that lies behind shows the same, and would let it end too early.
void LoyaltyCard::ResetCardIfExpired() {
  auto record = Record();
  // A card that has never had an expiry reads as 0, thus as over, and gets its first end here.
  const int expiry = GetExpiry(), end = m_schedule->EndTime().ToUnix();
  const bool isOver = expiry < m_game.GetTime(),
             isTooLong = m_schedule->IsActive() && expiry > end && !m_game.m_time->IsBehind();
  if (!record || !(isOver || isTooLong)) return;
  if (end != expiry) record->SetItemTrait(kExpiry, end);
  if (isOver) Empty("reset_after_expiry");
}

std::shared_ptr<LoyaltyCard> LoyaltyCards::Get(const std::string& reference) {
  auto table = Data().LoyaltyCards();
  // Checked before the cache, so even a card already built is withheld while the time isn't
  // accurate.
  if (reference.empty() || !table || !m_hasLoaded || !m_game.m_time->IsTimeAccurate()) return nullptr;
  return m_cachedLoyaltyCards.Get(reference, [&]() -> std::shared_ptr<LoyaltyCard> {
    auto record = table->Get(reference);
    if (!record) return nullptr;
    return std::make_shared<LoyaltyCard>(m_game, record, m_game.m_schedules->Get(record->schedule));
  });
}

void LoyaltyCards::Update(float deltaTime) {
  m_resetCheckTimeRemaining -= deltaTime;
  if (m_resetCheckTimeRemaining >= 0) return;
  m_resetCheckTimeRemaining = 1;
  if (auto card = Get(LoyaltyCard::LOYALTY_CARD_REFERENCE)) card->ResetCardIfExpired();
}

void LoyaltyCards::TrackLoyaltyPurchase(const RewardGroup& granted, float price) {
  auto card = Get(LoyaltyCard::LOYALTY_CARD_REFERENCE);
  // The price counts once, however many stamp rewards the purchase held, and not at all without
  // one.
  if (card && std::ranges::count(granted.Rewards, LoyaltyCard::STAMP_ITEM, &Reward::ItemName) > 0)
    card->AddSpend(price);
}

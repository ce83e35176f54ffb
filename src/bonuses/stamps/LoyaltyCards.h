// A card for stamps. Each purchase brings one, and a full card pays the more the dearer those purchases were. When its
// time is over, a new card begins.
//
//   if (auto card = game.m_loyaltyCards->Get(LoyaltyCard::LOYALTY_CARD_REFERENCE)) card->GetTotalStamps();
#pragma once
#include <optional>
#include <vector>

#include "economy/items/ItemView.h"
#include "events/schedules/EventSchedules.h"
#include "refdata/records/StoreRecords.h"

class CasualGame;
class Item;

class LoyaltyCard {
 public:
  static constexpr const char* STAMP_ITEM = "loyalty_stamps";
  static constexpr const char* LOYALTY_CARD_REFERENCE = "loyalty_card";
  LoyaltyCard(CasualGame& game, std::shared_ptr<const RDLoyaltyCard> record, std::shared_ptr<EventSchedule> schedule)
      : m_game(game), m_loyaltyCardData(std::move(record)), m_schedule(std::move(schedule)) {}

  int GetTotalStamps() const;
  int GetRequiredStamps() const { return m_loyaltyCardData->requiredStamps; }
  bool CanRedeem() const { return GetRequiredStamps() > 0 && GetTotalStamps() >= GetRequiredStamps(); }
  int GetExpiry() const;  // Unix seconds
  RewardGroup GetRewards() const;
  // What a full card pays at least, when no purchase costs less than that.
  int GetLeastPrize(float lowestPrice) const;

  void AddSpend(float spend);
  std::optional<std::vector<FinalizedReward>> RedeemCard();  // none while it isn't full, or the purse is too full
  void ResetCardIfExpired();

 private:
  std::shared_ptr<Item> Record() const;
  float GetSpend() const;
  int GetPrize(float spend) const;
  void Empty(const char* why);

  CasualGame& m_game;
  const std::shared_ptr<const RDLoyaltyCard> m_loyaltyCardData;
  const std::shared_ptr<EventSchedule> m_schedule;
};

class LoyaltyCards : public DepotController {
 public:
  LoyaltyCards(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDLoyaltyCard>), m_game(game) {}
  void Update(float deltaTime) override;

  // None before the player's items and the server's time have come: a card that is judged without them seems over.
  std::shared_ptr<LoyaltyCard> Get(const std::string& reference);
  void TrackLoyaltyPurchase(const RewardGroup& granted, float price);

 private:
  void OnFreshTables() override { m_hasLoaded = true; }

  CasualGame& m_game;
  Kept<LoyaltyCard, UntilFreshData> m_cachedLoyaltyCards{this};
  bool m_hasLoaded = false;
  float m_resetCheckTimeRemaining = 0;
};

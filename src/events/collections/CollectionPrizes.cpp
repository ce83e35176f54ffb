// What the prizes of an event cost, and how they are paid.
#include <algorithm>
#include <cmath>

#include "analytics/CasualTallix.h"
#include "analytics/records/EventRecords.h"
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/gates/LevelGates.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"
#include "economy/player/UserSegments.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "economy/vip/VIPController.h"
#include "engine/base/Log.h"
#include "events/boards/LeaderboardController.h"
#include "events/collections/CollectionEvent.h"
#include "events/offers/TSOs.h"
#include "refdata/Features.h"

// ---------- redeeming

CollectionEvent::FinalizedRewards CollectionEvent::AddItems(int maximumItems) {
  if (!EnforceIterationTracking()) {
    GetIteration() < 0 ? engine::LogError("Error inactive event acting on inventory items: {}", m_reference)
                       : engine::LogError("Error missing item definition for: {}", m_unmergedPoints);
    return {};
  }
  // The path must be taken before the points move. A tier added by an update may cost one point
  // more than the player has merged, and worked out afterwards that cost would move ahead of him
  // again and not be reached.
  const auto path = GetPath();
  const auto name = GetEventNameWithIteration();
  const int before = GetMergedPoints();
  // With 70 points on hand and a maximum of 100, 70 are moved; a negative maximum moves none.
  const int added = std::max(0, std::min(GetUnmergedPoints(), maximumItems));
  const Inventory::InventoryController::Deltas deltas{{m_unmergedPoints, -added}, {m_mergedPoints, added}};
  m_game.m_inventory->Transaction(deltas, name, "redeem_collectibles");
  // Read back from the inventory, so that tiers are paid for the balance that is really there.
  const int after = GetMergedPoints();
  auto paid = PayTiers(path, before, after);  // first of all: whoever fails to hear of it costs the player nothing

  m_game.m_tallixController->LogGenericEvent(
      "collection_event", "tier_progress",
      CLogCollectionEventProgress(name, path.GetTier(before), path.GetTier(after)));
  // At least 1, as an event without tiers requires 0 points and the shares below would divide by
  // that.
  const float all = float(std::max(path.TotalPointsRequired(), 1));
  m_game.m_TSOs->ReportTrigger(TSOs::GameTriggerType::CollectionProgress, float(before) / all, float(after) / all);
  // CollectionEvents listens for this and posts the amount to the boards.
  m_game.m_signalsAndStorageController->BroadcastSignal(AddedToCollectionSignal(m_reference, added));
  m_game.m_inventory->SendInventory();
  return paid;
}

CollectionEvent::FinalizedRewards CollectionEvent::PayTiers(const CollectionPath& path, int before, int after) {
  FinalizedRewards paid;
  for (const int tier : path.GetTiersReached(before, after)) {
    auto pay = [&](const RewardGroup& rewards, const char* kind) {
      // With 5 tiers to a mountain, the source for tier 7 ends in _mountain1_tier2, and that of
      // its VIP prize in _mountain1_viptier2.
      const auto source = fmt::format("{}_mountain{}_{}{}", m_reference, path.GetMountainNumberForTier(tier), kind,
                                      path.GetTierNumberInMountain(tier));
      std::ranges::move(m_game.Transaction(rewards, GetEventNameWithIteration(), source), std::back_inserter(paid));
    };
    const auto rewards = GetScaledTierRewards(tier);
    // A missing prize is logged and the loop goes on, so that later tiers are still paid.
    rewards ? pay(*rewards, "tier") : engine::LogError("There is no prize {} of {}", tier, m_reference);
    if (const auto extra = CanEarnVIPRewards() ? GetScaledTierVIPRewards(tier) : std::nullopt) pay(*extra, "viptier");
  }
  return paid;
}

bool CollectionEvent::HasUnclaimedPrizes() {
  // Asks the path as PayTiers does, as if all points on hand were redeemed, but moves and pays
  // nothing.
  const int merged = GetMergedPoints();
  return !GetPath().GetTiersReached(merged, VexoMath::Sum(merged, GetUnmergedPoints())).empty();
}

std::string CollectionEvent::GetEventNameWithIteration() {
  return m_reference + "_itr" + std::to_string(GetIteration());
}

// ---------- the player's factors

int CollectionEvent::FindSegment() const {
  auto& segments = m_dataSet->m_collectionScales;
  // The first entry that fits wins, so the order of the list matters for a player in several
  // segments.
  const auto own = std::ranges::find_if(
      segments, [this](auto& segment) { return m_game.m_userSegments->Evaluate(segment.userSegmentReference); });
  return own == segments.end() ? -1 : int(own - segments.begin());
}

const RDCollectionEventData::CollectionSegmentedScalar* CollectionEvent::GetSegment() const {
  auto& segments = m_dataSet->m_collectionScales;
  const auto item = GetItem();
  if (!item || segments.empty()) return nullptr;
  int index = item->currentSegmentedScalar();
  // The choice is kept with the item, so the factors stay the same when the player later moves to
  // another segment. It is made anew if none was found before, or if the list has become too short
  // for it.
  if (index < 0 || index >= int(segments.size())) item->SetCurrentSegmentedScalar(index = FindSegment());
  return index < 0 ? nullptr : &segments[index];
}

// The tables have what costs and rewards are for each day.
float CollectionEvent::GetDays() {
  const auto item = GetItem();
  // The duration kept with the item comes first, since a changed schedule would otherwise change
  // costs and rewards in the middle of an iteration. 259200 seconds are 3 days.
  const int seconds = item ? item->GetDuration() : 0;
  return float((seconds > 0 ? seconds : (ResourceEndTime() - ResourceStartTime()).TotalSeconds()) / 86400);
}

// An amount of 10 with a factor of 2 gives 20, or 100 when the feature makes the factor an
// exponent. A factor of 1 changes nothing either way, so callers can use it for players without a
// segment.
static int Scale(const CasualGame& game, float amount, float segmentScalar) {
  const bool isPower = game.m_features->GetValue("exponential_segmented_ce_scalars");
  const float scaled = isPower ? std::pow(amount, segmentScalar) : segmentScalar * amount;
  return VexoMath::ToInt(double(std::floor(scaled)));
}

int CollectionEvent::GetScaledPoints(int base) {
  const auto* segment = GetSegment();
  // The days are part of the amount, so a factor used as an exponent acts on them, too. When it
  // multiplies, a base of 10, a scale factor of 2, 3 days and a segment factor of 1.5 give 90.
  return Scale(m_game, m_dataSet->pointsScaleFactor * float(base) * GetDays(),
               segment ? segment->requirementsScalar : 1);
}

int CollectionEvent::GetScaledRewards(int base) {
  const auto* segment = GetSegment();
  return Scale(m_game, m_dataSet->rewardScaleFactor * float(base) * GetDays(), segment ? segment->rewardsScalar : 1);
}

int CollectionEvent::GetScaleVIPRewards(int base) {
  const auto tier = m_game.m_vipController->GetCurrentVIPTier(true);
  const int rewards = GetScaledRewards(base);
  // The fallback of -1 is for a VIP tier without an entry; like 0, it leaves the rewards as they
  // are. The multiplier works on a number already rounded down, and the result is rounded down
  // again: 7 times 1.5 gives 10.
  const float multiplier =
      m_game.m_scaleSets->Get(m_dataSet->vipRewardMultipliers).GetScalarForBoundsValue(tier ? tier->Tier : 0, -1);
  return multiplier > 0 ? VexoMath::ToInt(double(std::floor(multiplier * float(rewards)))) : rewards;
}

// ---------- prizes

std::vector<int> CollectionEvent::GetTierCosts() {
  const auto item = GetItem();
  const auto known = item ? item->GetTierCosts() : std::vector<int>();
  std::vector<int> costs;
  int cost = 0, base = 0;
  for (auto& tier : m_tiers) {
    // Kept costs win over the tables. Taking the larger of this one and the one before keeps the
    // list from falling, which the searches of CollectionPath need.
    if (const std::size_t place = costs.size(); place < known.size()) {
      cost = std::max(cost, known[place]);
    } else {
      // The tables count from the start of the path, so each step is scaled alone and added.
      // Requirements of 10 and 25, scaled by 3, give 30 and then 30 + 45 = 75.
      cost = VexoMath::Sum(cost, std::max(0, GetScaledPoints(VexoMath::Sum(tier.amountRequired, -std::int64_t(base)))));
      // One that an update has put behind the others comes with the next point to whoever has enough for it.
      if (!known.empty()) cost = std::max(cost, VexoMath::Sum(GetMergedPoints(), 1));
    }
    costs.push_back(cost);
    base = tier.amountRequired;
  }
  return costs;
}

CollectionPath CollectionEvent::GetPath() { return {GetTierCosts(), m_dataSet->tiersPerMountain}; }

// Changes its own copy of the group, in which rewards that aren't scalable keep their quantities.
static std::optional<RewardGroup> GetScaled(std::optional<RewardGroup> group, auto scale) {
  if (!group) return {};
  for (auto& reward : group->Rewards) {
    if (!reward.IsScalable) continue;
    reward.QuantityMin = scale(reward.QuantityMin);
    reward.QuantityMax = scale(reward.QuantityMax);
  }
  return group;
}

std::optional<RewardGroup> CollectionEvent::GetScaledTierRewards(int tier) {
  if (tier < 0 || tier >= int(m_tiers.size())) return {};
  // An override for this tier in the event's record goes before the prize that the data set names.
  const auto* own = m_event->tierRewardOverrides.Find(tier);
  return GetScaled(m_game.m_rewardGroups->Get(own ? *own : m_tiers[tier].rewardGroup),
                   [&](int base) { return GetScaledRewards(base); });
}

std::optional<RewardGroup> CollectionEvent::GetScaledTierVIPRewards(int tier) {
  if (tier < 0 || tier >= int(m_tiers.size())) return {};
  const auto* own = m_event->vipTierRewardOverrides.Find(tier);
  return GetScaled(m_game.m_rewardGroups->Get(own ? *own : m_tiers[tier].vipRewardGroup),
                   [&](int base) { return GetScaleVIPRewards(base); });
}

bool CollectionEvent::CanEarnVIPRewards() const {
  if (!m_game.m_features->GetValue("collection_events_vip_rewards")) return false;
  const auto tier = m_game.m_vipController->GetCurrentVIPTier(true);  // none while the system is off
  return tier && tier->Tier >= m_dataSet->vipTierRequirement;
}

// ---------- the boards

bool CollectionEvent::HasUserLeaderboard() const {
  return m_dataSet->hasUserLeaderboard && m_game.m_levelGates->IsUnlocked("ce_leaderboards");
}

bool CollectionEvent::IsUserLeaderboardOpen() {
  // Asks the shared time slot, not the event's own end, which a ticket may have moved.
  const auto slot = HasUserLeaderboard() ? GetSchedule().GetSharedTimeSlot() : std::nullopt;
  return slot && slot->m_endTimestamp > m_game.GetCurrentTime();
}

PrizedLeaderboard CollectionEvent::GetUserLeaderboard() {
  return {{m_reference, "user", COLLECTION_EVENT_USER_LEADERBOARD_SOURCE, &GetSchedule()},
          m_game.m_rewardScaleSets->Get(m_dataSet->m_basicLeaderboardRewards)};
}

bool CollectionEvent::HasClubLeaderboards() const {
  return m_dataSet->hasClubLeaderboard && m_game.m_levelGates->IsUnlocked("ce_leaderboards") &&
         m_game.m_features->GetValue("enable_club_collection_leaderboards");
}
PrizedLeaderboard CollectionEvent::GetClubLeaderboard() {
  return {{m_reference, "club", COLLECTION_EVENT_CLUB_LEADERBOARD_SOURCE, &GetSchedule()},
          m_game.m_rewardScaleSets->Get(m_dataSet->m_clubLeaderboardRewards)};
}
float CollectionEvent::GetClubShare(int rankAmongMembers) const {
  // A rank without an entry has a share of 0, at which PayClubPrize stops.
  return m_game.m_scaleSets->Get(m_dataSet->m_clubUserScaleSet).GetScalarForBoundsValue(rankAmongMembers, 0);
}
LeaderboardDefinition CollectionEvent::GetMemberLeaderboard(const std::string& clubID) {
  // The club's ID as key gives each club a board of its own, and PayClubPrize reads the club back
  // from it.
  return {m_reference, clubID, COLLECTION_EVENT_CLUB_USER_LEADERBOARD_SOURCE, &GetSchedule()};
}

void CollectionEvent::GetUserLeaderboard(OnLeaderboards onComplete) {
  const std::string player = m_game.GetUserID();
  m_game.m_leaderboardController->QueryEntriesForLeaderboards(
      {GetUserLeaderboard().m_leaderboard}, {player}, [player, onComplete = std::move(onComplete)](auto& results) {
        const auto own = results.find(player);
        onComplete(own == results.end() ? std::vector<Leaderboard>() : own->second);
      });
}

// Either board is asked for both the club and the player, who each have a place on one of them.
void CollectionEvent::GetClubLeaderboards(OnLeaderboards onComplete) {
  const auto club = m_game.GetClubID();
  if (!club) return onComplete({});
  const std::string player = m_game.GetUserID();
  m_game.m_leaderboardController->QueryEntriesForLeaderboards(
      {GetClubLeaderboard().m_leaderboard, GetMemberLeaderboard(*club)}, {*club, player},
      [club = *club, player, onComplete = std::move(onComplete)](auto& results) {
        std::vector<Leaderboard> leaderboards;
        for (auto& [who, type] : {std::pair(club, LeaderboardType::Club), std::pair(player, LeaderboardType::User)}) {
          const auto own = results.find(who);
          // If either has no entries, the callback gets an empty list, and the return keeps it
          // from being called twice.
          if (own == results.end() || own->second.empty()) return onComplete({});
          // Of the club's entries those on the board of clubs are kept, and of the player's those
          // on a board of users. The club comes first in the answer.
          std::ranges::copy_if(own->second, std::back_inserter(leaderboards),
                               [type](auto& leaderboard) { return leaderboard.Type == type; });
        }
        onComplete(leaderboards);
      });
}

/*
 * Reads and writes goal state as traits of inventory items, and picks the items that serve a set
 * or a pool. A feature switch selects between items named after the set or pool and a fixed range
 * of numbered ones, where an empty set reference marks a free item. With the switch on, a cycle
 * found in the numbered items under the same start time goes on there.
 */
#include "events/goals/GoalItems.h"

#include <fmt/format.h>

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "refdata/CasualDataStoreModel.h"
#include "refdata/Features.h"

// A device with an older version leaves the mark of a finished goal where it draws another one.
static std::string MarkOf(const GoalState& finished) {
  return fmt::format("{} {}", finished.m_goalReference, finished.m_progress);
}

GoalState GoalItem::GetState() const {
  GoalState state{.m_goalReference = GetTraitString("goal_reference"),
                  .m_segmentedScalarReference = GetTraitString("segmented_scalar"),
                  .m_isRedeemed = GetTraitBool("is_redeemed"),
                  .m_progress = GetTraitInt("progress", -1),
                  .m_refreshEndTime = GetTraitInt("refresh_end_time", -1)};
  // Needs the goal and progress read above. A mark made for 12 points of one goal doesn't match
  // another goal or 13 points, and an empty trait matches nothing, since a mark has at least a
  // space and a number.
  state.m_isFinished = GetTraitString("finished") == MarkOf(state);
  return state;
}

void GoalItem::SetState(const std::string& goalPoolSet, const std::string& goalPool, const GoalState& state) {
  Set("goal_pool_set_reference", goalPoolSet);
  Set("goal_pool_reference", goalPool);
  Set("goal_reference", state.m_goalReference);
  Set("segmented_scalar", state.m_segmentedScalarReference);
  Set("is_redeemed", state.m_isRedeemed);
  Set("progress", state.m_progress);
  Set("refresh_end_time", state.m_refreshEndTime);
  Set("finished", state.m_isFinished ? MarkOf(state) : "");
}

// What didn't change needn't be sent.
void GoalItem::Set(const std::string& trait, engine::JsonValue value) {
  if (GetViewModelValue(trait) != value) SetItemTrait(trait, std::move(value));
}

void GoalPoolSetItem::StartCycle(const std::string& goalPoolSet, int startTime, int userLevel,
                                 const std::string& segmentedScalar) {
  SetItemTrait("goal_pool_set_reference", goalPoolSet);
  SetItemTrait("start_time", startTime);
  SetItemTrait("user_level", userLevel);
  SetItemTrait("redeemed_all_goals_reward", false);
  SetItemTrait("goal_segmented_scalar", segmentedScalar);
}

void GoalPoolSetItem::SetSequence(int goalIndex, int iteration) {
  SetItemTrait("sequential_goal_index", goalIndex);
  SetItemTrait("sequential_iteration", iteration);
}

void GoalPoolSetItem::Reset() {
  // StartCycle clears the flag for the reward of all goals, so it has to be set afterwards. The
  // empty set reference is what frees the item for another set.
  StartCycle("", -1, -1, "");
  SetRedeemedAllGoalsReward();
  SetSequence(-1, -1);
}

// ---------- the older items

template <class T>
constexpr std::pair<const char*, int> kOldItems = {"goalPoolItem", 55};
// These are counts, not last numbers: goals have goalPoolItem_0 to goalPoolItem_54, sets have
// goalPoolSetItem_0 to goalPoolSetItem_13.
template <>
constexpr std::pair<const char*, int> kOldItems<GoalPoolSetItem> = {"goalPoolSetItem", 14};

template <class T>
std::shared_ptr<T> GoalItems::GetItem(const std::string& reference) const {
  return m_game.m_inventory->GetItem<T>(reference);
}

// Only looks: asking for an item would make it.
template <class T>
std::vector<std::shared_ptr<T>> GoalItems::GetOldItems(const std::string& goalPoolSet) const {
  std::vector<std::shared_ptr<T>> items;
  for (int i = 0; i < kOldItems<T>.second; ++i) {
    const std::string reference = fmt::format("{}_{}", kOldItems<T>.first, i);
    const auto item = m_game.m_inventory->HasItem(reference) ? GetItem<T>(reference) : nullptr;
    const std::string owner = item ? item->GetGoalPoolSetReference() : "";
    // Free items are left out even when the items of all sets are wanted.
    if (!owner.empty() && (goalPoolSet.empty() || owner == goalPoolSet)) items.push_back(item);
  }
  return items;
}

// Asks without HasItem, so numbers not used yet come into being here. Gives fewer than count when
// too few are free.
template <class T>
std::vector<std::shared_ptr<T>> GoalItems::GetFreeOldItems(int count) const {
  std::vector<std::shared_ptr<T>> items;
  for (int i = 0; i < kOldItems<T>.second && int(items.size()) < count; ++i)
    if (auto item = GetItem<T>(fmt::format("{}_{}", kOldItems<T>.first, i));
        item && item->GetGoalPoolSetReference().empty())
      items.push_back(std::move(item));
  return items;
}

// Sets whose record is gone would otherwise hold their numbered items for good and leave fewer for
// the rest.
template <class T>
void GoalItems::FreeForgotten() const {
  for (auto& item : GetOldItems<T>())
    if (!m_game.CasualData()->GoalPoolSets()->Get(item->GetGoalPoolSetReference())) item->Reset();
}

// ---------- both

bool GoalItems::UseNewItems() const { return m_game.m_features->GetValue("use_new_goal_items_5_5"); }

std::shared_ptr<GoalPoolSetItem> GoalItems::GetGoalPoolSetItem(const std::string& goalPoolSet, int startTime) const {
  if (!UseNewItems()) {
    FreeForgotten<GoalPoolSetItem>();
    auto items = GetOldItems<GoalPoolSetItem>(goalPoolSet);
    // A set without an item takes the first free one, which StartCycle then makes its own.
    if (items.empty()) items = GetFreeOldItems<GoalPoolSetItem>(1);
    return items.empty() ? nullptr : items.front();
  }
  auto item = GetItem<GoalPoolSetItem>(goalPoolSet);
  // An empty reference means that no cycle has begun in the new item. An old item is used only if
  // it has the same start time; an earlier cycle there is left behind.
  if (item && item->GetGoalPoolSetReference().empty())
    for (auto& old : GetOldItems<GoalPoolSetItem>(goalPoolSet))
      if (old->GetStartTime() == startTime) return old;
  return item;
}

bool GoalItems::IsInOldItems(const std::string& goalPoolSet, int startTime) const {
  const auto item = GetItem<GoalPoolSetItem>(goalPoolSet);
  if (!item) return true;
  if (!item->GetGoalPoolSetReference().empty()) return false;
  return std::ranges::all_of(GetOldItems<GoalPoolSetItem>(goalPoolSet),
                             [&](auto& old) { return old->GetStartTime() == startTime; });
}

std::vector<std::shared_ptr<GoalItem>> GoalItems::GetGoalItems(const std::string& goalPool, int count,
                                                               const std::string& goalPoolSet, int startTime,
                                                               bool newIteration) const {
  std::vector<std::shared_ptr<GoalItem>> items;
  if (UseNewItems() && !IsInOldItems(goalPoolSet, startTime)) {
    for (int i = 0; i < count; ++i)
      if (auto item = GetItem<GoalItem>(fmt::format("{}_{}", goalPool, i))) items.push_back(std::move(item));
    return items;
  }
  if (!UseNewItems()) FreeForgotten<GoalItem>();
  // With the switch off, the pool alone decides whose items these are; with it on, the set has to
  // match as well.
  items = GetOldItems<GoalItem>(UseNewItems() ? goalPoolSet : "");
  std::erase_if(items, [&](auto& item) { return item->GetGoalPoolReference() != goalPool; });
  if (UseNewItems() || !newIteration) return items;
  // Emptied first, so that the search for free items can hand the same ones out again.
  for (auto& item : items) item->Reset();
  return GetFreeOldItems<GoalItem>(count);
}

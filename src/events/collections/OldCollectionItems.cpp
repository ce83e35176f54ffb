/*
 * Moves the points and the collection item that one of the listed events still has under old names
 * to the items the event uses now, then copies iteration, segmented scalar and last confirmed
 * reward. Other events return at once.
 */
#include "events/collections/OldCollectionItems.h"

#include "economy/inventory/InventoryController.h"
#include "events/collections/CollectionEvent.h"

static constexpr const char* kOldEvents[] = {"safari", "pirates",    "halloween2017", "wonderland",   "oz",
                                             "winter", "valentines", "meme",          "lost_in_space"};

void TakeOldCollectionItems(const CollectionEvent& event, Inventory::InventoryController& inventory) {
  const auto name =
      std::ranges::find(kOldEvents, event.m_reference, [](auto* old) { return old + std::string("_event"); });
  if (name == std::end(kOldEvents)) return;
  // For oz_event the old names are oz_event_points and oz_collection_item; safari alone kept its
  // points in event_points.
  const std::string oldPoints = *name == std::string("safari") ? "event_points" : event.m_reference + "_points";
  const std::string oldItem = *name + std::string("_collection_item");
  // Asked before the moves, since the second one can bring this item into being. An item that was
  // there before keeps its own iteration.
  const bool isNew = !inventory.HasItem(event.GetUnmergedPointsReference());
  auto move = [&](const std::string& from, const std::string& to, const char* source) {
    const int points = inventory.QuantityOfItem(from);
    if (points < 1) return;
    // Cleared before the new item is credited, so a later call finds nothing left to move.
    inventory.ClearItem(from, "collection_event_migration", "delete_legacy_merged_item");
    inventory.Transaction(to, points, "collection_event_migration", source);
  };
  move(oldPoints, event.GetMergedPointsReference(), "migrate_merged_item");
  move(oldItem, event.GetUnmergedPointsReference(), "migrate_unmerged_item");
  if (!isNew || !inventory.HasItem(oldItem)) return;
  // With their iteration: points of one that is over don't count for the next.
  const auto before = inventory.GetItem<CollectionItem>(oldItem);
  const auto now = inventory.GetItem<CollectionItem>(event.GetUnmergedPointsReference());
  if (!before || !now) return;
  now->SetIteration(before->collection_iteration(), 0);
  now->SetCurrentSegmentedScalar(before->currentSegmentedScalar());
  now->SetLastConfirmedRewardAmount(before->GetLastConfirmedRewardAmount(), true);
}

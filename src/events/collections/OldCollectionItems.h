#pragma once

class CollectionEvent;
namespace Inventory {
class InventoryController;
}

// The first events kept their points in items of other names. Whatever a player still has there becomes this event's.
void TakeOldCollectionItems(const CollectionEvent& event, Inventory::InventoryController& inventory);

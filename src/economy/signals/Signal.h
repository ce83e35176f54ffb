// What happened in the game, told to whoever is interested: listeners know a signal by its class.
#pragma once
#include <string>
#include <utility>

struct Signal {
  virtual ~Signal() = default;
};

struct InventoryUpdatedSignal : Signal {
  InventoryUpdatedSignal(std::string itemName, int currentQuantity, int previousQuantity)
      : m_itemName(std::move(itemName)), m_currentQuantity(currentQuantity), m_previousQuantity(previousQuantity) {}
  const std::string m_itemName;
  const int m_currentQuantity;  // the same as before when the change was refused
  const int m_previousQuantity;
};

struct LevelUpSignal : Signal {
  LevelUpSignal(int currentLevel, int previousLevel) : m_currentLevel(currentLevel), m_previousLevel(previousLevel) {}
  const int m_currentLevel;
  const int m_previousLevel;
};

struct AddedToCollectionSignal : Signal {
  AddedToCollectionSignal(std::string collectionAddedTo, int amountAdded)
      : m_collectionAddedTo(std::move(collectionAddedTo)), m_amountAdded(amountAdded) {}
  const std::string m_collectionAddedTo;  // the event
  const int m_amountAdded;
};

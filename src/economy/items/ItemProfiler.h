// Answers what the conditions of dynamic rewards ask: how much the player has of a currency.
#pragma once
#include <optional>

#include "core/VexoController.h"
#include "economy/items/ItemView.h"
#include "refdata/records/Qualifier.h"

class CasualGame;

class ItemProfiler : public VexoController {
 public:
  explicit ItemProfiler(CasualGame& game) : m_game(game) {}
  // What is known of an item, each as the type of value that the condition compares with; none when nothing is.
  virtual std::optional<int> GetInt(const ItemView& item, int comparisonData);
  virtual std::optional<float> GetFloat(const ItemView& /*item*/, int /*comparisonData*/) { return {}; }
  virtual std::optional<bool> GetBool(const ItemView& /*item*/, int /*comparisonData*/) { return {}; }
  virtual std::optional<std::string> GetString(const ItemView& /*item*/, int /*comparisonData*/) { return {}; }

  bool Evaluates(const ItemQualifier& qualifier, const ItemView& item);

 private:
  CasualGame& m_game;
};

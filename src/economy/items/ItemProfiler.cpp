/*
 * Decides whether a condition on an item holds. Evaluates asks the typed getters in turn, and the
 * first that knows an answer picks the comparison. Subclasses can override the getters to answer
 * more questions.
 */
#include "economy/items/ItemProfiler.h"

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"

std::optional<int> ItemProfiler::GetInt(const ItemView& /*item*/, int comparisonData) {
  switch (comparisonData) {
    case ItemQualifier::HardCurrency:
      return m_game.m_inventory->QuantityOfItem(m_game.HardCurrencyName());
    case ItemQualifier::SoftCurrency:
      return m_game.m_inventory->QuantityOfItem(m_game.SoftCurrencyName());
    default:
      return {};
  }
}

bool ItemProfiler::Evaluates(const ItemQualifier& qualifier, const ItemView& item) {
  const int question = qualifier.comparisonData;
  // An amount of 0 is still an answer: the optional is filled, so EvaluateInt(0) decides and
  // GetFloat isn't asked.
  if (auto number = GetInt(item, question)) return qualifier.EvaluateInt(*number);
  if (auto number = GetFloat(item, question)) return qualifier.EvaluateFloat(*number);
  if (auto flag = GetBool(item, question)) return qualifier.EvaluateBool(*flag);
  if (auto text = GetString(item, question)) return qualifier.EvaluateString(*text);
  // A question that no getter knows counts as not met.
  return false;
}

/*
 * Holds one item as a JSON object and keeps book of which traits are still to be sent. The getters
 * turn a value into text first and read the number from that. Writing has two ways:
 * InternalSetTrait notes the trait as unsent, while SetViewModelValue and PopulateViewModel only
 * store. The names of unsent traits live outside the object; ViewModelForStorage writes them into
 * the saved copy, and ExtractDirtyTraits takes them out again on loading.
 */
#include "economy/inventory/BaseInventoryItem.h"

#include <algorithm>

#include "core/DictionaryExtensions.h"
#include "core/VexoMath.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "refdata/NumberText.h"

namespace Inventory {

using engine::JsonValue;
using Traits = BaseInventoryItem::ReservedItemTraits;

// Accepts a decimal comma as well, so "2,5" and "2.5" are both 2.5.
static double ParseReal(std::string text) {
  std::replace(text.begin(), text.end(), ',', '.');
  return ParseDouble(text).value_or(0);
}

// ---------- reading

int BaseInventoryItem::Quantity() const { return DictionaryExtensions::AsInt(viewModel, Traits::mc_sQuantity); }
int BaseInventoryItem::ExpirationTime() const { return DictionaryExtensions::AsInt(viewModel, Traits::mc_sExpiration); }
std::optional<int> BaseInventoryItem::max_quantity() const {
  return DictionaryExtensions::AsNullableInt(viewModel, Traits::mc_sMaxQuantity);
}
std::optional<int> BaseInventoryItem::min_quantity() const {
  return DictionaryExtensions::AsNullableInt(viewModel, Traits::mc_sMinQuantity);
}

bool BaseInventoryItem::ContainsKey(std::string_view key) const { return viewModel.contains(std::string(key)); }
bool BaseInventoryItem::ContainsKeyAndValueNotNull(std::string_view key) const {
  return DictionaryExtensions::ContainsKeyAndValueNotNull(viewModel, key);
}
JsonValue BaseInventoryItem::GetViewModelValue(std::string_view key) const {
  auto found = viewModel.find(std::string(key));
  return found == viewModel.end() ? JsonValue() : *found;
}

// A null counts as missing, so the getters use their fallback for it.
std::optional<std::string> BaseInventoryItem::TextOf(std::string_view key) const {
  auto found = viewModel.find(std::string(key));
  if (found == viewModel.end() || found->is_null()) return {};
  return DictionaryExtensions::TextForm(*found);
}

std::string BaseInventoryItem::GetTraitString(std::string_view key, std::string_view fallback) const {
  return TextOf(key).value_or(std::string(fallback));
}
// Text that isn't a whole number gives the fallback, whereas the getters for real numbers give 0.
// It is read with 64 bits, so a number too large for int still reaches ToInt instead of passing
// for no number.
int BaseInventoryItem::GetTraitInt(std::string_view key, int fallback) const {
  auto text = TextOf(key);
  auto number = text ? engine::ReadNumber<std::int64_t>(engine::Trim(*text)) : std::nullopt;
  return number ? VexoMath::ToInt(*number) : fallback;
}
float BaseInventoryItem::GetTraitFloat(std::string_view key, float fallback) const {
  auto text = TextOf(key);
  return text ? float(ParseReal(*std::move(text))) : fallback;
}
double BaseInventoryItem::GetTraitDouble(std::string_view key, double fallback) const {
  auto text = TextOf(key);
  return text ? ParseReal(*std::move(text)) : fallback;
}
// Only the word counts: a stored 1 is false, and so is a missing trait.
bool BaseInventoryItem::GetTraitBool(std::string_view key) const {
  return engine::IsSameName(engine::Trim(TextOf(key).value_or("")), "true");
}

// ---------- writing

void BaseInventoryItem::SetQuantity(int newQuantity) { viewModel[Traits::mc_sQuantity] = newQuantity; }

void BaseInventoryItem::InternalSetTrait(const std::string& name, JsonValue value) {
  if (name == Traits::mc_sDirtyTraits) engine::LogError("Wha?");
  viewModel[name] = std::move(value);
  MarkTraitDirty(name);
}

// These keys say what the item is and what limits it has. Quantity and item_type aren't among
// them, so a document may set those.
bool BaseInventoryItem::IsRestricted(std::string_view key) {
  for (auto restricted : {Traits::mc_sReference, Traits::mc_sReferenceDeprecated, Traits::mc_sItemTypeDeprecated,
                          Traits::mc_sCategory, Traits::mc_sMaxQuantity, Traits::mc_sMinQuantity})
    if (key == restricted) return true;
  return false;
}

void BaseInventoryItem::SetViewModelValue(const std::string& key, JsonValue value) {
  if (IsRestricted(key)) return engine::LogError("Error cannot set restricted key: {}", key);
  // A null becomes an empty text, so the key counts as having a value from then on.
  viewModel[key] = value.is_null() ? JsonValue("") : std::move(value);
}

// Keys that the document doesn't name keep their values. Restricted ones are skipped beforehand,
// since SetViewModelValue would log an error for each. The unsent names come in through the loop
// like any other key, so they can be extracted only after it.
void BaseInventoryItem::PopulateViewModel(const JsonValue& vm) {
  for (auto& [key, value] : vm.items())
    if (!IsRestricted(key)) SetViewModelValue(key, value);
  ExtractDirtyTraits();
}

void BaseInventoryItem::Empty() {
  viewModel = {{Traits::mc_sReference, m_reference}, {Traits::mc_sItemType, "na"}, {Traits::mc_sQuantity, 0}};
  m_DirtyTraits.clear();
  m_inFlightTraits.reset();
}

void BaseInventoryItem::MarkTraitDirty(const std::string& trait) {
  if (std::find(m_DirtyTraits.begin(), m_DirtyTraits.end(), trait) == m_DirtyTraits.end())
    m_DirtyTraits.push_back(trait);
}

// ---------- what the service hasn't got yet

void BaseInventoryItem::ExtractDirtyTraits() {
  // Without either key the present names stay. A key that is there replaces them, even if it holds
  // no list, and is then erased so that it doesn't pass for a trait.
  for (auto key : {Traits::mc_sDirtyTraits, Traits::mc_sDirtyTraitsDeprecated}) {
    auto found = viewModel.find(key);
    if (found == viewModel.end()) continue;
    m_DirtyTraits.clear();
    if (found->is_array())
      for (auto& name : *found) MarkTraitDirty(DictionaryExtensions::TextForm(name));
    viewModel.erase(key);
  }
}

JsonValue BaseInventoryItem::ViewModelForStorage(bool isDirty) const {
  JsonValue stored = viewModel;
  // Traits on their way count as unsent too, because the game may end before the reply comes. With
  // a and b changed and b and c in flight, the file names a, b and c, and the next start finds all
  // three dirty.
  Names unsent = m_DirtyTraits;
  for (auto& name : m_inFlightTraits.value_or(Names()))
    if (std::find(unsent.begin(), unsent.end(), name) == unsent.end()) unsent.push_back(name);
  if (!unsent.empty()) stored[Traits::mc_sDirtyTraits] = unsent;
  stored["isDirty"] = isDirty;
  return stored;
}

}  // namespace Inventory

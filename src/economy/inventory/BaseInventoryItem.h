// One stored item as the store keeps it: a quantity and any number of traits, with the names of the traits that the
// service hasn't got yet. Features don't use it; they read and write through an Item.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/JsonValue.h"

namespace Inventory {

class BaseInventoryItem {
 public:
  // The keys that the store itself reads.
  struct ReservedItemTraits {
    static constexpr const char* mc_sReference = "reference";
    static constexpr const char* mc_sReferenceDeprecated = "ref";
    static constexpr const char* mc_sItemType = "item_type";
    static constexpr const char* mc_sItemTypeDeprecated = "type";
    static constexpr const char* mc_sCategory = "category";
    static constexpr const char* mc_sMaxQuantity = "max_quantity";
    static constexpr const char* mc_sMinQuantity = "min_quantity";
    static constexpr const char* mc_sQuantity = "quantity";
    static constexpr const char* mc_sExpiration = "item_exp";
    static constexpr const char* mc_sDirtyTraits = "dirty_traits";
    static constexpr const char* mc_sDirtyTraitsDeprecated = "DirtyTraits";
  };
  using Names = std::vector<std::string>;  // in the order in which they came, none twice

  explicit BaseInventoryItem(std::string reference) : m_reference(std::move(reference)) { Empty(); }

  const std::string m_reference;
  int Quantity() const;
  std::optional<int> max_quantity() const;
  std::optional<int> min_quantity() const;
  int ExpirationTime() const;  // Unix seconds; 0 for never

  bool ContainsKey(std::string_view key) const;
  bool ContainsKeyAndValueNotNull(std::string_view key) const;
  engine::JsonValue GetViewModelValue(std::string_view key) const;  // null when there is none
  // A value is read through its text, so 5, 5.0 and "5" are the same number.
  std::string GetTraitString(std::string_view key, std::string_view fallback) const;
  int GetTraitInt(std::string_view key, int fallback) const;
  float GetTraitFloat(std::string_view key, float fallback) const;  // 0 for a text that is no number
  double GetTraitDouble(std::string_view key, double fallback) const;
  bool GetTraitBool(std::string_view key) const;
  const engine::JsonValue& ViewModel() const { return viewModel; }

  void SetQuantity(int newQuantity);
  void InternalSetTrait(const std::string& name, engine::JsonValue value);  // also notes that it is unsent
  void SetViewModelValue(const std::string& key, engine::JsonValue value);  // refuses what only the store may set
  void PopulateViewModel(const engine::JsonValue& vm);                      // takes over what a document says
  void Empty();                                                             // as it was when it was made
  void MarkTraitDirty(const std::string& trait);

  const Names& DirtyTraits() const { return m_DirtyTraits; }
  const std::optional<Names>& InFlightTraits() const { return m_inFlightTraits; }
  void SetDirtyTraits(Names traits) { m_DirtyTraits = std::move(traits); }
  void SetInFlightTraits(std::optional<Names> traits) { m_inFlightTraits = std::move(traits); }
  engine::JsonValue ViewModelForStorage(bool isDirty) const;

 private:
  static bool IsRestricted(std::string_view key);
  std::optional<std::string> TextOf(std::string_view key) const;
  void ExtractDirtyTraits();

  engine::JsonValue viewModel;
  Names m_DirtyTraits;                    // changed since the last batch was cut
  std::optional<Names> m_inFlightTraits;  // on their way to the service
};

}  // namespace Inventory

/*
 * Leads the player through chains of sales, one at a time, and notes the place reached in an
 * inventory item. Once found, a sale stays current until it expires or is bought; then
 * RefreshCurrentLTO walks on from the noted place. DynamicSaleItems and LTOSets use each other:
 * the chains get their sales from it, and it asks the chains for their current sale.
 */
#include "spare/sales/LTOSets.h"

#include "assets/AssetBundleController.h"
#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "store/catalogue/PurchaseProfiler.h"

// Each slot uses three traits: for slot 3, "3" names the chain, "3_CURRENTLTO" the index of its
// sale and "3_CURRENTITERATION" the iteration in which that index holds.
static constexpr const char *kIndex = "_CURRENTLTO", *kIteration = "_CURRENTITERATION";

LTOSets::LTOSets(CasualGame& game, LMDataStoreController* dataStoreController, DynamicSaleItems& sales)
    : LMDepotController(dataStoreController), m_game(game), m_dynamicSaleItemCntrl(sales) {
  sales.m_ltoSetController = this;
}

std::shared_ptr<LTOSet> LTOSets::Get(const std::string& reference) {
  return m_LTOSetCache.Get(reference, [&]() -> std::shared_ptr<LTOSet> {
    auto record = Data().LTOSets_2_1->Get(reference);
    const bool isWhole =
        record && record->IsValid() && std::ranges::all_of(*record->userSegments, [this](auto& segment) {
          return m_game.m_userSegments->Get(segment) != nullptr;
        });
    return isWhole ? std::make_shared<LTOSet>(m_game, *this, m_dynamicSaleItemCntrl, std::move(record)) : nullptr;
  });
}

std::vector<std::shared_ptr<LTOSet>> LTOSets::GetLTOSetsForSurfacePoint(int point) {
  std::vector<std::shared_ptr<LTOSet>> sets;
  for (auto& record : Data().LTOSets_2_1->GetDocuments())
    if (std::ranges::count(record->SurfacePoints(), point))
      if (auto set = Get(record->reference)) sets.push_back(std::move(set));
  return sets;
}

// ---------- one chain

bool LTOSet::QualifiesForUser() const {
  // A chain without segments is open to everyone.
  return std::ranges::all_of(*m_ltoSetData->userSegments,
                             [this](auto& name) { return m_game.m_userSegments->Evaluate(name); });
}

bool LTOSet::UserHasAssets() const {
  const std::string& bundle = m_ltoSetData->assetBundle;
  if (bundle.empty() || m_game.m_assetController->IsBundleDownloaded(bundle)) return true;
  // Only starts the download; the chain gives no sale until a later call finds the bundle there.
  m_game.m_assetController->DownloadAssetBundle(bundle);
  return false;
}

std::shared_ptr<DynamicSaleItem> LTOSet::GetCurrentLTO() {
  if (!QualifiesForUser() || !UserHasAssets()) return nullptr;
  if (!m_currentLTO || m_currentLTO->IsExpired()) m_currentLTO = RefreshCurrentLTO();
  return m_currentLTO;
}

std::shared_ptr<DynamicSaleItem> LTOSet::RefreshCurrentLTO() {
  const auto slot = GetRecordIndex();
  if (!slot) return nullptr;
  const std::string number = std::to_string(*slot);
  const auto item = GetItem();
  const int iteration = GetCurrentIteration();
  const bool goesOn = item->GetTraitInt(number + kIteration, -1) == iteration;
  std::vector<SalesRecord> passed;
  auto& sales = *m_ltoSetData->ltoReferences;
  // If index 2 was noted in iteration 5, the search starts at 2 during iteration 5 and at 0 in
  // iteration 6.
  for (int i = goesOn ? std::max(0, item->GetTraitInt(number + kIndex)) : 0; i < int(sales.size()); ++i) {
    const auto sale = m_ltoCntrl.Get(sales[std::size_t(i)]);
    if (!sale) return nullptr;
    if (const auto record = sale->GetSalesRecord()) {
      const bool isBought = record->PurchaseCount() >= sale->m_dynamicSaleItemData->purchaseLimit;
      // With Purchase only a sale bought up to its limit gives way. Otherwise only one that
      // expired unbought does, and a bought one isn't passed over here.
      const bool isOver = m_ltoSetData->incrementMethod == RDLTOSet::LTOIncrementMethod::Purchase
                              ? isBought
                              : !isBought && sale->IsExpired();
      if (isOver) {
        passed.push_back(*record);
        continue;
      }
    }
    if (!sale->IsAvailable() || !sale->CanShowUser()) continue;
    // Cleared only now that a successor is known. Without its record a finished sale would look
    // like one not yet offered and could come up again.
    for (auto& record : passed) m_game.m_purchaseProfiler->ClearSalesRecord(record.GetIndex());
    item->SetTraitValue(number + kIndex, std::to_string(i));
    item->SetTraitValue(number + kIteration, std::to_string(iteration));
    sale->m_parentLTOset = weak_from_this();
    return sale;
  }
  return nullptr;
}

// ---------- where it keeps its place: one of ten slots of an item

std::shared_ptr<MetadataItem> LTOSet::GetItem() const {
  return m_game.m_inventory->GetItem<MetadataItem>("LTOSetItem");
}

int LTOSet::GetCurrentIteration() const {
  // The first sale that can be built speaks for the whole chain.
  for (auto& reference : *m_ltoSetData->ltoReferences)
    if (const auto sale = m_ltoCntrl.Get(reference)) return sale->GetCurrentIteration();
  return -1;
}

std::optional<int> LTOSet::GetRecordIndex() const {
  constexpr int kSlots = 10;
  const auto item = GetItem();
  // Looks for its own slot first; taking a free one at once could give the chain two.
  for (int i = 0; i < kSlots; ++i)
    if (item->GetTraitString(std::to_string(i)) == m_ltoSetData->reference) return i;
  for (int i = 0; i < kSlots; ++i) {
    const auto owner = m_ltoSetsCntrl.Get(item->GetTraitString(std::to_string(i)));
    if (owner && owner->NeedsSlot(i)) continue;
    item->SetTraitValue(std::to_string(i), m_ltoSetData->reference);
    item->SetTraitValue(std::to_string(i) + kIteration, "-1");  // the place in there is another's
    return i;
  }
  return {};
}

// One that is still at its beginning finds it anywhere.
bool LTOSet::NeedsSlot(int slot) const {
  const auto item = GetItem();
  const int index = item->GetTraitInt(std::to_string(slot) + kIndex);
  auto& sales = *m_ltoSetData->ltoReferences;
  // An index beyond the list can be left from a longer chain.
  if (index < 1 || index >= int(sales.size())) return false;
  const auto sale = m_ltoCntrl.Get(sales[std::size_t(index)]);
  // A place from another iteration isn't worth keeping, as the search would start at 0 anyway.
  return sale && !sale->IsExpired() &&
         item->GetTraitInt(std::to_string(slot) + kIteration, -1) == GetCurrentIteration();
}

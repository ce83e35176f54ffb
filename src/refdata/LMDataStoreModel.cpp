/*
 * Creates the game's tables and later swaps in fresh ones, expanding the same REFDATA_TABLES list
 * both times so that members and registry stay in step.
 */
#include "refdata/LMDataStoreModel.h"

LMDataStoreModel::LMDataStoreModel() {
  auto make = [this](auto& table, const char* name) {
    table = std::make_shared<typename std::remove_reference_t<decltype(table)>::element_type>();
    RegisterDepot(name, table, DataSource::None);
  };
#define MAKE_(table, ...) make(table, #table);
  REFDATA_TABLES(MAKE_, MAKE_)
}

bool LMDataStoreModel::OnDataStoreUpdated(StoreModel* newDataStore, DataSource dataSource) {
  if (auto* fresh = dynamic_cast<LMDataStoreModel*>(newDataStore)) {
    auto takeOver = [&](auto& mine, auto& theirs, const char* name) {
      if (!theirs || !theirs->IsValid()) return;
      mine = theirs;
      // Without registering again, lookups by name or class would still find the old table.
      RegisterDepot(name, mine, dataSource);
    };
#define TAKE_OVER_(table, ...) takeOver(table, fresh->table, #table);
    REFDATA_TABLES(TAKE_OVER_, TAKE_OVER_)
    return CasualDataStoreModel::OnDataStoreUpdated(newDataStore, dataSource);
  }
  // A null tells the base that no model of this kind came.
  return CasualDataStoreModel::OnDataStoreUpdated(nullptr, dataSource);
}

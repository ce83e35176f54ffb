/*
 * Provides the behaviour of a model without tables: it accepts updates of its own kind, and its
 * getters answer with new empty tables.
 */
#include "refdata/CasualDataStoreModel.h"

#include "engine/base/Log.h"

bool CasualDataStoreModel::OnDataStoreUpdated(StoreModel* newDataStore, DataSource) {
  // A null model fails this cast too, so an unreadable document is refused here.
  if (dynamic_cast<CasualDataStoreModel*>(newDataStore)) return true;
  engine::LogError("Incorrect datastore type passed for update");
  return false;
}

template <class T>
static std::shared_ptr<DepotEntity<T>> EmptyTable(StoreModel& parent) {
  auto table = std::make_shared<DepotEntity<T>>();
  table->SetParentModel(parent);
  return table;
}

#define GETTER_(table, Record, Getter) \
  std::shared_ptr<DepotEntity<Record>> CasualDataStoreModel::Getter() { return EmptyTable<Record>(*this); }
#define NO_GETTER_(table, Record)
REFDATA_TABLES(NO_GETTER_, GETTER_)

// The tables that the framework reads, one getter each. The game's own model answers them with its tables.
#pragma once
#include "refdata/StoreModel.h"

class CasualDataStoreModel : public StoreModel {
 public:
  bool OnDataStoreUpdated(StoreModel* newDataStore, DataSource dataSource) override;  // only checks the model's kind

#define GETTER_(table, Record, Getter) virtual std::shared_ptr<DepotEntity<Record>> Getter();
#define NO_GETTER_(table, Record)
  REFDATA_TABLES(NO_GETTER_, GETTER_)
#undef GETTER_
#undef NO_GETTER_
};

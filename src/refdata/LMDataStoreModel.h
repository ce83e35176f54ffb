// All tables of the game, each under its own name:
//
//   auto stage = dataStoreController->Data().Stages_2_1->Get("stage_1_ref");
//
// Fresh data takes the place of whole tables, so ask for a table anew after each update.
#pragma once
#include "refdata/CasualDataStoreModel.h"

class LMDataStoreModel : public CasualDataStoreModel {
 public:
  LMDataStoreModel();
  // Tables that came with at least one record replace those that are here; all others stay.
  bool OnDataStoreUpdated(StoreModel* newDataStore, DataSource dataSource) override;

#define TABLE_(table, Record, ...) std::shared_ptr<DepotEntity<Record>> table;
#define GETTER_(table, Record, Getter) \
  std::shared_ptr<DepotEntity<Record>> Getter() override { return table; }
#define NO_GETTER_(table, Record)
  REFDATA_TABLES(TABLE_, TABLE_)
  REFDATA_TABLES(NO_GETTER_, GETTER_)
#undef TABLE_
#undef GETTER_
#undef NO_GETTER_
};

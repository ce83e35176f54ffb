/*
 * Builds the controller on a store of LMDataStoreModel with MessagePack turned off; that choice of
 * store is what Data() relies on for its unchecked cast.
 */
#include "refdata/LMDataStoreController.h"

#include "refdata/DataStore.h"

namespace {
class LMDataStore : public DataStore<LMDataStoreModel> {
  bool MessagePackEnabled() const override { return false; }
};
}  // namespace

LMDataStoreController::LMDataStoreController(Settings settings)
    : CasualDataStoreController(std::move(settings), std::make_unique<LMDataStore>()) {}

LMDataStoreModel& LMDataStoreController::Data() const { return static_cast<LMDataStoreModel&>(GetBaseStoreData()); }

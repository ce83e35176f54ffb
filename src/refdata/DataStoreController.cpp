/*
 * Builds the controller, copying platform and version out of the settings before those are moved,
 * and registers it with its store.
 */
#include "refdata/DataStoreController.h"

DataStoreController::DataStoreController(Settings settings, std::unique_ptr<BaseDataStore> store)
    : m_currentPlatform(settings.platform),
      m_currentVersion(settings.currentVersion),
      m_settings(std::move(settings)),
      m_baseDataStore(std::move(store)) {
  m_baseDataStore->RegisterController(this);
}

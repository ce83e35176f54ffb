/*
 * Installs the store's three providers and runs the load at the start of the game. Each source is
 * tried in the callback of the one before it, so the chain stops at the first that succeeds.
 */
#include "refdata/CasualDataStoreController.h"

#include "refdata/CacheProvider.h"
#include "refdata/DataStore.h"
#include "refdata/NetworkProvider.h"
#include "refdata/ResourceProvider.h"

CasualDataStoreController::CasualDataStoreController(Settings settings)
    : DataStoreController(std::move(settings), std::make_unique<DataStore<CasualDataStoreModel>>()) {}

// The cast isn't checked at run time. A subclass that brings its own store must build it over a
// CasualDataStoreModel.
CasualDataStoreModel& CasualDataStoreController::GetBaseStoreData() const {
  return static_cast<CasualDataStoreModel&>(DataStoreController::GetBaseStoreData());
}

void CasualDataStoreController::Initialize() {
  auto& store = GetBaseDataStore();
  bool checksum = m_settings.enableChecksum, messagePack = m_settings.enableMessagePack;
  store.SetDefaultProvider(std::make_unique<ResourceProvider>("ReferenceData", messagePack));
  store.SetNetworkProvider(std::make_unique<NetworkProvider>(m_settings.hostURL, m_settings.webSend, checksum,
                                                             messagePack, m_settings.report));
  store.SetCacheProvider(std::make_unique<CacheProvider>(checksum, messagePack));
  DataStoreController::Initialize();
}

void CasualDataStoreController::QueryReferenceData(OnComplete onComplete) {
  QueryNetworkProvider([this, onComplete = std::move(onComplete)](bool isFresh) {
    if (isFresh) return onComplete(true);
    LoadCache([this, onComplete](bool isKept) {
      // False tells the caller that the tables aren't fresh, not that none were loaded; the kept
      // tables and the shipped ones both end with it.
      if (isKept) return onComplete(false);
      GetBaseDataStore().ReadDefaultsAhead([this, onComplete] {
        LoadDefaults();
        onComplete(false);
      });
    });
  });
}

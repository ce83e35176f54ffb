// The service through which the game reaches reference data. It owns the store, and with it the live tables.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "core/VexoController.h"
#include "core/WebSend.h"
#include "engine/base/JsonValue.h"
#include "refdata/BaseDataStore.h"

class DataStoreController : public VexoController {
 public:
  using OnComplete = BaseDataStore::OnLoaded;
  struct Settings {
    std::string hostURL;          // of the reference-data service
    bool enableChecksum = false;  // without it nothing is cached
    bool enableMessagePack = false;
    WebSend webSend;
    std::function<void(engine::JsonValue download)> report;  // may be none
    VersionPlatform platform = VersionPlatform::android;
    Version currentVersion;
  };

  bool LoadContent() override { return m_baseDataStore->LoadContent(); }  // what ships with the game
  bool LoadDefaults() { return m_baseDataStore->LoadDefaults(); }
  bool LoadCache(OnComplete onComplete) { return m_baseDataStore->LoadCache(std::move(onComplete), true); }
  virtual void QueryNetworkProvider(OnComplete onComplete) { m_baseDataStore->QueryNetwork(std::move(onComplete)); }
  virtual void QueryProvider(int providerID, OnComplete onComplete, bool useAsync) {
    m_baseDataStore->LoadProviderData(providerID, std::move(onComplete), useAsync);
  }
  BaseDataStore& GetBaseDataStore() const { return *m_baseDataStore; }
  StoreModel& GetBaseStoreData() const { return m_baseDataStore->GetBaseStoreData(); }

  const VersionPlatform m_currentPlatform;  // decide who sees which record
  const Version m_currentVersion;

 protected:
  DataStoreController(Settings settings, std::unique_ptr<BaseDataStore> store);
  const Settings m_settings;

 private:
  std::unique_ptr<BaseDataStore> m_baseDataStore;
};

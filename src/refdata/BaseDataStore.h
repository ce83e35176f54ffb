// Owns the one live model of all tables and feeds it from its providers: the game's own files, the network, the cache.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "core/VexoController.h"
#include "refdata/BaseProvider.h"
#include "refdata/StoreModel.h"

class DataStoreController;

class BaseDataStore : public VexoController {
 public:
  using GetTestGroupsFunc = std::function<engine::OrderedMap<std::string, std::string>()>;
  using OnLoaded = std::function<void(bool success)>;  // once, after the last chunk; false if any chunk failed

  virtual void RegisterController(const DataStoreController* parentController) {
    m_parentController = parentController;
  }
  const DataStoreController* GetParentController() const { return m_parentController; }
  virtual StoreModel& GetBaseStoreData() = 0;
  StoreMetaData GetMetadata();  // what to ask the service for; uses up an override
  void SetTestGroupCallback(GetTestGroupsFunc getTestGroups) { m_getTestGroups = std::move(getTestGroups); }
  virtual bool MessagePackEnabled() const { return true; }

  // Read a document and merge it. False when it can't be read; then nothing changes.
  bool LoadData(std::string rawData, DataSource dataSource) {
    return Merge(GetReader(false)(std::move(rawData)), dataSource);
  }
  bool LoadBytes(std::string rawBytes, DataSource dataSource) {
    return Merge(GetReader(true)(std::move(rawBytes)), dataSource);
  }
  // The two halves. The reader needs no store, and so may work beside the game.
  using Reader = std::shared_ptr<StoreModel> (*)(std::string document);  // none when it can't be read
  virtual Reader GetReader(bool isBinary) const = 0;
  virtual bool Merge(std::shared_ptr<StoreModel> fresh, DataSource dataSource) = 0;

  void SetDefaultProvider(std::unique_ptr<BaseProvider> provider) { Install(m_defaultProvider, std::move(provider)); }
  void SetNetworkProvider(std::unique_ptr<BaseProvider> provider) { Install(m_networkProvider, std::move(provider)); }
  void SetCacheProvider(std::unique_ptr<BaseProvider> provider) { Install(m_cacheProvider, std::move(provider)); }
  // The provider's id, a new one when it is negative; -1 when the id is taken.
  int AddDataProvider(std::unique_ptr<BaseProvider> provider, int providerID = -1);

  // Each answers whether its provider could load; what came of it goes to the callback.
  bool QueryNetwork(OnLoaded onDataLoaded);
  bool LoadDefaults(OnLoaded onDataLoaded = {}, bool asyncLoad = false);
  void ReadDefaultsAhead(std::function<void()> onRead);  // beside the game, so that loading them is quick then
  bool LoadCache(OnLoaded onDataLoaded, bool asyncLoad);
  bool LoadProviderData(int providerID, OnLoaded onDataLoaded, bool asyncLoad);  // no callback for an unknown id
  bool LoadContent() override;

 protected:
  const DataStoreController* m_parentController = nullptr;
  bool m_bSkipLoadContent = false;

 private:
  void Install(std::unique_ptr<BaseProvider>& place, std::unique_ptr<BaseProvider> provider);
  bool Load(BaseProvider* provider, const char* complaint, OnLoaded onDataLoaded, bool asyncLoad);
  bool MergeChunk(BaseProvider& provider, bool success);

  GetTestGroupsFunc m_getTestGroups;
  std::unique_ptr<BaseProvider> m_defaultProvider, m_networkProvider, m_cacheProvider;
  std::map<int, std::unique_ptr<BaseProvider>> m_dataProviders;
};

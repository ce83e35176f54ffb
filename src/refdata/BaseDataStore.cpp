/*
 * Loads reference data from network, default, cache or numbered providers and merges it into the
 * store. The public loaders pick a provider and pass it to Load, which hands each arriving chunk
 * to MergeChunk and tells the provider how that went. The final callback comes with the last chunk
 * and says whether all of them merged.
 */
#include "refdata/BaseDataStore.h"

#include "engine/base/Log.h"

StoreMetaData BaseDataStore::GetMetadata() {
  StoreMetaData metadata{GetBaseStoreData().GetMetadata(), {}};
  if (m_getTestGroups) metadata.alt_value_drivers = m_getTestGroups();
  return metadata;
}

void BaseDataStore::Install(std::unique_ptr<BaseProvider>& place, std::unique_ptr<BaseProvider> provider) {
  // A null provider is accepted and empties the place; a real one learns which store it serves.
  if (provider) provider->m_activeDataStore = this;
  place = std::move(provider);
}

int BaseDataStore::AddDataProvider(std::unique_ptr<BaseProvider> provider, int providerID) {
  // A negative ID asks for the next number: with 0 and 1 taken it becomes 2. The check below
  // applies to it as well.
  if (providerID < 0) providerID = int(m_dataProviders.size());
  if (m_dataProviders.contains(providerID)) {
    engine::LogError("Error key already present in data providers:{}", providerID);
    return -1;
  }
  Install(m_dataProviders[providerID], std::move(provider));
  return providerID;
}

bool BaseDataStore::QueryNetwork(OnLoaded onDataLoaded) {
  return Load(m_networkProvider.get(), "Error null network provider in DataStore", std::move(onDataLoaded), true);
}
bool BaseDataStore::LoadDefaults(OnLoaded onDataLoaded, bool asyncLoad) {
  return Load(m_defaultProvider.get(), "Error null m_defaultsProvider.", std::move(onDataLoaded), asyncLoad);
}
void BaseDataStore::ReadDefaultsAhead(std::function<void()> onRead) {
  // With no default provider there is nothing to read, so onRead is called at once.
  m_defaultProvider ? m_defaultProvider->ReadAhead(std::move(onRead)) : onRead();
}
bool BaseDataStore::LoadCache(OnLoaded onDataLoaded, bool asyncLoad) {
  return Load(m_cacheProvider.get(), "Error null m_cacheProvider.", std::move(onDataLoaded), asyncLoad);
}
bool BaseDataStore::LoadProviderData(int providerID, OnLoaded onDataLoaded, bool asyncLoad) {
  auto found = m_dataProviders.find(providerID);
  if (found != m_dataProviders.end()) return Load(found->second.get(), "", std::move(onDataLoaded), asyncLoad);
  engine::LogError("Error provider ID not present in data store: {}", providerID);
  return false;
}

bool BaseDataStore::Load(BaseProvider* provider, const char* complaint, OnLoaded onDataLoaded, bool asyncLoad) {
  if (!provider) {
    engine::LogError("{}", complaint);
    if (onDataLoaded) onDataLoaded(false);
    return false;
  }
  // The flag is shared because the callback may be copied on its way to the provider, and all
  // copies must add to the same result. One failed chunk settles it: true, false, true reports
  // false.
  auto onChunk = [this, onDataLoaded = std::move(onDataLoaded), allMerged = std::make_shared<bool>(true)](
                     bool success, BaseProvider& provider, bool isPartial) {
    bool merged = MergeChunk(provider, success);
    *allMerged = *allMerged && merged;
    // The provider hears of the chunk before the caller gets the final result.
    provider.OnChunkMerged(merged, isPartial);
    if (!isPartial && onDataLoaded) onDataLoaded(*allMerged);
  };
  // Returns the provider's own answer to the request; the outcome of merging goes to onDataLoaded.
  return provider->LoadData(engine::Bind(this, std::move(onChunk)), asyncLoad);
}

// A chunk without content is no failure by itself: the provider has said whether there should be one.
bool BaseDataStore::MergeChunk(BaseProvider& provider, bool success) {
  // Empties the provider's buffers even when the chunk failed, so nothing of it is left to mix
  // with the next one.
  std::string text = std::exchange(provider.m_data, {}), bytes = std::exchange(provider.m_bytes, {});
  FreshTables tables = std::exchange(provider.m_tables, {});
  if (!success) return false;
  bool merged = true;
  bool survived = engine::Guard("Merging reference data", [&] {
    // Ready tables come first, then bytes if MessagePack is enabled, then text. If none applies,
    // merged stays true.
    if (tables) {
      merged = Merge(*std::move(tables), provider.GetDataSourceValue());
    } else if (MessagePackEnabled() && !bytes.empty()) {
      merged = LoadBytes(std::move(bytes), provider.GetDataSourceValue());
    } else if (!text.empty()) {
      merged = LoadData(std::move(text), provider.GetDataSourceValue());
    }
  });
  // merged is still true if the merge breaks off midway, so survived has to be checked too.
  return survived && merged;
}

bool BaseDataStore::LoadContent() {
  if (m_bSkipLoadContent) return VexoController::LoadContent();
  bool merged = false;
  // The callback writes to a local variable, so the load has to finish within this call.
  bool found = LoadDefaults([&](bool success) { merged = success; });
  return found && merged;
}

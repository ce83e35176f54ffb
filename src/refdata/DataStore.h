// The store over one class of model.
#pragma once
#include "core/JSONHelper.h"
#include "engine/base/MsgPack.h"
#include "refdata/BaseDataStore.h"

template <std::derived_from<StoreModel> T>
struct engine::JsonCodec<T> {
  static void Read(JsonIn& in, T& out) { out.Read(in); }
};

template <class T>
class DataStore : public BaseDataStore {
 public:
  T& Data() { return m_DataStore; }
  T& GetBaseStoreData() override { return m_DataStore; }
  void RegisterController(const DataStoreController* parentController) override {
    BaseDataStore::RegisterController(parentController);
    m_DataStore.RegisterController(parentController);
  }
  bool LoadData(std::string rawData, DataSource dataSource) override {
    return Merge(JSONHelper::Parse<std::shared_ptr<T>>(std::move(rawData)), dataSource);
  }
  bool LoadBytes(std::string_view rawBytes, DataSource dataSource) override {
    engine::RichJson binary;  // which doesn't know what test groups would change
    return Merge(engine::FromMsgPack<std::shared_ptr<T>>(rawBytes), dataSource);
  }

 private:
  bool Merge(std::shared_ptr<T> fresh, DataSource dataSource) {
    if (fresh) fresh->RegisterController(m_parentController);
    return m_DataStore.OnDataStoreUpdated(fresh.get(), dataSource);
  }
  T m_DataStore;
};

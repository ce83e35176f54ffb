// The store over one class of model.
#pragma once
#include "core/JSONHelper.h"
#include "engine/base/MsgPack.h"
#include "refdata/BaseDataStore.h"

// Lets the JSON reader fill any class derived from StoreModel through that class's own Read.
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
  Reader GetReader(bool isBinary) const override { return isBinary ? ReadBytes : ReadText; }
  bool Merge(std::shared_ptr<StoreModel> fresh, DataSource dataSource) override {
    // The fresh model gets its controller before the live one takes it in. A null model is passed
    // on as well, so OnDataStoreUpdated must cope with one.
    if (fresh) fresh->RegisterController(m_parentController);
    return m_DataStore.OnDataStoreUpdated(fresh.get(), dataSource);
  }

 private:
  // Both readers are static and use nothing of the store, which lets GetReader give them out as
  // plain function pointers.
  static std::shared_ptr<StoreModel> ReadText(std::string text) {
    return JSONHelper::Parse<std::shared_ptr<T>>(std::move(text));
  }
  static std::shared_ptr<StoreModel> ReadBytes(std::string bytes) {
    // Must stand before the parse and live until it ends, since reading a table checks this mode.
    engine::RichJson binary;  // which doesn't know what test groups would change
    return engine::FromMsgPack<std::shared_ptr<T>>(bytes);
  }
  T m_DataStore;
};

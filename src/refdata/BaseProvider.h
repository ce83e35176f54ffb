// A source of reference data. It hands over what it has in chunks, and the store merges each of them as it comes.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Living.h"
#include "refdata/DepotEntity.h"

class BaseDataStore;

// What came of a document that was read beside the game: none without a document, an empty one when it can't be read.
using FreshTables = std::optional<std::shared_ptr<StoreModel>>;

class BaseProvider : public engine::Living {
 public:
  // Called for each chunk; after one that is not partial no more will come.
  using OnDataLoaded = std::function<void(bool success, BaseProvider& provider, bool isPartial)>;

  // Answer whether the load could start; the synchronous one also whether it went well.
  virtual bool LoadDataAsync(const OnDataLoaded& onDataLoaded) = 0;
  virtual bool LoadData(const OnDataLoaded& onDataLoaded) = 0;
  bool LoadData(const OnDataLoaded& onDataLoaded, bool asyncLoad);
  virtual DataSource GetDataSourceValue() const = 0;
  virtual bool SupportsAsync() const { return false; }
  // Reads beside the game what the next synchronous load would read, if it can, and says when that would be at once.
  virtual void ReadAhead(std::function<void()> onRead) { onRead(); }
  // The store says what became of a chunk, before anyone hears that the load is over.
  virtual void OnChunkMerged(bool /*merged*/, bool /*isPartial*/) {}

  BaseDataStore* m_activeDataStore = nullptr;
  // The chunk on its way, in one of its forms; empty in between.
  std::string m_data;
  std::string m_bytes;
  FreshTables m_tables;

 protected:
  void ProcessData(std::string rawData, bool success, bool isPartial, const OnDataLoaded& onDataLoaded);
  void ProcessBytes(std::string rawBytes, bool success, bool isPartial, const OnDataLoaded& onDataLoaded);
  void ProcessTables(FreshTables tables, bool isPartial, const OnDataLoaded& onDataLoaded);
  // For loads that can't even begin.
  bool Refuse(const OnDataLoaded& onDataLoaded);
};

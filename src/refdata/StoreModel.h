// The registry of tables: which there are, by which name and class, and which services read them.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Living.h"
#include "engine/base/OrderedMap.h"
#include "refdata/DepotEntity.h"
#include "refdata/records/Version.h"

class DataStoreController;
class DepotController;

// What a store asks the service for.
struct StoreMetaData {
  std::vector<std::string> depots;
  engine::OrderedMap<std::string, std::string> alt_value_drivers;
};

class StoreModel : public engine::Living {
 public:
  void RegisterController(const DataStoreController* parentController) { m_parentController = parentController; }
  VersionPlatform GetPlatform() const;
  const Version& GetVersion() const;

  // A name that is registered again keeps its place.
  void RegisterDepot(const std::string& depotName, std::shared_ptr<IBaseDepotEntity> depot, DataSource dataSource);
  void RegisterDepotController(std::string_view className, DepotController* depotController);
  std::shared_ptr<IBaseDepotEntity> GetDepotByClass(std::string_view className) const;
  DepotController* GetDepotController(std::string_view primaryClassName) const;
  std::string GetDepotClassName(const std::string& depotName) const;  // the name itself when no class has that table
  std::string GetDepotName(const IBaseDepotEntity* depot) const;

  // In place of all tables, the next query asks for these alone.
  void SetOverrideQueryDepots(std::vector<std::string> depots) { m_overrideDepotQueryNames = std::move(depots); }
  bool AreOverrideDepotsSet() const { return !m_overrideDepotQueryNames.empty(); }
  std::vector<std::string> GetMetadata();  // the names to ask for; uses up an override

  // Takes over what the fresh model holds.
  virtual bool OnDataStoreUpdated(StoreModel* newDataStore, DataSource dataSource) = 0;
  // The tables of a document. Members that name no table are skipped, but there may not be such members alone.
  void Read(engine::JsonIn& in);

 private:
  const DataStoreController* m_parentController = nullptr;
  engine::OrderedMap<std::string, std::shared_ptr<IBaseDepotEntity>> registeredDepots;
  std::map<std::string, DepotController*, std::less<>> m_registeredDepotControllers;
  std::map<std::string, std::string, std::less<>> classToDepotName;
  std::vector<std::string> m_overrideDepotQueryNames;
};

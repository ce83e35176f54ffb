/*
 * Keeps tables by name, and for each record class the name of its table. A lookup by class goes
 * through the name, so a table that replaces another is found without further work. Read uses the
 * same registry to hand each member of a document to its table.
 */
#include "refdata/StoreModel.h"

#include "refdata/DataStoreController.h"

// RegisterController must have been called before; until then the pointer is null.
VersionPlatform StoreModel::GetPlatform() const { return m_parentController->m_currentPlatform; }
const Version& StoreModel::GetVersion() const { return m_parentController->m_currentVersion; }

void StoreModel::RegisterDepot(const std::string& depotName, std::shared_ptr<IBaseDepotEntity> depot,
                               DataSource dataSource) {
  // A null table still claims its name, so that queries ask for it and Read recognises it.
  registeredDepots[depotName] = depot;
  if (!depot) return;
  // If two tables share a record class, the one registered last answers for it.
  classToDepotName[std::string(depot->ClassName())] = depotName;
  depot->SetDataSource(dataSource);
  depot->SetParentModel(*this);
  // Comes last, so an override finds the source and the parent already set.
  depot->PostProcessData();
}

void StoreModel::RegisterDepotController(std::string_view className, DepotController* depotController) {
  m_registeredDepotControllers[std::string(className)] = depotController;
}

std::shared_ptr<IBaseDepotEntity> StoreModel::GetDepotByClass(std::string_view className) const {
  auto name = classToDepotName.find(className);
  // at() finds the name, since RegisterDepot enters it before the class and no method removes it.
  return name == classToDepotName.end() ? nullptr : registeredDepots.at(name->second);
}

DepotController* StoreModel::GetDepotController(std::string_view primaryClassName) const {
  auto found = m_registeredDepotControllers.find(primaryClassName);
  return found == m_registeredDepotControllers.end() ? nullptr : found->second;
}

std::string StoreModel::GetDepotClassName(const std::string& depotName) const {
  for (auto& [className, name] : classToDepotName)
    if (name == depotName) return className;
  return depotName;
}

std::string StoreModel::GetDepotName(const IBaseDepotEntity* depot) const {
  for (auto& [name, registered] : registeredDepots)
    if (depot && registered.get() == depot) return name;
  return {};
}

std::vector<std::string> StoreModel::GetMetadata() {
  // The next call gives all names again.
  if (AreOverrideDepotsSet()) return std::exchange(m_overrideDepotQueryNames, {});
  std::vector<std::string> names;
  for (auto& [name, depot] : registeredDepots) names.push_back(name);
  return names;
}

void StoreModel::Read(engine::JsonIn& in) {
  std::string_view name;
  bool hasOthers = false, hasTables = registeredDepots.empty();  // who knows none takes whatever ships
  in.BeginObject();
  while (in.NextMember(name)) {
    auto* depot = registeredDepots.Find(name);
    (depot ? hasTables : hasOthers) = true;
    if (depot && *depot) (*depot)->Read(in);
  }
  // {"error": 1} fails here, while {} passes as a document without news.
  if (hasOthers && !hasTables) in.Fail("there is no table in it");  // but a service's excuse, say
}

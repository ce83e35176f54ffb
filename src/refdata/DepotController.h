// The base of every service that reads tables. A service that makes an object of each record derives from the typed
// one:
//
//   class UserSegments : public TypedDepotController<RDUserSegment, UserSegment> {
//     std::shared_ptr<UserSegment> Create(const std::string& reference) override;  // none when there is no such record
//   };
//   userSegments->Get("everyone")  // made once, and anew after each update of the data
#pragma once
#include <map>
#include <memory>
#include <string>

#include "refdata/CasualDataStoreController.h"

class DepotController : public VexoController {
 public:
  // Registers itself as the service of that class of records; a later one takes its place.
  DepotController(CasualDataStoreController* dataStoreController, std::string_view primaryClass)
      : m_dataStoreController(dataStoreController) {
    m_dataStoreController->GetBaseStoreData().RegisterDepotController(primaryClass, this);
  }

 protected:
  CasualDataStoreController* const m_dataStoreController;
};

template <class T, class U>
class TypedDepotController : public DepotController {
 public:
  explicit TypedDepotController(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<T>) {}

  std::shared_ptr<DepotEntity<T>> GetDepot() const {
    return std::dynamic_pointer_cast<DepotEntity<T>>(
        m_dataStoreController->GetBaseStoreData().GetDepotByClass(kRecordName<T>));
  }
  virtual std::shared_ptr<U> Get(const std::string& reference) {
    if (reference.empty()) return {};
    if (auto cached = m_entityCache.find(reference); cached != m_entityCache.end()) return cached->second;
    auto made = Create(reference);
    if (made) m_entityCache[reference] = made;
    return made;
  }
  virtual void DownloadAssetBundles() {}
  void OnDataUpdated() override { m_entityCache.clear(); }

 protected:
  virtual std::shared_ptr<U> Create(const std::string& reference) = 0;

 private:
  std::map<std::string, std::shared_ptr<U>, std::less<>> m_entityCache;
};

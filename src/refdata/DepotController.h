// The base of every service that reads tables, and how long stands what it has made of them:
//
//   class Machines : public LMDepotController<RDMachine> {                  // refdata/LMDepotController.h
//    public:
//     using LMDepotController::LMDepotController;
//     std::shared_ptr<const Machine> Get(const std::string& reference) {
//       return m_machines.Get(reference,
//                             [&] { return std::make_shared<Machine>(Data().Machines_2_1->Get(reference)); });
//     }
//
//    private:
//     Kept<const Machine, UntilFreshData> m_machines{this};                 // made anew after each update of the data
//   };
//
// With `Kept<const Machine, ForGood> m_machines;` each stays as it was at first, also when newer data comes.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "refdata/CasualDataStoreController.h"

enum Lifetime { ForGood, UntilFreshData };

class DepotController : public VexoController {
 public:
  // Registers itself as the service of that class of records; a later one takes its place.
  DepotController(CasualDataStoreController* dataStoreController, std::string_view primaryClass)
      : m_dataStoreController(dataStoreController) {
    Data().RegisterDepotController(primaryClass, this);
  }
  void OnDataUpdated() final {
    for (auto& forget : m_untilFreshData) forget();
    OnFreshTables();
  }

 protected:
  virtual void OnFreshTables() {}
  CasualDataStoreModel& Data() const { return m_dataStoreController->GetBaseStoreData(); }
  CasualDataStoreController* const m_dataStoreController;

 private:
  template <class, Lifetime>
  friend class Kept;
  std::vector<std::function<void()>> m_untilFreshData;
};

// Answers by reference: found, or else made and kept. None isn't kept: the next call tries again.
template <class T, Lifetime kLifetime>
class Kept {
 public:
  Kept() requires(kLifetime == ForGood) = default;
  explicit Kept(DepotController* owner) {
    if (kLifetime == UntilFreshData) owner->m_untilFreshData.push_back([this] { m_answers.clear(); });
  }
  Kept(const Kept&) = delete;
  Kept& operator=(const Kept&) = delete;

  template <class Make>
  std::shared_ptr<T> Get(const std::string& reference, Make make) {
    if (auto known = m_answers.find(reference); known != m_answers.end()) return known->second;
    std::shared_ptr<T> made = make();
    if (made) m_answers[reference] = made;
    return made;
  }

 private:
  std::map<std::string, std::shared_ptr<T>> m_answers;
};

// Makes an object of each record:
//
//   class UserSegments : public TypedDepotController<RDUserSegment, UserSegment> {
//     std::shared_ptr<UserSegment> Create(const std::string& reference) override;  // none when there is no such record
//   };
//   userSegments->Get("everyone")
template <class T, class U, Lifetime kLifetime = UntilFreshData>
class TypedDepotController : public DepotController {
 public:
  explicit TypedDepotController(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<T>) {}

  std::shared_ptr<DepotEntity<T>> GetDepot() const {
    return std::dynamic_pointer_cast<DepotEntity<T>>(Data().GetDepotByClass(kRecordName<T>));
  }
  virtual std::shared_ptr<U> Get(const std::string& reference) {
    if (reference.empty()) return {};
    return m_entityCache.Get(reference, [&] { return Create(reference); });
  }
  virtual void DownloadAssetBundles() {}

 protected:
  virtual std::shared_ptr<U> Create(const std::string& reference) = 0;

 private:
  Kept<U, kLifetime> m_entityCache{this};
};

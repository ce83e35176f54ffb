// Feature flags: a feature is on when the table holds a record of its name that this player's game can see.
#pragma once
#include "refdata/DepotController.h"

class Feature {
 public:
  explicit Feature(std::shared_ptr<const RDFeature> data) : m_data(std::move(data)) {}
  bool IsEnabled() const { return m_data != nullptr; }

 private:
  std::shared_ptr<const RDFeature> m_data;
};

class Features : public TypedDepotController<RDFeature, Feature> {
 public:
  using TypedDepotController::TypedDepotController;
  // The answer stands until the next update of the data, also when it is no.
  virtual bool GetValue(const std::string& reference);

 protected:
  std::shared_ptr<Feature> Create(const std::string& reference) override;
};

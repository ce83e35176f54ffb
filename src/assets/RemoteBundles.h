// Which bundles there are, and in which version this build may use them.
#pragma once
#include "refdata/DepotController.h"
#include "refdata/records/SettingRecords.h"

class RemoteBundles : public DepotController {
 public:
  explicit RemoteBundles(CasualDataStoreController* dataStoreController);
  // By name, the newest version of each that this build may use.
  virtual engine::OrderedMap<std::string, std::shared_ptr<const RDRemoteBundle>> GetAssetBundles() const;
};

#include "refdata/Features.h"

#include "refdata/records/SettingRecords.h"

bool Features::GetValue(const std::string& reference) {
  auto feature = Get(reference);
  return feature && feature->IsEnabled();
}

std::shared_ptr<Feature> Features::Create(const std::string& reference) {
  auto table = Data().Features();
  // An empty table has not been loaded yet, so nothing is remembered.
  return table && table->IsValid() ? std::make_shared<Feature>(table->Get(reference)) : nullptr;
}

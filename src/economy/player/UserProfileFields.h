// What a profile tells of a player. The analytics service is asked for these fields of others.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "economy/items/ItemView.h"
#include "refdata/DepotController.h"
#include "refdata/records/PlayerRecords.h"

struct UserProfileField {
  const std::string& FieldName() const { return m_fieldData->fieldName; }
  std::string DisplayName;
  std::shared_ptr<const RDUserProfileField> m_fieldData;
  std::shared_ptr<const ItemView> m_itemView;  // shows the value
};

class UserProfileFields : public DepotController {
 public:
  // Texts and items come from services that are made later.
  struct Sources {
    std::function<std::string(const std::string& reference, const std::string& fallback)> Translate;
    std::function<std::shared_ptr<const ItemView>(const std::string& reference)> GetItem;
  };
  UserProfileFields(CasualDataStoreController* dataStoreController, Sources sources)
      : DepotController(dataStoreController, kRecordName<RDUserProfileField>), m_sources(std::move(sources)) {}

  bool IsReady() const;
  std::vector<UserProfileField> GetFields() const;                             // in the order of the table
  std::optional<std::map<std::string, UserProfileField>> GetFieldMap() const;  // by field name; none before it is ready

 private:
  const Sources m_sources;
};

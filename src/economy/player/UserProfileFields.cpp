/*
 * Joins each row of the table with its translated name and the item view that shows its value. The
 * list and the map are built anew on each call.
 */
#include "economy/player/UserProfileFields.h"

bool UserProfileFields::IsReady() const {
  // An empty table counts as not ready, so GetFieldMap then gives none rather than an empty map.
  return m_bInitialized && !Data().UserProfileFields()->GetDocuments().empty();
}

std::vector<UserProfileField> UserProfileFields::GetFields() const {
  std::vector<UserProfileField> fields;
  for (auto& field : Data().UserProfileFields()->GetDocuments()) {
    // The reference of the text is also its fallback.
    fields.push_back({.DisplayName = m_sources.Translate(field->localization, field->localization),
                      .m_fieldData = field,
                      .m_itemView = m_sources.GetItem(field->viewData)});
  }
  return fields;
}

std::optional<std::map<std::string, UserProfileField>> UserProfileFields::GetFieldMap() const {
  if (!IsReady()) return {};
  std::map<std::string, UserProfileField> byName;
  // Of two rows with the same field name, the later wins.
  for (auto& field : GetFields()) byName.insert_or_assign(field.FieldName(), field);
  return byName;
}

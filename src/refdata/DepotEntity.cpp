/*
 * Holds a table's records with an index sorted by reference, and reads and writes them as JSON.
 * Read collects the records and hands them to SetEntities, which rebuilds the index that lookups
 * search. Lookups pass over records that the parent model's platform and version may not see, so
 * the parent must be set before them.
 */
#include "refdata/DepotEntity.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "refdata/StoreModel.h"

bool IBaseDepotEntity::IsVisible(const BaseEntity& entity) const {
  return entity.IsEnabled(m_parentModel->GetPlatform(), m_parentModel->GetVersion());
}

// Records may share a reference, and the first visible one in table order wins. If the first ends
// at 4.9 and the second starts at 5.0, version 5.1 gets the second.
std::shared_ptr<const BaseEntityDocument> IBaseDepotEntity::GetBaseEntityDocument(std::string_view reference) const {
  if (reference.empty()) return {};
  auto [first, last] = std::ranges::equal_range(m_byReference, reference, {}, &Place::first);
  const auto found = std::find_if(first, last, [&](auto& place) { return IsVisible(*place.second); });
  return found == last ? nullptr : found->second->document;
}

std::vector<std::shared_ptr<const BaseEntityDocument>> IBaseDepotEntity::GetBaseEntityDocuments() const {
  std::vector<std::shared_ptr<const BaseEntityDocument>> documents;
  for (auto& entity : m_entities)
    if (IsVisible(entity)) documents.push_back(entity.document);
  return documents;
}

void IBaseDepotEntity::SetEntities(std::vector<BaseEntity> entities) {
  m_entities = std::move(entities);
  // Shrinking may move the records, so it comes before the index takes their addresses.
  m_entities.shrink_to_fit();  // there may be thousands
  m_byReference.clear();
  m_byReference.reserve(m_entities.size());
  for (auto& entity : m_entities)
    if (entity.document) m_byReference.emplace_back(entity.document->reference, &entity);
  // A stable sort keeps records with the same reference in table order, on which the lookup's
  // choice depends.
  std::ranges::stable_sort(m_byReference, {}, &Place::first);
}

void IBaseDepotEntity::SetParentModel(StoreModel& model) { m_parentModel = &model; }

void IBaseDepotEntity::Read(engine::JsonIn& in) {
  // A null leaves the table as it was, while an object without entities empties it.
  if (in.TakeNull()) return;
  std::vector<BaseEntity> entities;
  std::string_view name;
  in.BeginObject();
  while (in.NextMember(name)) {
    if (name != "entities" || in.TakeNull()) continue;
    in.BeginArray();
    while (in.NextElement()) {
      const auto refusal = in.TakeOrSkip([&] { ReadEntity(in, entities.emplace_back()); });
      if (!refusal) continue;
      // Drops the half-read record, so that one refusal doesn't cost the rest of the table.
      entities.pop_back();
      engine::LogError("A record is left out, maybe of a newer game: {}", *refusal);
    }
  }
  SetEntities(std::move(entities));
}

void IBaseDepotEntity::ReadEntity(engine::JsonIn& in, BaseEntity& entity) const {
  if (in.TakeNull()) return;
  std::string_view name;
  in.BeginObject();
  while (in.NextMember(name)) {
    if (name == "document") entity.document = m_type.read(in);
    if (name == "alt_values" && !engine::RichJson::isOn) ReadJson(in, entity.alt_values);
  }
}

// The binary form leaves the test groups' values out.
void IBaseDepotEntity::Write(std::string& out) const {
  out += "{\"entities\":[";
  for (auto& entity : m_entities) {
    if (&entity != &m_entities.front()) out += ',';
    out += "{\"document\":";
    entity.document ? m_type.write(out, *entity.document) : void(out += "null");
    if (!engine::RichJson::isOn) {
      out += ",\"alt_values\":";
      engine::WriteJson(out, entity.alt_values);
    }
    out += '}';
  }
  out += "]}";
}

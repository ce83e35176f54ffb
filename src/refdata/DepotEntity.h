// A table of records. Whoever holds a table or a record keeps it, also when newer data has taken its place.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Living.h"
#include "refdata/BaseEntity.h"
#include "refdata/records/RecordType.h"

class StoreModel;

enum class DataSource : std::int32_t { None, Disk, Network };

// The base does all its work on untyped documents, so that a registry can hold tables of different
// records side by side. DepotEntity adds the typed view and nothing else: it has no state of its
// own.
class IBaseDepotEntity {
 public:
  explicit IBaseDepotEntity(const RecordType& type) : m_type(type) {}
  virtual ~IBaseDepotEntity() = default;
  std::string_view ClassName() const { return m_type.name; }  // of its records
  // The first record with that reference that the running game may see.
  std::shared_ptr<const BaseEntityDocument> GetBaseEntityDocument(std::string_view reference) const;
  std::vector<std::shared_ptr<const BaseEntityDocument>> GetBaseEntityDocuments() const;  // all that it may see
  // Counts hidden records too: a table may be valid and still show no record to the running game.
  bool IsValid() const { return !m_entities.empty(); }

  void SetEntities(std::vector<BaseEntity> entities);
  void SetDataSource(DataSource dataSource) { m_dataSource = dataSource; }
  DataSource GetDataSource() const { return m_dataSource; }
  void SetParentModel(StoreModel& model);
  virtual void PostProcessData() {}

  void Read(engine::JsonIn& in);
  void Write(std::string& out) const;

 private:
  void ReadEntity(engine::JsonIn& in, BaseEntity& entity) const;
  bool IsVisible(const BaseEntity& entity) const;

  // Held by reference, so the type must outlive the table.
  const RecordType& m_type;
  std::vector<BaseEntity> m_entities;
  using Place = std::pair<std::string_view, const BaseEntity*>;
  // Neither the views nor the pointers own anything. Whatever they refer to has to stay in place
  // for as long as the entries are used.
  std::vector<Place> m_byReference;  // in order
  engine::Handle<StoreModel> m_parentModel;
  DataSource m_dataSource = DataSource::None;
};

template <class T>
class DepotEntity : public IBaseDepotEntity {
 public:
  DepotEntity() : IBaseDepotEntity(RecordTypeOf<T>()) {}

  std::shared_ptr<const T> Get(std::string_view reference) const {
    // The cast is unchecked and relies on the table holding records of T alone, which SetEntities
    // doesn't verify. A null result stays null.
    return std::static_pointer_cast<const T>(GetBaseEntityDocument(reference));
  }
  std::vector<std::shared_ptr<const T>> GetDocuments() const {
    std::vector<std::shared_ptr<const T>> documents;
    for (auto& document : GetBaseEntityDocuments()) documents.push_back(std::static_pointer_cast<const T>(document));
    return documents;
  }
  // Takes the records by value and moves them one by one into shared documents, in the same order.
  // The other fields of an entity stay as its default constructor leaves them.
  void SetDocuments(std::vector<T> records) {
    std::vector<BaseEntity> entities(records.size());
    for (std::size_t i = 0; i < records.size(); ++i) {
      entities[i].document = std::make_shared<const T>(std::move(records[i]));
    }
    SetEntities(std::move(entities));
  }
};

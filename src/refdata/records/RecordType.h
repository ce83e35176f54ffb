// Reads and writes the records of a table without knowing their class. The functions are made where the class lists its
// fields, so that whoever handles all tables needn't see all classes.
#pragma once
#include <memory>

#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/Tables.h"

struct RecordType {
  std::string_view name;
  std::shared_ptr<const BaseEntityDocument> (*read)(engine::JsonIn&);  // none for null
  void (*write)(std::string& out, const BaseEntityDocument&);
};
template <class Record>
const RecordType& RecordTypeOf();
#define REFDATA_TYPE_(table, Record, ...) \
  template <>                             \
  const RecordType& RecordTypeOf<Record>();
REFDATA_TABLES(REFDATA_TYPE_, REFDATA_TYPE_)
#undef REFDATA_TYPE_

// JSON_FIELDS for a record of a table.
#define TABLE_RECORD(Record, ...)  \
  JSON_FIELDS(Record, __VA_ARGS__) \
  TABLE_RECORD_WITHOUT_FIELDS(Record)
#define TABLE_RECORD_WITHOUT_FIELDS(Record)                                                              \
  template <>                                                                                            \
  const RecordType& RecordTypeOf<Record>() {                                                             \
    static constexpr RecordType type = {kRecordName<Record>, &ReadRecord<Record>, &WriteRecord<Record>}; \
    return type;                                                                                         \
  }
template <class Record>
std::shared_ptr<const BaseEntityDocument> ReadRecord(engine::JsonIn& in) {
  std::shared_ptr<const Record> record;
  engine::ReadJson(in, record);
  return record;
}
template <class Record>
void WriteRecord(std::string& out, const BaseEntityDocument& record) {
  engine::WriteJson(out, static_cast<const Record&>(record));
}

// Joins the source files of the tables into the document that ships with the game. Each file holds one table, as an
// object of records by their references:
//
//   {"coconut_cove": {"name": "Coconut Cove", "mode": "standard", ...}, ...}
//
// On the way every record is read strictly, by the same field lists that the game reads it with, also as each test
// group gets it, and whatever names another record, a picture or a sound must name one that exists.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/base/JsonValue.h"
#include "refdata/records/Ref.h"

struct BaseEntityDocument;
struct RecordType;

class TableJoiner : private ReferenceNotes {
 public:
  void Add(const std::string& table, std::string text);
  // The names that pictures ("Art") or sounds ("Sound") may have. Kinds of which nothing is known are not checked.
  void Know(const std::string& kind, std::set<std::string> names);

  // What is wrong, a line for each; empty when the document may ship.
  std::vector<std::string> Complaints() const;
  std::string Document() const;

 private:
  struct Reference {
    std::string from;  // file, record and field
    std::string name;
    std::vector<std::string> kinds;
  };
  void AddRecord(const std::string& table, std::string reference, engine::JsonValue fields);
  void Check(const RecordType& type, const engine::JsonValue& document);
  void CheckTestValues(const RecordType& type, const engine::JsonValue& document, const engine::JsonValue& altValues);
  void NoteNames(const RecordType& type, const BaseEntityDocument& record);
  void Note(std::string where, std::string_view reference, std::vector<std::string_view> kinds) override;

  std::map<std::string, engine::JsonValue> m_tables;
  std::map<std::string, std::set<std::string>, std::less<>> m_names;  // by kind
  std::vector<Reference> m_references;
  std::vector<std::string> m_complaints;
  std::string m_current;  // file and record that are being read
};

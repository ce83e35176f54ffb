// Whether every text that players read has a row in the table of texts, in all languages.
#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/JsonValue.h"

class TextCheck {
 public:
  void AddTable(const std::string& table, std::string text);      // a damaged one is left to the joiner
  void AddScene(const std::string& file, std::string_view text);  // or a template
  void AddCode(const std::string& file, std::string_view text);   // what it hands to Translate, popups and the like
  // What is missing, a line for each.
  std::vector<std::string> Complaints() const;

 private:
  struct Text {
    std::string from, text;
  };
  void AddFields(const std::string& from, const std::string& field, const engine::JsonValue& value);
  void Add(const std::string& from, std::string text);

  std::vector<Text> m_texts;
  std::set<std::string> m_seen;
  engine::JsonValue m_rows = engine::JsonValue::object();
};

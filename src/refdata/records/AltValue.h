// The value of one field for one test group. The service puts it in; the device only carries it.
#pragma once
#include <string>

#include "engine/base/Record.h"

// A value of any kind, kept as the text it came in.
struct JsonTextValue {
  std::string text = "{}";
};
template <>
struct engine::JsonCodec<JsonTextValue> {
  static void Read(JsonIn& in, JsonTextValue& out);
  static void Write(std::string& out, const JsonTextValue& value) { out += value.text; }
};

struct RDAltValue {
  std::string args;  // "test:group"
  std::string trigger = "InAbTestGroup";
  std::string attribute;
  JsonTextValue value;
  JSON_LISTED
};

/*
 * Builds a value from what JsonIn walks, one call of Read for each child, so JsonIn's limit on
 * depth also bounds this recursion.
 */
#include "engine/base/JsonValue.h"

namespace engine {

JsonValue ParseJsonValue(std::string text) { return FromJson<JsonValue>(std::move(text)); }

std::string JsonText(const JsonValue& value) { return value.dump(-1, ' ', false, JsonValue::error_handler_t::replace); }

void JsonCodec<JsonValue>::Read(JsonIn& in, JsonValue& out) {
  if (in.TakeNull()) {
    out = nullptr;
  } else if (in.IsBool()) {
    out = in.Bool();
  } else if (in.IsText()) {
    out = in.Text();
  } else if (in.IsWhole()) {
    // Asked before IsNumber, so 5 stays whole, while 1.0 and whole numbers from 2^63 up become
    // real.
    out = in.Integer();
  } else if (in.IsNumber()) {
    out = in.Real();
  } else if (in.IsArray()) {
    out = JsonValue::array();
    in.BeginArray();
    while (in.NextElement()) Read(in, out.emplace_back());
  } else {
    // A repeated name keeps its first place and gets its last value.
    OrderedMap<std::string_view, JsonValue> members;  // the value itself looks for each name among all before it
    std::string_view name;
    in.BeginObject();
    while (in.NextMember(name)) Read(in, members[name]);
    out = JsonValue::object();
    auto& object = out.get_ref<JsonValue::object_t&>();
    object.reserve(members.size());
    for (auto& [key, value] : members) object.emplace_back(key, std::move(value));
  }
}

}  // namespace engine

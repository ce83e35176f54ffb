// What an event says about its happening: the members that its type prescribes, then any number of free keys.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/JsonValue.h"

namespace Tallix {

using Text = std::optional<std::string>;  // none is written as null

// A text, a number, a flag, a date, a named choice, or nothing.
class EventValue {
 public:
  EventValue() = default;
  template <class T>
  EventValue(const T& value) : m_json(ToJson(value)) {}
  operator const engine::JsonValue&() const { return m_json; }

 private:
  template <class T>
  static engine::JsonValue ToJson(const T& value) {
    if constexpr (std::is_enum_v<T>) {
      return std::string(engine::EnumName(value));
    } else {
      return value;
    }
  }
  template <class T>
  static engine::JsonValue ToJson(const std::optional<T>& value) {
    return value ? ToJson(*value) : engine::JsonValue();
  }
  static engine::JsonValue ToJson(const engine::DateTime& value) { return value.ToIso(); }
  // What the JSON library marks as unreadable has no text, and would spoil the whole batch.
  static engine::JsonValue ToJson(const engine::JsonValue& value) {
    return value.is_discarded() ? engine::JsonValue() : value;
  }
  engine::JsonValue m_json;
};

class EventData {
 public:
  struct Member {
    Member() = default;
    Member(std::string name, const EventValue& value, bool isAlwaysWritten = true)
        : name(std::move(name)), value(value), isAlwaysWritten(isAlwaysWritten) {}
    std::string name;
    engine::JsonValue value;
    bool isAlwaysWritten = true;  // false: left out while it is null
    JSON_RECORD(Member, name, value, isAlwaysWritten)
  };

  EventData() = default;
  explicit EventData(std::vector<Member> members) { m_content.members = std::move(members); }

  void SetMember(std::string_view name, const EventValue& value);
  const engine::JsonValue& GetMember(std::string_view name) const;

  // Free keys. One that is added again keeps its place; one named like a member is written beside it.
  void Add(const std::string& key, const EventValue& value) { m_content.opaqueData[key] = value; }
  engine::JsonValue Get(const std::string& key) const;
  bool ContainsKey(const std::string& key) const { return m_content.opaqueData.contains(key); }

 private:
  friend engine::JsonCodec<EventData>;
  struct Content {
    std::vector<Member> members;
    engine::OrderedMap<std::string, engine::JsonValue> opaqueData;
    JSON_RECORD(Content, members, opaqueData)
  };
  Content m_content;
};

// A member that is written only once it is set.
inline EventData::Member IfSet(std::string name, const EventValue& value = {}) {
  return {std::move(name), value, false};
}

}  // namespace Tallix

// Services get one flat object. Our own file keeps members and free keys apart, and only that form can be read.
template <>
struct engine::JsonCodec<Tallix::EventData> {
  static void Read(JsonIn& in, Tallix::EventData& out) { ReadJson(in, out.m_content); }
  static void Write(std::string& out, const Tallix::EventData& data);
};

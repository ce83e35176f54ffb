// Records: plain structs that list their fields once and can then be read from and written to JSON.
//
//   struct BetTier {
//     int bet = 0;
//     float multiplier = 1;
//     JSON_RECORD(BetTier, bet, multiplier)
//   };
//   struct Stage : Document {
//     std::vector<BetTier> bets;
//     bool isDefault = false;
//     JSON_RECORD_FROM(Stage, Document, bets, (isDefault, "default"))   // a field whose name in the text differs
//   };
//   enum class Platform { all, android };
//   JSON_ENUM(Platform, all, android)   // outside of every class; read by name or number, written as a number
//
//   Stage stage = FromJson<Stage>(text);     // throws JsonError, which says what is wrong where
//   std::string text = ToJson(stage);
//
// A header that many files include only says that the list exists, and one source file holds it:
//
//   struct Stage : Document { ... JSON_LISTED_FROM(Document) };   // JSON_LISTED for a record without a base
//   JSON_FIELDS(Stage, bets, (isDefault, "default"))
//
// Unknown members are skipped, missing ones keep their defaults, null makes a field empty (std::optional tells empty
// and absent apart), members may come in any order. In Strict texts an unknown member is refused. A type with a form of
// its own specialises JsonCodec.
#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/ForEach.h"
#include "engine/base/JsonIn.h"
#include "engine/base/OrderedMap.h"

namespace engine {

template <class T>
struct JsonCodec;  // Read(JsonIn&, T&) and Write(std::string&, const T&)

struct JsonField {
  std::string_view name;
  void (*read)(JsonIn&, void* record);
  void (*write)(std::string&, const void* record);
};
struct NoJsonBase {};
template <class E>
struct JsonEnumNames;

template <class T>
void ReadJson(JsonIn& in, T& out) {
  JsonCodec<T>::Read(in, out);
}
template <class T>
void WriteJson(std::string& out, const T& value) {
  JsonCodec<T>::Write(out, value);
}

template <class T>
T FromJson(std::string text, JsonIn::Mode mode = JsonIn::Lenient) {
  JsonIn in(std::move(text), mode);
  T value{};
  ReadJson(in, value);
  return value;
}
template <class T>
std::string ToJson(const T& value) {
  std::string out;
  WriteJson(out, value);
  return out;
}

void WriteJsonText(std::string& out, std::string_view text);
void WriteJsonNumber(std::string& out,
                     double number);  // the shortest text that reads back the same, with ".0" if whole
void WriteJsonNumber(std::string& out, float number);

// While one lives, more is written than JSON needs, for MsgPack.h: enumerations by name, and dates marked as such.
struct RichJson {
  static constexpr const char* kDate = "\001date";
  static inline thread_local bool isOn = false;
  RichJson() : m_before(std::exchange(isOn, true)) {}
  ~RichJson() { isOn = m_before; }
  RichJson(const RichJson&) = delete;

 private:
  bool m_before;
};

// ---------- how the macros work
template <class M>
struct MemberOf;
template <class C, class T>
struct MemberOf<T C::*> {
  using Class = C;
};
template <auto M>
void ReadJsonMember(JsonIn& in, void* record) {
  ReadJson(in, static_cast<typename MemberOf<decltype(M)>::Class*>(record)->*M);
}
template <auto M>
void WriteJsonMember(std::string& out, const void* record) {
  WriteJson(out, static_cast<const typename MemberOf<decltype(M)>::Class*>(record)->*M);
}

#define JSON_FIELD_(field)                                                                \
  engine::JsonField{NAME_TEXT(field), &engine::ReadJsonMember<&Self::NAME_MEMBER(field)>, \
                    &engine::WriteJsonMember<&Self::NAME_MEMBER(field)>},
#define JSON_RECORD_FROM(Type, Base, ...)                                                                  \
  using JsonBase = Base;                                                                                   \
  static std::span<const engine::JsonField> JsonFields() {                                                 \
    using Self = Type;                                                                                     \
    static constexpr auto fields = std::to_array<engine::JsonField>({FOR_EACH(JSON_FIELD_, __VA_ARGS__)}); \
    return fields;                                                                                         \
  }
#define JSON_RECORD(Type, ...) JSON_RECORD_FROM(Type, engine::NoJsonBase, __VA_ARGS__)
#define JSON_LISTED_FROM(Base) \
  using JsonBase = Base;       \
  static std::span<const engine::JsonField> JsonFields();
#define JSON_LISTED JSON_LISTED_FROM(engine::NoJsonBase)
#define JSON_FIELDS(Type, ...)                                                                             \
  std::span<const engine::JsonField> Type::JsonFields() {                                                  \
    using Self = Type;                                                                                     \
    static constexpr auto fields = std::to_array<engine::JsonField>({FOR_EACH(JSON_FIELD_, __VA_ARGS__)}); \
    return fields;                                                                                         \
  }
// For a record that adds no field to its base.
#define JSON_RECORD_AS(Type, Base) \
  using JsonBase = Base;           \
  static std::span<const engine::JsonField> JsonFields() { return {}; }

#define JSON_ENUM_VALUE_(value) std::pair{std::string_view(NAME_TEXT(value)), Enum::NAME_MEMBER(value)},
#define JSON_ENUM(Type, ...)                                                                 \
  template <>                                                                                \
  struct engine::JsonEnumNames<Type> {                                                       \
    using Enum = Type;                                                                       \
    static constexpr auto values = std::to_array({FOR_EACH(JSON_ENUM_VALUE_, __VA_ARGS__)}); \
  };

template <class T>
concept JsonRecord = requires {
  T::JsonFields();
};

// Members mostly come in the order in which they are listed, so `next` hits nearly always.
const JsonField* FindJsonField(std::span<const JsonField> fields, std::string_view name, std::size_t& next);

template <class T>
bool ReadJsonField(std::string_view name, JsonIn& in, T& record, std::size_t* next) {
  if (auto* field = FindJsonField(T::JsonFields(), name, next[0])) {
    field->read(in, &record);
    return true;
  }
  if constexpr (!std::is_same_v<typename T::JsonBase, NoJsonBase>) {
    return ReadJsonField<typename T::JsonBase>(name, in, record, next + 1);
  }
  return false;
}
template <class T>
void WriteJsonFields(std::string& out, const T& record, char& separator) {
  if constexpr (!std::is_same_v<typename T::JsonBase, NoJsonBase>) {
    WriteJsonFields<typename T::JsonBase>(out, record, separator);
  }
  for (auto& field : T::JsonFields()) {
    out += separator;
    separator = ',';
    WriteJsonText(out, field.name);
    out += ':';
    field.write(out, &record);
  }
}

template <class E>
std::optional<E> EnumFromName(std::string_view name) {
  for (auto& [text, value] : JsonEnumNames<E>::values)
    if (text == name) return value;
  return {};
}
template <class E>
std::string_view EnumName(E wanted) {
  for (auto& [text, value] : JsonEnumNames<E>::values)
    if (value == wanted) return text;
  return {};
}

template <class T>
struct JsonCodec {
  static void Read(JsonIn& in, T& out) {
    if constexpr (JsonRecord<T>) {
      if (in.TakeNull()) return void(out = T{});
      std::size_t next[8] = {};
      std::string_view name;
      in.BeginObject();
      while (in.NextMember(name))
        if (!ReadJsonField(name, in, out, next) && in.IsStrict()) in.Fail("there is no such field");
    } else if constexpr (std::is_enum_v<T>) {
      if (in.TakeNull()) return void(out = T{});
      if (!in.IsText()) return void(out = T(in.Integer(INT32_MIN, UINT32_MAX)));
      std::string name = in.Text();
      if (auto value = EnumFromName<T>(name)) return void(out = *value);
      if (in.IsStrict() || name.find_first_not_of("-0123456789") != std::string::npos || name.empty())
        in.Fail("there is no value named \"" + name + "\"");
      out = T(in.Integer(INT32_MIN, UINT32_MAX));
    } else if constexpr (std::is_same_v<T, bool>) {
      out = in.TakeNull() ? false : in.Bool();
    } else if constexpr (std::is_integral_v<T>) {
      using Limits = std::numeric_limits<T>;
      constexpr auto kMax = sizeof(T) < 8 || std::is_signed_v<T> ? std::int64_t(Limits::max()) : INT64_MAX;
      out = in.TakeNull() ? T{} : T(in.Integer(std::int64_t(Limits::min()), kMax));
    } else {
      static_assert(std::is_floating_point_v<T>, "this type has no JSON form: list its fields or specialise JsonCodec");
      out = in.TakeNull() ? T{} : T(in.Real());
    }
  }
  static void Write(std::string& out, const T& value) {
    if constexpr (JsonRecord<T>) {
      char separator = '{';
      WriteJsonFields(out, value, separator);
      if (separator == '{') out += '{';
      out += '}';
    } else if constexpr (std::is_same_v<T, bool>) {
      out += value ? "true" : "false";
    } else if constexpr (std::is_floating_point_v<T>) {
      WriteJsonNumber(out, value);
    } else {
      if constexpr (std::is_enum_v<T>)
        if (auto name = RichJson::isOn ? EnumName(value) : ""; !name.empty()) return WriteJsonText(out, name);
      out += std::to_string(std::int64_t(value));
    }
  }
};

template <>
struct JsonCodec<std::string> {
  static void Read(JsonIn& in, std::string& out) { in.TakeNull() ? out.clear() : void(out = in.Text()); }
  static void Write(std::string& out, const std::string& value) { WriteJsonText(out, value); }
};

template <class T>
struct JsonCodec<std::optional<T>> {
  static void Read(JsonIn& in, std::optional<T>& out) { in.TakeNull() ? out.reset() : ReadJson(in, out.emplace()); }
  static void Write(std::string& out, const std::optional<T>& value) {
    value ? WriteJson(out, *value) : void(out += "null");
  }
};

template <class T>
struct JsonCodec<std::shared_ptr<T>> {
  static void Read(JsonIn& in, std::shared_ptr<T>& out) {
    if (in.TakeNull()) return out.reset();
    auto made = std::make_shared<std::remove_const_t<T>>();
    ReadJson(in, *made);
    out = std::move(made);
  }
  static void Write(std::string& out, const std::shared_ptr<T>& value) {
    value ? WriteJson<std::remove_const_t<T>>(out, *value) : void(out += "null");
  }
};

template <class T>
struct JsonCodec<std::vector<T>> {
  static void Read(JsonIn& in, std::vector<T>& out) {
    out.clear();
    if (in.TakeNull()) return;
    constexpr std::size_t kMostReserved = 4096;  // a long list of nothing mustn't take all memory
    out.reserve(std::min(in.BeginArray(), kMostReserved));
    while (in.NextElement()) ReadJson(in, out.emplace_back());
  }
  static void Write(std::string& out, const std::vector<T>& list) {
    out += '[';
    bool first = true;
    for (const T& element : list) {
      if (!std::exchange(first, false)) out += ',';
      WriteJson(out, element);
    }
    out += ']';
  }
};

// Keys are texts, whole numbers or enumerations.
template <class Map>
struct JsonMapCodec {
  using Key = typename Map::key_type;
  static void Read(JsonIn& in, Map& out) {
    out.clear();
    if (in.TakeNull()) return;
    in.BeginObject();
    std::string_view name;
    while (in.NextMember(name)) ReadJson(in, out[KeyOf(in, name)]);
  }
  static void Write(std::string& out, const Map& map) {
    out += '{';
    bool first = true;
    for (auto& [key, value] : map) {
      if (!std::exchange(first, false)) out += ',';
      WriteJsonText(out, TextOf(key));
      out += ':';
      WriteJson(out, value);
    }
    out += '}';
  }

 private:
  static Key KeyOf(JsonIn& in, std::string_view name) {
    if constexpr (std::is_same_v<Key, std::string>) {
      return std::string(name);
    } else {
      if constexpr (std::is_enum_v<Key>)
        if (auto value = EnumFromName<Key>(name)) return *value;
      try {
        std::size_t end = 0;
        auto number = std::stoll(std::string(name), &end);
        if (end == name.size()) return Key(number);
      } catch (const std::logic_error&) {
      }
      in.Fail("this key is no number");
    }
  }
  static std::string TextOf(const Key& key) {
    if constexpr (std::is_same_v<Key, std::string>) {
      return key;
    } else {
      if constexpr (std::is_enum_v<Key>)
        if (auto name = EnumName(key); !name.empty()) return std::string(name);
      return std::to_string(std::int64_t(key));
    }
  }
};
template <class K, class V>
struct JsonCodec<std::map<K, V>> : JsonMapCodec<std::map<K, V>> {};
template <class K, class V>
struct JsonCodec<OrderedMap<K, V>> : JsonMapCodec<OrderedMap<K, V>> {};

}  // namespace engine

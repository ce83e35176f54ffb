// A map for scene and asset data, which can hold lists but no maps: while it is stored, it is two lists of equal
// length.
#pragma once
#include <fmt/format.h>
#include <stdexcept>

#include "engine/base/Record.h"

// Wraps an ordered map so that it is written as a list of keys and a list of values, where equal
// positions belong together. The codec below builds the two lists from the map to write it, and
// fills the map again through Add when it reads.
template <class Key, class Value>
class SerializableDictionary {
 public:
  engine::OrderedMap<Key, Value> Data;

  int Count() const { return int(Data.size()); }
  bool ContainsKey(const Key& k) const { return Data.contains(k); }
  // Refuses a second value for a key instead of replacing the first. Reading goes through here
  // too, so a key that is stored twice throws.
  void Add(const Key& k, Value v) {
    if (ContainsKey(k)) throw std::invalid_argument("the key is there already");
    Data[k] = std::move(v);
  }
  void Remove(const Key& k) { Data.erase(k); }
  const Value& operator[](const Key& k) const { return Data.at(k); }  // throws without the key
  std::vector<Key> Keys() const { return Stored(Data).keys; }

 private:
  // The codec needs the private Stored, which no one else should depend on.
  friend engine::JsonCodec<SerializableDictionary>;
  struct Stored {
    std::vector<Key> keys;
    std::vector<Value> values;
    JSON_RECORD(Stored, keys, values)

    Stored() = default;
    explicit Stored(const engine::OrderedMap<Key, Value>& map) {
      for (auto& [k, v] : map) {
        keys.push_back(k);
        values.push_back(v);
      }
    }
  };
};

template <class Key, class Value>
struct engine::JsonCodec<SerializableDictionary<Key, Value>> {
  using Dictionary = SerializableDictionary<Key, Value>;
  static void Write(std::string& out, const Dictionary& value) {
    WriteJson(out, typename Dictionary::Stored(value.Data));
  }
  static void Read(JsonIn& in, Dictionary& out) {
    typename Dictionary::Stored stored;
    ReadJson(in, stored);
    // What is read replaces the old entries and isn't merged with them.
    out.Data.clear();
    // The loop below takes values by the position of their key, so three keys with two values must
    // be refused first.
    if (stored.keys.size() != stored.values.size()) {
      in.Fail(
          fmt::format("there are {} keys and {} values after deserialization. Make sure that both key and value types "
                      "are serializable.",
                      stored.keys.size(), stored.values.size()));
    }
    for (std::size_t i = 0; i < stored.keys.size(); ++i) out.Add(stored.keys[i], std::move(stored.values[i]));
  }
};

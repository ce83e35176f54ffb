// The base of all payloads of events: keys and values in the order of the constructor. An empty one says nothing.
#pragma once
#include "analytics/events/EventData.h"
#include "engine/base/Log.h"

class CasualTallixData {
 public:
  using Text = Tallix::Text;
  using EventValue = Tallix::EventValue;
  using Pair = std::pair<std::string, EventValue>;

  CasualTallixData() = default;
  std::vector<std::string> GetKeys() const {
    std::vector<std::string> keys;
    for (auto& [key, value] : m_extraData) keys.push_back(key);
    return keys;
  }
  engine::JsonValue GetData(const std::string& key) const {
    if (auto* value = m_extraData.Find(key)) return *value;
    engine::LogError("CasualTallixData: Error missing key: {}", key);
    return {};
  }

 protected:
  CasualTallixData(std::initializer_list<Pair> pairs) {
    for (auto& [key, value] : pairs) Add(key, value);
  }
  // For long ones: a record's own list of fields gives the keys.
  template <engine::JsonRecord Facts>
  explicit CasualTallixData(const Facts& facts) {
    auto values = engine::ParseJsonValue(engine::ToJson(facts));
    for (auto& [key, value] : values.items()) Add(key, value);
  }
  // A key that is there already keeps its value.
  void Add(const std::string& key, const EventValue& value) {
    if (!m_extraData.contains(key)) m_extraData[key] = value;
  }

 private:
  engine::OrderedMap<std::string, engine::JsonValue> m_extraData;
};

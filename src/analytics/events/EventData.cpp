/*
 * Stores an event's declared members and free keys and writes them as JSON. Members can only be
 * changed, not added, after construction, while free keys are open.
 */
#include "analytics/events/EventData.h"

#include <algorithm>
#include <stdexcept>

namespace Tallix {

void EventData::SetMember(std::string_view name, const EventValue& value) {
  // The cast is allowed because this method isn't const, so the object isn't either; it lets both
  // directions share one search and its exception.
  const_cast<engine::JsonValue&>(GetMember(name)) = value;
}

const engine::JsonValue& EventData::GetMember(std::string_view name) const {
  auto found = std::ranges::find(m_content.members, name, &Member::name);
  if (found == m_content.members.end()) throw std::out_of_range("this event has no member " + std::string(name));
  return found->value;
}

engine::JsonValue EventData::Get(const std::string& key) const {
  auto* value = m_content.opaqueData.Find(key);
  // A missing key and a stored null look alike here; ContainsKey tells them apart.
  return value ? *value : engine::JsonValue();
}

}  // namespace Tallix

void engine::JsonCodec<Tallix::EventData>::Write(std::string& out, const Tallix::EventData& data) {
  auto& [members, opaqueData] = data.m_content;
  // This form keeps the two groups apart, as Read expects them.
  if (RichJson::isOn) return WriteJson(out, data.m_content);
  char separator = '{';
  auto write = [&](const std::string& name, const JsonValue& value) {
    // The first entry puts out the opening brace and each later one a comma. Type "rewarded", an
    // unset placement and a free key level of 3 give {"type":"rewarded","level":3}.
    out += std::exchange(separator, ',');
    WriteJsonText(out, name);
    out += ':';
    WriteJson(out, value);
  };
  for (auto& member : members)
    if (member.isAlwaysWritten || !member.value.is_null()) write(member.name, member.value);
  for (auto& [key, value] : opaqueData) write(key, value);
  // An unchanged separator means nothing was written, not even the opening brace.
  out += separator == '{' ? "{}" : "}";
}

// The base of every event type: it adds to the plain record what a type does on the event's way out.
#pragma once
#include "analytics/events/EventRecord.h"

namespace Tallix {

class RuntimeContext;

class BaseEvent : public EventRecord {
 public:
  virtual ~BaseEvent() = default;

  void Apply(const RuntimeContext& context);  // a new id, and who and where the player is now
  bool Validate();                            // an event that isn't valid is sent too, with what is wrong

  BaseEvent& AddEventData(const std::string& key, const EventValue& value);
  engine::JsonValue GetEventData(const std::string& key) const { return event_info.data.Get(key); }
  const std::string& Type() const { return event_info.type; }
  const std::string& Name() const { return event_info.name; }

 protected:
  BaseEvent(std::string type, std::string name, std::vector<EventData::Member> members = {});
  void Set(std::string_view member, const EventValue& value) { event_info.data.SetMember(member, value); }
  Text GetText(std::string_view member) const;
  template <class Number>
  Number GetNumber(std::string_view member) const {
    return event_info.data.GetMember(member).template get<Number>();
  }

 private:
  virtual void ApplyCustomData(const RuntimeContext& /*context*/) {}
  virtual bool ValidateChild() { return true; }
};

// Of any type and name; all it says are free keys.
class GenericEvent : public BaseEvent {
 public:
  GenericEvent(std::string type, std::string name) : BaseEvent(std::move(type), std::move(name)) {}
};

}  // namespace Tallix

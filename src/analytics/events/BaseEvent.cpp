/*
 * Fills in and checks what every event has in common. A type's constructor fixes its members,
 * Apply adds identity and context and lets the type add its own, and Validate records the verdict.
 * Apply has to run before Validate, or the checks see an event without user, app and device.
 */
#include "analytics/events/BaseEvent.h"

#include "analytics/events/EventValidator.h"
#include "analytics/events/RuntimeContext.h"
#include "engine/base/Guid.h"

namespace Tallix {

BaseEvent::BaseEvent(std::string type, std::string name, std::vector<EventData::Member> members) {
  event_info = {std::move(type), std::move(name), EventData(std::move(members))};
}

void BaseEvent::Apply(const RuntimeContext& context) {
  schema_version = context.schemaVersion;
  // Each call makes a new id, so an event object that is sent twice counts as two events.
  event_id = engine::NewGuid();
  user = {context.GetUserId(),
          {context.sessionId, context.GetLevel(), context.GetXP(), context.GetSoftCurrency(), context.GetHardCurrency(),
           context.GetContext()}};
  log_source = "client";
  app = {context.appVersion, std::string(engine::EnumName(context.game)),
         std::string(engine::EnumName(context.environment))};
  // These values are matched to the fields by position alone; two texts that change places would
  // still compile.
  device = {context.GetAdid(),      context.GetIdfa(), context.GetIfv(),
            context.GetAndroidId(), context.userAgent, context.deviceId,
            context.GetAdjustId(),  context.GetKova(), std::string(engine::EnumName(context.platform))};
  offline = !context.IsOnline();
  ApplyCustomData(context);
}

bool BaseEvent::Validate() {
  // If the common checks fail, ValidateChild isn't run, so the type's own findings are then
  // missing.
  return log_validation.valid_on_client = EventValidator::IsBaseValid(*this) && ValidateChild();
}

BaseEvent& BaseEvent::AddEventData(const std::string& key, const EventValue& value) {
  event_info.data.Add(key, value);
  return *this;
}

// Gives none for null and for any value that isn't a text, such as a number; a name the type
// didn't declare throws.
Text BaseEvent::GetText(std::string_view member) const {
  auto& value = event_info.data.GetMember(member);
  return value.is_string() ? Text(value.get<std::string>()) : Text();
}

}  // namespace Tallix

// A finished event, as it waits, is stored and is sent.
#pragma once
#include <cstdint>
#include <memory>

#include "analytics/events/EventData.h"

namespace Tallix {

struct LogValidation {
  bool valid_on_client = false;
  Text client_error_message;
  LogValidation& addClientErrorMessage(std::string_view message);
  JSON_RECORD(LogValidation, valid_on_client, client_error_message)
};

struct App {
  enum GameName { zentaro = 8 };  // the service knows many games
  enum EnvironmentName { production, staging, sandbox, preprod, design, development };
  std::string version;
  std::string name;
  std::string environment;
  JSON_RECORD(App, version, name, environment)
};

enum class PlatformName { android, iphone, ipad, amazon, facebook };

struct Device {
  Text adid, idfa, ifv, android_id, user_agent, device_id, adjust_id, kova;
  std::string platform;
  JSON_RECORD(Device, adid, idfa, ifv, android_id, user_agent, device_id, adjust_id, kova, platform)
};

struct UserState {
  std::string session_id;
  int level = 0;
  std::int64_t xp = 0;
  std::int64_t soft_currency = 0;
  std::int64_t hard_currency = 0;
  std::shared_ptr<const engine::JsonValue> context;  // the context's own map: a waiting event follows its changes
  JSON_RECORD(UserState, session_id, level, xp, soft_currency, hard_currency, context)
};

struct User {
  Text id;
  UserState state;
  JSON_RECORD(User, id, state)
};

struct EventInfo {
  std::string type;
  std::string name;
  EventData data;
  JSON_RECORD(EventInfo, type, name, data)
};

struct EventRecord {
  std::string event_time;
  bool server_time = false;  // the time is the server's
  float delta_time = 0;      // seconds since the program started
  Text schema_version;
  LogValidation log_validation;
  std::string event_id;
  Text log_source;
  App app;
  Device device;
  User user;
  bool offline = false;
  EventInfo event_info;
  JSON_RECORD(EventRecord, event_time, server_time, delta_time, schema_version, log_validation, event_id, log_source,
              app, device, user, offline, event_info)
};

// The JSON text in plain ASCII, as the services want it: line separators are escaped, any other character becomes "?".
std::string ToAscii(std::string_view json);

}  // namespace Tallix

JSON_ENUM(Tallix::App::GameName, zentaro)
JSON_ENUM(Tallix::App::EnvironmentName, production, staging, sandbox, preprod, design, development)
JSON_ENUM(Tallix::PlatformName, android, iphone, ipad, amazon, facebook)

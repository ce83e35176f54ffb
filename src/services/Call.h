// What a client asked, and what it gets.
#pragma once
#include <cstdint>
#include <map>
#include <stdexcept>
#include <string>

#include "engine/base/JsonValue.h"
#include "engine/platform/WebFetch.h"

namespace services {

// Thrown by an endpoint; becomes the error record that every failed reply carries.
struct ServiceError : std::runtime_error {
  ServiceError(int status, const std::string& message, int vexoStatus = -1, std::string vexoMessage = "")
      : std::runtime_error(message), status(status), vexoStatus(vexoStatus), vexoMessage(std::move(vexoMessage)) {}
  int status;
  int vexoStatus;
  std::string vexoMessage;
};

struct Call {
  std::string method;
  std::string path;   // decoded, without the query
  std::string query;  // as it was sent
  engine::WebFetch::Headers headers;
  std::string body;
  std::map<std::string, std::string> fields;  // of the query, and the parts of the path that the pattern names

  const std::string& Field(const std::string& name) const {
    auto found = fields.find(name);
    if (found == fields.end()) throw ServiceError(400, "the field \"" + name + "\" is missing");
    return found->second;
  }
  // The body as a record, or as an engine::JsonValue. A text that is none is answered with what is wrong where.
  template <class T = engine::JsonValue>
  T Body() const {
    return engine::FromJson<T>(body);
  }
};

// Sums of what clients send stop here: above, not every reader of JSON gets the number that was written.
inline constexpr std::int64_t kMostPoints = std::int64_t(1) << 53;

struct Reply {
  Reply(std::string json = "{}") : body(std::move(json)) {}
  std::string body;
  int status = 200;
  std::string type = "application/json";
  std::map<std::string, std::string> headers;
};

}  // namespace services

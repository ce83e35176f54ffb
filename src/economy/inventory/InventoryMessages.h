// What the inventory service answers.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/JsonValue.h"

namespace Inventory {

struct InventoryTokenPayload {
  std::string token;
  JSON_RECORD(InventoryTokenPayload, token)
};

// One change that the service decided on. The store only keeps it; the game applies it, in the wallet at once or
// through the player's inbox.
struct InventoryRevision {
  std::string id;
  std::string item_reference;
  std::string attribute;
  engine::JsonValue value;
  std::optional<int> upper_bound;
  std::optional<int> lower_bound;
  int reason = 0;
  bool IsGift() const { return reason < 1; }  // goes to the inbox
  JSON_RECORD(InventoryRevision, id, item_reference, attribute, value, upper_bound, lower_bound, reason)
};

struct InventoryRevisionResponse {
  std::string token;
  std::vector<InventoryRevision> revisions;
  JSON_RECORD(InventoryRevisionResponse, token, revisions)
};

// Why a batch was refused.
struct InventoryErrorObject {
  std::int64_t timestamp = 0;
  std::string status;
  std::string message;
  JSON_RECORD(InventoryErrorObject, timestamp, status, message)
};

}  // namespace Inventory

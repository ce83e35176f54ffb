// Rounds, each by its own id.
#pragma once
#include "analytics/events/BaseEvent.h"

namespace Tallix {

// Each of the three events here has the type "match" and puts the id under match_id, so the events
// of one round can be joined if the caller gives them the same id.
class MatchStart : public BaseEvent {
 public:
  explicit MatchStart(const std::string& matchId) : BaseEvent("match", "start", {{"match_id", matchId}}) {}
};

class MatchEnd : public BaseEvent {
 public:
  explicit MatchEnd(const std::string& matchId) : BaseEvent("match", "end", {{"match_id", matchId}}) {}
};

class MatchAction : public BaseEvent {
 public:
  MatchAction(const std::string& matchId, const Text& actionName)
      : BaseEvent("match", "action", {{"match_id", matchId}, {"action_name", actionName}}) {}
};

}  // namespace Tallix

// The A/B tests that the player takes part in.
#pragma once
#include "analytics/events/EventValidator.h"

namespace Tallix {

struct Assignment {
  Text experiment_name;
  Text assigned_group;
  Text session_treatment;
  Text test_state;
  // Lets ABAssignment fill its array straight from the vector: each Assignment turns into one
  // object with these four keys.
  operator engine::JsonValue() const {
    return {{"experiment_name", EventValue(experiment_name)},
            {"assigned_group", EventValue(assigned_group)},
            {"session_treatment", EventValue(session_treatment)},
            {"test_state", EventValue(test_state)}};
  }
};

class ABAssignment : public BaseEvent {
 public:
  // An empty vector gives an empty array.
  explicit ABAssignment(const std::vector<Assignment>& assignments)
      : BaseEvent("ab_test", "assignment",
                  {{"experiment_assignments", engine::JsonValue::array_t(assignments.begin(), assignments.end())}}) {}
};

// An event for a single experiment; unlike ABAssignment it has a rule of its own, which wants both
// the experiment and the group to be set and not empty.
class ABJoin : public BaseEvent {
 public:
  ABJoin(const Text& experimentName, const Text& experimentGroup)
      : BaseEvent("ab_test", "join_experiment",
                  {{"experiment_name", experimentName}, {"experiment_group", experimentGroup}}) {}
  Text getExperimentName() const { return GetText("experiment_name"); }
  Text getExperimentGroup() const { return GetText("experiment_group"); }

 private:
  bool ValidateChild() override { return EventValidator::IsABJoinValid(*this); }
};

}  // namespace Tallix

// What tests read of goals: "coins_100 60/100", with "!" for what is to be collected and " done" for what was.
#pragma once
#include <fmt/format.h>

#include "events/goals/GoalPoolSet.h"

inline std::vector<std::string> Describe(const GoalChain::GoalList& goals) {
  std::vector<std::string> texts;
  for (auto& goal : goals) {
    const char* state = goal->m_isRedeemed ? " done" : goal->IsComplete() ? "!" : "";
    texts.push_back(
        fmt::format("{} {}/{}{}", goal->GetReference(), goal->GetClampedProgress(), goal->m_requiredProgress, state));
  }
  return texts;
}

/*
 * Looks up segments by reference and tests the player against their conditions, with the free
 * function Evaluates judging each one.
 */
#include "economy/player/UserSegments.h"

#include <algorithm>

std::shared_ptr<UserSegment> UserSegments::Create(const std::string& reference) {
  auto table = Data().UserSegments();
  auto record = table ? table->Get(reference) : nullptr;
  return record ? std::make_shared<UserSegment>(std::move(record)) : nullptr;
}

bool UserSegments::Evaluate(const std::string& reference) {
  auto segment = Get(reference);
  return segment && segment->Evaluates(*m_userProfiler);
}

// Stops at the first condition that fails, so the facts for later ones are not read and their
// errors not logged.
bool UserSegment::Evaluates(UserProfiler& profiler) const {
  auto& qualifiers = m_userSegment->bingoQualifiers;
  return qualifiers &&
         std::ranges::all_of(*qualifiers, [&](auto& qualifier) { return ::Evaluates(qualifier, profiler); });
}

// A record for a table of the test's own:
//
//   game.Data().Goals_2_4->SetDocuments({Named<RDGoal>("win", [](auto& goal) { goal.baseRequirement = 5; })});
#pragma once
#include <functional>
#include <string>

template <class Record>
Record Named(const std::string& reference, std::function<void(Record&)> fill = {}) {
  Record record;
  record.reference = reference;
  if (fill) fill(record);
  return record;
}

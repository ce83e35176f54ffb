// Groups of players, described by conditions on what is known about them. Stores, events and tips ask whether the
// player belongs to one.
#pragma once
#include <algorithm>

#include "economy/player/UserProfiler.h"
#include "refdata/DepotController.h"
#include "refdata/records/PlayerRecords.h"

class UserSegment {
 public:
  explicit UserSegment(std::shared_ptr<const RDUserSegment> record) : m_userSegment(std::move(record)) {}
  virtual ~UserSegment() = default;
  // All conditions hold. An empty list is everybody, a record without one nobody.
  virtual bool Evaluates(UserProfiler& profiler) const;
  virtual bool IsValid() const { return m_userSegment->bingoQualifiers && !m_userSegment->bingoQualifiers->empty(); }

 private:
  std::shared_ptr<const RDUserSegment> m_userSegment;
};

class UserSegments : public TypedDepotController<RDUserSegment, UserSegment> {
 public:
  UserSegments(CasualDataStoreController* dataStoreController, UserProfiler* profiler)
      : TypedDepotController(dataStoreController), m_userProfiler(profiler) {}
  virtual bool Evaluate(const std::string& reference);  // false for one that doesn't exist
  // Whether the player belongs to all. One that doesn't exist keeps nobody out.
  template <class References>
  bool FitsAll(const References& references) {
    return std::ranges::all_of(references, [this](auto& reference) {
      const auto segment = Get(reference);
      return !segment || segment->Evaluates(*m_userProfiler);
    });
  }

 protected:
  std::shared_ptr<UserSegment> Create(const std::string& reference) override;

 private:
  UserProfiler* const m_userProfiler;
};

// Whether one condition holds. It compares only with the value of the fact's own kind.
bool Evaluates(const UserQualifier& qualifier, UserProfiler& profiler);
bool EvaluateValue(const UserQualifier& qualifier, UserProfiler& profiler);  // says nothing of one that asks nothing

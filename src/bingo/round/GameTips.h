// The tips shown while a round begins.
#pragma once

#include "economy/player/UserSegments.h"
#include "refdata/LMDepotController.h"

// A tip's record together with the segment of players it is meant for. The profiler is held by
// reference and must outlive the tip.
class GameTip {
 public:
  GameTip(std::shared_ptr<const RDGameTip> record, std::shared_ptr<const UserSegment> segment, UserProfiler& profiler)
      : m_gameTip(std::move(record)), m_userSegement(std::move(segment)), m_userProfiler(profiler) {}
  const std::string& Tip() const { return m_gameTip->tips; }
  const std::string& ImagePath() const { return m_gameTip->imagePath; }
  // Evaluated anew on each call, so the answer can change as the player's profile does, even
  // though the tip itself is kept.
  bool CanShowUser() const { return !m_userSegement || m_userSegement->Evaluates(m_userProfiler); }

 private:
  std::shared_ptr<const RDGameTip> m_gameTip;
  std::shared_ptr<const UserSegment> m_userSegement;  // none: for everybody
  UserProfiler& m_userProfiler;
};

class GameTips : public LMDepotController<RDGameTip> {
 public:
  GameTips(LMDataStoreController* dataStoreController, UserSegments* userSegments, UserProfiler* userProfiler)
      : LMDepotController(dataStoreController), m_userSegments(userSegments), m_userProfiler(userProfiler) {}
  std::shared_ptr<const GameTip> Get(const std::string& reference);
  std::shared_ptr<const GameTip> GetRandomGameTip();  // one of those for this player, or none

 private:
  // Neither pointer is owned. The profiler is dereferenced when a tip is built, so it must not be
  // null.
  UserSegments* const m_userSegments;
  UserProfiler* const m_userProfiler;
  Kept<const GameTip, ForGood> m_gameTips;
};

// How the live events read any record that schedules one.
#pragma once
#include <string>

#include "refdata/records/Ref.h"

struct IRDGameEvent {
  virtual ~IRDGameEvent() = default;
  virtual std::string GetScheduleReference() const = 0;
  virtual Refs<RDUserSegment> GetUserSegmentReferences() const = 0;  // the player must be in all of them
  virtual std::string GetHudIconReference() const = 0;
  virtual std::string GetLobbyBannerReference() const = 0;
};

// The record's event can be opened for one player by a ticket.
struct IRDTicketEvent {
  virtual ~IRDTicketEvent() = default;
};

#define GAME_EVENT_ANSWERS(schedule, userSegments, hudIcon, lobbyBanner)                 \
  std::string GetScheduleReference() const override { return schedule; }                 \
  Refs<RDUserSegment> GetUserSegmentReferences() const override { return userSegments; } \
  std::string GetHudIconReference() const override { return hudIcon; }                   \
  std::string GetLobbyBannerReference() const override { return lobbyBanner; }

#pragma once
#include <optional>
#include <string>

#include "engine/platform/Database.h"

namespace services {

struct BoardPeriod {
  std::int64_t startTime, endTime, expiresAt;
  std::string source;  // who is ranked there
};
// What follows from the name of a board, "castle_dream|daily|1780012800", and the tables, so that nobody who posts
// first decides it for all others. None for a board that they don't know, as of an event that a player has opened by a
// ticket.
std::optional<BoardPeriod> FindBoardPeriod(engine::Database& database, const std::string& board);

}  // namespace services

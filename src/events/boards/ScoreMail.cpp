/*
 * Passes scores through an outbox to the scoreboard service. Send queues a score only for a valid
 * board, Join merges those that belong together, and Post checks the board's times before it posts
 * and tells the outbox how the delivery went.
 */
#include "events/boards/ScoreMail.h"

#include <algorithm>

#include "core/VexoMath.h"

ScoreMail::ScoreMail(ScoreboardController* scoreboards, Inventory::InventoryController& inventory)
    : m_scoreboards(scoreboards),
      m_scores({inventory, "open_scores", "scores"}, [this](auto& score, auto tell) { Post(score, tell); }) {}

bool ScoreMail::Score::Join(const Score& more) {
  if (more.board.name != board.name || more.entity != entity) return false;
  // Values add up while the newer data wins: 40 and then 25 become 65 with the second score's
  // data.
  value = VexoMath::Sum(value, more.value);
  data = more.data;
  return true;
}

void ScoreMail::Send(const LeaderboardDefinition& board, const std::string& entityID, const std::string& entityData,
                     int value) {
  if (board.IsValid()) m_scores.Add({"", board.GetScoreboard(), entityID, entityData, value});
}

void ScoreMail::Post(const Score& score, const Inventory::Outbox<Score>::Tell& tell) {
  const int now = m_scoreboards->GetTime();
  // The later of end and expiry counts: an end at 1000 and an expiry at 1600 refuse the score from
  // 1600 on. Without an expiry, -1 leaves the end to decide.
  const int forgotten = std::max(score.board.endTime, score.board.expiresAt.value_or(-1));
  if (forgotten <= now) return tell(Delivery::Refused);
  if (score.board.startTime > now) return tell(Delivery::Unknown);  // the device's clock was ahead
  m_scoreboards->PostEvent(
      {score.board}, score.entity, score.data, score.value, [tell](bool, auto& posted) { tell(posted.delivery); },
      false, {}, score.id);
}

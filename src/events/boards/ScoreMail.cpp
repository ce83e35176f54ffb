#include "events/boards/ScoreMail.h"

#include "engine/base/Guid.h"

void ScoreMail::Post(const LeaderboardDefinition& board, const std::string& entityID, const std::string& entityData,
                     int value) {
  if (!board.IsValid()) return;
  auto scores = m_scores.Read();
  scores.push_back({engine::NewGuid(), board.GetScoreboard(), entityID, entityData, value});
  m_scores.Write(scores);
  m_inventory.Save();
  Send(scores.back());
}

void ScoreMail::Send(const Score& score) {
  if (!m_underWay.insert(score.id).second) return;
  m_scoreboards->PostEvent({score.board}, score.entity, score.data, score.value,
                           engine::Bind(this,
                                        [this, id = score.id](bool success, const ScoreboardPostScoreResponse& posted) {
                                          m_underWay.erase(id);
                                          if (success && !posted.scoreboards.empty())
                                            Forget([&](auto& other) { return other.id == id; });
                                        }),
                           false, {}, score.id);
}

void ScoreMail::Forget(const std::function<bool(const Score& score)>& isDone) {
  auto scores = m_scores.Read();
  if (!std::erase_if(scores, isDone)) return;
  m_scores.Write(scores);
  m_inventory.Save();
}

void ScoreMail::Update(float deltaTime, int now) {
  constexpr float kBetweenLooks = 10;  // seconds
  if ((m_untilNextLook -= deltaTime) > 0 || !m_inventory.HasServiceAnswered()) return;
  m_untilNextLook = kBetweenLooks;
  Forget([&](auto& score) { return score.board.endTime <= now && !m_underWay.contains(score.id); });
  for (auto& score : m_scores.Read()) Send(score);
}

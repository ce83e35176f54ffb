#include "events/boards/ScoreMail.h"

#include "engine/base/Guid.h"

void ScoreMail::Send(const std::vector<Post>& posts) {
  std::vector<Score> added;
  for (auto& [board, entityID, entityData, value] : posts)
    if (board.IsValid()) added.push_back({engine::NewGuid(), board.GetScoreboard(), entityID, entityData, value});
  auto scores = m_scores.Read();
  scores.insert(scores.end(), added.begin(), added.end());
  m_scores.Write(scores);
  m_inventory.Save();
  for (auto& score : added) SendOne(score);
}

void ScoreMail::SendOne(const Score& score) {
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
  for (auto& score : m_scores.Read()) SendOne(score);
}

// Scores on their way to the boards: each arrives, and counts once, whatever the network does and whenever the game
// ends. Those of one frame belong together, such as a player's and his team's: all of them get there or none.
#pragma once
#include "competition/scoreboards/ScoreboardController.h"
#include "economy/inventory/Outbox.h"
#include "events/boards/LeaderboardDefinition.h"

class ScoreMail {
 public:
  ScoreMail(ScoreboardController* scoreboards, Inventory::InventoryController& inventory);
  void Send(const LeaderboardDefinition& board, const std::string& entityID, const std::string& entityData, int value);
  void Update(float deltaTime) { m_scores.Update(deltaTime); }
  bool IsBusy() const { return m_scores.IsBusy(); }

 private:
  struct Score {
    std::string id;
    ScoreboardDefinition board;
    std::string entity, data;
    int value = 0;
    bool Join(const Score& more);
    JSON_RECORD(Score, id, board, entity, data, value)
  };
  void Post(const Score& score, const Inventory::Outbox<Score>::Tell& tell);

  ScoreboardController* const m_scoreboards;
  Inventory::Outbox<Score> m_scores;
};

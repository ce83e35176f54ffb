// Scores that belong together on several boards, such as a player's and his team's: each arrives, and counts once,
// whatever the network does and whenever the game ends. They are kept with the player's items until the service has
// answered, which knows by their ids what it has counted.
#pragma once
#include <set>

#include "competition/scoreboards/ScoreboardController.h"
#include "economy/inventory/KeptNotes.h"
#include "events/boards/LeaderboardDefinition.h"

class ScoreMail : public engine::Living {
 public:
  ScoreMail(ScoreboardController* scoreboards, Inventory::InventoryController& inventory)
      : m_scoreboards(scoreboards), m_inventory(inventory) {}

  struct Post {
    LeaderboardDefinition board;
    std::string entityID, entityData;
    int value = 0;
  };
  void Send(const std::vector<Post>& posts);  // all of them or none, whenever the game ends
  void Update(float deltaTime, int now);      // sends again what got no answer, until its board is over

 private:
  struct Score {
    std::string id;
    ScoreboardDefinition board;
    std::string entity, data;
    int value = 0;
    JSON_RECORD(Score, id, board, entity, data, value)
  };
  void SendOne(const Score& score);
  void Forget(const std::function<bool(const Score& score)>& isDone);

  ScoreboardController* const m_scoreboards;
  Inventory::InventoryController& m_inventory;
  const Inventory::KeptNotes<std::vector<Score>> m_scores{m_inventory, "open_scores", "scores"};
  std::set<std::string> m_underWay;
  float m_untilNextLook = 0;
};

// A stage's best players beside a round: five rows, with the player among them.
#pragma once
#include "events/boards/LeaderboardDefinition.h"
#include "screens/leaderboard/LeaderboardListView.h"

class LumoraGame;
class StageData;

class LeaderboardPreviewItem : public engine::Component {
  COMPONENT(LeaderboardPreviewItem, engine::Component)
 public:
  static constexpr int mc_nDisplayRows = 5;
  // After a round, what is known of the board is out of date, and the new score is still on its way.
  void Setup(LumoraGame& game, const StageData& stageData, bool isAfterRound);

 protected:
  void OnFrame(float seconds) override;

 private:
  void RefreshLeaderboards();
  void ShowBoard(bool hasBoard);

  engine::Linked<engine::Object> m_LeaderboardPanel;
  engine::Handle<engine::Object> m_leaderboardAltPanel;  // in its place where there is no board
  engine::Linked<LeaderboardListView> m_players;
  std::vector<LeaderboardDefinition> m_leaderboard;  // one, or none
  engine::Handle<LumoraGame> m_game;
  float m_patience = 0;  // seconds left for an answer
  bool m_isAfterRound = false, m_isDue = false;
};

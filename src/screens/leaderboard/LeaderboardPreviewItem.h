// A stage's best players beside a round: five rows, with the player among them.
#pragma once
#include "events/boards/LeaderboardDefinition.h"
#include "screens/leaderboard/LeaderboardEntry.h"
#include "ui/widgets/LMButton.h"

class LumoraGame;
class StageData;

class LeaderboardPreviewItem : public engine::Component {
  COMPONENT(LeaderboardPreviewItem, engine::Component)
  HANDLERS(LeaderboardPreviewItem, OnFacebookConnectPressed)
 public:
  static constexpr int mc_nDisplayRows = 5;
  // After a round, what is known of the board is out of date, and the new score is still on its way.
  void Setup(LumoraGame& game, const StageData& stageData, bool isAfterRound);
  void OnFacebookConnectPressed();

 protected:
  void OnFrame(float seconds) override;

 private:
  void RefreshLeaderboards();
  void ShowLeaderboard(const Leaderboard& board, const std::string& userId);
  void AddEntry(const LeaderboardEntity* leader, bool isSelf);
  void ShowConnected(bool isConnected);

  engine::Linked<engine::Object> m_LeaderboardPanel;
  engine::Handle<engine::Object> m_leaderboardAltPanel;  // in its place where there is no board
  engine::Linked<engine::Object> m_leaderboardFBPanel;   // the way to take part
  engine::Linked<LMButton> m_fbConnectButton;
  engine::Linked<engine::Object> m_rows;
  engine::Template m_entryTemplate, m_highightedEntryTemplate;
  std::vector<engine::Handle<LeaderboardEntry>> m_entries;
  std::vector<LeaderboardDefinition> m_leaderboard;  // one, or none
  engine::Handle<LumoraGame> m_game;
  bool m_isAfterRound = false, m_isDue = false;
};

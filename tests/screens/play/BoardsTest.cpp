// From a guest who has never played to a place on the leaderboard.
#include <gmock/gmock.h>

#include "bingo/round/LMGameSummaryData.h"
#include "engine/draw/Text.h"
#include "kit/ServicesTest.h"
#include "screens/leaderboard/LeaderboardEntry.h"
#include "screens/play/Player.h"
#include "ui/texts/TextHelper.h"

namespace {

class BoardsPlayTest : public ServicesTest {
 protected:
  // The rows in sight: "1 Ann B. 5,000".
  std::vector<std::string> ReadRows() {
    std::vector<std::string> rows;
    for (auto* row : player.FindAll<LeaderboardEntry>()) {
      std::string words;
      for (const char* part : {"Rank", "Name", "Amount"})
        words += engine::FindInScope(row->GetObject(), part)->Get<engine::Text>()->GetText() + " ";
      // A space follows each part, even an empty one. A row without rank and amount thus starts
      // with one space and ends with two, as the test of the guest's row expects.
      rows.push_back(words);
    }
    return rows;
  }
  Player player{m_server};
};

}  // namespace

TEST_F(BoardsPlayTest, AGuestConnectsAndPlaysHimselfOntoTheBoard) {
  player.ComeToLobby();
  player.Connect();
  player.WaitFor("the board", [&] { return !ReadRows().empty(); });
  EXPECT_EQ(ReadRows().front(), " Play a game first!  ") << "above those who have";
  player.Pass(1);
  player.Tap("TopBar/Back");
  player.WaitFor("the lobby", [&] { return player.Scene() == "Lobby"; });
  player.Pass(3);
  player.ClosePopups();

  player.ChooseStage("Coconut Cove");
  player.StartRound(Cards::ByHand);
  player.PlayRound();
  // Kept now, because the same sum is looked for twice: beside the results and later on the board
  // in the lobby.
  const int won = Player::Game().m_lastGameSummary->GetTotalCoinsWon();
  ASSERT_GT(won, 0) << "a newcomer's first round is rigged";
  // The space before the number matters: without it, winnings of 5,000 would also match a row that
  // ends in 15,000. The one behind it comes from ReadRows.
  const auto hasOwnRow = [&] {
    for (auto& row : ReadRows())
      if (row.ends_with(" " + TextHelper::AddThousandsSeperators(won) + " ")) return true;
    return false;
  };
  player.WaitFor("the player's place beside the results", hasOwnRow);
  // Leaves time for the popup to come up before the way to the lobby is taken.
  player.Pass(10);  // his first level-up
  player.GoToLobby();
  player.Tap("Bottom/Top");
  player.WaitFor("the player's place among all", hasOwnRow);
}

/*
 * Gives tests a round whose cards and balls are known in advance and records what the round
 * reports. FixedRound replaces the card generator and configures itself on construction; its view,
 * heard, turns callbacks into lines of text, and its summary keeps the collected tiles and counts.
 * A test then calls balls or daubs cells and compares heard.Take() with the lines it expects. Take
 * empties the list, so a comparison covers only what came after the last one.
 */
#pragma once
#include <algorithm>
#include <fmt/format.h>

#include "bingo/rules/GameLogic.h"
#include "bingo/rules/StandardCardGenerator.h"

// Writes down what a round tells, one short line each.
class HeardEvents : public IGameLogicViewBinding {
 public:
  std::vector<std::string> events;
  std::vector<std::string> Take() { return std::exchange(events, {}); }

 private:
  template <class... Args>
  void Add(fmt::format_string<Args...> text, Args&&... args) {
    events.push_back(fmt::format(text, std::forward<Args>(args)...));
  }
  static std::string Name(const CardCellData& cell) { return fmt::format("{}{}", "BINGO"[cell.m_column], cell.m_row); }

  void OnPowerupsRolled(const std::vector<PowerupData>& powerups) override { Add("rolled {}", powerups.size()); }
  void OnPowerupActivated(const PowerupData& powerup) override { Add("fires {}", powerup.m_powerupItemName); }
  void OnNextPowerupReady(const PowerupData* powerup) override {
    Add("next {}", powerup ? powerup->m_powerupItemName : "none");
  }
  void OnPowerupLevelChanged(const PowerupData& powerup) override {
    Add("level {} {}", powerup.m_powerupItemName, powerup.m_powerupLevel);
  }
  void OnCardStateChanged(CardData& card) override { Add("card {} has {}", card.m_cardIndex, card.GetBingoCount()); }
  void OnCellRewardAdded(CardCellData& cell) override { Add("tile {}", Name(cell)); }
  void OnBingosChanged(int count) override { Add("bingos {}", count); }
  // A last call of 73, 74 and 75 gives "ball 73+2 then 0": the first number, how many came with
  // it, and how many balls are announced next. The call must hold at least one ball.
  void OnBallCalled(std::span<const BallData> balls, std::span<const BallData> next) override {
    Add("ball {}+{} then {}", balls[0].m_callNumber, balls.size() - 1, next.size());
  }
  void OnCellStateChanged(CardCellData& cell, bool) override { Add("cell {} {}", Name(cell), int(cell.m_cellState)); }
  void OnBingoCellRewardCollected(CardCellData& cell) override { Add("collected {}", Name(cell)); }
};

class CountedSummary : public GameSummaryData {
 public:
  std::vector<CardCellReward::Type> rewards;
  int bingos = 0, jackpots = 0;
  void AddCardCellRewards(int, const CellRewards& tiles) override {
    for (auto& tile : tiles) rewards.push_back(tile->m_type);
  }
  // Keeps the total of whichever card reported last, while jackpots add up.
  void UpdateTotalBingos(int, int total) override { bingos = total; }
  void RecordJackpotTile(int count) override { jackpots += count; }
  int GetJackpotTileCount() override { return jackpots; }
};

// A round on known cards: every column holds the first numbers it owns, from the top down (B 1 to 5, I 16 to 20, ...).
// The given balls come first, all others after them.
class FixedRound final : public GameLogic {
 public:
  // The base class gets heard before that member is constructed, so it may only keep the
  // reference. Configure waits for the body, where the members exist and a virtual call reaches
  // CreateCardGenerator of this class.
  explicit FixedRound(const GameLogicConfig& config, std::vector<int> balls = {})
      : GameLogic(heard), m_balls(std::move(balls)) {
    Configure(std::make_shared<GameLogicConfig>(config), summary, m_random);
    // Drops what setting up the round reported, so a test starts with an empty list.
    heard.Take();
  }
  CardData& Card(int index = 0) { return *m_gameData->m_bingoCards[index]; }
  CardCellData& Cell(int column, int row) { return Card().m_cells[column][row]; }
  void Call(int balls) {
    while (balls-- > 0) m_gameData->CallBall();
  }

  HeardEvents heard;
  std::shared_ptr<CountedSummary> summary = std::make_shared<CountedSummary>();

 private:
  class Generator : public StandardCardGenerator {
   public:
    Generator(GameData& round, std::vector<int> balls) : StandardCardGenerator(round), m_balls(std::move(balls)) {}
    void ConfigureCards() override {
      std::vector<CardGeneratorCell> cells;
      // Row by row, so column 4, row 2 gets 4 * 15 + 2 + 1 = 63.
      for (int row = 0; row < m_grid.rows; ++row)
        for (int column = 0; column < m_grid.columns; ++column) cells.push_back({column * 15 + row + 1});
      for (int i = 0; i < m_gameConfig.m_totalCards; ++i)
        m_round.m_bingoCards.push_back(std::make_unique<CardData>(m_round, i, 0, cells));
      // With 3 and 18 given, the order becomes 3, 18, 1, 2, 4 and so on; a number already given
      // isn't added twice.
      for (int number = 1; number <= kBallCount; ++number)
        if (std::find(m_balls.begin(), m_balls.end(), number) == m_balls.end()) m_balls.push_back(number);
      ConfigureBalls(m_balls);
    }

   private:
    std::vector<int> m_balls;
  };
  std::unique_ptr<StandardCardGenerator> CreateCardGenerator() override {
    return std::make_unique<Generator>(*m_gameData, m_balls);
  }

  std::vector<int> m_balls;
  engine::SeededRandom m_random{1};
};

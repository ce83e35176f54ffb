// A round played to its end in no time, paid for and paid out by the game's own rules. Every number is daubed, and
// every balloon clicked.
#pragma once
#include <cmath>
#include <cstdlib>

#include "bingo/bonus/BonusRoundLogic.h"
#include "kit/RoundGame.h"

struct Played {
  double cost = 0;
  double bingos = 0, tiles = 0;  // of the round itself: for bingos; for tiles and jackpots
  double bonus = 0;              // of its bonus game
  double mastery = 0;            // for pieces that have no place any more
  double seconds = 0;            // on the clock, with the waits before and after
  int jackpots = 0;              // tiles that were won
  double Won() const { return bingos + tiles + bonus + mastery; }
};

// The coins among what the inventory was told in this round.
template <class Game>
double CoinsFor(Game& game, std::string_view event) {
  double coins = 0;
  for (auto& line : game->transactions)
    if (line.starts_with("coins ") && line.find(event) != line.npos) coins += std::atof(line.c_str() + 6);
  return coins;
}

// Pays it, and answers the coins.
inline int PlayBonusGame(const std::shared_ptr<BonusRoundLogicConfig>& bonus) {
  const auto summary = std::make_shared<BonusRoundSummaryData>(*LumoraGame::Get(), bonus);
  std::unique_ptr<BonusRoundLogic> game;
  if (bonus->m_type == BonusRoundLogicConfig::BonusGameType::FiftyFifty)
    game = std::make_unique<LMFiftyFiftyLogic>(bonus, summary, BonusRoundLogic::OnRoundEnded());
  else
    game = std::make_unique<LMPrizeWheelLogic>(bonus, summary, BonusRoundLogic::OnRoundEnded());
  while (game->IsReady() && game->StartRound()) game->Update();
  summary->PayoutGameWinnings();
  return summary->GetCoinPayout();
}

template <class Game>
Played PlayRound(Game& game, const std::string& stage, int cardOption, int betTier) {
  game->transactions.clear();
  const auto config = game.Choose(stage, cardOption, betTier);
  config->m_bEnableAutoDaub = true;
  const auto summary = std::make_shared<LMGameSummaryData>(config);
  game->m_inventory->Transaction("coins", -config->TotalCurrencyCost(), "match_start", stage);

  IGameLogicViewBinding nobody;
  LMGameLogic logic(nobody);
  logic.Configure(config, summary);
  logic.SetGameState(LMGameLogic::GameState::InProgress);
  int calls = 0;
  while (logic.m_gameData->GetTotalPlayerBingos() < logic.m_gameData->GetMaxPlayerBingos() &&
         logic.m_gameData->CallBall())
    ++calls;
  logic.SetGameState(LMGameLogic::GameState::RoundOver);
  for (auto [card, bingos] : summary->GetAllBingos()) summary->AwardClickReward(bingos);
  game->m_lastGameSummary = summary;
  game->m_inventory->Transaction("games_played", 1, "played_game", stage);
  summary->FinalizeRoundData();
  summary->PayoutGameWinnings();
  Played played{.cost = double(config->TotalCurrencyCost()),
                .bingos = double(summary->GetTotalBingoPayout()),
                .mastery = CoinsFor(game, " extra_mastery_piece "),
                .seconds = calls * config->m_callInterval + 25.0,
                .jackpots = summary->GetJackpotTileCount()};
  played.tiles = CoinsFor(game, " bingo_game_reward ") - played.bingos;
  if (summary->m_bonusTriggered) {
    game->m_currentBonusLogicConfig->m_rewardMultiplier =
        std::floor(summary->GetBonusPoints() / config->m_pointsNeededForBonus);
    played.bonus = PlayBonusGame(game->m_currentBonusLogicConfig);
  }
  summary->Announce();
  return played;
}

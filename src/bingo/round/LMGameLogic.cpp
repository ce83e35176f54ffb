/*
 * Runs a round in two stages. Configure lays out the tiles while no ball has been called; Update
 * then moves the round's clock in small steps and calls a ball whenever one is due. The time until
 * the next ball comes from the call before it. The round ends when enough bingos are made, the
 * limit of calls is reached, or there is no ball left to call.
 */
#include "bingo/round/LMGameLogic.h"

#include <algorithm>

#include "core/LumoraGame.h"
#include "engine/base/Log.h"
#include "events/collections/CollectionEvents.h"
#include "refdata/rewards/Currencies.h"
#include "stages/machines/PowerupSlots.h"

void LMGameLogic::Configure(std::shared_ptr<const LMGameLogicConfig> config,
                            std::shared_ptr<LMGameSummaryData> summary) {
  // Copied into the members first, because the arguments are moved away two lines below.
  m_gameLogicConfig = config;
  m_summary = summary;
  GameLogic::Configure(std::move(config), std::move(summary));
  m_fNextBallCallTime = m_gameLogicConfig->m_callInterval;
  m_fCurrentGameTime = 0;
  SpawnDaubRewards();
  SpawnCollectionTiles();
  SpawnJackpotTiles();
  SpawnMasteryTiles();
}

// ---------- the tiles of the round

// Every daub pays experience: the same hidden tile lies on all cells.
void LMGameLogic::SpawnDaubRewards() {
  auto tile = std::make_shared<CardCellReward>(CardCellReward::DaubTile);
  tile->m_bIsVisible = false;
  tile->m_rewards.AddReward(kExperience, m_gameLogicConfig->GetDaubXPAmount());
  m_gameData->AddRewardToAllCells(tile);
}

// Points of the events that run now lie on every card, each time on the cell that holds the least.
void LMGameLogic::SpawnCollectionTiles() {
  auto& game = m_gameLogicConfig->m_game;
  const auto& mode = m_gameLogicConfig->m_stage->m_mode->reference;
  const auto modifier = m_gameLogicConfig->m_stage->GetGameModifier();
  for (auto& event : game.m_collectionEvents->GetActiveEvents()) {
    if (!event->IsActiveForMode(mode, game.GetCurrentTime())) continue;
    engine::LogInfo("Distributing collection items for event {}", event->m_reference);
    auto& distributor = *event->m_rewardDistributor;
    for (int points :
         distributor.GetDistributorTiles(mode, m_gameLogicConfig->m_currentBetPerCard, m_gameData->m_random)) {
      if (modifier) points = modifier->GetModifiedCollectionPoints(points);
      // The modifier can bring the points down to nothing; such a tile is left out.
      if (points < 1) continue;
      auto tile = std::make_shared<CardCellReward>(CardCellReward::CollectionTile);
      tile->m_rewards.AddReward(event->GetUnmergedPointsReference(), points);
      tile->m_bIsVisible = !distributor.m_data->hiddenOnCard;
      tile->m_IconPath = event->m_art->collectionItemImagePath;
      tile->m_summaryName = "Point";
      tile->m_summaryNamePlural = "Points";
      m_gameData->AddRewardToAllCards(tile);
    }
  }
}

// One draw decides for all jackpots, so that whoever wins a rare one wins the more common ones too. The tile of a
// jackpot that will be won lies on a bingo that will come.
void LMGameLogic::SpawnJackpotTiles() {
  auto& random = m_gameData->m_random;
  const float draw = random.Float(0, 1);
  for (auto& jackpot : m_gameLogicConfig->m_jackpots) {
    if (!jackpot->IsUnlockedByBetTier(m_gameLogicConfig->m_currentBetTier)) continue;
    // With win rates of 0.5 and 0.1, a draw of 0.05 wins both jackpots, 0.3 wins the first alone,
    // and 0.7 wins neither.
    const bool wins = draw < jackpot->m_jackpot->winRate;
    auto tile = std::make_shared<CardCellReward>(CardCellReward::JackpotTile);
    tile->m_ActivationType = CardCellReward::ActivationType::AnyBingo;
    tile->m_IconPath = "Assets/Bundles/Local/miniJackpotTile.png";
    tile->m_summaryName = "Jackpot";
    tile->m_summaryNamePlural = "Jackpots";
    // A won jackpot always passes true here. A lost one does so in about 67 of 100 cases, so a
    // tile on such a cell doesn't give away that its jackpot is won.
    const bool isDaubed = wins || random.Float(0, 1) > 0.33f;
    if (auto* cell = m_gameData->AddBingoRewardToRandomCell(tile, isDaubed, wins ? 1 : 0, true))
      m_JackpotCells.push_back(cell);
  }
}

void LMGameLogic::SpawnMasteryTiles() {
  if (m_gameLogicConfig->m_masteryTileCount < 1) return;
  const auto record = m_gameLogicConfig->m_game.m_powerupSlots->GetConfig("MasteryTile");
  if (!record) return engine::LogError("There is no power-up MasteryTile to take the look of mastery tiles from");
  for (int i = 0; i < m_gameLogicConfig->m_masteryTileCount; ++i) {
    auto tile = std::make_shared<CardCellReward>(CardCellReward::MasteryTile);
    tile->m_IconPath = record->imagePath;
    tile->m_summaryName = engine::EnumName(record->powerupType);
    const int draw = m_gameData->m_random.Int(1, 100);
    // The draw runs from 1 to 100. With a threshold of 30, the draws 31 to 100 pass true, which is
    // 70 of 100. A threshold of 100 or more never does.
    m_gameData->AddRewardToRandomCell(tile, draw > m_gameLogicConfig->m_shadowCardThreshold);
  }
}

void LMGameLogic::OnJackpotTileCollected(CardCellData& cell) {
  // Read before the tile is recorded, so the first tile of the round has index 0 and wins the
  // first jackpot in the list. Tiles beyond the end of the list are still recorded, but no win is
  // told.
  const int winningIndex = m_summary->GetJackpotTileCount();
  m_summary->RecordJackpotTile(1);
  auto& jackpots = m_gameLogicConfig->m_jackpots;
  if (winningIndex < int(jackpots.size())) m_viewBindings.OnJackpotWon(winningIndex, jackpots, cell);
}

// ---------- the clock

bool LMGameLogic::Update(float deltaTime) {
  if (m_currentState != GameState::InProgress) return false;
  constexpr float kStep = 0.008f;
  const float target = m_fCurrentGameTime + deltaTime;
  // A frame of 20 ms runs as steps of 8, 8 and 4 ms, and a long frame can call several balls. The
  // minimum makes the last step land exactly on the target, which ends the loop. Once the round is
  // over, the rest of the frame is dropped.
  while (m_fCurrentGameTime < target) {
    m_fCurrentGameTime = std::min(m_fCurrentGameTime + kStep, target);
    if (ProcessGameLogic()) continue;
    SetGameState(GameState::RoundOver);
    break;
  }
  if (m_gameLogicConfig->m_stage->m_mode->maxSpeed) m_viewBindings.StopReels();
  return true;
}

// Answers whether the round goes on.
bool LMGameLogic::ProcessGameLogic() {
  // Checked on each step and before the ball's time, so a round that has its last bingo ends
  // without waiting for the next call.
  if (CheckRoundEndConditions()) return false;
  if (m_fNextBallCallTime > m_fCurrentGameTime) return true;
  const float delay = CallNewBall();
  m_fNextBallCallTime = m_fCurrentGameTime + delay;
  return delay >= 0;
}

bool LMGameLogic::CheckRoundEndConditions() const {
  // With a limit of 25 calls the round ends when the index reaches 24.
  return m_gameData->GetTotalPlayerBingos() >= m_gameData->GetMaxPlayerBingos() ||
         m_gameData->m_currentBallIndex >= m_gameData->m_totalRoundCallLimit - 1;
}

float LMGameLogic::CallNewBall() {
  // The negative delay makes ProcessGameLogic end the round.
  if (!m_gameData->CallBall()) return -1;
  // Bingos that the player daubed since the last call count as well.
  const bool hasNewBingos =
      m_gameData->m_totalRoundBingos > std::exchange(m_bingosAtLastCall, m_gameData->m_totalRoundBingos);
  // The longest of the delays counts, not their sum: an interval of 4, a power-up delay of 2.5 and
  // a bingo delay of 6 give 6 seconds.
  return std::max({m_gameLogicConfig->m_callInterval, m_powerupLogic->GetCallDelay(),
                   hasNewBingos ? m_gameLogicConfig->m_fBingoDelay : 0.0f});
}

void LMGameLogic::SetGameState(GameState newState) {
  // Setting the same state again does nothing, so OnGameStarted isn't repeated while the round is
  // in progress.
  if (newState == m_currentState) return;
  m_currentState = newState;
  if (newState == GameState::InProgress) OnGameStarted();
}

/*
 * Takes a round from its payment to the end of its celebration. NewGame must come first, as it
 * creates the logic that the other steps use. Update then reads the logic's state on each frame to
 * choose between the countdown before the round and the one after it.
 */
#include "bingo/round/LMGameController.h"

#include <algorithm>

#include "core/LumoraGame.h"
#include "economy/inventory/InventoryController.h"
#include "refdata/GameSettings.h"
#include "refdata/rewards/Currencies.h"

using GameState = LMGameLogic::GameState;

void LMGameController::NewGame(std::shared_ptr<const LMGameLogicConfig> config) {
  auto& inventory = *config->m_game.m_inventory;
  inventory.Transaction(kSoftCurrency, -config->TotalCurrencyCost(), "match_start", config->m_sStageRef);
  inventory.SendInventory();

  m_gameConfig = std::move(config);
  m_activeLogic = std::make_unique<LMGameLogic>(m_screen);
  m_activeLogic->Configure(m_gameConfig, m_gameSummaryData);
  m_activeLogic->SetGameState(GameState::Waiting);
  m_screen.OnGameCreated(*this);
  // So much of the first interval has passed already.
  const float firstCall = m_gameConfig->m_stage->m_mode->delayBeforeFirstCall;
  // With an interval of 5 seconds and a first delay of 2, the clock starts at 3 and the first ball
  // is due 2 seconds later. A delay above the interval starts it at 0. This must follow Configure,
  // which sets the clock to 0.
  m_activeLogic->SetCurrentGameTime(std::max(m_gameConfig->m_callInterval - firstCall, 0.0f));
}

void LMGameController::StartGameCountdown() {
  m_activeLogic->SetGameState(GameState::Starting);
  m_timeUntilRoundStart = m_gameConfig->m_game.m_settings->GetFloat("RoundCountdownTime", 5);
}

void LMGameController::Update(float deltaTime) {
  if (!m_activeLogic) return;
  m_activeLogic->Update(deltaTime);
  // Asked after the logic's update, so the frame that ends the round already counts towards the
  // celebration.
  if (IsRoundOver()) {
    m_timeSinceRoundEnded += deltaTime;
    const float timeUntilQuit = m_gameConfig->m_fRoundEndTime - m_timeSinceRoundEnded;
    m_screen.OnRoundEnded(timeUntilQuit);
    if (timeUntilQuit <= 0) OnGameEnded();
  } else if (m_activeLogic->GetGameState() == GameState::Starting) {
    m_timeUntilRoundStart -= deltaTime;
    m_screen.OnRoundStarting(m_timeUntilRoundStart);
    if (m_timeUntilRoundStart <= 0) m_activeLogic->SetGameState(GameState::InProgress);
  }
}

void LMGameController::SkipToNextBallCall() {
  m_gameSummaryData->IncrementReelSkip();
  m_activeLogic->SkipToNextBallCall();
}

bool LMGameController::IsRoundOver() const {
  return m_activeLogic && m_activeLogic->GetGameState() == GameState::RoundOver;
}

void LMGameController::OnGameEnded() {
  // Both the end of the celebration and the player's skip lead here, and Update may call again on
  // later frames. The flag lets just the first call through.
  if (std::exchange(m_isQuitting, true)) return;
  m_gameSummaryData->TrackScoreboardEventProgress(LMGameSummaryData::EventType::PlayBingoRounds, 1);
  m_screen.QuitGame();
}

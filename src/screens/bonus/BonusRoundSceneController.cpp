/*
 * Runs a bonus game from its configuration to its payout. Once the scene is loaded, SetupGame
 * creates the summary and the logic and hands the logic to the view; OnFrame then drives the logic
 * until it reports that the bonus is over. QuitGame pays and leaves for the summary screen, while
 * OnQuit pays if the game is closed earlier.
 */
#include "screens/bonus/BonusRoundSceneController.h"

#include "analytics/CasualTallix.h"
#include "analytics/records/RoundRecords.h"
#include "bingo/round/LMGameSummaryData.h"
#include "core/LumoraGame.h"
#include "engine/base/Log.h"
#include "ui/sound/LMSoundController.h"

COMPONENT_FIELDS(BonusRoundSceneController, m_bonusViewController)

void BonusRoundSceneController::OnSceneLoaded() {
  LMCasualSceneController::OnSceneLoaded();
  const auto config = LumoraGame::Get()->m_currentBonusLogicConfig;
  // A configuration without rounds counts as none. The scene then moves on with m_logic still
  // empty, so OnFrame and OnQuit have nothing to update or pay.
  if (config && config->TotalRounds() > 0) return SetupGame(config);
  engine::LogError("There is no bonus game to play");
  GoToScene(LumoraGame::GetSceneName(Scenes::GameSummary));
}

void BonusRoundSceneController::SetupGame(std::shared_ptr<const BonusRoundLogicConfig> config) {
  // The order matters: the logic is given the summary, and the view is given the logic, which
  // stays owned here.
  m_summaryData = std::make_shared<BonusRoundSummaryData>(*LumoraGame::Get(), config);
  m_logic = CreateGameLogic(config, m_summaryData, engine::Bind(this, [this](int round, const BonusWin& win) {
                              m_bonusViewController->OnRoundEnded(round, win);
                            }));
  m_bonusViewController->OnGameCreated(*m_logic);
  StartMusic();
  LumoraGame::Get()->m_tallixController->LogGameStart(config->m_roundIdentifier,
                                                      LMLogBonusRoundStart(config->m_baseGameIdentifier));
}

void BonusRoundSceneController::StartMusic() const {
  const auto game = LumoraGame::Get();
  auto& events = game->m_gameLogicConfig->stageAudioEvents;
  const auto own = events.find("OnEnterBonus");
  // The list and its first entry are both tested, since front() on an empty list is undefined.
  const bool hasOwn = own != events.end() && !own->second.empty() && !own->second.front().empty();
  hasOwn ? game->audioController->StartBonusMusic("0") : game->audioController->StartBonusMusic();
}

void BonusRoundSceneController::OnFrame(float) {
  if (!m_logic) return;
  m_logic->Update();
  // The state can still be BonusOver in later frames; the exchange lets only the first of them
  // quit. The flag also tells OnQuit that the payout is done.
  if (m_logic->GetState() == BonusRoundLogic::BonusRoundState::BonusOver && !std::exchange(m_bIsQuitting, true))
    QuitGame();
}

// Closing the game during a bonus game still pays what it has brought.
void BonusRoundSceneController::OnQuit() {
  if (m_logic && !m_bIsQuitting) PayOut();
  if (const auto round = LumoraGame::Get()->m_lastGameSummary) round->Announce();
}

void BonusRoundSceneController::PayOut() {
  LumoraGame::Get()->m_lastBonusRoundSummary = m_summaryData;
  m_summaryData->PayoutGameWinnings();
}

void BonusRoundSceneController::QuitGame() {
  LumoraGame::Get()->audioController->StopBonusMusic();
  PayOut();
  m_bonusViewController->LeaveFor(Scenes::GameSummary, m_bonusViewController->GetPreviousBackground());
}

/*
 * Runs the round's screen from PrepareGameView, which stores the config and sets a background,
 * through OnGameCreated, which reads that config to fill the view, to HideGameView. In between,
 * most round events go straight to m_gameView, while touches and skip requests go to the game
 * controller that the scene hands out. The spoken calls have a queue of their own,
 * m_pendingAudioCalls, which is cut short when the round ends or the screen is hidden. Both ways
 * out, to the lobby and by closing the window, share the one question held in m_ExitPopUp.
 */
#include "screens/round/LMGameViewController.h"

#include <algorithm>

#include "assets/VexoResourceManager.h"
#include "bingo/round/GameTips.h"
#include "core/LumoraGame.h"
#include "economy/daubers/Dauber.h"
#include "economy/wallet/UserController.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/platform/Application.h"
#include "refdata/Features.h"
#include "screens/round/LMGameSceneController.h"
#include "ui/popups/OkPopup.h"

using engine::Bind;

COMPONENT_FIELDS(LMGameViewController, m_HUDMenuView, m_gameView, m_vfxController)

LMGameSceneController& LMGameViewController::Scene() const {
  // A cast to a reference throws std::bad_cast when the scene controller is of another class, so
  // no caller has to check the result.
  return dynamic_cast<LMGameSceneController&>(*GetSceneController());
}
LMGameController* LMGameViewController::GetGameController() const { return Scene().GetGameController(); }

void LMGameViewController::PrepareGameView(std::shared_ptr<const LMGameLogicConfig> config) {
  m_gameConfig = std::move(config);
  m_gameView->Initialize(this, nullptr, true);
  // Until the stage's is there, or where it can't be had.
  if (!GetActiveViewBackground()) SetPreviousViewBackground(engine::FindSprite("backgrounds/lobby"));
  Game()->Resources()->LoadSprite(m_gameConfig->m_stage->m_assets->stageBGPath,
                                  Bind(this, [this](bool success, const engine::Sprite& sprite) {
                                    if (success) SetPreviousViewBackground(sprite);
                                  }));
}

void LMGameViewController::HideGameView(std::function<void()> onHidden) {
  if (m_ExitPopUp) m_ExitPopUp->ClosePopup();
  // A ball may be sounding just now. Its callback then finds the queue empty and starts no other.
  m_pendingAudioCalls.clear();
  m_gameView->Leave(std::move(onHidden));
}

// ---------- the round begins

void LMGameViewController::OnGameCreated(LMGameController& roundController) {
  auto& logic = roundController.GetLogic();
  m_vfxController->Setup();
  SetupHUD();

  std::vector<GameJackpot> jackpots;
  // The flag is true for a jackpot that the current bet tier has not unlocked.
  for (auto& jackpot : m_gameConfig->m_jackpots)
    jackpots.emplace_back(jackpot, !jackpot->IsUnlockedByBetTier(m_gameConfig->m_currentBetTier),
                          m_gameConfig->m_jackpotBet);
  // Jackpots with the same index keep the order they have in the config.
  std::ranges::stable_sort(jackpots, {}, &GameJackpot::JackpotIndex);

  // Setup comes before Show, so that the view has its cards and jackpots when it appears, and
  // before LoadDauber, whose callback reaches into the view.
  m_gameView->Setup(logic.m_gameData->m_bingoCards, *this, jackpots, Scene());
  m_gameView->Show();
  m_HUDMenuView->SetAudio(&Scene());
  m_HUDMenuView->RefreshInventoryData();
  ShowGameTip();
  m_gameView->OnGameCreatedComplete();
  LoadDauber();
}

void LMGameViewController::SetupHUD() {
  m_HUDMenuView->Configure({}, &Scene());
  m_HUDMenuView->SetBackMenuCallback(Bind(this, [this] { OnMenuResume(); }), "Resume");
  m_HUDMenuView->SetSettingsMenuCallback(Bind(this, [this] { OnMenuSettings(); }), "Settings");
  m_HUDMenuView->SetExitMenuCallback(Bind(this, [this] { OnMenuExit(); }), "Exit");
  m_HUDMenuView->Initialize(this, nullptr, false);
  m_HUDMenuView->Show();
}

void LMGameViewController::ShowGameTip() {
  auto game = LumoraGame::Get();
  const auto tip = game->m_gameTips->GetRandomGameTip();
  // A tip needs both a drawn text and the feature switched on. Otherwise the tip area is hidden.
  if (tip && game->m_features->GetValue("gameTipsFeature")) {
    m_gameView->SetGameTips(tip->Tip(), tip->ImagePath());
  } else {
    m_gameView->HideGameTips();
  }
}

void LMGameViewController::LoadDauber() {
  const auto dauber = LumoraGame::Get()->m_user->GetCurrentDauber();
  if (!dauber) return;
  const std::string path = dauber->image_small();
  // The path is captured by value, because the callback may run after this function has returned
  // and still needs it for the log.
  Game()->Resources()->LoadSprite(path, Bind(this, [this, path](bool success, const engine::Sprite& sprite) {
                                    if (!success) return engine::LogError("Could not load dauber sprite: {}", path);
                                    m_gameView->SetDauberSprite(sprite);
                                  }));
}

void LMGameViewController::OnRoundStarting(float secondsUntilStart) { m_gameView->OnRoundStarting(secondsUntilStart); }

void LMGameViewController::OnRoundEnded(float secondsUntilQuit) {
  // Balls still waiting for their turn are not called out any more. This runs on every frame after
  // the last ball, which does no harm, since clearing an empty queue changes nothing.
  m_pendingAudioCalls.clear();
  m_gameView->OnRoundEnded(secondsUntilQuit);
}

void LMGameViewController::QuitGame() { Scene().QuitGame(); }

// ---------- what happens

void LMGameViewController::OnBallCalled(std::span<const BallData> balls, std::span<const BallData> /*next*/) {
  // Has to be read before the insertion. With an empty queue and three new balls, the first is
  // started here and two wait; if a ball is sounding already, its callback will reach the new
  // ones, and starting here would make two voices at once.
  const bool isSilent = m_pendingAudioCalls.empty();
  m_pendingAudioCalls.insert(m_pendingAudioCalls.end(), balls.begin(), balls.end());
  if (isSilent) PlayNextBallSound(false);
  m_gameView->OnBallCalled(balls);
  StrikeBetweenJackpots();
}

// The first ball stays in the queue for as long as it sounds. That may be no time at all.
void LMGameViewController::PlayNextBallSound(bool dequeue) {
  // The queue may have been cleared while the ball sounded, and pop_front must not be called on an
  // empty one.
  if (m_pendingAudioCalls.empty()) return;
  if (dequeue) m_pendingAudioCalls.pop_front();
  if (m_pendingAudioCalls.empty()) return;
  // Sounds are counted from zero, so ball 17 asks for index 16. The callback removes this ball and
  // starts the next, which keeps the chain going until the queue is empty.
  Scene().FireSoundEvent(LMSoundEvents::EventKey::OnBallCalled, m_pendingAudioCalls.front().m_callNumber - 1,
                         SoundCategory::BingoCaller, -1, Bind(this, [this] { PlayNextBallSound(true); }));
}

engine::Object* LMGameViewController::FindCell(const CardCellData& cell) const { return m_gameView->FindCell(cell); }

void LMGameViewController::StrikeBetweenJackpots() {
  // A copy, so that erasing leaves the round's own list alone. With the first cell taken out, the
  // second draw cannot pick the same entry again.
  auto cells = GetGameController()->GetLogic().m_JackpotCells;
  if (cells.size() < 2) return;
  auto take = [&] {
    const auto place = cells.begin() + engine::TheRandom().Int(0, int(cells.size()));
    auto* cell = *place;
    cells.erase(place);
    return FindCell(*cell);
  };
  auto* from = take();
  auto* to = take();
  // Either cell may lie on a card without a place on the screen; then there is no strike for this
  // call.
  if (from && to) m_vfxController->SpawnRainbowLighting(from->GetPosition(), to->GetPosition());
}

void LMGameViewController::OnJackpotWon(int winningIndex, const std::vector<std::shared_ptr<Jackpot>>& jackpots,
                                        CardCellData& cell) {
  auto* from = FindCell(cell);
  // The active jackpot is the next one that can be won, so it is asked for before the view hears
  // of this win, which could move it on.
  auto* to = m_gameView->GetActiveJackpot();
  if (from && to) m_vfxController->SpawnRainbowLighting(from->GetPosition(), to->GetPosition());
  m_gameView->OnJackpotWon(winningIndex, jackpots, cell);
}

void LMGameViewController::OnCellStateChanged(CardCellData& cell, bool /*validateBingo*/) {
  m_gameView->OnCellStateChanged(cell);
}
void LMGameViewController::OnCardStateChanged(CardData& card) { m_gameView->OnCardStateChanged(card); }
void LMGameViewController::OnBingosChanged(int bingosOfTheCard) { m_gameView->OnBingosChanged(bingosOfTheCard); }
void LMGameViewController::OnCellRewardAdded(CardCellData& cell) { m_gameView->OnCellRewardAdded(cell); }
void LMGameViewController::OnPowerupsRolled(const std::vector<PowerupData>& powerups) {
  m_gameView->OnPowerupsRolled(powerups);
}
void LMGameViewController::OnPowerupActivated(const PowerupData& powerup) { m_gameView->OnPowerupActivated(powerup); }
void LMGameViewController::OnPowerupLevelChanged(const PowerupData& powerup) {
  m_gameView->OnPowerupLevelChanged(powerup);
}
void LMGameViewController::OnBonusPointsChanged(float total) {
  m_gameView->OnBonusPointsChanged(total);
  engine::LogInfo("Total bonus points: {}", total);
}
void LMGameViewController::StopReels() { m_gameView->StopReels(); }

// ---------- what the player does

void LMGameViewController::OnCellTouched(CardCellData& cell) {
  // Passes on the place alone, column before row, and changes nothing on the screen itself.
  GetGameController()->OnCellTouched(cell.m_column, cell.m_row, cell.m_cardIndex);
}
void LMGameViewController::RequestNextBallCall() { GetGameController()->SkipToNextBallCall(); }
void LMGameViewController::OnXPObjectClicked(int level) { GetGameController()->OnXPObjectClicked(level); }

void LMGameViewController::OnMenuResume() { m_HUDMenuView->ToggleMenuView(); }
void LMGameViewController::OnMenuSettings() { m_HUDMenuView->ShowSettings(*m_gameView, false, false); }
void LMGameViewController::OnMenuExit() {
  m_HUDMenuView->CloseMenuView();
  ConfirmExit();
}

void LMGameViewController::ConfirmExit() {
  if (m_ExitPopUp) return;
  // Without a game controller the question is still asked here, whereas ConfirmClosing lets the
  // window close in that case.
  if (GetGameController() && GetGameController()->IsRoundOver()) return Scene().ExitToLobby();  // nothing is lost
  AskToGiveUp([this] { Scene().ExitToLobby(); });
}

// True means that the question has just been opened and the window has to wait for the answer. A
// second try while it is open gives false.
bool LMGameViewController::ConfirmClosing() {
  if (m_ExitPopUp || !GetGameController() || GetGameController()->IsRoundOver()) return false;
  AskToGiveUp(&engine::RequestQuit);
  // If no popup came of it, the window must not be held back by a question that nobody sees.
  return m_ExitPopUp.Get();
}

void LMGameViewController::AskToGiveUp(std::function<void()> onGivenUp) {
  m_ExitPopUp =
      OkPopup::CreateWithOkCancel(this, &GetObject(), "Are you sure you want to quit?\nInitial bet will be lost.", "",
                                  Bind(this,
                                       [this, onGivenUp = std::move(onGivenUp)] {
                                         // Emptied before the action runs, so that whatever the
                                         // action sets off no longer finds a question open.
                                         // Cancelling empties it too, or ConfirmExit could take
                                         // the old question for an open one.
                                         m_ExitPopUp = nullptr;
                                         onGivenUp();
                                       }),
                                  Bind(this, [this] { m_ExitPopUp = nullptr; }));
}

#include "screens/round/LMGameView.h"

#include <fmt/format.h>

#include "assets/VexoResourceManager.h"
#include "bingo/round/Autoplay.h"
#include "bingo/round/BonusRoundLogicConfig.h"
#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "engine/base/Log.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/rewards/Currencies.h"
#include "screens/round/LMGameSceneController.h"
#include "stages/machines/PowerupSlots.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/Translate.h"

using engine::Bind;

COMPONENT_FIELDS(LMGameView, m_character, m_Countdown, m_animations, m_Celebrations, m_ClickableController,
                 m_ParticleEffect, m_AutoReplayContainer, m_AutoReplayToggle, m_autoReplayButton, m_bonusMeter,
                 m_JackpotView, m_CallBall, m_Cards, m_PowerupMeterView)

namespace {

constexpr int kJackpotSounds = 3;
constexpr int kCardColumns = 5;  // daubs sweep over so many columns of cards
constexpr float kNextCallAfterTap = 1.5f;
constexpr float kUntilCelebration = 1.7f;        // seconds after the end, then the sum needs the place of all else
constexpr float kUntilVeil = 2;                  // which covers cards and balloons
constexpr engine::Vec2 kSignAboveCards{0, 345};  // where else the large reels are, and the top bar
constexpr float kSignScale = 0.95f;              // which is as much room as there is
constexpr float kSignTime = 4.5f;

}  // namespace

void LMGameView::Fire(EventKey eventKey) { m_gameSceneController->FireSoundEvent(eventKey); }

void LMGameView::After(float seconds, void (LMGameView::*what)()) {
  if (seconds <= 0) return (this->*what)();
  VexoTimer::SetTimeout(this, seconds, [this, what] { (this->*what)(); });
}

// ---------- setup

void LMGameView::Setup(const Cards& cards, LMGameViewController& viewController,
                       const std::vector<GameJackpot>& jackpots, LMGameSceneController& sceneController) {
  m_gameViewController = &viewController;
  m_gameSceneController = &sceneController;
  const auto& config = viewController.GetConfig();
  m_perBallDelay = config.m_stage->m_mode->perBallDelay;
  m_columnDaubDelay = config.m_stage->m_mode->perColumnDelay;
  m_autoDaub = config.m_bEnableAutoDaub;
  sceneController.SetupStageSoundData();
  SetupParts(jackpots);
  m_Cards->SetArtAssetData(config);
  m_Cards->Setup(cards, config.m_callInterval, *this, &sceneController);
  SetupReels();
  sceneController.StopLobbyMusic();
  RefreshAutoState(true);
}

void LMGameView::SetupParts(const std::vector<GameJackpot>& jackpots) {
  auto game = LumoraGame::Get();
  auto& resources = *game->Resources();
  const auto& config = m_gameViewController->GetConfig();
  const auto& stage = *config.m_stage;
  auto& scene = *m_gameSceneController;

  m_Countdown->Setup(&scene);
  m_animations->SetArtAssetData(&resources, stage.m_mode->powerupDispersalDelay);
  m_animations->Setup(*this);
  m_character->Setup(resources, stage.m_assets->stageAnimationObjectPath, stage.m_assets->stageIntroAssetPath,
                     5 * m_columnDaubDelay, scene);
  m_bonusMeter->Setup(m_perBallDelay, m_columnDaubDelay,
                      game->m_powerupSlots->HasBonusTiles() ? config.m_pointsNeededForBonus : -1, m_autoDaub);

  std::vector<float> thresholds;
  for (int tier = 1; float factor : {1.f, 5.f, 15.f, 40.f, 100.f})
    thresholds.push_back(game->m_settings->GetFloat("celebration_factor_tier" + std::to_string(tier++), factor));
  m_Celebrations->Setup(resources, std::move(thresholds), &scene);
  m_Celebrations->SetHero(stage.m_assets->stageIntroAssetPath);

  m_ParticleEffect->SetTouchable(m_autoDaub);
  m_ClickableController->Setup(*m_gameViewController, config.HasClickablesEnabled() && m_autoDaub);
  m_PowerupMeterView->Setup({.perBallDelay = m_perBallDelay,
                             .columnDaubDelay = m_columnDaubDelay,
                             .callsPerPowerup = config.m_powerupConfig.m_powerupCallInterval,
                             .totalPowerups = int(config.m_purchasedPowerups.size()),
                             .ballsPerCall = config.m_numBallsPerCall,
                             .manualDaub = !m_autoDaub},
                            resources, &scene);
  m_JackpotView->Setup(jackpots);
  m_jackpotCount = int(jackpots.size());
  if (!jackpots.empty()) engine::SetGlobalColor("_JackpotColor", jackpots.back().Color());
}

void LMGameView::SetupReels() {
  const auto& config = m_gameViewController->GetConfig();
  m_CallBall->Setup(config.m_totalBalls);
  if (HasLargeReels()) m_CallBall->UseLargeReels();
  const bool canSpeedUp = m_autoDaub && LumoraGame::Get()->m_features->GetValue("tapToCallFeature");
  m_CallBall->SetUpReel(config.m_numBallsPerCall, m_gameSceneController.Get(),
                        Bind(this, [this] { OnInterruptCalls(); }), canSpeedUp);
  m_CallBall->SetTimingValues(m_perBallDelay, config.m_stage->GetReelIdleTime(config.m_totalCards));
}

void LMGameView::OnGameCreatedComplete() { m_Cards->PrepareCardArea(m_autoDaub); }
void LMGameView::SetDauberSprite(const engine::Sprite& sprite) { m_Cards->SetDauberSprite(sprite); }

// ---------- coming and going

void LMGameView::OnShowStart(Done onShowComplete) {
  CasualView::OnShowStart(std::move(onShowComplete));
  m_Cards->ClearTotalWin();
  Fire(EventKey::OnGameUISlideIn);
}

void LMGameView::OnHideStart(Done onHideComplete) {
  Fire(EventKey::OnGameUISlideOut);
  CasualView::OnHideStart(std::move(onHideComplete));
}

void LMGameView::OnHideFinished(Done onHideComplete) {
  m_gameSceneController->StopAll(EventKey::OnSlotReelSpin);
  m_gameSceneController->StopAll(EventKey::OnCoinRollUp);
  m_gameSceneController->EndSounds();
  CasualView::OnHideFinished(std::move(onHideComplete));
  for (auto& call : std::exchange(m_whenHidden, {})) call();
}

void LMGameView::Leave(Done onHidden) {
  if (GetState() == ViewState::Inactive) return onHidden();
  m_whenHidden.push_back(std::move(onHidden));
  Hide();
}

// ---------- the round's beginning and end

void LMGameView::OnRoundStarting(float secondsUntilStart) {
  m_Countdown->OnRoundStarting(secondsUntilStart);
  if (std::exchange(m_bOnRoundStarted, true)) return;
  ShowBottomLeftArea();
  // Again when the view has arrived: it then shows all of its parts, also those that were hidden here.
  After(secondsUntilStart + 0.5f, &LMGameView::ShowBottomLeftArea);
}

void LMGameView::ShowBottomLeftArea() {
  if (m_jackpotCount > 0) {
    m_JackpotView->Show();
    return m_character->Hide();
  }
  m_JackpotView->Hide();
  m_character->ShowCharacter();
  m_gameSceneController->FireStageSound(EventKey::OnCharacterEnter);
}

void LMGameView::OnRoundEnded(float secondsUntilQuit) {
  if (std::exchange(m_triggerEndRound, true)) return;
  // Whoever daubs by hand may have yet to see the last balls.
  const float lastBall = m_perBallDelay * float(m_gameViewController->GetConfig().m_numBallsPerCall - 1);
  const bool waits = !m_autoDaub && m_CallBall->HasBallsToShow();
  After(waits ? std::min(lastBall, secondsUntilQuit / 2) : 0, &LMGameView::ShowCelebration);
  if (m_jackpotCount == 0) {
    VexoTimer::SetTimeout(this, secondsUntilQuit - 2, [this] {
      m_character->HideCharacter();
      m_gameSceneController->FireStageSound(EventKey::OnCharacterExit);
    });
  }
  VexoTimer::SetTimeout(this, secondsUntilQuit, [this] { Hide(); });
}

void LMGameView::ShowCelebration() {
  m_Cards->BeginEndRoundCelebration();
  m_character->RoundEnded();
  VexoTimer::SetTimeout(this, kUntilCelebration, [this] { MakeRoomForCelebration(); });
  // Below it they would have the cards painted anew in each frame. Whoever still sees one can tap it.
  VexoTimer::SetTimeout(this, kUntilVeil, [this] { m_ClickableController->GetObject().Get<CasualViewItem>()->Hide(); });
  const auto& summary = *m_gameSceneController->GetSummary();
  const auto& config = m_gameViewController->GetConfig();
  if (!m_Celebrations->ShowBigWinAnimation(float(summary.GetTotalCoinsWon()), float(config.TotalCurrencyCost())))
    m_Cards->AnimateWinningsBar();
}

void LMGameView::MakeRoomForCelebration() {
  m_JackpotView->EndCelebration();
  m_Cards->HideBanners();
  const auto& summary = *m_gameSceneController->GetSummary();
  m_Celebrations->SetWinnings(float(summary.GetTotalCoinsWon()));
  const auto bonus = LumoraGame::Get()->m_currentBonusLogicConfig;
  if (bonus && summary.HasPointsForBonus()) {
    const bool isWheel = bonus->m_type == BonusRoundLogicConfig::BonusGameType::PrizeWheel;
    m_Celebrations->AnnounceBonusGame(isWheel ? "Prize Wheel" : "Red or Blue?");
  }
  m_Celebrations->SetExperience(summary.GetFromTiles(kExperience));
  m_character->GoToWinnings();
}

// What is won by hand after the last ball counts, too.
void LMGameView::UpdateWinnings() {
  const int total = m_gameSceneController->GetSummary()->GetTotalCoinsWon();
  m_Cards->UpdateTotalWinText(total);
  if (m_triggerEndRound) m_Celebrations->SetWinnings(float(total));
}

// ---------- balls and cards

void LMGameView::OnBallCalled(std::span<const BallData> balls) {
  ++m_calls;
  if (m_autoDaub) m_Cards->QueueCardHighlights();
  m_Cards->OnBallCalled(balls);
  m_CallBall->OnBallCalled(balls);
}

void LMGameView::OnCellStateChanged(CardCellData& cell) {
  UpdateWinnings();
  m_Cards->OnCellStateChanged(cell);
}

void LMGameView::OnCardStateChanged(CardData& card) { m_Cards->OnCardStateChanged(card); }
void LMGameView::OnCellRewardAdded(CardCellData& cell) { m_Cards->OnCellRewardAdded(cell); }

void LMGameView::OnBingosChanged(int count) {
  m_character->OnBingosChanged(count);
  UpdateWinnings();
}

void LMGameView::OnBonusPointsChanged(float totalPoints) { m_bonusMeter->OnEarnedBonusPoint(totalPoints); }

engine::Object* LMGameView::FindCell(const CardCellData& cell) const {
  auto* view = m_Cards->FindCellView(cell);
  return view ? &view->GetObject() : nullptr;
}
engine::Object* LMGameView::GetActiveJackpot() const {
  auto* item = m_JackpotView->GetActiveItem();
  return item ? &item->GetObject() : nullptr;
}

void LMGameView::OnJackpotWon(int winningIndex, const std::vector<std::shared_ptr<Jackpot>>& jackpots,
                              CardCellData& cell) {
  engine::SetGlobalColor("_JackpotColor", GameJackpot(jackpots.at(std::size_t(winningIndex)), false, 0).Color());
  m_Cards->OnJackpotWon(cell);
  m_gameSceneController->FireSoundEvent(EventKey::OnJackpotWon, std::min(winningIndex, kJackpotSounds - 1));
  if (HasLargeReels()) {
    m_JackpotView->PlaceSignAbove(kSignAboveCards, kSignScale);
    m_CallBall->StepAside(kSignTime);
  }
  m_JackpotView->OnJackpotWon(winningIndex, jackpots);
  m_Cards->ShowTotalWin(m_gameSceneController->GetSummary()->GetTotalCoinsWon());
}

bool LMGameView::HasLargeReels() const { return m_gameViewController->GetConfig().m_totalCards <= 2; }

void LMGameView::OnCellTouched(CardCellData& cell) { m_gameViewController->OnCellTouched(cell); }
void LMGameView::QueueUpClickableBonus(int bingoCount) { m_ClickableController->QueueUpClickableBonus(bingoCount); }

// ---------- power-ups

void LMGameView::OnPowerupsRolled(const std::vector<PowerupData>& powerups) {
  m_bonusMeter->SetActiveState(std::ranges::any_of(
      powerups, [](auto& powerup) { return powerup.m_powerupType == PowerupType::BonusRoundTile; }));
}

void LMGameView::OnPowerupLevelChanged(const PowerupData& powerup) {
  m_PowerupMeterView->OnPowerupLevelChanged(powerup);
}

void LMGameView::OnPowerupActivated(const PowerupData& powerup) {
  m_powerupInterruptTriggered = false;
  const float delay = m_perBallDelay * float(m_gameViewController->GetConfig().m_numBallsPerCall);
  m_powerupDelay.reset();
  if (delay <= 0) return DelayedPowerupActivated(powerup);
  m_powerupDelay.emplace(delay, [this, powerup] { DelayedPowerupActivated(powerup); });
}

void LMGameView::OnFrame(float seconds) {
  if (m_powerupDelay) StepTimer(m_powerupDelay, seconds, std::exchange(m_powerupInterruptTriggered, false));
}

void LMGameView::DelayedPowerupActivated(const PowerupData& powerup) {
  auto present = [this, powerup] { m_animations->OnPowerupActivated(powerup); };
  const float afterDaubs = m_autoDaub ? kCardColumns * m_columnDaubDelay : 0;
  if (afterDaubs > 0) {
    VexoTimer::SetTimeout(this, afterDaubs, present);
  } else {
    present();
  }
  m_bonusMeter->OnPowerupActivated(powerup);
  m_character->OnPowerupActivated();
  m_PowerupMeterView->OnPowerupActivated();
  const auto sound = fmt::format("On{}Activated", engine::EnumName(powerup.m_powerupType));
  if (const auto key = engine::EnumFromName<EventKey>(sound)) Fire(*key);
}

void LMGameView::PowerupCelebrationsComplete() { m_Cards->OnPowerupEntranceComplete(*m_animations); }

// ---------- the player has no patience

void LMGameView::OnInterruptCalls() {
  // A call that was due anyway is what the player waited for: a second one right after it would rush past him.
  VexoTimer::SetTimeout(this, kNextCallAfterTap, [this, calls = m_calls] {
    if (m_calls == calls) m_gameViewController->RequestNextBallCall();
  });
  m_powerupInterruptTriggered = true;
  m_Cards->OnCallInterrupted();
  m_PowerupMeterView->InterruptPowerMeter();
}

void LMGameView::StopReels() { m_CallBall->OnSpinInterrupt(); }

// ---------- tips and autoplay

void LMGameView::SetGameTips(const std::string& text, const std::string& imagePath) {
  if (imagePath.empty()) return m_Countdown->SetGameTips(text, {});
  LumoraGame::Get()->Resources()->LoadSprite(imagePath, Bind(this, [this, text](bool, const engine::Sprite& image) {
                                               m_Countdown->SetGameTips(text, image);
                                             }));
}

void LMGameView::HideGameTips() { m_Countdown->SetGameTips("", {}); }

void LMGameView::RefreshAutoState(bool firstCall) {
  const bool isOn = Autoplay::IsOn(m_gameViewController->GetConfig());
  if (firstCall && !isOn) m_AutoReplayContainer->SetActive(false);
  m_AutoReplayToggle->SetColor(isOn ? engine::Color() : engine::Color{0, 0, 0, 0});
  m_autoReplayButton->SetBackgroundColor(isOn ? LMColorPallettes::LMButton_Green : LMColorPallettes::LMButton_Gray);
}

void LMGameView::OnAutoButtonTapped() {
  const bool turnOn = !Autoplay::IsOn(m_gameViewController->GetConfig());
  Autoplay::Set(turnOn);
  OkPopup::CreateWithOk(m_gameViewController.Get(), &GetObject(),
                        turnOn ? "Autoplay has been enabled" : "Autoplay has been disabled", "",
                        Bind(this, [this] { RefreshAutoState(false); }), "OK");
}

#include "screens/fiftyfifty/LMFiftyFiftyView.h"

#include <fmt/format.h>

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "engine/base/Numbers.h"
#include "screens/bonus/LMBonusRoundViewController.h"
#include "stages/StageData.h"
#include "ui/sound/LMSoundController.h"
#include "ui/widgets/Picture.h"

using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(FiftyFiftyWheelElementView, m_MultiplierText)
COMPONENT_FIELDS(LMFiftyFiftyWheelController)
COMPONENT_FIELDS(LMFiftyFiftyView, m_buttonColorA, m_buttonColorB, m_CharacterArt, m_ButtonHighlightAnimator,
                 m_ResultAnimator, m_BonusGameMultiplier, m_multiplierText, m_betText, m_payoutSpinner, m_sumAnimator,
                 m_wheel, m_WinningsAnimator, m_AnimatedMultiplierValue, m_AnimatedWinningsValue)

// ---------- the wheel

void FiftyFiftyWheelElementView::SkinElement(float multiplier) {
  m_MultiplierText->ShowWords(fmt::format("x{}", multiplier));
}

void LMFiftyFiftyWheelController::SetupFiftyFiftyWheel(const std::vector<WeightedValue>& prizes,
                                                       LMSoundController* audio) {
  SetAudioController(audio);
  const float width = 180 / std::max(1.f, float(prizes.size()));
  for (auto& prize : prizes)
    for (int color : {0, 1}) {
      const float position = float(m_Wedges.size()) * width;
      dynamic_cast<FiftyFiftyWheelElementView&>(*AddElement(position, width, std::size_t(color)))
          .SkinElement(prize.m_fValue);
      m_Wedges.push_back({position + width / 2, color, prize.m_fValue});
    }
  EndElements();
}

float LMFiftyFiftyWheelController::GetAngle(int color, float multiplier) const {
  for (auto& wedge : m_Wedges)
    if (wedge.ColorID == color && wedge.Multiplier == multiplier) return wedge.TargetAngle;
  return 0;
}

void LMFiftyFiftyWheelController::SpinFiftyFiftyWheel(int winningColor, float winningMultiplier, bool win,
                                                      Callback onComplete) {
  ResetWheelSpin();
  SpinWheel(GetAngle(winningColor, winningMultiplier), EventKey::OnFiftyFiftySpin,
            win ? EventKey::OnFiftyFiftyStop : EventKey::OnFiftyFiftyStopLose, std::move(onComplete));
}

// ---------- the screen

void LMFiftyFiftyView::Setup(BonusRoundLogic& logic) {
  m_logic = &logic;
  const auto& config = logic.GetConfig();
  const auto game = LumoraGame::Get();
  const std::string multiplier = fmt::format("x{}", config.m_rewardMultiplier);
  m_betText->ShowNumber(engine::RoundToInt(config.m_wagerAmount));
  m_BonusGameMultiplier->ShowWords(multiplier);
  m_BonusGameMultiplier->GetObject().GetParent()->SetActive(config.m_rewardMultiplier > 1);
  m_AnimatedMultiplierValue->ShowWords(multiplier);
  m_AnimatedMultiplierValue->GetObject().SetActive(config.m_rewardMultiplier > 1);
  m_wheel->SetupFiftyFiftyWheel(config.m_values, game->audioController);
  ShowPicture(m_CharacterArt, game->m_gameLogicConfig->m_stage->m_assets->stageIntroAssetPath);
  UpdatePayout(false);
}

void LMFiftyFiftyView::OnShowFinished(Done onShowComplete) {
  CasualView::OnShowFinished(std::move(onShowComplete));
  VexoTimer::SetTimeout(this, 0.5f, [this] { CheckAndHighlightButtons(); });
}

void LMFiftyFiftyView::CheckAndHighlightButtons() {
  if (!m_userInputRecieved) m_ButtonHighlightAnimator->SetTrigger("Highlight");
}

void LMFiftyFiftyView::OnStartButtonPressed(FFColor color) {
  if (!m_logic->StartRound()) return;
  m_userInputRecieved = true;
  m_selectedColor = color;
  const bool isA = color == FFColor::ColorA;
  (isA ? m_buttonColorA : m_buttonColorB)->Hold();
  (isA ? m_buttonColorB : m_buttonColorA)->SetState(false, LMColorPallettes::LMButton_Gray);
  m_ButtonHighlightAnimator->SetBool(isA ? "Blue" : "Red", true);
}

void LMFiftyFiftyView::OnRoundEnded(bool win, float value) {
  m_totalMultiplier += value;
  const int picked = int(m_selectedColor);
  m_wheel->SpinFiftyFiftyWheel(win ? picked : 1 - picked, value, win,
                               engine::Bind(this, [this, win] { OnPresentationFinished(win); }));
}

void LMFiftyFiftyView::OnPresentationFinished(bool win) {
  if (m_ResultAnimator) m_ResultAnimator->SetTrigger(win ? "SuccessfulMatch" : "FailedMatch");
  LumoraGame::Get()->audioController->FireSoundEvent(EventKey::OnBonusRoundEndCelebrate);
  VexoTimer::SetTimeout(this, 1.5f, [this] { OnResultAnimationComplete(); });
}

void LMFiftyFiftyView::OnResultAnimationComplete() {
  UpdatePayout(true);
  if (m_logic->IsReady()) return Reset();
  m_WinningsAnimator->SetTrigger("Show");
  m_AnimatedWinningsValue->SpinToValue(GetTotalPayout(), false);
  VexoTimer::SetTimeout(this, 2, [this] { EmphasizeWinnings(); });
}

void LMFiftyFiftyView::Reset() {
  for (auto* color : {"Blue", "Red"}) m_ButtonHighlightAnimator->SetBool(color, false);
  m_buttonColorA->SetState(true, LMColorPallettes::LMButton_Blue);
  m_buttonColorB->SetState(true, LMColorPallettes::LMButton_Red);
}

int LMFiftyFiftyView::GetTotalPayout() const {
  return engine::RoundToInt(m_totalMultiplier * m_logic->GetConfig().m_wagerAmount);
}

void LMFiftyFiftyView::UpdatePayout(bool animate) {
  m_multiplierText->ShowWords(fmt::format("x{}", std::round(100. * m_totalMultiplier) / 100));  // sums aren't exact
  m_payoutSpinner->SpinToValue(GetTotalPayout(), animate);
  m_sumAnimator->SetBool("Visible", m_totalMultiplier > 0);
}

void LMFiftyFiftyView::EmphasizeWinnings() {
  m_WinningsAnimator->SetTrigger("Emphasize");
  m_AnimatedWinningsValue->SpinToValue(
      engine::TruncateToInt(float(GetTotalPayout()) * m_logic->GetConfig().m_rewardMultiplier), true);
  VexoTimer::SetTimeout(this, 2, [this] { EndBonusRoundVisuals(); });
}

void LMFiftyFiftyView::EndBonusRoundVisuals() {
  m_WinningsAnimator->SetTrigger("Hide");
  m_sumAnimator->SetBool("Visible", false);
  if (auto* controller = dynamic_cast<LMBonusRoundViewController*>(GetParentController()))
    controller->PresentationFinished();
}

void LMFiftyFiftyView::OnHideFinished(Done onHideComplete) {
  m_wheel->StopSound();
  CasualView::OnHideFinished(std::move(onHideComplete));
}

#include "screens/prizewheel/LMPrizeWheelView.h"

#include <fmt/format.h>

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "economy/items/ItemController.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "screens/bonus/LMBonusRoundViewController.h"
#include "stages/StageData.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/TextHelper.h"
#include "ui/widgets/Picture.h"

using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(LMPrizeWheelElementView, m_PrizeIcon, m_PrizeQuantityText)
COMPONENT_FIELDS(LMPrizeWheelSpinController)
COMPONENT_FIELDS(LMPrizeWheelView, m_multiplierText, m_spinButton, m_wheelView, m_CharacterArt, m_WinningsAnimator,
                 m_AnimatedMultiplierValue, m_AnimatedWinningsValue, m_AnimatedCurrencyIcon)

// ---------- the wheel

void LMPrizeWheelElementView::SkinElement(const WeightedValue& prize) {
  ShowPicture(m_PrizeIcon, CasualGame::Get()->m_items->Get(prize.m_sItemRef)->SmallImage());
  m_PrizeQuantityText->ShowWords(TextHelper::CondenseString(prize.m_fValue));
}

void LMPrizeWheelSpinController::SetupPrizeWheel(std::vector<WeightedValue> prizes, LMSoundController* audio) {
  SetAudioController(audio);
  m_Rewards = std::move(prizes);
  if (m_Rewards.empty()) {
    engine::LogError("Invalid prize wheel items");
    engine::LogWarning("Empty PrizeList sent to LMPrizeWheelSpinController!");
  }
  const float width = 360 / std::max(1.f, float(m_Rewards.size()));
  for (std::size_t i = 0; i < m_Rewards.size(); ++i)
    dynamic_cast<LMPrizeWheelElementView&>(*AddElement(float(i) * width, width, i)).SkinElement(m_Rewards[i]);
  EndElements();
}

// There may be more than one of a prize.
float LMPrizeWheelSpinController::GetAngle(const std::string& itemRef, float itemQty) const {
  std::vector<float> places;
  for (std::size_t i = 0; i < m_Rewards.size(); ++i)
    if (m_Rewards[i].m_sItemRef == itemRef && m_Rewards[i].m_fValue == itemQty) places.push_back(float(i) + 0.5f);
  if (places.empty()) return 0;
  return places[std::size_t(engine::TheRandom().Int(0, int(places.size())))] * 360 / float(m_Rewards.size());
}

void LMPrizeWheelSpinController::SpinPrizeWheel(const std::string& itemRef, float itemQty, Callback onComplete) {
  SpinWheel(GetAngle(itemRef, itemQty), EventKey::OnPrizeWheelSpin, EventKey::OnPrizeWheelStop, std::move(onComplete));
}

// ---------- the screen

void LMPrizeWheelView::Setup(BonusRoundLogic& logic, const std::vector<WeightedValue>& prizes) {
  m_logic = &logic;
  const std::string multiplier = fmt::format("x{}", logic.GetConfig().m_rewardMultiplier);
  m_multiplierText->ShowWords(multiplier);
  m_AnimatedMultiplierValue->ShowWords(multiplier);
  m_AnimatedMultiplierValue->GetObject().SetActive(logic.GetConfig().m_rewardMultiplier > 1);
  const auto game = LumoraGame::Get();
  ShowPicture(m_CharacterArt, game->m_gameLogicConfig->m_stage->m_assets->stageIntroAssetPath);
  m_wheelView->SetupPrizeWheel(prizes, game->audioController);
}

void LMPrizeWheelView::OnStartButtonPressed() {
  m_spinButton->SetState(false, LMColorPallettes::LMButton_Gray);
  m_logic->StartRound();
}

void LMPrizeWheelView::OnRoundEnded(float value, const std::string& itemRef) {
  m_prizeItemQty = engine::RoundToInt(value);
  m_AnimatedCurrencyIcon->SetColor({1, 1, 1, 0});
  ShowPicture(m_AnimatedCurrencyIcon, CasualGame::Get()->m_items->Get(itemRef)->SmallImage(),
              [icon = engine::Handle(m_AnimatedCurrencyIcon.Get())](bool success) {
                if (success) icon->SetColor({});
              });
  m_wheelView->SpinPrizeWheel(itemRef, value, engine::Bind(this, [this] { OnPresentationFinished(); }));
}

void LMPrizeWheelView::OnPresentationFinished() {
  if (m_logic->IsReady()) return m_spinButton->SetState(true, LMColorPallettes::LMButton_Blue);
  m_WinningsAnimator->SetTrigger("Show");
  m_AnimatedWinningsValue->SpinToValue(m_prizeItemQty, false);
  VexoTimer::SetTimeout(this, 2, [this] { EmphasizeWinnings(); });
}

void LMPrizeWheelView::EmphasizeWinnings() {
  m_WinningsAnimator->SetTrigger("Emphasize");
  m_AnimatedWinningsValue->SpinToValue(
      engine::TruncateToInt(m_logic->GetConfig().m_rewardMultiplier * float(m_prizeItemQty)), true);
  LumoraGame::Get()->audioController->FireSoundEvent(EventKey::OnBonusRoundEndCelebrate);
  VexoTimer::SetTimeout(this, 2, [this] { OnBonusRoundVisualsComplete(); });
}

void LMPrizeWheelView::OnBonusRoundVisualsComplete() {
  m_WinningsAnimator->SetTrigger("Hide");
  if (auto* controller = dynamic_cast<LMBonusRoundViewController*>(GetParentController()))
    controller->PresentationFinished();
  else
    engine::LogError("No view controller");
}

void LMPrizeWheelView::OnHideFinished(Done onHideComplete) {
  m_wheelView->StopSound();
  CasualView::OnHideFinished(std::move(onHideComplete));
}

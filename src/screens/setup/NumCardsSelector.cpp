#include "screens/setup/NumCardsSelector.h"

#include <cmath>

#include "core/LumoraGame.h"
#include "engine/base/Numbers.h"
#include "screens/setup/CardSelectView.h"
#include "stages/StageData.h"
#include "ui/sound/LMSoundController.h"

COMPONENT_FIELDS(NumCardsSelector, TwoCardManual, TwoCardAuto, FifteenCardAuto, m_autoToggleSlider, m_knob, m_marker)

void NumCardsSelector::Setup(CardSelectView& cardSelectView, const StageData& stageData, LumoraGame& game) {
  m_cardSelectView = &cardSelectView;
  m_game = &game;
  auto& options = stageData.m_stage->cardOptions;
  m_optionCount = int(options.size());
  m_autoToggleSlider->SetValue(GetValueForIndex(cardSelectView.GetLastCardIndex()));
  for (auto* label : {&TwoCardManual, &TwoCardAuto, &FifteenCardAuto}) (*label)->SetActive(false);
  for (auto& option : options) {
    if (option.cardCount == 2) (option.autoDaub ? TwoCardAuto : TwoCardManual)->SetActive(true);
    if (option.cardCount == 15 && option.autoDaub) FifteenCardAuto->SetActive(true);
  }
}

float NumCardsSelector::GetValueForIndex(int index) const {
  if (index == 1) return m_optionCount < 3 ? 1 : 0.5f;
  return index == 2 ? 1 : 0;
}

int NumCardsSelector::GetIndex() const {
  return engine::RoundToInt(m_autoToggleSlider->GetValue() * float(m_optionCount - 1));
}

void NumCardsSelector::SetSelectedIndex(int index) {
  m_autoToggleSlider->SetValue(GetValueForIndex(index));
  if (!m_cardSelectView || index == m_cardSelectView->GetCardIndex()) return;
  m_cardSelectView->SetCardIndex(index);
  m_game->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnStageModeToggle);
}

void NumCardsSelector::OnClick() {
  const int next = GetIndex() + 1;
  SetSelectedIndex(next < m_optionCount ? next : 0);
}

void NumCardsSelector::OnLateFrame(float seconds) {
  constexpr float kHaste = 22;  // how quickly the way gets shorter
  auto place = m_marker->GetLocalPosition();
  const float way = m_knob->GetLocalPosition().x - place.x;
  if (way == 0) return;
  place.x += std::abs(way) < 0.5f || !std::exchange(m_isPlaced, true) ? way : way * (1 - std::exp(-kHaste * seconds));
  m_marker->SetLocalPosition(place);
}

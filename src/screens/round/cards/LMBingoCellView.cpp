/*
 * Shows one cell and follows its state: a call lights it, a daub covers its number, a bingo
 * changes the daub's picture, and each of the last two collects rewards of its kind. Delays run as
 * coroutines started for the cell. In PowerupDaub the cell only sets a flag; the card reads it,
 * flies the daub here and then calls DaubCell. Whether the daub object is active is what HasMark
 * reports, and the card's decision to hold a bingo rests on it.
 */
#include "screens/round/cards/LMBingoCellView.h"

#include <algorithm>

#include "core/VexoSubroutineController.h"
#include "engine/scene/World.h"
#include "screens/round/cards/LMBingoCardView.h"
#include "ui/tweens/LMAnimationExtensions.h"

using ActivationType = CardCellReward::ActivationType;
using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(LMBingoCellView, m_CallIndicator, m_CellNumberText, m_calledNumberColor, m_DauberObject, m_dauberImage,
                 m_cellRewardTemplate, BingoSingle, BingoDouble, BingoTriple, InstantBingo)

void LMBingoCellView::Setup(CardCellData& cell, IHudMenuViewAudio* audio, float columnDelay, bool autoDaub,
                            LMBingoCardView& parentCard) {
  m_CellData = &cell;
  m_audio = audio;
  m_columnDelay = columnDelay;
  m_usesAutoDaub = autoDaub;
  m_parentCard = &parentCard;
  m_numberColor = m_CellNumberText->GetColor();
  m_CellNumberText->SetText(std::to_string(cell.m_callNumber));
  OnCellRewardAdded();
}

void LMBingoCellView::SetDauberSprite(engine::Sprite sprite) {
  // The bingo picture lies on the same image and must not be replaced by the dauber's.
  if (!m_isCellBingoDaubed && sprite) m_dauberImage->SetSprite(std::move(sprite));
}

// ---------- the player

void LMBingoCellView::ManualTappedCell() {
  if (m_usesAutoDaub || m_CellData->m_cellState != CellState::Blank) return;
  LMAnimationExtensions::BounceScale(*VexoAnim::Get(), &m_CellNumberText->GetObject(), {1, 1, 1}, {1.3f, 1.3f, 1.3f},
                                     0.05f, 0.25f);
  m_parentCard->OnCellTouched(*m_CellData);
}

// ---------- calls

void LMBingoCellView::CellNumberCalled(float delay) {
  // An interrupt goes to all cells of the card, called or not. One left over from before would cut
  // this call's delay to nothing.
  m_cellHighlightInterrupt = false;
  VexoSubroutineController::StartCoroutine(ShowCall(this, delay), this);
}

Routine LMBingoCellView::ShowCall(LMBingoCellView* cell, float delay) {
  // An interrupt ends the wait but not the call: what follows still runs, only sooner.
  for (; delay > 0 && !cell->m_cellHighlightInterrupt; delay -= engine::World::Get().GetFrameTime())
    co_await NextFrame{};
  cell->m_cellHighlightInterrupt = false;
  // Players who daub by hand look for the number themselves.
  if (!cell->HasMark()) cell->SetCallIndicator(cell->m_usesAutoDaub);
}

void LMBingoCellView::SetCallIndicator(bool visible) {
  m_CallIndicator->SetActive(visible);
  m_CellNumberText->SetColor(visible ? m_calledNumberColor : m_numberColor);
}

// ---------- daubs

void LMBingoCellView::OnCellStateChanged() {
  switch (m_CellData->m_cellState) {
    case CellState::PowerupDaub:
      m_NeedsPowerupDaub = true;  // its daub is still to fly here
      break;
    case CellState::FreeDaub:
      DaubCell(false);
      break;
    case CellState::Daubbed:
      if (!m_usesAutoDaub) return DaubCell(true);
      VexoSubroutineController::StartCoroutine(DaubAfter(this, m_columnDelay), this);
      break;
    case CellState::Blank:
    // Nothing to do here: the card shows its bingos through OnCellBingoed, in its own time.
    case CellState::Bingo:
      break;
  }
}

// The frame's time is taken off before the test, so a delay of 0 daubs at once. With 0.05 seconds
// and frames of 0.02, two frames pass: 0.03 and 0.01 are left, then less than 0.
Routine LMBingoCellView::DaubAfter(LMBingoCellView* cell, float delay) {
  while ((delay -= engine::World::Get().GetFrameTime()) > 0) co_await NextFrame{};
  cell->DaubCell(true);
}

void LMBingoCellView::DaubCell(bool fireSound) {
  m_DauberObject->SetActive(true);
  m_CellNumberText->GetObject().SetActive(false);
  // OnCellBingoed may have come before a power-up's daub landed; its light then stays on.
  if (!m_isCellBingoDaubed) SetCallIndicator(false);
  // Comes before the return so that a free daub, which has no sound or bounce, collects too.
  Collect(ActivationType::Daub);
  if (!fireSound) return;
  VexoAnim::Get()->Scale(m_DauberObject, {1.6f, 1.6f, 1}, {1, 1, 1}, 0.3f, {.curveType = VexoAnimEaseType::BounceOut});
  if (m_audio) m_audio->FireSoundEvent(EventKey::OnCellDaubbed);
}

void LMBingoCellView::OnCellBingoed(int level) {
  m_isCellBingoDaubed = true;
  m_dauberImage->SetSprite(level == 1   ? BingoSingle
                           : level == 2 ? BingoDouble
                           : level == 3 ? BingoTriple
                                        : InstantBingo);
  m_DauberObject->SetActive(true);  // also where a power-up's daub has yet to arrive
  m_CellNumberText->GetObject().SetActive(false);
  m_CallIndicator->SetActive(true);
  VexoAnim::Get()->Scale(m_DauberObject, {1.35f, 1.35f, 1}, {1, 1, 1}, 0.4f,
                         {.curveType = VexoAnimEaseType::BounceOut});
  if (m_audio) m_audio->FireSoundEvent(EventKey::OnCellStateChangeBingo);
  Collect(ActivationType::AnyBingo);
}

// ---------- rewards

void LMBingoCellView::OnCellRewardAdded() {
  // Can run again for the same cell: AddRewardToCell skips the rewards it already has.
  for (auto* rewards : {&m_CellData->GetCellRewards(), &m_CellData->GetBingoCellRewards()})
    for (auto& reward : *rewards)
      if (!reward->m_bDelaySpawnForPowerup) AddRewardToCell(reward);  // those fly here
}

void LMBingoCellView::AddRewardToCell(const std::shared_ptr<const CardCellReward>& reward) {
  // Compares the pointers, not the contents: two equal but separate rewards both get in.
  if (std::ranges::count(m_existingRewards, reward)) return;
  m_existingRewards.push_back(reward);
  if (!reward->m_bIsVisible) return;
  if (!m_rewardView) m_rewardView = engine::Object::Copy(*m_cellRewardTemplate, &GetObject())->Get<CellRewardView>();
  m_rewardView->AddReward(reward);
  // A player in a hurry sees the daub before the tile that it has collected.
  if (HasMark() && !std::ranges::count(m_CellData->GetCellRewards(), reward)) Collect(ActivationType::Daub);
}

void LMBingoCellView::Collect(ActivationType kind) {
  if (!m_rewardView) return;
  // An empty sprite, as when no reward of this kind is there, plays nothing on the card.
  if (auto picture = m_rewardView->Collect(kind)) m_parentCard->PlayCollectionEventCollectAnimation(std::move(picture));
}

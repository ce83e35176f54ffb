/*
 * Builds a card's cells from its data and turns the round's events into what is seen on it: calls,
 * bingos, power-up flights and wins. Setup has to come first, as calls and bingos are looked up in
 * m_Cells and m_CardData. A change of the card's state leads to ProcessBingo, which either shows
 * the bingo or holds it through m_isBingoHeld. A held one is tried again from the callbacks of
 * OnPowerupEntranceComplete, whenever a flying daub lands.
 */
#include "screens/round/cards/LMBingoCardView.h"

#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "economy/daubers/Dauber.h"
#include "economy/wallet/UserController.h"
#include "refdata/GameSettings.h"
#include "screens/round/cards/LMCardAreaView.h"
#include "screens/round/powerups/LMCardObjectsAnimationController.h"
#include "ui/tweens/LMAnimationExtensions.h"

using engine::Bind;
using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(LMBingoCardView, m_CardImage, m_WonImage, m_HolofoilCardMaterial, m_ScaleOnJackpotAnimation,
                 m_Celltemplate, m_OrderedColumns, m_GlowGroup, m_GlowEffectDuration, m_Bingoanimation, m_BingoTypeText,
                 m_BingoTierTexts, m_BingoCoinAnim, m_RewardAnimation, m_RewardImage, m_MasteryAsset)

void LMBingoCardView::Setup(LMCardAreaView& cardArea, IHudMenuViewAudio* audio, CardData& card,
                            float powerupDistributionDelay, float columnDelay, bool autoDaub) {
  m_CardArea = &cardArea;
  m_audio = audio;
  m_CardData = &card;
  m_powerupDistributionDelay = powerupDistributionDelay;
  m_ColumnDelay = columnDelay;
  m_autoDaub = autoDaub;
  m_DaubTravelTime = LumoraGame::Get()->m_settings->GetFloat("PowerupTravelTime", m_DaubTravelTime);
  // Stops at the shorter of the two lists, so a column without an object on the screen gets no
  // cells. Cells are appended, so a second Setup would double them.
  for (std::size_t column = 0; column < card.m_cells.size() && column < m_OrderedColumns.size(); ++column)
    for (auto& cell : card.m_cells[column]) {
      auto* object = engine::Object::Copy(*m_Celltemplate, m_OrderedColumns[column].Get());
      object->SetActive(true);
      m_Cells.push_back(object->Get<LMBingoCellView>());
      m_Cells.back()->Setup(cell, audio, columnDelay, autoDaub, *this);
    }
}

void LMBingoCardView::SetDauberSprite(const engine::Sprite& sprite) {
  for (auto& cell : m_Cells) cell->SetDauberSprite(sprite);
}

LMBingoCellView* LMBingoCardView::FindCell(int column, int row) const {
  for (auto& cell : m_Cells)
    if (cell->GetCell().m_column == column && cell->GetCell().m_row == row) return cell.Get();
  return nullptr;
}

void LMBingoCardView::OnCellTouched(CardCellData& cell) { m_CardArea->OnCellTouched(cell); }

// ---------- calls

void LMBingoCardView::OnBallCalled(const BallData& ball, float delay) {
  for (auto& cell : m_Cells)
    if (cell->GetCell().m_callNumber == ball.m_callNumber) cell->CellNumberCalled(delay);
}

void LMBingoCardView::InterruptBallCall() {
  for (auto& cell : m_Cells) cell->InterruptCellCalled();
}

void LMBingoCardView::TriggerHighlightAnimation() {
  VexoTimer::SetTimeout(this, m_ColumnDelay, [this] { FadeGlow(); });
}

void LMBingoCardView::FadeGlow() {
  if (!m_GlowGroup) return;
  auto setAlpha = [glow = m_GlowGroup](float alpha) {
    if (glow) glow->SetAlpha(alpha);
  };
  VexoAnim::Get()->AnimateFloat(1, 0, m_GlowEffectDuration, setAlpha, {.onComplete = [setAlpha] { setAlpha(0); }});
}

// ---------- bingos

void LMBingoCardView::OnCardStateChanged() {
  // By hand, each change is processed at once. With auto daub only a higher count is, after the
  // same delay that the cells wait before their daub. m_totalBingos rises right away: with 1 shown
  // and 2 on the card, the first call starts a timer and the next, still at 2, starts none.
  const int bingos = m_CardData->GetBingoCount();
  if (!m_autoDaub) {
    ProcessBingo();
  } else if (m_totalBingos < bingos) {
    VexoTimer::SetTimeout(this, m_ColumnDelay, [this] { ProcessBingo(); });
  }
  m_totalBingos = std::max(m_totalBingos, bingos);
}

void LMBingoCardView::ProcessBingo() {
  constexpr EventKey sounds[] = {EventKey::OnCardSingleBingo, EventKey::OnCardDoubleBingo, EventKey::OnCardTripleBingo,
                                 EventKey::OnCardMegaBingo};
  // The assignment is meant: the answer is kept for the daub that lands later. While it is true,
  // nothing is shown or heard.
  if ((m_isBingoHeld = WaitsForPowerup())) return;
  const int bingos = m_CardData->GetBingoCount();
  ShowBanner(m_CardData->IsCardLocked());
  // Counts 1 to 4 map to entries 0 to 3; other counts play no sound here.
  if (m_audio && bingos >= 1 && bingos <= 4) m_audio->FireSoundEvent(sounds[bingos - 1]);
  if (m_BingoCoinAnim) m_BingoCoinAnim->SetTrigger("Play");
  UpdateBingoDaubs();
}

// The round daubs as soon as a power-up fires, but players see it presented first. What they daub themselves meanwhile
// is answered at once.
bool LMBingoCardView::WaitsForPowerup() const {
  // Only cells of a bingo that bear no mark yet matter. By hand, one that isn't a power-up's ends
  // the search with false, even after a power-up's cell was found. With auto daub such a cell is
  // passed over, as its own daub may still be delayed. Four marked cells and a fifth in
  // PowerupDaub give true; with the fifth in Daubbed, both modes give false.
  bool waits = false;
  for (auto& bingo : m_CardData->m_validBingos)
    for (auto [column, row] : bingo->m_patternCells) {
      const auto* cell = FindCell(column, row);
      if (!cell || cell->HasMark()) continue;
      const bool isFromPowerup = cell->GetCell().m_cellState == CellState::PowerupDaub;
      if (!isFromPowerup && !m_autoDaub) return false;
      waits |= isFromPowerup;
    }
  return waits;
}

void LMBingoCardView::ShowBanner(bool hold) {
  const auto bingos = std::size_t(m_CardData->GetBingoCount());
  if (m_BingoTypeText && bingos >= 1 && bingos <= m_BingoTierTexts.size())
    m_BingoTypeText->SetText(m_BingoTierTexts[bingos - 1], true);
  GetObject().MoveToFront();  // its banner is wider than the card
  if (!m_Bingoanimation) return;
  m_Bingoanimation->SetBool("Hold", hold);
  m_Bingoanimation->SetTrigger("Show");
}

void LMBingoCardView::UpdateBingoDaubs() {
  // Goes over all bingos again each time, so cells of earlier ones move up with the count: a
  // second bingo turns those of the first from level 1 to 2. A cell in several bingos ends with
  // the level of the last in the list.
  for (auto& bingo : m_CardData->m_validBingos)
    for (auto [column, row] : bingo->m_patternCells)
      if (auto* cell = FindCell(column, row))
        cell->OnCellBingoed(bingo->m_instantBingo ? 4 : m_CardData->GetBingoCount());
}

void LMBingoCardView::ShowBestBingoForCelebration() {
  if (m_CardData->GetBingoCount() > 0) ShowBanner(true);
}

void LMBingoCardView::HideBanner() {
  if (m_Bingoanimation) m_Bingoanimation->SetTrigger("Leave");
}

void LMBingoCardView::OnJackpotWon() {
  for (auto& ground : {m_CardImage, m_WonImage}) ground->SetMaterial(m_HolofoilCardMaterial);
  GetObject().MoveToFront();
  GetObject().GetParent()->MoveToFront();
  const float peak = m_ScaleOnJackpotAnimation;
  LMAnimationExtensions::BounceScale(
      *VexoAnim::Get(), &GetObject(), {1, 1, 1}, {peak, peak, peak}, 0.3f, 0.3f,
      {.UpCurveType = VexoAnimEaseType::EaseInOutQuad, .SettleCurveType = VexoAnimEaseType::EaseInOutQuad});
}

// ---------- what power-ups bring, and what cells give

void LMBingoCardView::OnPowerupEntranceComplete(LMCardObjectsAnimationController& animations) {
  auto fly = [&](std::shared_ptr<const CardCellReward> reward, LMBingoCellView& cell, std::function<void()> arrive) {
    animations.AnimateFromPowerup(std::move(reward), cell.GetObject().GetPosition(), std::move(arrive),
                                  m_powerupDistributionDelay, m_DaubTravelTime);
  };
  for (auto& handle : m_Cells) {
    LMBingoCellView* cell = handle.Get();
    // Asking clears the cell's flag, so a daub flies once even if this runs again.
    if (cell->NeedsPowerupDaubAnimation()) {
      // Made for the flight alone: it carries the dauber's picture and isn't added to the cell.
      auto daub = std::make_shared<CardCellReward>(CardCellReward::DaubTile);
      if (auto dauber = LumoraGame::Get()->m_user->GetCurrentDauber()) daub->m_IconPath = dauber->image_small();
      fly(daub, *cell, Bind(cell, [this, cell] {
            cell->DaubCell(true);
            // With two daubs of one bingo on the way, the first to land finds the other cell
            // unmarked and the bingo stays held; the second releases it.
            if (m_isBingoHeld) ProcessBingo();
          }));
    }
    for (auto& reward : cell->GetCell().GetPowerupCellRewards())
      fly(reward, *cell, Bind(cell, [cell, reward] { cell->AddRewardToCell(reward); }));
    // The callbacks hold their own shared pointers, so the rewards outlive this. Clearing keeps a
    // later entrance from sending them again.
    cell->GetCell().ClearPowerupCellRewards();
  }
}

void LMBingoCardView::PlayCollectionEventCollectAnimation(engine::Sprite sprite) {
  if (!m_RewardImage || !m_RewardAnimation) return;
  m_RewardImage->SetSprite(std::move(sprite));
  m_RewardAnimation->SetTrigger("Collectible");
}

// How the summary counts up what the round has brought.
#include "bingo/round/LMGameSummaryData.h"
#include "core/VexoTimer.h"
#include "screens/summary/GameSummaryView.h"
#include "screens/summary/GameSummaryViewController.h"
#include "ui/sound/LMSoundController.h"
#include "ui/tweens/VexoAnim.h"

using Key = LMSoundEvents::EventKey;

// All in seconds.
static constexpr float m_AnimDelay = 0.5f;
// From the start of one tier's roll to the start of the next.
static constexpr float m_PayoutAnimInterval = 0.3f;
static constexpr float m_PopupShowdelay = 2;
static constexpr float kScaleStep = 0.4f, kScaleTime = 0.2f;
static constexpr float kBoxTime = 1;  // from a box to what was in it, and on to the next box

void GameSummaryView::AnimateResult() {
  if (!m_SummaryData) return;
  // Each visible panel takes the next place in the row and hidden ones take none: with coins and
  // gems the starts are 0.5, 0.9 and 1.3 seconds.
  float delay = m_AnimDelay;
  ScaleIn(XPPayouts->GetObject(), delay);
  if (m_extraCoinValue > 0) ScaleIn(CoinPayouts->GetObject(), delay += kScaleStep);
  if (GemPanel->IsActive()) ScaleIn(*GemPanel, delay += kScaleStep);
  if (CollectionPanel->IsActive()) ScaleIn(*CollectionPanel, delay += kScaleStep);
  for (auto& animation : m_animations) VexoAnim::Get()->AddAnimation(animation);

  // The payouts run on a clock of their own, beside the panels. If two tiers paid, they start at
  // 0.5 and 0.8 seconds and the total at 1.1.
  float time = m_AnimDelay;
  for (int tier = 0; tier < int(BingoTierPayouts.size()); ++tier) {
    const int payout = m_SummaryData->GetBingoTierPayout(tier);
    if (payout <= 0) continue;
    BingoTierPayouts[tier]->SpinToValue(payout, true, time);
    time += m_PayoutAnimInterval;
  }
  m_bingoPayout = m_SummaryData->GetTotalBingoPayout();
  m_jackpotPayout = m_SummaryData->m_JackpotTileCount > 0 ? m_SummaryData->m_JackpotTotalCoins : 0;
  if (JackpotPayoutPanel->IsActive()) JackpotPayouts->SpinToValue(m_jackpotPayout, true);

  VexoTimer::SetTimeout(this, m_AnimDelay, [this] {
    // The flags are read when the timer fires, so a skip or an exit within the first half second
    // keeps the sound from starting after it was stopped.
    if (GetTotal() > 0 && !m_animationSkipped && !m_isLeaving) m_audio->FireSoundEvent(Key::OnPayoutNumberSpin);
  });
  TotalBingoPayouts->SpinToValue(GetTotal(), true, time, {},
                                 engine::Bind(this, [this] { m_audio->StopSoundEvent(Key::OnPayoutNumberSpin); }));
  AnimateMasteryPieces(time + TotalBingoPayouts->GetLongestSpin(), 0);
}

void GameSummaryView::ScaleIn(engine::Object& object, float delay) {
  // Set at once, because the tween starts only after its delay and the panel would stand there in
  // full size until then.
  object.SetScale({0, 0, 1});
  m_animations.push_back(
      VexoAnim::Get()->GenerateScale(&object, {0, 0, 1}, {1, 1, 1}, kScaleTime, {.startDelay = delay}));
}

// ---------- the mystery boxes, each with a piece of the stage's mastery

void GameSummaryView::AnimateMasteryPieces(float delay, std::size_t index) {
  // Opens one box per pass: this schedules OpenMysteryBox, which calls back here with the same
  // index until that stone's count is done. The flags are tested again in every step, since
  // pending timers aren't cancelled by a skip.
  if (m_animationSkipped || m_isLeaving) return;
  while (index < m_masterySummaries.size() && m_masterySummaries[index]->IsCountDone()) ++index;
  if (index == m_masterySummaries.size())
    return VexoTimer::SetTimeout(this, delay, [this] { AnimatePopupAndTopBar(); });

  // The count and its coins move on together now, before the box is seen to open. SkipAnimation
  // adds coins only for pieces not yet counted, so a skip in between would lose this piece's coins
  // if they were added later.
  const bool isExtraPiece = m_masterySummaries[index]->CountUp();
  if (isExtraPiece) m_extraCoinValue += std::max(m_masterySummaries[index]->GetExtraPieceCoins(), 0);
  VexoTimer::SetTimeout(this, delay, [this] {
    if (m_animationSkipped || m_isLeaving) return;
    m_MysteryBoxAnimator->SetTrigger("PlayMysteryBox");
    m_audio->FireSoundEvent(Key::OnMysteryBoxOpen);
  });
  // The first box waits for the total to finish rolling; later ones come with a delay of 1, so
  // they open after 1 second and show their piece after 2.
  VexoTimer::SetTimeout(this, delay + kBoxTime, [this, index, isExtraPiece] { OpenMysteryBox(index, isExtraPiece); });
}

void GameSummaryView::OpenMysteryBox(std::size_t index, bool isExtraPiece) {
  if (m_animationSkipped || m_isLeaving) return;
  // There may be fewer tier images than stones; the reward then keeps the sprite it had.
  if (index < m_masteryTierImages.size()) m_RewardImage->SetSprite(m_masteryTierImages[index]->GetSprite());
  m_MysteryRewardAnimator->SetTrigger("PlayMysteryReward");
  m_masterySummaries[index]->Refresh(true);
  ++m_animatedCount;
  ShowPiecesLeft(totalPiecesEarned - m_animatedCount);
  if (isExtraPiece) {
    ShowExtraCoins(true);
    TotalBingoPayouts->SpinToValue(GetTotal(), true);
    if (m_CoinParticles) {
      m_CoinParticles->Play();
      VexoTimer::SetTimeout(m_CoinParticles.Get(), 1, [coins = m_CoinParticles] { coins->Stop(); });
    }
  }
  AnimateMasteryPieces(kBoxTime, index);
}

// ---------- the end of the count

void GameSummaryView::AnimatePopupAndTopBar() {
  if (m_animationSkipped || m_isLeaving) return;
  m_skipOverlay->SetActive(false);
  m_summaryViewController->RefreshTopBar(true);
  VexoTimer::SetTimeout(this, m_PopupShowdelay, [this] { m_summaryViewController->TriggerPopups(); });
}

void GameSummaryView::SkipAnimation() {
  // The exchange stands last on purpose: a click that comes too early or while leaving doesn't use
  // up the skip, and a second skip ends here, so the popups aren't triggered twice by skipping.
  if (!m_readyToAnimate || m_isLeaving || std::exchange(m_animationSkipped, true)) return;
  m_skipOverlay->SetActive(false);
  m_audio->StopSoundEvent(Key::OnPayoutNumberSpin);
  for (auto& animation : m_animations)
    if (!animation->IsComplete()) animation->SkipAnimation();
  for (auto& payout : BingoTierPayouts) payout->SpinToValue(payout->GetValue(), false);
  m_summaryViewController->RefreshTopBar(false);
  m_summaryViewController->TriggerPopups();

  m_MysteryBoxAnimator->SetBool("Skip", true);
  m_MysteryRewardAnimator->SetBool("Skip", true);
  for (auto& summary : m_masterySummaries) {
    if (!summary->GetObject().IsActive()) continue;
    // Read before SetCountToMax moves the count. Two uncounted extra pieces at 50 coins add 100;
    // negative values add nothing.
    m_extraCoinValue += std::max(summary->GetUncountedExtraPieces(), 0) * std::max(summary->GetExtraPieceCoins(), 0);
    summary->SetCountToMax();
  }
  m_animatedCount = totalPiecesEarned;
  ShowPiecesLeft(0);
  ShowExtraCoins(false);
  // Comes last, when the coins of all the skipped pieces are in.
  TotalBingoPayouts->SpinToValue(GetTotal(), false);
}

/*
 * Shows the called balls on a row of reels, together with the latest ball and the number of calls
 * left. UseLargeReels has to come before SetUpReel, which copies the chosen template, and
 * SetTimingValues after it, since it goes through the reels made there. OnBallCalled then gives
 * each reel its ball and allows one interrupt, which OnSpinInterrupt uses up. OnFrame keeps the
 * spinning sound in step with the reels.
 */
#include "screens/round/balls/LMCallBallView.h"

#include <algorithm>

#include "core/VexoTimer.h"
#include "ui/texts/Translate.h"
#include "ui/tweens/VexoAnim.h"

using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(LMCallBallView, m_BallNumber, m_BallLetter, m_BallImage, m_ballSprites, m_Colors, m_CallCount,
                 m_BallAnimation, m_CallReelTemplate, m_CallReelParent, m_LargeReelTemplate, m_LargeReelParent,
                 m_SpeedUpCallsButton)

void LMCallBallView::Setup(int totalCalls) {
  m_totalCalls = totalCalls;
  ShowCallsLeft(totalCalls);
}

void LMCallBallView::UseLargeReels() {
  // Without a large parent the small reels stay in use, and m_largePlate stays null, which makes
  // StepAside do nothing.
  if (!m_LargeReelParent) return;
  m_smallPlate = m_CallReelParent->GetParent();
  m_largePlate = m_LargeReelParent->GetParent();
  m_smallPlate->SetActive(false);
  m_largePlate->SetActive(true);
  m_CallReelTemplate = m_LargeReelTemplate;
  m_CallReelParent = m_LargeReelParent.Get();
}

void LMCallBallView::StepAside(float seconds) {
  if (!m_largePlate) return;
  constexpr float kMove = 0.35f, kScale = 0.36f;
  // They may be on their way back from the last time.
  if (!m_home) m_home = m_largePlate->GetLocalPosition().Flat();
  const VexoAnim::Options options{.curveType = VexoAnimEaseType::EaseInOutQuad};
  // Counts overlapping requests. A second one while the plate is aside only raises this to 2; the
  // first timeout lowers it to 1 and leaves the plate there, and the last one brings it home.
  if (m_stepsAside++ == 0) {
    const auto now = m_largePlate->GetLocalPosition();
    // Moved to the small plate for a moment, only to read that place in the large plate's own
    // local coordinates. It is put back below, so the movement starts from where it was.
    m_largePlate->SetPosition(m_smallPlate->GetPosition());
    const auto aside = m_largePlate->GetLocalPosition();
    m_largePlate->SetLocalPosition(now);
    // One hangs from its upper edge, the other stands on its lower one.
    const float height = m_smallPlate->GetRect()->GetHeight() + m_largePlate->GetRect()->GetHeight() * kScale;
    // With a small plate 100 high and a large one 200 high, the large one shrinks to 72, and (100
    // + 72) / 2 = 86 is added to y.
    VexoAnim::Get()->TranslateTo(m_largePlate, {aside.x, aside.y + height / 2}, kMove, options);
    VexoAnim::Get()->Scale(m_largePlate, {1, 1, 1}, {kScale, kScale, 1}, kMove, options);
  }
  VexoTimer::SetTimeout(this, seconds, [this, options] {
    if (--m_stepsAside > 0 || !m_largePlate) return;
    VexoAnim::Get()->TranslateTo(m_largePlate, *m_home, kMove, options);
    VexoAnim::Get()->Scale(m_largePlate, {kScale, kScale, 1}, {1, 1, 1}, kMove, options);
  });
}

void LMCallBallView::SetUpReel(int ballsPerCall, IHudMenuViewAudio* audio, std::function<void()> speedUpCalls,
                               bool interruptAllowed) {
  m_audio = audio;
  m_speedUpCalls = std::move(speedUpCalls);
  if (m_SpeedUpCallsButton) {
    m_SpeedUpCallsButton->SetInteractable(interruptAllowed);
    m_SpeedUpCallsButton->GetObject().SetActive(interruptAllowed);
  }
  for (int i = 0; i < ballsPerCall; ++i)
    m_CallReels.push_back(engine::Object::Copy(*m_CallReelTemplate, m_CallReelParent.Get())->Get<LMCallReelView>());
  VexoTimer::SetTimeout(this, kFirstSpinDelay, [this] {
    // The screen may have begun to hide during the delay, and then no reel should start.
    if (m_isLeaving) return;
    for (auto& reel : m_CallReels)
      if (reel) reel->BeginReel(m_audio);
  });
}

// Later reels stop later and rest less, so that all of them spin again at the same moment.
void LMCallBallView::SetTimingValues(float perBallDelay, float idleDisplayValue) {
  m_perBallDelay = perBallDelay;
  // With a rest of 3 seconds and 0.5 per ball, three reels rest 3, 2.5 and 2 seconds. They stop
  // after 0, 0.5 and 1, so each is done at 3.
  for (std::size_t i = 0; i < m_CallReels.size(); ++i)
    m_CallReels[i]->Setup(idleDisplayValue - float(i) * perBallDelay);
}

void LMCallBallView::OnBallCalled(std::span<const BallData> balls) {
  if (balls.empty()) return;
  // Call indexes start at zero. Of 30 calls, three balls from index 27 on give 30 < 30, so nothing
  // follows.
  const bool hasMore = balls.front().m_callIndex + int(balls.size()) < m_totalCalls;
  // Balls beyond the number of reels get no reel, though the last one is still shown by ShowBall.
  if (balls.size() > m_CallReels.size()) engine::LogError("Not enough reels to show all called balls");
  for (std::size_t i = 0; i < m_CallReels.size(); ++i) {
    const float duration = m_perBallDelay * float(i);
    if (i < balls.size()) {
      m_CallReels[i]->AnimateReel(duration, balls[i].m_column, balls[i].m_callNumber, hasMore);
    } else if (!hasMore) {
      // A reel without a ball is left alone while more calls follow. After the last call it has to
      // be stopped as well, without a ball.
      m_CallReels[i]->AnimateReel(duration, LMCallReelView::kNoBall, 0, false);
    }
  }
  ShowBall(balls.back());
  ShowCallsLeft(m_totalCalls - balls.back().m_callIndex - 1);
  if (m_BallAnimation) m_BallAnimation->SetTrigger("Roll");
  m_bCanBeSpedUp = true;
}

void LMCallBallView::ShowCallsLeft(int count) {
  if (m_CallCount) m_CallCount->SetText(Translate("{0} left", {std::to_string(count)}));
}

void LMCallBallView::ShowBall(const BallData& ball) {
  const auto column = std::size_t(ball.m_column);
  if (m_BallNumber) m_BallNumber->SetText(std::to_string(ball.m_callNumber));
  if (m_BallLetter) m_BallLetter->SetText(LMCallReelView::Letters[column]);
  if (m_BallLetter && column < m_Colors.size()) m_BallLetter->SetColor(m_Colors[column]);
  if (m_BallImage && column < m_ballSprites.size()) m_BallImage->SetSprite(m_ballSprites[column]);
}

bool LMCallBallView::HasBallsToShow() const {
  return std::ranges::any_of(m_CallReels, [](auto& reel) { return reel->IsAboutToStop(); });
}

void LMCallBallView::OnSpinInterrupt() {
  // One interrupt for each call; further taps do nothing until new balls come. The flag is cleared
  // first, because speeding up may bring those balls at once and set it again.
  if (!std::exchange(m_bCanBeSpedUp, false)) return;
  // Stopped before the request goes out, so that a spin belonging to the next balls is not cut
  // short.
  for (auto& reel : m_CallReels) reel->ImmediatelyStopReel();
  if (m_speedUpCalls) m_speedUpCalls();
}

void LMCallBallView::OnFrame(float) { UpdateSpinSound(); }

void LMCallBallView::OnHideStart(Done onHideComplete) {
  // Set before the update, which then silences the loop at once, and OnFrame cannot start it again
  // while the view hides with its reels still turning.
  m_isLeaving = true;
  UpdateSpinSound();
  CasualViewItem::OnHideStart(std::move(onHideComplete));
}

// One loop for all reels, heard for as long as any of them spins.
void LMCallBallView::UpdateSpinSound() {
  const bool spins = !m_isLeaving && std::ranges::any_of(m_CallReels, [](auto& reel) { return reel->IsSpinning(); });
  // Acts on a change alone, or the loop would be started anew on every frame.
  if (!m_audio || spins == m_isSpinHeard) return;
  m_isSpinHeard = spins;
  spins ? m_audio->FireSoundEvent(EventKey::OnSlotReelSpin) : m_audio->StopSoundEvent(EventKey::OnSlotReelSpin);
}

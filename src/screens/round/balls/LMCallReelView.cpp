/*
 * Spins one reel, stops it on a given ball and, where asked, sets it going again after a rest. Two
 * timers stepped in OnFrame drive this: AnimateReel starts the one that leads to StopSpinning,
 * which may start the one that leads back to StartSpinning. The ball is stored at once but shown
 * only at the stop.
 */
#include "screens/round/balls/LMCallReelView.h"

using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(LMCallReelView, m_ReelAnimation, m_ReelLetter, m_ReelNumber, m_Colors, m_Heads)

void LMCallReelView::BeginReel(IHudMenuViewAudio* audio) {
  m_audio = audio;
  if (m_ReelAnimation) m_ReelAnimation->SetTrigger("BeginSpinning");
  StartSpinning();
}

void LMCallReelView::StartSpinning() {
  m_isSpinning = true;
  if (m_ReelAnimation) m_ReelAnimation->SetBool("Spinning", true);
  if (m_audio) m_audio->FireSoundEvent(EventKey::OnSlotReelStart);
}

void LMCallReelView::AnimateReel(float duration, int column, int number, bool restart) {
  m_column = column, m_number = number, m_shouldRestart = restart;
  m_StopSpinTimer.emplace(duration);
}

void LMCallReelView::OnFrame(float seconds) {
  if (m_StopSpinTimer && m_StopSpinTimer->Update(seconds)) {
    m_StopSpinTimer.reset();
    StopSpinning(m_shouldRestart, m_IdleDuration);
  }
  StepTimer(m_StartSpinTimer, seconds);
}

void LMCallReelView::StopSpinning(bool restart, float rest) {
  m_isSpinning = false;
  const bool hasBall = m_column != kNoBall;
  // The column has to be kNoBall or 0 to 4, the range of Letters.
  if (m_ReelLetter) m_ReelLetter->SetText(hasBall ? Letters[m_column] : "");
  if (m_ReelLetter && hasBall && m_column < int(m_Colors.size()))
    m_ReelLetter->SetColor(m_Colors[std::size_t(m_column)]);
  // kNoBall is -1 and matches no index, so an empty stop hides every head.
  for (std::size_t i = 0; i < m_Heads.size(); ++i)
    if (m_Heads[i]) m_Heads[i]->SetActive(int(i) == m_column);
  if (m_ReelNumber) m_ReelNumber->SetText(hasBall ? std::to_string(m_number) : "");
  if (m_ReelAnimation) m_ReelAnimation->SetBool("Spinning", false);
  if (m_audio) m_audio->FireSoundEvent(EventKey::OnSlotReelStop);
  // Drops a restart still pending from an earlier stop, so that a stop without restart lasts.
  m_StartSpinTimer.reset();
  if (!restart) return;
  if (rest <= 0) return StartSpinning();
  m_StartSpinTimer.emplace(rest, engine::Bind(this, [this] { StartSpinning(); }));
}

// One that was about to stop, or rests, spins again soon. One that spins towards the next call waits for it.
void LMCallReelView::ImmediatelyStopReel() {
  const bool restart = m_StopSpinTimer ? m_shouldRestart : m_StartSpinTimer.has_value();
  m_StopSpinTimer.reset();
  StopSpinning(restart, kRestAfterSpeedUp);
}

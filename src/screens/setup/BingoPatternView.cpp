#include "screens/setup/BingoPatternView.h"

COMPONENT_FIELDS(BingoPatternView, m_patternImage, m_patternTitle, m_bingoPatterns, m_bingoPatternName, m_cycleInterval)

void BingoPatternView::OnFrame(float seconds) {
  if (!m_patternImage || m_cycleInterval <= 0 || m_bingoPatterns.empty()) return;
  if ((m_remainingTimeInInterval -= seconds) > 0) return;
  m_remainingTimeInInterval = m_cycleInterval;
  m_currentIndex = (m_currentIndex + 1) % m_bingoPatterns.size();
  m_patternImage->SetBingoPatternString(m_bingoPatterns[m_currentIndex]);
  if (m_patternTitle && !m_bingoPatternName.empty()) m_patternTitle->SetText(m_bingoPatternName, true);
}

/*
 * Keeps the shown coins and gems in line with the amounts that Set stores. OnFrame compares the
 * two and calls Refresh when they differ, so a caller need not. The coin spinner reports start and
 * end of its roll, which swap the still coin for the spinning one and start and stop the sound.
 */
#include "screens/topbar/Wallet.h"

using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(Wallet, m_coinView, m_gemView, m_StaticCoin, m_SpinningCoin, m_gemContainer)

void Wallet::Configure(IHudMenuViewAudio* audio, bool hasGems) {
  m_audio = audio;
  if (m_gemContainer) m_gemContainer->SetActive(hasGems);
  ShowRolling(false);
}

void Wallet::Set(std::int64_t coins, int gems) {
  m_coins = coins;
  m_gems = gems;
}

void Wallet::Refresh(bool animate) {
  if (m_coinView) {
    m_coinView->SpinToValue(m_coins, animate, 0, engine::Bind(this, [this] { OnCoinRollUpStart(); }),
                            engine::Bind(this, [this] { OnCoinRollUpEnd(); }));
  }
  if (m_gemView) m_gemView->SpinToValue(m_gems, animate);
}

void Wallet::OnFrame(float) {
  if ((m_gemView && m_gemView->GetValue() != m_gems) || (m_coinView && m_coinView->GetValue() != m_coins))
    Refresh(true);
}

void Wallet::OnCoinRollUpStart() {
  ShowRolling(true);
  // The exchange lets one roll fire the sound once, even if it starts again before its end.
  if (m_audio && !std::exchange(m_isRolling, true)) m_audio->FireSoundEvent(EventKey::OnCoinRollUp);
}

void Wallet::OnCoinRollUpEnd() {
  ShowRolling(false);
  StopRolling();
  if (m_audio) m_audio->FireSoundEvent(EventKey::OnCoinRollUpComplete);
}

void Wallet::ShowRolling(bool rolling) {
  if (m_StaticCoin) m_StaticCoin->SetAlpha(rolling ? 0 : 1);
  if (m_SpinningCoin) m_SpinningCoin->SetAlpha(rolling ? 1 : 0);
}

void Wallet::StopRolling() {
  if (std::exchange(m_isRolling, false)) m_audio->StopSoundEvent(EventKey::OnCoinRollUp);
}

/*
 * Shows a row of jackpots and keeps their amounts moving. JackpotView makes one JackpotTimer for
 * each jackpot and drives them all from its OnFrame; the timers have no frame step of their own
 * and limit how often they redraw. The network state is handled first in each frame, then the
 * amounts.
 */
#include "spare/JackpotView.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "core/web/NetworkStatusCentre.h"
#include "engine/platform/Application.h"

COMPONENT_FIELDS(JackpotTimer, m_jackpotAmountText, m_jackpotType, m_jackpotWinnerName)
COMPONENT_FIELDS(JackpotView, m_jackpotContainer, m_jackpotTimersParent, m_jackpotTimerTemplate, m_jackpotOfflineIcon,
                 m_hideJackpotWhenOffline)

void JackpotTimer::Initialize(std::shared_ptr<JackpotEventData> jackpotData) {
  m_jackpotData = std::move(jackpotData);
  if (m_jackpotType) m_jackpotType->ShowWords(m_jackpotData->GetName());
  // Set before the first update, which may already bring the next winner and replace the name.
  if (m_jackpotWinnerName) m_jackpotWinnerName->ShowWords(m_jackpotData->GetLastBotWinName());
  UpdatePayoutText();
}

void JackpotTimer::UpdatePayoutText() {
  // Called every frame, but the text changes only after the jackpot's own interval.
  if (engine::RealTime() <= m_lastTextUpdateTime + m_jackpotData->GetUpdateInterval()) return;
  m_lastTextUpdateTime = engine::RealTime();
  const auto [amount, didWinnerUpdate] = m_jackpotData->GetCurrentJackpotValue();
  m_jackpotAmountText->ShowNumber(amount);
  if (didWinnerUpdate && m_jackpotWinnerName) m_jackpotWinnerName->ShowWords(m_jackpotData->GetLastBotWinName());
}

void JackpotView::Initialize(std::vector<std::shared_ptr<JackpotEventData>> jackpots) {
  for (auto& jackpot : jackpots) {
    auto* timer = engine::Object::Copy(*m_jackpotTimerTemplate, m_jackpotTimersParent.Get())->Get<JackpotTimer>();
    timer->Initialize(std::move(jackpot));
    m_jackpotTimerViews.push_back(timer);
  }
}

bool JackpotView::IsJackpotDataValid() const {
  // One invalid jackpot stops all of them, and an empty row counts as invalid.
  return !m_jackpotTimerViews.empty() &&
         std::ranges::all_of(m_jackpotTimerViews, [](auto& timer) { return timer->IsPayoutValid(); });
}

void JackpotView::UpdateOnlineStatus() {
  const bool isOnline = CasualGame::Get()->m_networkStatus->IsNetworkAvailable();
  // Only changes go further. The empty optional differs from both values, so the first frame
  // always does.
  if (m_lastIsNetworkAvailable == isOnline) return;
  m_lastIsNetworkAvailable = isOnline;
  if (m_jackpotOfflineIcon) m_jackpotOfflineIcon->SetActive(!isOnline);
  // With hiding on, Initialize has to come before the first frame, or the container is hidden
  // until the network state changes again.
  if (m_hideJackpotWhenOffline) m_jackpotContainer->SetActive(isOnline && IsJackpotDataValid());
}

void JackpotView::OnFrame(float) {
  UpdateOnlineStatus();
  if (!IsJackpotDataValid()) return;
  for (auto& timer : m_jackpotTimerViews) timer->UpdatePayoutText();
}

/*
 * Dresses an item as one jackpot of a round, then keeps its value up to date at short intervals
 * until Hold freezes it.
 */
#include "screens/jackpots/JackpotItem.h"

#include <algorithm>

#include "core/VexoTimer.h"
#include "ui/texts/TextHelper.h"

COMPONENT_FIELDS(JackpotItem, LockAnimation, JackpotName, JackpotValue, JackpotIcon, BackgroundImage, m_shades, m_icons)

void JackpotItem::Setup(const GameJackpot& jackpot) {
  m_jackpot = jackpot;
  BackgroundImage->SetColor(jackpot.Color());
  for (auto& shade : m_shades)
    if (shade) shade->SetColor(jackpot.Color() * engine::Color{0.42f, 0.36f, 0.5f, 1});
  // With four icons, index 6 takes the last one, 3; without icons the sprite stays as it is.
  if (!m_icons.empty())
    JackpotIcon->SetSprite(m_icons[std::size_t(std::clamp(jackpot.JackpotIndex(), 0, int(m_icons.size()) - 1))]);
  JackpotName->SetText(jackpot.Name(), true);
  RefreshJackpot();
  SetLocked(jackpot.IsLocked());
}

void JackpotItem::SetLocked(bool isLocked) {
  m_bIsLocked = isLocked;
  // The state is read when the time is up, so of two calls in quick succession the later one
  // counts.
  VexoTimer::SetTimeout(this, 0.1f, [this] { LockAnimation->SetBool("IsVisible", m_bIsLocked); });
}

void JackpotItem::Hold() {
  // The last value has to be fetched first, as a held item no longer refreshes.
  RefreshJackpot();
  m_isHeld = true;
}

void JackpotItem::OnFrame(float seconds) {
  timeSinceUpdate += seconds;
  if (timeSinceUpdate > kRefreshInterval) RefreshJackpot();
}

void JackpotItem::RefreshJackpot() {
  timeSinceUpdate = 0;
  if (!m_jackpot || m_isHeld) return;
  const int value = m_jackpot->GetCurrentValue();
  // The text is written only on a change. The start value of -1 lets even a first value of 0
  // through.
  if (std::exchange(jackpotIntValue, value) != value) JackpotValue->SetText(TextHelper::AddThousandsSeperators(value));
}

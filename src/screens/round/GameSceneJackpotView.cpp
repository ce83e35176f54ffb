#include "screens/round/GameSceneJackpotView.h"

#include "core/VexoTimer.h"
#include "ui/texts/TextHelper.h"
#include "ui/tweens/LMAnimationExtensions.h"

// ---------- one of them

void GameSceneJackpotItem::Setup(const GameJackpot& jackpot, bool isFirstJackpot) {
  m_jackpot = jackpot;
  BackgroundImage->SetColor(jackpot.Color());
  for (auto& shade : m_shades)
    if (shade) shade->SetColor(jackpot.Color() * engine::Color{0.42f, 0.36f, 0.5f, 1});
  if (JackpotIcon && !m_icons.empty())
    JackpotIcon->SetSprite(m_icons[std::size_t(std::clamp(jackpot.JackpotIndex(), 0, int(m_icons.size()) - 1))]);
  for (auto& asset : OnWonAssets)
    if (asset) asset->SetActive(false);
  LockAnimation->GetObject().SetActive(true);
  if (NextAvailableTierMarker) NextAvailableTierMarker->SetActive(isFirstJackpot);
  JackpotName->SetText(jackpot.Name(), true);
  RefreshJackpot();
  VexoTimer::SetTimeout(0.1f, engine::Bind(this, [this] { UpdateLockAnimationState(); }));
}

void GameSceneJackpotItem::UpdateLockAnimationState() { LockAnimation->SetBool("IsVisible", m_jackpot->IsLocked()); }

void GameSceneJackpotItem::OnFrame(float seconds) {
  timeSinceUpdate += seconds;
  if (timeSinceUpdate > kRefreshInterval) RefreshJackpot();
}

void GameSceneJackpotItem::RefreshJackpot() {
  timeSinceUpdate = 0;
  if (!m_jackpot || m_isWon) return;
  const int value = m_jackpot->GetCurrentValue();
  if (std::exchange(jackpotIntValue, value) != value) JackpotValue->SetText(TextHelper::AddThousandsSeperators(value));
}

void GameSceneJackpotItem::OnJackpotWon(const std::string& name) {
  if (m_jackpot->Name() != name) return;
  BackgroundImage->SetMaterial(MaterialOnJackpotWon);
  RefreshJackpot();
  m_isWon = true;  // it grows on for others, but what was won stays
  if (m_wonValue) m_wonValue->SetText(TextHelper::AddThousandsSeperators(jackpotIntValue));
  if (CurrencyIcon) CurrencyIcon->GetObject().SetActive(false);
  JackpotValue->GetObject().SetActive(false);
  for (auto& asset : OnWonAssets)
    if (asset) asset->SetActive(true);
  if (NextAvailableTierMarker) NextAvailableTierMarker->SetActive(false);
  LMAnimationExtensions::BounceScale(
      *VexoAnim::Get(), &GetObject(), {1, 1, 1}, {scaleOnWon, scaleOnWon, 1}, 0.3f, 0.3f,
      {.UpCurveType = VexoAnimEaseType::EaseInOutQuad, .SettleCurveType = VexoAnimEaseType::EaseInOutQuad});
}

void GameSceneJackpotItem::SetAsNextAvailableTier() {
  if (NextAvailableTierMarker) NextAvailableTierMarker->SetActive(true);
}

// ---------- all of them

void GameSceneJackpotView::Setup(const std::vector<GameJackpot>& jackpots) {
  jackpotItems.resize(jackpots.size());
  JackpotItemTemplate->GetObject().SetActive(false);
  for (std::size_t i = jackpots.size(); i-- > 0;) {  // the first one stands lowest
    auto* item = engine::Object::Copy(*JackpotItemTemplate, JackpotItemParent.Get());
    item->Setup(jackpots[i], i == 0);
    item->GetObject().SetActive(true);
    jackpotItems[i] = item;
  }
  if (!jackpotItems.empty()) ActiveJackpotItem = jackpotItems.front();
}

void GameSceneJackpotView::OnJackpotWon(int winningIndex, const std::vector<std::shared_ptr<Jackpot>>& jackpots) {
  const auto& name = jackpots.at(std::size_t(winningIndex))->m_jackpot->name;
  for (auto& item : jackpotItems) item->OnJackpotWon(name);
  Celebrate(*jackpotItems.at(std::size_t(winningIndex)));
  const auto next = std::size_t(winningIndex) + 1;
  ActiveJackpotItem = next < jackpotItems.size() ? jackpotItems[next] : nullptr;
  if (ActiveJackpotItem) ActiveJackpotItem->SetAsNextAvailableTier();
}

void GameSceneJackpotView::Celebrate(const GameSceneJackpotItem& item) {
  if (!m_celebration || !m_celebratedName || !m_celebratedSum) return;
  for (auto& part : m_celebratedColors)
    if (part) part->SetColor(item.GetJackpot().Color());
  m_celebratedName->SetText(item.GetJackpot().Name(), true);
  m_celebratedSum->SpinToValue(0, false);
  m_celebratedSum->SpinToValue(item.GetShownValue(), true, 0.4f);
  m_celebration->SetTrigger("Celebrate");
}

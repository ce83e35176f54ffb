#include "screens/round/GameSceneJackpotView.h"

#include "ui/texts/TextHelper.h"
#include "ui/tweens/LMAnimationExtensions.h"

COMPONENT_FIELDS(GameSceneJackpotItem, CurrencyIcon, MaterialOnJackpotWon, OnWonAssets, m_wonValue,
                 NextAvailableTierMarker, scaleOnWon)
COMPONENT_FIELDS(GameSceneJackpotView, JackpotItemTemplate, JackpotItemParent, m_celebration, m_celebratedName,
                 m_celebratedSum, m_celebratedColors)

// ---------- one of them

void GameSceneJackpotItem::Setup(const GameJackpot& jackpot, bool isFirstJackpot) {
  JackpotItem::Setup(jackpot);
  for (auto& asset : OnWonAssets)
    if (asset) asset->SetActive(false);
  if (NextAvailableTierMarker) NextAvailableTierMarker->SetActive(isFirstJackpot);
}

void GameSceneJackpotItem::OnJackpotWon(const std::string& name) {
  if (GetName() != name) return;
  BackgroundImage->SetMaterial(MaterialOnJackpotWon);
  Hold();
  if (m_wonValue) m_wonValue->SetText(TextHelper::AddThousandsSeperators(GetShownValue()));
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

/*
 * Builds the round's stack of jackpots and changes it as they are won. On a win the view tells all
 * items the name, shrinks the ones below the winner, gives their room to it, starts the sign and
 * marks the next item. Jackpots are found by name in the items but by index in the view, so the
 * winning index must fit the list given to Setup. Setup comes before any win, and PlaceSignAbove
 * before the win whose sign it should affect.
 */
#include "screens/round/GameSceneJackpotView.h"

#include <algorithm>

#include "engine/draw/Canvas.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/tweens/LMAnimationExtensions.h"

COMPONENT_FIELDS(GameSceneJackpotItem, CurrencyIcon, MaterialOnJackpotWon, OnWonAssets, m_wonValue, m_smallParts,
                 m_largeParts, m_largeIcon, m_largeName, NextAvailableTierMarker, scaleOnWon)
COMPONENT_FIELDS(GameSceneJackpotView, JackpotItemTemplate, JackpotItemParent, m_celebration, m_night, m_above,
                 m_grandParts, m_celebratedIcon, m_signIcons, m_celebratedName, m_celebratedSum, m_celebratedColors)

// ---------- one of them

void GameSceneJackpotItem::Setup(const GameJackpot& jackpot, bool isFirstJackpot) {
  JackpotItem::Setup(jackpot);
  for (auto& asset : OnWonAssets)
    if (asset) asset->SetActive(false);
  if (NextAvailableTierMarker) NextAvailableTierMarker->SetActive(isFirstJackpot);
}

void GameSceneJackpotItem::OnJackpotWon(const std::string& name) {
  // The view tells every item, and those with another name must stay as they are.
  if (GetName() != name) return;
  BackgroundImage->SetMaterial(MaterialOnJackpotWon);
  // Held before the sum is read, here and again by the view for its sign.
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

// An item 150 high would give up 58. Once replaced it is 92 high and gives 0, so its room is not
// handed out twice.
float GameSceneJackpotItem::GetSpareHeight() const { return GetObject().GetRect()->GetHeight() - kReplacedHeight; }

void GameSceneJackpotItem::Replace() {
  // The item may itself have won and grown before, so both of those looks are taken back first.
  for (auto& asset : OnWonAssets)
    if (asset) asset->SetActive(false);
  for (auto& part : m_largeParts)
    if (part) part->SetActive(false);
  for (auto& part : m_smallParts)
    if (part) part->SetActive(true);
  if (auto* group = GetObject().Get<engine::CanvasGroup>()) group->SetShade(0.45f);
  LockAnimation->GetObject().SetActive(false);  // with the ground of the sum
  GetObject().GetRect()->SetSize({GetObject().GetRect()->GetWidth(), kReplacedHeight});
}

void GameSceneJackpotItem::Grow(float height) {
  // The first jackpot has none below it and gets no room, so it keeps its small parts.
  if (height <= 0) return;
  GetObject().GetRect()->SetSize(GetObject().GetRect()->GetSize() + engine::Vec2{0, height});
  for (auto& part : m_smallParts)
    if (part) part->SetActive(false);
  for (auto& part : m_largeParts)
    if (part) part->SetActive(true);
  if (m_largeIcon) m_largeIcon->SetSprite(JackpotIcon->GetSprite());
  if (m_largeName) m_largeName->SetText(GetJackpot().Name(), true);
}

// ---------- all of them

void GameSceneJackpotView::Setup(const std::vector<GameJackpot>& jackpots) {
  jackpotItems.resize(jackpots.size());
  JackpotItemTemplate->GetObject().SetActive(false);
  // Copied from last to first, yet stored under its own index, so that jackpotItems still matches
  // the list.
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
  float room = 0;
  for (int i = 0; i < winningIndex; ++i) {
    // The height must be read before Replace cuts it. With three items of 150, the second win
    // grows to 150 + 58 = 208; the third gets 0 + 116 and reaches 266, and the stack stays 450
    // high.
    room += jackpotItems[std::size_t(i)]->GetSpareHeight();
    jackpotItems[std::size_t(i)]->Replace();
  }
  jackpotItems.at(std::size_t(winningIndex))->Grow(room);
  Celebrate(*jackpotItems.at(std::size_t(winningIndex)));
  const auto next = std::size_t(winningIndex) + 1;
  // Empty after the last jackpot, so callers of GetActiveItem must expect null.
  ActiveJackpotItem = next < jackpotItems.size() ? jackpotItems[next] : nullptr;
  if (ActiveJackpotItem) ActiveJackpotItem->SetAsNextAvailableTier();
}

void GameSceneJackpotView::PlaceSignAbove(engine::Vec2 place, float scale) {
  m_isSignAbove = true;
  m_signScale = scale;
  m_celebration->GetObject().GetRect()->SetAnchoredPosition(place);
}

void GameSceneJackpotView::Celebrate(const GameSceneJackpotItem& item) {
  // The sign is optional: without these parts the items still change, and only the celebration is
  // left out.
  if (!m_celebration || !m_celebratedName || !m_celebratedSum) return;
  for (auto& part : m_celebratedColors)
    if (part) part->SetColor(item.GetJackpot().Color());
  const int index = item.GetJackpot().JackpotIndex();
  for (auto& part : m_grandParts) {
    if (!part) continue;
    part->SetActive(false);  // so that what flies begins anew
    part->SetActive(index >= 2);
  }
  // An index beyond the icons takes the last one: index 5 with three icons shows the third.
  if (m_celebratedIcon && !m_signIcons.empty())
    m_celebratedIcon->SetSprite(m_signIcons[std::size_t(std::clamp(index, 0, int(m_signIcons.size()) - 1))]);
  // The first jackpot gets a smaller sign: at a sign scale of 1 it is 0.8, from the second on 1.
  const float scale = index >= 1 ? m_signScale : 0.8f * m_signScale;
  m_celebration->GetObject().SetScale({scale, scale, 1});
  m_celebratedName->ShowWords(Translate("{0} Jackpot!", {Translate(item.GetJackpot().Name())}));
  // Put back to 0 first, so that the sum rolls up from nothing and not from the previous
  // jackpot's.
  m_celebratedSum->SpinToValue(0, false);
  m_celebratedSum->SpinToValue(item.GetShownValue(), true, 0.4f);
  m_celebration->SetTrigger("Celebrate");
  if (m_night && index >= 1) m_night->SetTrigger("Celebrate");
  // Only after PlaceSignAbove has been called, since otherwise the sign has not been moved there.
  if (m_above && m_isSignAbove) m_above->SetTrigger("Celebrate");
}

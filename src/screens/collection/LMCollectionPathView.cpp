#include "screens/collection/LMCollectionPathView.h"

#include "core/LumoraGame.h"
#include "economy/daubers/DauberItem.h"
#include "economy/daubers/Daubers.h"
#include "economy/inventory/InventoryController.h"
#include "screens/collection/CollectionTierList.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(LMCollectionPathView, m_lineStartPosition, m_prizeSetTemplate, m_prizeSets, m_ScrollContent, m_BG,
                 m_PointCountAddPoints, m_ProgressText, m_lineEnd, m_heroPlace, m_heroImage, m_hero, m_sparks)

// Which the player owns; none for other items.
static std::shared_ptr<DauberItem> FindDauber(const std::string& item) {
  auto& game = *LumoraGame::Get();
  if (!game.m_daubers->Get(item) || game.m_inventory->QuantityOfItem(item) < 1) return nullptr;
  return game.m_inventory->GetItem<DauberItem>(item);
}

void LMCollectionPathView::Setup(std::shared_ptr<CollectionEvent> event, CollectionViewController& controller) {
  const int totalPrizes = event->GetPath().GetTotalNumberOfTiers();
  MakeSets(totalPrizes);
  CollectionView::Setup(std::move(event), controller);
  ShowPicture(m_heroImage, m_collectionEvent->m_art->adventurePathPippetBody);
  ShowPicture(m_BG, m_collectionEvent->m_art->backgroundImage, engine::Bind(this, [this](bool success) {
                for (int set = 0; success && set < int(m_Prizes.size()) / kPrizesInSet; ++set)
                  engine::Object::Copy(m_BG->GetObject(), m_BG->GetObject().GetParent());
              }));
  for (int tier = 0; tier < int(m_Prizes.size()); ++tier) ShowPrize(tier);
  m_unlocked = m_nextUnlocked = GetUnlocked(m_collectionEvent->GetMergedPoints());
  ShowLine();
  m_ScrollContent->GetRect()->SetAnchoredPosition({GetViewTarget(), 0});
}

void LMCollectionPathView::MakeSets(int totalPrizes) {
  const float width = m_prizeSetTemplate->GetRect()->GetSizeDelta().x;
  const int sets = (totalPrizes + kPrizesInSet - 1) / kPrizesInSet;
  m_ScrollContent->GetRect()->SetSizeDelta({width * float(sets), 0});
  for (int i = 0; i < sets; ++i) {
    // Its line comes from below the last prize of the set before.
    auto* object = engine::Object::Copy(*m_prizeSetTemplate, m_prizeSets.Get(), true);
    object->GetRect()->SetAnchoredPosition({width * float(i), 0});
    auto* set = object->Get<LMCollectionPathPrizeSetVisual>();
    if (i == 0) set->ConnectLineToStart(m_lineStartPosition->GetPosition());
    m_Prizes.insert(m_Prizes.end(), set->GetPrizes().begin(), set->GetPrizes().end());
  }
  for (int spare = totalPrizes; spare < int(m_Prizes.size()); ++spare) m_Prizes[spare]->GetObject().SetActive(false);
  m_Prizes.resize(totalPrizes);
}

// A dauber that the player has from elsewhere is shown as what he gets instead.
void LMCollectionPathView::ShowPrize(int tier) {
  const auto group = m_collectionEvent->GetScaledTierRewards(tier);
  if (!group || group->Rewards.empty()) return m_Prizes[tier]->GetObject().SetActive(false);
  Reward prize = group->Rewards.front();
  const auto dauber = FindDauber(prize.ItemName);
  if (dauber && dauber->CollectedIn() != m_collectionEvent->GetEventNameWithIteration())
    prize = GetTierPrize(*m_collectionEvent, tier).value_or(prize);
  m_Prizes[tier]->SetPrizeData(prize);
}

void LMCollectionPathView::UpdateText() {
  CollectionView::UpdateText();
  m_PointCountAddPoints->SpinToValue(m_collectionEvent->GetUnmergedPoints(), true);
  const auto path = m_collectionEvent->GetPath();
  const int points = m_collectionEvent->GetMergedPoints();
  auto number = [](int value) { return TextHelper::AddThousandsSeperators(value); };
  const int all = path.GetTierCost(path.GetFinalTierInMountain(0));
  m_ProgressText->ShowWords(Translate("{0}/{1} (Collection Progress)", {number(points), number(all)}));
}

void LMCollectionPathView::OnRewardGranted(const std::vector<FinalizedReward>& rewards) {
  CollectionView::OnRewardGranted(rewards);
  for (auto& granted : rewards)
    for (auto& [source, group] : granted.finalRewards)
      for (auto& reward : group.GetRewards())
        if (auto dauber = FindDauber(reward.ItemName))
          dauber->SetCollectedIn(m_collectionEvent->GetEventNameWithIteration());
}

// ---------- the line

float LMCollectionPathView::GetUnlocked(int points) const {
  const auto path = m_collectionEvent->GetPath();
  return float(path.GetTier(points)) + path.GetPercentageIntoTier(points);
}

void LMCollectionPathView::OnPointsChanged(int startingPoints, int endingPoints) {
  m_nextUnlocked = GetUnlocked(endingPoints);
  CollectionView::OnPointsChanged(startingPoints, endingPoints);
}

void LMCollectionPathView::OnFrame(float seconds) {
  CollectionView::OnFrame(seconds);
  const bool isGrowing = m_unlocked < m_nextUnlocked;
  if (m_sparks->IsActive() != isGrowing) {
    m_sparks->SetActive(isGrowing);
    m_hero->SetBool("Walking", isGrowing);
  }
  if (isGrowing) {
    m_unlocked = std::min(m_nextUnlocked, m_unlocked + seconds / m_TierAnimationDuration);
    ShowLine();
  }
  if (isGrowing || m_follows) Follow(seconds);
}

void LMCollectionPathView::FinishMoving() {
  CollectionView::FinishMoving();
  m_unlocked = m_nextUnlocked;
  ShowLine();
}

void LMCollectionPathView::ShowLine() {
  if (m_Prizes.empty()) return;
  for (int tier = 0; tier < int(m_Prizes.size()); ++tier)
    m_Prizes[tier]->SetProgress(std::clamp(m_unlocked - float(tier), 0.f, 1.f));
  const int next = std::min(int(m_unlocked), int(m_Prizes.size()) - 1);
  m_lineEnd->SetPosition(m_Prizes[next]->GetLine().GetPlaceAt(m_unlocked - float(next)));
  // He climbs over the prizes, so that they can be seen, and doesn't begin off the screen.
  constexpr float kPrizeHeight = 112, kPrizeWidth = 0.3f, kHalfHero = 113;
  const float prize = std::max(1.f, std::round(m_unlocked));
  const float climbed = std::max(0.f, 1 - std::abs(m_unlocked - prize) / kPrizeWidth);
  m_heroPlace->SetLocalPosition(
      {std::max(0.f, kHalfHero - GetLineEnd()), kPrizeHeight * std::sin(climbed * float(M_PI) / 2), 0});
}

// From the left of the landscape.
float LMCollectionPathView::GetLineEnd() const {
  return m_ScrollContent->ToLocal(m_lineEnd->GetPosition()).x - m_ScrollContent->GetRect()->GetRect().x;
}

// The set with the next prize stands at the left, or so far from there that the end of the line can be seen.
float LMCollectionPathView::GetViewTarget() const {
  constexpr float kMargin = 220;
  auto& content = *m_ScrollContent->GetRect();
  const float width = m_prizeSetTemplate->GetRect()->GetSizeDelta().x;
  const float last = std::max(0.f, content.GetWidth() - m_ScrollContent->GetParent()->GetRect()->GetWidth());
  const float set = std::floor(m_unlocked / kPrizesInSet) * width;
  return -std::clamp(std::min(set, GetLineEnd() - kMargin), 0.f, last);
}

void LMCollectionPathView::Follow(float seconds) {
  const float target = GetViewTarget(), place = m_ScrollContent->GetRect()->GetAnchoredPosition().x;
  m_follows = std::abs(target - place) > 1;
  m_ScrollContent->GetRect()->SetAnchoredPosition({engine::Lerp(place, target, std::min(1.f, seconds * 4)), 0});
}

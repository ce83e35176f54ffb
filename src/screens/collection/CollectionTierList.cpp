#include "screens/collection/CollectionTierList.h"

#include "core/CasualGame.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(CollectionTierList, m_rewardTabPrefab, m_rewardTabContainer, m_lastTabPrefab, m_lastTabPlace)
COMPONENT_FIELDS(VerticalTierList, m_lean)
COMPONENT_FIELDS(CollectionPathTierList, m_pathImage, m_mountainImage, m_StartPosition, m_EndPosition, m_MovementScaler)

std::optional<Reward> GetTierPrize(CollectionEvent& event, int tier) {
  const auto group = event.GetScaledTierRewards(tier);
  if (!group) return {};
  const auto rewards = group->GetRewards([](auto& item) { return CasualGame::Get()->CanAwardItem(item); });
  return rewards.empty() ? std::nullopt : std::optional(rewards.front());
}

void CollectionTierList::SetupTierData(CollectionEvent& event) {
  const auto path = event.GetPath();
  const auto tiers = path.GetTierSet(path.GetCurrentMountain(event.GetMergedPoints()));
  m_totalTiers = path.GetTiersPerMountain();
  for (auto& tab : std::exchange(m_rewardTabs, {})) tab->GetObject().Destroy();
  for (const int tier : tiers) {
    // Those that come later lie behind the others.
    const bool isLast = tier == tiers.back(), standsApart = isLast && m_lastTabPlace;
    auto* object = standsApart ? engine::Object::Copy(*m_lastTabPrefab, m_lastTabPlace.Get())
                               : engine::Object::Copy(*m_rewardTabPrefab, m_rewardTabContainer.Get(), true);
    auto* tab = object->Get<RewardTab>();
    if (const auto prize = GetTierPrize(event, tier)) tab->Setup(*prize, isLast && !standsApart ? 2 : 1);
    m_rewardTabs.push_back(tab);
  }
}

// ---------- beside a mountain

void VerticalTierList::SetupTierData(CollectionEvent& event) {
  CollectionTierList::SetupTierData(event);
  const float height = GetObject().GetRect()->GetHeight();
  for (int tab = 0; tab < int(m_rewardTabs.size()); ++tab)
    if (auto& object = m_rewardTabs[tab]->GetObject(); object.GetParent() == &GetObject())
      object.GetRect()->SetAnchoredPosition(engine::Vec2{m_lean, height} * GetShare(tab));
}

void VerticalTierList::ReportCompletionProgress(float percentage) {
  for (int tab = 0; tab < int(m_rewardTabs.size()); ++tab)
    if (percentage >= GetShare(tab)) m_rewardTabs[tab]->Complete();
}

// ---------- on a road

void CollectionPathTierList::SetupTierData(CollectionEvent& event) {
  CollectionTierList::SetupTierData(event);
  auto& pictures = event.m_art->mountainImages;
  const auto mountain = std::size_t(event.GetPath().GetCurrentMountain(event.GetMergedPoints()));
  if (!pictures.empty()) ShowPicture(m_mountainImage, pictures[std::min(mountain, pictures.size() - 1)]);
}

void CollectionPathTierList::ReportCompletionProgress(float percentage) {
  const float way = m_MovementScaler * percentage;
  m_pathImage->SetMaterialFloat("_VScroll", way);
  PlaceObjectOnPath(m_mountainImage->GetObject(), way);
  for (int tab = 0; tab < int(m_rewardTabs.size()); ++tab) {
    auto& object = m_rewardTabs[tab]->GetObject();
    PlaceObjectOnPath(object, 1 - GetShare(tab) + way);
    if (percentage >= GetShare(tab)) object.SetActive(false);
  }
}

void CollectionPathTierList::PlaceObjectOnPath(engine::Object& object, float percentage) const {
  object.SetActive(percentage >= -0.1f && percentage <= 1.2f);
  auto at = [&](auto get) { return engine::Lerp((*m_StartPosition.*get)(), (*m_EndPosition.*get)(), percentage); };
  object.SetLocalPosition(at(&engine::Object::GetLocalPosition));
  object.SetScale(at(&engine::Object::GetScale));
}

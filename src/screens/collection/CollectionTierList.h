// The prizes of the mountain that the player is on, each as a tab.
#pragma once
#include "events/collections/CollectionEvent.h"
#include "screens/collection/RewardTab.h"

// What is shown of a tier: the first of its rewards. None when the tables name none.
std::optional<Reward> GetTierPrize(CollectionEvent& event, int tier);

class CollectionTierList : public engine::Component {
  COMPONENT(CollectionTierList, engine::Component)
 public:
  virtual void SetupTierData(CollectionEvent& event);
  virtual void ReportCompletionProgress(float percentage) = 0;  // of the mountain

 protected:
  // At which part of the mountain a tab's prize is reached.
  float GetShare(int tab) const { return float(tab + 1) / float(m_totalTiers); }

  std::vector<engine::Handle<RewardTab>> m_rewardTabs;

 private:
  engine::Template m_rewardTabPrefab;
  engine::Linked<engine::Object> m_rewardTabContainer;
  engine::Template m_lastTabPrefab;  // for a great prize with a place of its own
  engine::Handle<engine::Object> m_lastTabPlace;
  int m_totalTiers = 1;
};

// One over the other beside the mountain, at the height where they are reached.
class VerticalTierList : public CollectionTierList {
  COMPONENT(VerticalTierList, CollectionTierList)
 public:
  void SetupTierData(CollectionEvent& event) override;
  void ReportCompletionProgress(float percentage) override;

 private:
  float m_lean = 0;  // how far the mountain's slope goes aside up to its summit
};

// On a road, along which they come towards the player until he takes them. At the road's end is the mountain.
class CollectionPathTierList : public CollectionTierList {
  COMPONENT(CollectionPathTierList, CollectionTierList)
 public:
  void SetupTierData(CollectionEvent& event) override;
  void ReportCompletionProgress(float percentage) override;

 private:
  void PlaceObjectOnPath(engine::Object& object, float percentage) const;

  engine::Linked<engine::Image> m_pathImage, m_mountainImage;
  engine::Linked<engine::Object> m_StartPosition, m_EndPosition;  // far away, and before the player's feet
  float m_MovementScaler = 0.74f;                                 // how much of the road a mountain is long
};

// A path of prizes, joined by a line that grows with the points. Sets of five lie side by side; the one with the next
// prize comes into sight by itself.
#pragma once
#include "screens/collection/CollectionView.h"
#include "screens/collection/LMCollectionPathPrize.h"
#include "ui/widgets/NumberSpinner.h"

class LMCollectionPathView : public CollectionView {
  COMPONENT(LMCollectionPathView, CollectionView)
 public:
  void Setup(std::shared_ptr<CollectionEvent> event, CollectionViewController& controller) override;

 protected:
  void OnFrame(float seconds) override;
  void OnPointsChanged(int startingPoints, int endingPoints) override;
  void OnRewardGranted(const std::vector<FinalizedReward>& rewards) override;
  void UpdateText() override;
  bool IsMoving() const override { return CollectionView::IsMoving() || m_unlocked < m_nextUnlocked; }
  void FinishMoving() override;

 private:
  static constexpr int kPrizesInSet = 5;
  static constexpr float m_TierAnimationDuration = 2;  // seconds from one prize to the next

  float GetUnlocked(int points) const;
  void MakeSets(int totalPrizes);
  void ShowPrize(int tier);
  void ShowLine();
  float GetLineEnd() const;
  float GetViewTarget() const;
  void Follow(float seconds);

  engine::Linked<engine::Object> m_lineStartPosition;
  engine::Template m_prizeSetTemplate;
  engine::Linked<engine::Object> m_prizeSets, m_ScrollContent;
  engine::Linked<engine::Image> m_BG;  // repeated for every set
  engine::Linked<NumberSpinner> m_PointCountAddPoints;
  engine::Linked<LMText> m_ProgressText;
  engine::Linked<engine::Object> m_lineEnd;    // moves with the line
  engine::Linked<engine::Object> m_heroPlace;  // there
  engine::Linked<engine::Image> m_heroImage;
  engine::Linked<engine::Animator> m_hero;
  engine::Linked<engine::Object> m_sparks;  // seen while the line grows

  std::vector<engine::Handle<LMCollectionPathPrizeVisual>> m_Prizes;
  float m_unlocked = 0, m_nextUnlocked = 0;  // prizes, with the part of the way to the next one
  bool m_follows = false;                    // the view the line
};

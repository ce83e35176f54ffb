// A mascot walks along a road, and the prizes come towards it.
#pragma once
#include "engine/motion/Animator.h"
#include "screens/collection/CollectionTierList.h"
#include "screens/collection/CollectionView.h"

class PathView : public CollectionView {
  COMPONENT(PathView, CollectionView)
 public:
  void Setup(std::shared_ptr<CollectionEvent> event, CollectionViewController& controller) override;

 protected:
  void OnFrame(float seconds) override;
  void SetMountainFillAmount(float percent) override { m_tierList->ReportCompletionProgress(percent); }
  void OnMountainCelebrationComplete() override;

 private:
  engine::Linked<engine::Image> m_PippetImage;  // the mascot
  engine::Linked<engine::Animator> m_PippetAnimator;
  engine::Linked<engine::Image> m_adventurePathRoad;
  engine::Linked<CollectionPathTierList> m_tierList;
};

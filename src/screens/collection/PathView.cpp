#include "screens/collection/PathView.h"

#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(PathView, m_PippetImage, m_PippetAnimator, m_adventurePathRoad, m_tierList)

void PathView::Setup(std::shared_ptr<CollectionEvent> event, CollectionViewController& controller) {
  m_tierList->SetupTierData(*event);
  ShowPicture(m_PippetImage, event->m_art->adventurePathPippetBody);
  ShowPicture(m_adventurePathRoad, event->m_art->adventurePathRoad,
              engine::Bind(this, [this](bool success) { m_adventurePathRoad->SetEnabled(success); }));
  CollectionView::Setup(std::move(event), controller);
}

void PathView::OnFrame(float seconds) {
  CollectionView::OnFrame(seconds);
  if (m_PippetAnimator->GetBool("Walking") != IsMoving()) m_PippetAnimator->SetBool("Walking", IsMoving());
}

void PathView::OnMountainCelebrationComplete() {
  m_tierList->SetupTierData(*m_collectionEvent);
  CollectionView::OnMountainCelebrationComplete();
}

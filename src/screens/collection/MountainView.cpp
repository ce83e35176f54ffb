#include "screens/collection/MountainView.h"

#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(MountainView, m_mountainBGImage, m_mountainBurnLineImage, m_mountainFillImage, m_verticalTierList)
COMPONENT_FIELDS(BuilderView)

void MountainView::Setup(std::shared_ptr<CollectionEvent> event, CollectionViewController& controller) {
  m_collectionEvent = event;
  SetupMountain();
  CollectionView::Setup(std::move(event), controller);
}

void MountainView::SetupMountain() {
  m_verticalTierList->SetupTierData(*m_collectionEvent);
  LoadMountainSprites(m_collectionEvent->GetPath().GetCurrentMountain(m_collectionEvent->GetMergedPoints()));
}

const std::string& MountainView::GetMountainImage(int mountainIndex) const {
  static const std::string none;
  auto& images = m_collectionEvent->m_art->mountainImages;
  return images.empty() ? none : images[std::min(std::size_t(mountainIndex), images.size() - 1)];
}

void MountainView::LoadMountainSprites(int mountainIndex) {
  for (auto& image : {m_mountainBGImage, m_mountainFillImage}) ShowPicture(image, GetMountainImage(mountainIndex));
  if (m_mountainBurnLineImage) ShowPicture(m_mountainBurnLineImage, GetMountainImage(mountainIndex));
}

void MountainView::SetMountainFillAmount(float percent) {
  constexpr float kGlow = 0.012f;
  m_mountainFillImage->SetFill(percent);
  if (m_mountainBurnLineImage) m_mountainBurnLineImage->SetFill(percent > 0 && percent < 1 ? percent + kGlow : 0);
  m_verticalTierList->ReportCompletionProgress(percent);
}

void MountainView::OnMountainCelebrationComplete() {
  SetupMountain();
  CollectionView::OnMountainCelebrationComplete();
}

void MountainView::SetEventComplete() {
  CollectionView::SetEventComplete();
  m_verticalTierList->GetObject().SetActive(false);
}

void BuilderView::LoadMountainSprites(int mountainIndex) {
  ShowPicture(m_mountainBGImage,
              mountainIndex > 0 ? GetMountainImage(mountainIndex - 1) : m_collectionEvent->m_art->builderBaseImagePath);
  ShowPicture(m_mountainFillImage, GetMountainImage(mountainIndex));
}

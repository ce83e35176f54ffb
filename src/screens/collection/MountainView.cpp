#include "screens/collection/MountainView.h"

#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(MountainView, m_mountainBGImage, m_mountainBurnLineImage, m_mountainFillImage, m_nextImage,
                 m_verticalTierList)
COMPONENT_FIELDS(BuilderView, m_scaffold)

void MountainView::Setup(std::shared_ptr<CollectionEvent> event, CollectionViewController& controller) {
  m_collectionEvent = event;
  SetupMountain();
  CollectionView::Setup(std::move(event), controller);
}

void MountainView::SetupMountain() {
  m_verticalTierList->SetupTierData(*m_collectionEvent);
  const int mountain = m_collectionEvent->GetPath().GetCurrentMountain(m_collectionEvent->GetMergedPoints());
  LoadMountainSprites(mountain);
  ShowEdge(GetMountainImage(mountain));
}

const std::string& MountainView::GetMountainImage(int mountainIndex) const {
  static const std::string none;
  auto& images = m_collectionEvent->m_art->mountainImages;
  return images.empty() ? none : images[std::min(std::size_t(mountainIndex), images.size() - 1)];
}

void MountainView::LoadMountainSprites(int mountainIndex) {
  for (auto& image : {m_mountainBGImage, m_mountainFillImage}) ShowPicture(image, GetMountainImage(mountainIndex));
  if (!m_nextImage) return;
  const bool hasNext = mountainIndex + 1 < m_collectionEvent->GetPath().GetNumberOfMountains();
  m_nextImage->GetObject().SetActive(hasNext);
  if (hasNext) ShowPicture(m_nextImage, GetMountainImage(mountainIndex + 1));
}

// The mountain's shape in gold lies beside its picture; without one, the picture itself does.
void MountainView::ShowEdge(const std::string& mountain) {
  const auto end = std::min(mountain.rfind('.'), mountain.size());
  ShowPicture(m_mountainBurnLineImage, mountain.substr(0, end) + "-edge" + mountain.substr(end),
              [edge = m_mountainBurnLineImage, mountain](bool success) {
                if (!success && edge) ShowPicture(edge, mountain);
              });
}

void MountainView::SetMountainFillAmount(float percent) {
  constexpr float kGlow = 0.012f;
  m_mountainFillImage->SetFill(percent);
  m_mountainBurnLineImage->SetFill(percent > 0 && percent < 1 ? percent + kGlow : 0);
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

void BuilderView::SetMountainFillAmount(float percent) {
  constexpr float kLowest = 0.08f, kHighest = 0.5f;  // above the meadow, and never before the great prize
  MountainView::SetMountainFillAmount(percent);
  const float height = std::clamp(percent, kLowest, kHighest);
  m_scaffold->GetRect()->SetAnchors({0.5f, height}, {0.5f, height});
}

void BuilderView::LoadMountainSprites(int mountainIndex) {
  ShowPicture(m_mountainBGImage,
              mountainIndex > 0 ? GetMountainImage(mountainIndex - 1) : m_collectionEvent->m_art->builderBaseImagePath);
  ShowPicture(m_mountainFillImage, GetMountainImage(mountainIndex));
}

void BuilderView::SetEventComplete() {
  MountainView::SetEventComplete();
  m_scaffold->SetActive(false);
}

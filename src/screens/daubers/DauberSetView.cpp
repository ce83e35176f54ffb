#include "screens/daubers/DauberSetView.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/CasualGame.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(DauberItemView, m_DauberImages, m_missingImage, m_ProgressBar, m_ProgressLabel, m_LevelLabel,
                 m_ContentLocked, m_ContentUnlocked, m_ContentMaxLevelCompleted, m_activeMarks)
COMPONENT_FIELDS(DauberSetView, m_DauberItemViewTemplate, m_DauberListContainer, m_DauberSetRewardsContainer,
                 m_DauberSetRewardItemViewTemplate, m_TitleTextArea_InProgress, m_TitleTextArea_SetComplete,
                 m_CollectRewardArea, m_CurrentLevelText, m_InProgressText, m_hint)

void DauberItemView::Setup(std::shared_ptr<const Dauber> dauber, std::function<void()> onClick) {
  m_dauber = std::move(dauber);
  m_onClick = std::move(onClick);
  for (auto& image : m_DauberImages) ShowPicture(image, m_dauber->image_large());
  const int owned = m_dauber->GetQuantity(), level = m_dauber->GetLevel();
  const bool isAtTop = level >= m_dauber->GetMaxLevel();
  m_ContentLocked->SetActive(owned < 1);
  if (owned < 1) ShowShape();
  m_ContentUnlocked->SetActive(owned >= 1 && !isAtTop);
  m_ContentMaxLevelCompleted->SetActive(owned >= 1 && isAtTop);
  const auto steps = m_dauber->GetStepsWith(owned);
  m_ProgressBar->SetValue(steps.Share());
  m_ProgressLabel->ShowWords(fmt::format("{}/{}", steps.made, steps.needed));
  m_LevelLabel->SetText(std::to_string(level), true);
}

// Lies beside the dauber's picture, in a folder of shapes; without one, the picture itself in the dark does.
void DauberItemView::ShowShape() {
  const std::string& picture = m_dauber->image_large();
  const auto name = picture.rfind('/') + 1;
  ShowPicture(m_missingImage, picture.substr(0, name) + "missing/" + picture.substr(name),
              [image = m_missingImage, picture](bool success) {
                if (success || !image) return;
                image->SetColor({0.23f, 0.27f, 0.41f, 1});
                ShowPicture(image, picture);
              });
}

void DauberItemView::ShowActive(const std::string& activeDauberRef) {
  for (auto& mark : m_activeMarks)
    if (mark) mark->SetActive(m_dauber->reference == activeDauberRef);
}

void DauberSetView::Setup(OnDauber onDauberClicked, std::function<void()> onInventoryChanged) {
  m_onDauberClicked = std::move(onDauberClicked);
  m_onInventoryChanged = std::move(onInventoryChanged);
  m_TitleTextArea_InProgress->SetActive(false);
  m_TitleTextArea_SetComplete->SetActive(false);
  m_CollectRewardArea->Show(false);
}

void DauberSetView::ViewDauberSet(const DauberSet& dauberSet) {
  for (auto& item : m_visibleDauberItems)
    if (item) item->GetObject().Destroy();
  m_visibleDauberItems.clear();
  m_daubers = dauberSet.GetDaubers();
  m_DauberListContainer->GetRect()->SetAnchoredPosition({});  // from the first one on
  while (m_visibleDauberItems.size() < std::min(kInSight, m_daubers.size())) AddDauber();

  const bool isComplete = dauberSet.IsComplete();
  m_TitleTextArea_SetComplete->SetActive(isComplete);
  m_TitleTextArea_InProgress->SetActive(!isComplete);
  m_InProgressText->ShowWords(
      Translate("COMPLETE THE NEXT LEVEL OF THE {0} TO EARN:", {Translate(dauberSet.GetGroupName())}));
  for (auto& text : m_CurrentLevelText)
    text->ShowWords(Translate("CURRENT SET LEVEL: {0}", {std::to_string(dauberSet.GetLevel())}));
  ViewRewards(dauberSet);
}

void DauberSetView::AddDauber() {
  const auto dauber = m_daubers[m_visibleDauberItems.size()];
  auto* item = engine::Object::Copy(*m_DauberItemViewTemplate, m_DauberListContainer.Get())->Get<DauberItemView>();
  item->Setup(dauber, engine::Bind(this, [this, dauber] { m_onDauberClicked(dauber); }));
  item->ShowActive(m_activeDauberRef);
  m_visibleDauberItems.push_back(item);
}

void DauberSetView::OnFrame(float /*seconds*/) {
  if (m_visibleDauberItems.size() < m_daubers.size()) AddDauber();
}

void DauberSetView::ViewRewards(const DauberSet& dauberSet) {
  ShowPrizes(dauberSet.GetLevelPrize(dauberSet.GetLevel() + 1), m_DauberSetRewardItemViewTemplate,
             *m_DauberSetRewardsContainer);
  m_hint->SetActive(dauberSet.GetPrizeCount() > 0);
  const bool isPrizeAvailable = dauberSet.IsSetPrizeAvailable();
  if (isPrizeAvailable) m_CollectRewardArea->Setup(dauberSet, m_onInventoryChanged);
  m_CollectRewardArea->Show(isPrizeAvailable);
}

void DauberSetView::ShowActiveDauber(const std::string& reference) {
  m_activeDauberRef = reference;
  for (auto& item : m_visibleDauberItems)
    if (item) item->ShowActive(reference);
}

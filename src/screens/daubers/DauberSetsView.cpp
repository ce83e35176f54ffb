#include "screens/daubers/DauberSetsView.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(DauberSetItemView, m_DauberSetImage, m_DauberSetNameLabel, m_ProgressBar, m_ProgressLabel,
                 m_LevelLabel, m_NotificationBadge)
COMPONENT_FIELDS(DauberSetsView, m_DauberSetViewItemTemplate, m_prizeTemplate, m_VisibleDauberSetsPerRow,
                 m_RowContainers, m_pages, m_PageLabel, m_backButton, m_nextButton)

void DauberSetItemView::Setup(const DauberSet& dauberSet, std::function<void()> onClick) {
  m_onClick = std::move(onClick);
  if (const auto rarest = dauberSet.RarestDauberInSet()) ShowPicture(m_DauberSetImage, rarest->image_large());
  const float progress = dauberSet.IsComplete() ? 1 : dauberSet.GetProgress();
  m_DauberSetNameLabel->SetText(dauberSet.GetGroupName(), true);
  m_ProgressBar->SetValue(progress);
  m_ProgressLabel->SetText(fmt::format("{}%", int(std::nearbyint(progress * 100))), true);
  m_LevelLabel->SetText(std::to_string(dauberSet.GetLevel()), true);
  m_NotificationBadge->SetBadge(dauberSet.IsSetPrizeAvailable(), "!");
}

void DauberSetsView::Setup(std::vector<DauberSet> dauberSets, OnSet onSetClicked) {
  m_availableDauberSets = std::move(dauberSets);
  m_onSetClicked = std::move(onSetClicked);
  m_totalPageCount = (int(m_availableDauberSets.size()) + PerPage() - 1) / PerPage();
  FillPageWithDauberSets();
}

void DauberSetsView::FillPageWithDauberSets() {
  for (auto& item : m_visibleDauberSetItems)
    if (item) item->Destroy();
  m_visibleDauberSetItems.clear();
  const int first = PerPage() * m_pageIndex, end = std::min(first + PerPage(), int(m_availableDauberSets.size()));
  for (int i = first; i < end; ++i) {
    const DauberSet& set = m_availableDauberSets[std::size_t(i)];
    auto& look = set.IsSetPrizeAvailable() ? m_prizeTemplate : m_DauberSetViewItemTemplate;
    auto& row = m_RowContainers[std::size_t((i - first) / m_VisibleDauberSetsPerRow)];
    auto* item = engine::Object::Copy(*look, row.Get());
    item->Get<DauberSetItemView>()->Setup(set, engine::Bind(this, [this, &set] { m_onSetClicked(set); }));
    m_visibleDauberSetItems.push_back(item);
  }
  if (m_pages) m_pages->SetActive(m_totalPageCount > 1);
  m_PageLabel->ShowWords(fmt::format("{}/{}", m_pageIndex + 1, m_totalPageCount));
  auto show = [](auto& button, bool leads) {
    if (button) button->SetState(leads, leads ? LMColorPallettes::LMButton_Blue : LMColorPallettes::LMButton_Gray);
  };
  show(m_backButton, m_pageIndex > 0);
  show(m_nextButton, m_pageIndex + 1 < m_totalPageCount);
}

void DauberSetsView::FlipToPage(int pageIndex) {
  const int page = std::max(0, std::min(pageIndex, m_totalPageCount - 1));
  if (page == m_pageIndex) return;
  m_pageIndex = page;
  FillPageWithDauberSets();
}

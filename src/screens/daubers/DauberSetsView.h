// All sets of daubers, page by page.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "economy/daubers/DauberSets.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/LMBadge.h"
#include "ui/widgets/LMButton.h"

class DauberSetItemView : public engine::Component {
  COMPONENT(DauberSetItemView, engine::Component)
  HANDLERS(DauberSetItemView, OnDauberSetItemClicked)
 public:
  void Setup(const DauberSet& dauberSet, std::function<void()> onClick);
  void OnDauberSetItemClicked() { m_onClick(); }

 private:
  engine::Linked<engine::Image> m_DauberSetImage;
  engine::Linked<LMText> m_DauberSetNameLabel, m_ProgressLabel, m_LevelLabel;
  engine::Linked<engine::Slider> m_ProgressBar;
  engine::Linked<LMBadge> m_NotificationBadge;
  std::function<void()> m_onClick;
};

class DauberSetsView : public engine::Component {
  COMPONENT(DauberSetsView, engine::Component)
  HANDLERS(DauberSetsView, OnPageBack, OnPageForward)
 public:
  using OnSet = std::function<void(const DauberSet&)>;
  void Setup(std::vector<DauberSet> dauberSets, OnSet onSetClicked);
  void FillPageWithDauberSets();
  void FlipToPage(int pageIndex);  // from 0; the first or the last for what lies beyond
  void StepPages(bool stepForward) { FlipToPage(m_pageIndex + (stepForward ? 1 : -1)); }
  void OnPageBack() { StepPages(false); }
  void OnPageForward() { StepPages(true); }

 private:
  int PerPage() const { return std::max(1, m_VisibleDauberSetsPerRow * int(m_RowContainers.size())); }

  engine::Template m_DauberSetViewItemTemplate, m_prizeTemplate;  // the second for a set with a prize that waits
  int m_VisibleDauberSetsPerRow = 5;
  std::vector<engine::Handle<engine::Object>> m_RowContainers;
  engine::Handle<engine::Object> m_pages;  // where there are several
  engine::Linked<LMText> m_PageLabel;
  engine::Handle<LMButton> m_backButton, m_nextButton;
  std::vector<DauberSet> m_availableDauberSets;
  std::vector<engine::Handle<engine::Object>> m_visibleDauberSetItems;
  OnSet m_onSetClicked;
  int m_pageIndex = 0, m_totalPageCount = 0;
};

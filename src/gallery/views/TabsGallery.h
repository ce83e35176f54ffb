// A screen with tabs, as others are made.
#pragma once
#include "engine/scene/SceneFile.h"
#include "ui/views/CasualTabbedView.h"
#include "ui/widgets/LMButton.h"

class TabsGallery : public CasualTabbedView<LMTabButton> {
  COMPONENT(TabsGallery, CasualView)
  HANDLERS(TabsGallery, OpenAnew)
 public:
  void OpenAnew();  // in the moment in which it closes

 protected:
  void OnWake() override;

 private:
  std::vector<engine::Handle<LMTabButton>> m_tabButtons;
  std::vector<engine::Handle<CasualView>> m_pages;  // one for each tab
};

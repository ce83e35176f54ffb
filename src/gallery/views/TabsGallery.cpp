/*
 * Registers each page as a panel under its object's name, together with the tab button at the same
 * index, and a click switches by that name. There must be a page for every button.
 */
#include "gallery/views/TabsGallery.h"

#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(TabsGallery, m_tabButtons, m_pages)

void TabsGallery::OnWake() {
  CasualTabbedView::OnWake();
  for (std::size_t i = 0; i < m_tabButtons.size(); ++i) {
    const std::string name = m_pages[i]->GetObject().GetName();
    RegisterPanel(name, m_pages[i].Get(), m_tabButtons[i].Get(), i == 0);
    m_tabButtons[i]->GetClick().AddListener(engine::Bind(this, [this, name] { SwitchPanel(name); }));
  }
}

void TabsGallery::OpenAnew() {
  Hide();
  GetParentController()->ActivateView(this, false);
}

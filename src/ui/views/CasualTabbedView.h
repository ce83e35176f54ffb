// A screen with several panels, each a screen of its own, of which one is shown. T is the control of a panel.
#pragma once
#include <map>
#include <string>

#include "engine/base/Log.h"
#include "ui/views/CasualView.h"

// Keeps panels and their tabs in two maps under the same names. A switch notes the wanted name,
// hides the old panel if it can be seen, and shows the new one when that hide is over.
template <class T>
class CasualTabbedView : public CasualView {
 public:
  virtual void RegisterPanel(const std::string& name, CasualView* panel, T* tab, bool setAsActive) {
    m_tabbedPanels[name] = panel;
    m_tabs[name] = tab;
    tab->GetObject().SetActive(true);
    // Before the screen is visible this only makes the panel the active one and focuses its tab;
    // OnShowFinished shows it later.
    if (setAsActive) SwitchPanel(name);
  }

  virtual void RemovePanel(const std::string& name) {
    auto panel = m_tabbedPanels.find(name);
    auto tab = m_tabs.find(name);
    if (panel == m_tabbedPanels.end() || tab == m_tabs.end()) return;
    m_tabbedPanels.erase(panel);
    if (tab->second) tab->second->GetObject().SetActive(false);
    m_tabs.erase(tab);
    // The map's order decides: with "a" and "c" left, "a" becomes the active name.
    if (m_activePanelName == name && !m_tabs.empty()) m_activePanelName = m_tabs.begin()->first;
  }

  virtual void SwitchPanel(const std::string& name) {
    if (!m_tabbedPanels.contains(name)) return engine::LogInfo("The panel {} is not registered", name);
    const bool isSwitching = !m_nextPanelName.empty();
    // During a switch the panel to come counts as the present one. Asking for it again does
    // nothing, and asking for another takes the focus from its tab, not from the one that is
    // leaving.
    const std::string before = isSwitching ? m_nextPanelName : m_activePanelName;
    if (name == before) return;
    OnSwitchTab(Find(m_tabs, before), Find(m_tabs, name));
    // Has to be set before Hide, because a panel with no way to move can finish hiding within that
    // call, and ShowNextPanel reads this name.
    m_nextPanelName = name;
    if (isSwitching) return;  // once the old panel is gone, the last one asked for comes
    auto* old = GetActivePanel();
    // A panel that is already hiding must not be asked again: Hide would drop the completion and
    // the switch would never end.
    const bool isSeen = old && (old->GetState() == ViewState::Showing || old->GetState() == ViewState::Visible);
    isSeen ? old->Hide(engine::Bind(this, [this] { ShowNextPanel(); })) : ShowNextPanel();
  }

  CasualView* GetActivePanel() const { return Find(m_tabbedPanels, m_activePanelName); }
  const std::string& GetActivePanelName() const { return m_activePanelName; }

 protected:
  virtual void OnSwitchTab(T* before, T* after) {  // either may be none
    if (before) before->SetFocus(false);
    if (after) after->SetFocus(true);
  }

  void OnInitialized() override {
    CasualView::OnInitialized();
    // Passing nullptr with true clears the panel's previous view, so a panel doesn't lead back to
    // another screen.
    for (auto& [name, panel] : m_tabbedPanels)
      if (panel) panel->Initialize(GetParentController(), nullptr, true);
  }

  void OnShowFinished(Done onShowComplete) override {
    CasualView::OnShowFinished(std::move(onShowComplete));
    auto* panel = GetActivePanel();
    if (!panel) return;
    panel->Show();
    // The focus is given anew after each show of the screen. No tab is passed as the one before,
    // so none loses it here.
    if (T* tab = Find(m_tabs, m_activePanelName)) OnSwitchTab(nullptr, tab);
  }

  void OnHideStart(Done onHideComplete) override {
    // The panel is told to hide, but this call doesn't wait for it; the screen's own hide begins
    // right after.
    if (auto* panel = GetActivePanel(); panel && hideActivePanelOnClose) panel->Hide();
    CasualView::OnHideStart(std::move(onHideComplete));
  }

  bool hideActivePanelOnClose = true;

 private:
  template <class Value>
  static Value* Find(const std::map<std::string, engine::Handle<Value>>& map, const std::string& name) {
    auto found = map.find(name);
    // None stands for both an unknown name and an entry whose object is none.
    return found == map.end() ? nullptr : found->second.Get();
  }

  void ShowNextPanel() {
    // Emptying m_nextPanelName ends the switch; the next SwitchPanel then compares with the active
    // name again.
    m_activePanelName = std::exchange(m_nextPanelName, {});
    // Otherwise it comes with the screen.
    if (auto* panel = GetActivePanel(); panel && m_currentState == ViewState::Visible) panel->Show();
  }

  std::map<std::string, engine::Handle<CasualView>> m_tabbedPanels;
  std::map<std::string, engine::Handle<T>> m_tabs;
  std::string m_activePanelName;
  std::string m_nextPanelName;  // while the active one goes for it
};

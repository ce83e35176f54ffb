// The collection: all sets, or one of them.
#pragma once
#include "screens/daubers/DauberSetView.h"
#include "screens/daubers/DauberSetsView.h"
#include "ui/views/CasualView.h"

class LumoraGame;

class DauberInventoryView : public CasualView {
  COMPONENT(DauberInventoryView, CasualView)
  HANDLERS(DauberInventoryView, OnBackToDauberSetsButtonClicked)
 public:
  using OnSelected = std::function<void(const std::shared_ptr<const Dauber>&)>;
  // Calls back when a dauber is tapped, and when the prizes of a set were collected.
  void Setup(LumoraGame& game, OnSelected onDauberSelected, std::function<void()> onInventoryChanged);
  void ShowActiveDauber(const std::string& reference) { m_DauberSetView->ShowActiveDauber(reference); }
  void OnBackToDauberSetsButtonClicked();
  bool CloseSet();  // false when none is in sight

 private:
  void OnDauberSetItemClicked(const DauberSet& dauberSet);

  engine::Linked<DauberSetsView> m_DauberSetsView;
  engine::Linked<DauberSetView> m_DauberSetView;
};

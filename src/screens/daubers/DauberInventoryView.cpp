#include "screens/daubers/DauberInventoryView.h"

#include <algorithm>

#include "core/LumoraGame.h"
#include "economy/wallet/PlayerItems.h"
#include "economy/wallet/UserController.h"

COMPONENT_FIELDS(DauberInventoryView, m_DauberSetsView, m_DauberSetView)

void DauberInventoryView::Setup(LumoraGame& game, OnSelected onDauberSelected,
                                std::function<void()> onInventoryChanged) {
  auto dauberSets = game.m_dauberSets->GetAllDauberSets();
  std::stable_sort(dauberSets.begin(), dauberSets.end());
  m_DauberSetsView->Setup(std::move(dauberSets),
                          engine::Bind(this, [this](const DauberSet& set) { OnDauberSetItemClicked(set); }));
  m_DauberSetView->Setup(std::move(onDauberSelected), std::move(onInventoryChanged));
  if (const auto player = game.m_user->GetPlayerData()) ShowActiveDauber(player->ActiveDauberRef());
  m_DauberSetView->GetObject().SetActive(false);
}

void DauberInventoryView::OnDauberSetItemClicked(const DauberSet& dauberSet) {
  m_DauberSetsView->GetObject().SetActive(false);
  m_DauberSetView->GetObject().SetActive(true);
  m_DauberSetView->ViewDauberSet(dauberSet);
}

void DauberInventoryView::OnBackToDauberSetsButtonClicked() {
  m_DauberSetsView->FillPageWithDauberSets();
  m_DauberSetsView->GetObject().SetActive(true);
  m_DauberSetView->GetObject().SetActive(false);
}

bool DauberInventoryView::CloseSet() {
  if (!m_DauberSetView->GetObject().IsRunning()) return false;
  OnBackToDauberSetsButtonClicked();
  return true;
}

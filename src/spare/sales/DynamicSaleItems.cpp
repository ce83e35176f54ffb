/*
 * Builds sales from the reference data and offers those of one place in the game, at most one in a
 * popup. Get makes a new object each time and ties it to a chain if the player's record names one.
 * Sales that stand alone come before the current ones of chains, and popups are tried in that
 * order.
 */
#include "spare/sales/DynamicSaleItems.h"

#include "core/CasualGame.h"
#include "economy/gates/LevelGates.h"
#include "spare/sales/LTOSets.h"
#include "store/sales/SaleItems.h"

DynamicSaleItems::SalePtr DynamicSaleItems::Get(const std::string& reference) const {
  auto record = Data().DynamicSaleItems_2_1->Get(reference);
  if (!record || !record->IsValid()) return nullptr;
  for (auto& segment : record->userSegments)
    if (!segment.empty() && !m_game.m_userSegments->Get(segment)) return nullptr;
  for (auto& sale : *record->saleItemReferences)
    if (!m_saleItemsController.Get(sale)) return nullptr;
  auto item = std::make_shared<DynamicSaleItem>(m_game, m_saleItemsController, std::move(record));
  if (const auto kept = item->GetSalesRecord(); kept && m_ltoSetController)
    item->m_parentLTOset = m_ltoSetController->Get(kept->LTOSetReference());
  return item;
}

std::vector<DynamicSaleItems::SalePtr> DynamicSaleItems::GetSalesForSurfacePoint(int point) const {
  std::vector<SalePtr> sales;
  for (auto& record : Data().DynamicSaleItems_2_1->GetDocuments())
    if (std::ranges::count(record->SurfacePoints(), point)) sales.push_back(Get(record->reference));
  if (m_ltoSetController)
    for (auto& set : m_ltoSetController->GetLTOSetsForSurfacePoint(point)) sales.push_back(set->GetCurrentLTO());
  // Get and GetCurrentLTO may both have put in null, so that is tested first.
  std::erase_if(sales, [](auto& sale) { return !sale || !sale->IsAvailable(); });
  return sales;
}

void DynamicSaleItems::ShowSalesAtSurfacePoint(int point) {
  constexpr auto kPause = engine::TimeSpan::Seconds(180);
  if (!m_game.IsOnline() || m_game.GetCurrentTime() - m_lastSalePopup <= kPause ||
      !m_game.m_levelGates->IsUnlocked("ltos"))
    return;
  // The pause starts when a popup comes into sight, so one that fails while loading doesn't hold
  // back the next.
  auto onShown = engine::Bind(this, [this] { m_lastSalePopup = m_game.GetCurrentTime(); });
  for (auto& sale : GetSalesForSurfacePoint(point))
    if (sale->CanShow(true) && m_showSale(sale, onShown)) return;
}

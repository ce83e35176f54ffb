// Small marks that stay on until somebody has seen them. A badge is an item: it is on while there is any of it.
#pragma once
#include "economy/inventory/InventoryController.h"

class Badges : public VexoController {
 public:
  explicit Badges(Inventory::InventoryController* inventory) : m_invCntrl(inventory) {}

  bool IsBadgeActive(const std::string& reference) const { return m_invCntrl->QuantityOfItem(reference) > 0; }
  void SetBadge(const std::string& reference, bool active) {
    m_invCntrl->Transaction(reference, active ? 1 : -m_invCntrl->QuantityOfItem(reference), "badge", reference);
  }

 private:
  Inventory::InventoryController* const m_invCntrl;
};

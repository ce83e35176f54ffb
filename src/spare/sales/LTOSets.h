// Chains of older sales. One of a chain is current; when it was bought, or its time is over without that, the next one
// takes its place.
#pragma once
#include "spare/sales/DynamicSaleItems.h"

class LTOSet : public std::enable_shared_from_this<LTOSet> {
 public:
  LTOSet(CasualGame& game, LTOSets& sets, const DynamicSaleItems& sales, std::shared_ptr<const RDLTOSet> record)
      : m_ltoSetData(std::move(record)), m_game(game), m_ltoSetsCntrl(sets), m_ltoCntrl(sales) {}
  const std::shared_ptr<const RDLTOSet> m_ltoSetData;

  bool QualifiesForUser() const;
  std::shared_ptr<DynamicSaleItem> GetCurrentLTO();  // none when there is nothing for this player now
  void OnLTOPurchased() { m_currentLTO.reset(); }

 private:
  bool UserHasAssets() const;
  std::shared_ptr<DynamicSaleItem> RefreshCurrentLTO();
  int GetCurrentIteration() const;
  std::optional<int> GetRecordIndex() const;
  bool NeedsSlot(int slot) const;
  std::shared_ptr<MetadataItem> GetItem() const;

  CasualGame& m_game;
  LTOSets& m_ltoSetsCntrl;
  const DynamicSaleItems& m_ltoCntrl;
  std::shared_ptr<DynamicSaleItem> m_currentLTO;  // stays while it is being bought
};

class LTOSets : public LMDepotController<RDLTOSet> {
 public:
  LTOSets(CasualGame& game, LMDataStoreController* dataStoreController, DynamicSaleItems& sales);
  std::shared_ptr<LTOSet> Get(const std::string& reference);  // none when it names players that nobody knows
  std::vector<std::shared_ptr<LTOSet>> GetLTOSetsForSurfacePoint(int point);

 private:
  CasualGame& m_game;
  const DynamicSaleItems& m_dynamicSaleItemCntrl;
  Kept<LTOSet, UntilFreshData> m_LTOSetCache{this};
};

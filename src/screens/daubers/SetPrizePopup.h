// All that a set of daubers has brought, at once, among its daubers.
#pragma once
#include "economy/daubers/DauberSets.h"
#include "screens/base/BoughtPopup.h"

class SetPrizePopup : public BoughtPopup {
  COMPONENT(SetPrizePopup, BoughtPopup)
 public:
  using Amounts = engine::OrderedMap<std::string, int>;  // by item
  static void Show(CasualViewController& screen, const DauberSet& set, int level, const Amounts& paid, Done onRead);

 private:
  std::vector<engine::Handle<engine::Image>> m_daubers;  // as many as there is room for
};

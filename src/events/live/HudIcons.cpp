/*
 * Finds an icon's record by reference, and tells whether the icon shows at a place by looking for
 * that place's number in the record.
 */
#include "events/live/HudIcons.h"

#include <algorithm>

#include "refdata/CasualDataStoreModel.h"

bool HudIcon::ShouldShow(LMHudIconLocation location) const {
  return std::ranges::find(m_hudIconData->IconLocations, int(location)) != m_hudIconData->IconLocations.end();
}

std::shared_ptr<const HudIcon> HudIconController::GetHudIcon(const std::string& hudIconReference) const {
  auto record = Data().HudIcons()->Get(hudIconReference);
  return record ? std::make_shared<HudIcon>(std::move(record)) : nullptr;
}

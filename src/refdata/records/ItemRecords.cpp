#include "refdata/records/ItemRecords.h"

#include "engine/base/Log.h"

JSON_FIELDS(RDItem, depot, smallImage, largeImage, productImage, name, namePlural, frameStyle, dynamicRewardData,
            isScalable, isVisible)
JSON_FIELDS(RDInventoryDefault, item_reference, item_type, quantity)
JSON_FIELDS(RDCollectionItem::PointImage, imagePath, description)
JSON_FIELDS(RDCollectionItem, summary_name, summary_icon, pointImages)
JSON_FIELDS(RDEventTicketItem, displayName, eventDepot, itemReference, duration, iconPath, alertRef, eventTicketScalar)
JSON_FIELDS(RDUserInventoryItem, item_type, expires_at, min_quantity, max_quantity, last_claimed_at)
JSON_FIELDS(RDCatalogueItem, image, name, description)
JSON_FIELDS(RDPowerupItem, image, name, description)

std::string RDCollectionItem::GetImageForValue(int pointValue, int minPointsOnCell, int maxPointsOnCell) const {
  if (pointImages.empty()) {
    engine::LogError("Error point images is empty");
    return {};
  }
  std::int64_t step = (std::int64_t(maxPointsOnCell) - minPointsOnCell) / std::int64_t(pointImages.size());
  std::int64_t threshold = minPointsOnCell;
  for (auto& image : pointImages) {
    threshold += step + 1;
    if (threshold >= pointValue) return image.imagePath;
  }
  return pointImages.front().imagePath;
}

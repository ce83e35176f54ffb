/*
 * Lists the fields of the item records and picks the picture for a cell's points.
 */
#include "refdata/records/ItemRecords.h"

#include "engine/base/Log.h"
#include "refdata/records/RecordType.h"

TABLE_RECORD(RDItem, depot, smallImage, largeImage, productImage, name, namePlural, frameStyle, dynamicRewardData,
             isScalable, isVisible)
TABLE_RECORD(RDInventoryDefault, item_reference, item_type, quantity)
JSON_FIELDS(RDCollectionItem::PointImage, imagePath, description)
TABLE_RECORD(RDCollectionItem, summary_name, summary_icon, pointImages)
TABLE_RECORD(RDEventTicketItem, displayName, eventDepot, itemReference, duration, iconPath, alertRef, eventTicketScalar)
TABLE_RECORD_WITHOUT_FIELDS(RDMetaDataItem)
TABLE_RECORD(RDUserInventoryItem, item_type, expires_at, min_quantity, max_quantity, last_claimed_at)
JSON_FIELDS(RDCatalogueItem, image, name, description)
JSON_FIELDS(RDPowerupItem, image, name, description)

std::string RDCollectionItem::GetImageForValue(int pointValue, int minPointsOnCell, int maxPointsOnCell) const {
  // Also keeps the division below from dividing by zero.
  if (pointImages.empty()) {
    engine::LogError("Error point images is empty");
    return {};
  }
  // 64 bits keep the difference from overflowing and the division signed. With 1 to 10 points and
  // three images, step is 3.
  std::int64_t step = (std::int64_t(maxPointsOnCell) - minPointsOnCell) / std::int64_t(pointImages.size());
  std::int64_t threshold = minPointsOnCell;
  for (auto& image : pointImages) {
    // The extra 1 makes up for the remainder the division drops: thresholds 5, 9 and 13 give 5 the
    // first image, 6 the second and 10 the third.
    threshold += step + 1;
    if (threshold >= pointValue) return image.imagePath;
  }
  return pointImages.front().imagePath;
}

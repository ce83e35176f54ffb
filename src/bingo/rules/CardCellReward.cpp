/*
 * Ranks a tile by its type alone; types without a case share the rank 100.
 */
#include "bingo/rules/CardCellReward.h"

int CardCellReward::GetDisplayPriority() const {
  switch (m_type) {
    case DaubTile:
      return 99999999;
    case CollectionTile:
      return 90;
    case PowerupTile:
      return 70;
    case JackpotTile:
      return 60;
    default:
      return 100;
  }
}

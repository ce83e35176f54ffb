#include "ui/widgets/OfRank.h"

#include "engine/scene/Object.h"

bool ShowOfRank(engine::Image& image, const std::vector<engine::Sprite>& firstRanks, int rank) {
  const bool isAmongThem = rank > 0 && rank <= int(firstRanks.size());
  image.GetObject().SetActive(isAmongThem);
  if (isAmongThem) image.SetSprite(firstRanks[std::size_t(rank - 1)]);
  return isAmongThem;
}

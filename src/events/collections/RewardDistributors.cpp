/*
 * Works out from a bet and a mode how many event points a card holds, and spreads them over a
 * fixed number of tiles. The total is the base for both the largest tile and the drawn ones.
 */
#include "events/collections/RewardDistributors.h"

#include <algorithm>
#include <numeric>

#include "core/VexoMath.h"
#include "refdata/CasualDataStoreModel.h"

float RewardDistributor::GetModePointMultiplier(const std::string& modeReference) const {
  auto& overrides = m_data->modeOverrides;
  const auto own = std::ranges::find(overrides, modeReference, &ModeConfig::modeReference);
  return own == overrides.end() ? m_data->pointMultiplier : float(own->PointMultiplier);
}

int RewardDistributor::GetTotalCollectiblePoints(const std::string& modeReference, int betPerCard) const {
  // Rounds up, then caps: a multiplier of 0.5 on a bet of 5 gives 2.5, so 3 points unless
  // maxPointsPerCard is lower.
  const float points = std::ceil(GetModePointMultiplier(modeReference) * float(betPerCard));
  return std::min(m_data->maxPointsPerCard, VexoMath::ToInt(double(points)));
}

// With at least 1 at both ends of the draw, the sum that GetDistributorTiles divides by can't be
// 0.
static float Bound(float points) { return float(std::clamp(engine::RoundToInt(points), 1, 100000)); }

int RewardDistributor::GetMaxPointsPerTile(const std::string& modeReference, int betPerCard) const {
  const int total = GetTotalCollectiblePoints(modeReference, betPerCard);
  const float average = float(total / std::max(1, m_data->globalMinTiles));
  return int(Bound(average + m_data->distributionVariance * average));
}

std::vector<int> RewardDistributor::GetDistributorTiles(const std::string& modeReference, int betPerCard,
                                                        engine::Random& random) const {
  const int total = GetTotalCollectiblePoints(modeReference, betPerCard);
  if (total < 1 || m_data->globalMinTiles < 1) return {};
  const float average = float(total / m_data->globalMinTiles);
  const float variance = m_data->distributionVariance * average;

  std::vector<int> tiles(m_data->globalMinTiles);
  for (int& points : tiles)
    points = engine::RoundToInt(std::lerp(Bound(average - variance), Bound(average + variance), random.Float(0, 1)));
  const float sum = std::accumulate(tiles.begin(), tiles.end(), 0.0f);
  // Brings the draws back to the total. With 10 points on 4 tiles the average is 2, as whole
  // numbers divide; a variance of 0.5 draws from 1 to 3, and 1, 3, 3, 1 times 10 / 8 become 1, 4,
  // 4, 1.
  for (int& points : tiles) points = engine::RoundToInt(float(total) / sum * float(points));
  return tiles;
}

std::shared_ptr<const RewardDistributor> RewardDistributors::Get(const std::string& reference) const {
  const auto record = Data().RewardDistributor()->Get(reference);
  return record ? std::make_shared<RewardDistributor>(record) : nullptr;
}

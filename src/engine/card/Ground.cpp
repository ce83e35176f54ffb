#include "engine/card/Ground.h"

#include <algorithm>

namespace engine {

void Ground::SetSize(int width, int height) {
  m_missing.SetSize(width, height);
  m_still.fill(0);
  m_top = 0, m_count = 0;
}

void Ground::Update(const Damage& damage, std::span<const Seen> all) {
  constexpr float kLittle = 0.2f;          // of what has changed, such as stars that twinkle behind a list
  constexpr std::size_t kWorthwhile = 10;  // looks: fewer are painted as fast as they are kept true
  const auto count = [&](int rank) {
    return std::size_t(std::ranges::lower_bound(all, rank, {}, &Seen::rank) - all.begin());
  };
  m_still[m_frame++ % m_still.size()] = damage.FindRank(kLittle);
  int top = std::ranges::min(m_still);
  if (count(top) < kWorthwhile) top = 0;
  if (top > m_top && count(top) < count(m_top) + kWorthwhile) top = m_top;
  m_count = count(top);
  top = m_count ? all[m_count - 1].rank + 1 : 0;
  const bool isAnother = std::exchange(m_top, top) != top || damage.GetOrder() < top;
  isAnother ? m_missing.AddAll() : m_missing.AddBelow(top, damage);
}

std::vector<Area> Ground::TakeMissing(const std::vector<Area>& areas) {
  return m_count ? m_missing.TakeWithin(areas) : std::vector<Area>();
}

}  // namespace engine

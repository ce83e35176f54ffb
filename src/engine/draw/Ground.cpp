#include "engine/draw/Ground.h"

#include <algorithm>
#include <climits>

#include "engine/draw/CanvasItems.h"

namespace engine {

void Ground::SetSize(int width, int height) {
  m_missing.SetSize(width, height);
  m_still.fill(0);
  m_top = 0, m_count = 0;
}

void Ground::Update(const Damage& damage, std::span<const Seen> all) {
  constexpr float kLittle = 0.2f;          // of what has changed, such as stars that twinkle behind a list
  constexpr std::size_t kWorthwhile = 10;  // items: fewer are painted as fast as they are kept true
  const auto count = [&](int place) {
    return std::size_t(std::ranges::lower_bound(all, place, {}, &Seen::place) - all.begin());
  };
  const auto miss = [&](std::size_t first, std::size_t end) {
    for (std::size_t i = first; i < end; ++i) m_missing.Add(all[i].item->shape);
  };
  if (damage.GetOrder() < m_top) {  // what stood behind that place may stand anywhere now
    m_missing.AddBelow(INT_MAX, damage);
    m_top = damage.GetOrder();
    miss(count(m_top), all.size());
  } else {
    m_missing.AddBelow(m_top, damage);
  }
  m_still[m_frame++ % m_still.size()] = damage.FindPlace(kLittle);
  int top = std::ranges::min(m_still);
  if (count(top) < kWorthwhile) top = 0;
  if (top > m_top && count(top) < count(m_top) + kWorthwhile) top = m_top;
  miss(count(std::min(top, m_top)), count(std::max(top, m_top)));
  m_count = count(top);
  m_top = m_count ? all[m_count - 1].place + 1 : 0;
}

std::vector<Area> Ground::TakeMissing(const std::vector<Area>& areas) {
  if (!m_count) return {};
  const auto missing = m_missing.CutOut(areas).Take();
  m_missing.Remove(missing);
  return missing;
}

}  // namespace engine

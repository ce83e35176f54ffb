#include "engine/card/Ground.h"

#include <algorithm>

namespace engine {
namespace {

// What it takes to paint something, in pixels that mix with those below.
float FindPrice(const Look& look, const Box& picture) {
  constexpr float kEach = 1500, kSolid = 0.1f;
  const Box seen{std::max(look.box.left, picture.left), std::max(look.box.top, picture.top),
                 std::min(look.box.right, picture.right), std::min(look.box.bottom, picture.bottom)};
  if (!look.box.Touches(picture)) return 0;
  return kEach + seen.GetSize() * (look.isSolid ? kSolid : 1);
}

}  // namespace

void Ground::SetSize(int width, int height) {
  m_missing.SetSize(width, height);
  m_picture = {0, 0, float(width), float(height)};
  m_changes.fill({});
  m_top = 0, m_count = 0;
}

// False when the page holds what has another place now.
bool Ground::Follow(const std::vector<OrderChange>& order) {
  bool isWhole = true;
  for (const OrderChange& change : order) {
    isWhole &= m_top <= change.begin || m_top >= change.end;
    m_top = m_top <= change.begin ? m_top : change.Find(m_top);
    for (auto& ranks : m_changes)
      for (int& rank : ranks) rank = change.Find(rank);
  }
  return isWhole;
}

// How many to keep, so that the least is painted: whatever changes below is painted on the page, and what lies above is
// painted wherever anything changes.
std::size_t Ground::FindBest(std::span<const Seen> all) const {
  constexpr float kCopy = 0.3f;                                // what it takes to copy, in pictures
  std::vector<int> changes(std::size_t(all.back().rank) + 1);  // in each rank
  float total = 0;
  for (auto& ranks : m_changes) {
    total += float(ranks.size());
    for (int rank : ranks) ++changes[std::size_t(std::clamp(rank, 0, all.back().rank))];
  }
  const float copying = kCopy * m_picture.GetSize() * total;
  float price = 0, above = total;                   // of what lies below a rank, and how many changes are above
  float now = -copying, best = 0, priceOfBest = 0;  // what each saves
  std::size_t count = 0;
  int rank = 0;
  for (std::size_t i = 0; i < all.size(); ++i) {
    if (i == 0 || all[i].rank != all[i - 1].rank) {
      for (; rank < all[i].rank; ++rank) above -= float(changes[std::size_t(rank)]);
      const float saved = i == 0 ? 0 : price * above - copying;
      if (i == m_count) now = saved;
      if (saved > best) best = saved, priceOfBest = price, count = i;
    }
    price += FindPrice(*all[i].look, m_picture);
  }
  // Another page has its price, too.
  return best - now > priceOfBest * total / float(m_changes.size()) ? count : m_count;
}

void Ground::Update(const Damage& damage, std::span<const Seen> all) {
  const bool isWhole = Follow(damage.GetOrder());
  m_changes[m_frame++ % m_changes.size()] = damage.FindRanks();
  const auto before = m_count = std::size_t(std::ranges::lower_bound(all, m_top, {}, &Seen::rank) - all.begin());
  m_count = all.empty() ? 0 : FindBest(all);
  if (m_count != before) m_top = m_count ? all[m_count].rank : 0;
  if (isWhole && m_count == before) return m_missing.AddBelow(m_top, damage);
  m_missing.AddAll();
}

std::vector<Area> Ground::TakeMissing(const std::vector<Area>& areas) {
  return m_count ? m_missing.TakeWithin(areas) : std::vector<Area>();
}

}  // namespace engine

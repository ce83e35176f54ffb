// Much moves in front of what stands still, such as a list before its room, or rays before all cards of a round. What
// lies below is painted once, on a page of its own, and copied from there.
#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/card/Damage.h"
#include "engine/card/Look.h"

namespace engine {

class Ground {
 public:
  void SetSize(int width, int height);  // of the picture
  // Once a frame, before its damage is taken, with all there is to see from the back.
  void Update(const Damage& damage, std::span<const Seen> all);
  std::size_t GetCount() const { return m_count; }  // how many of them are on the page
  // What the page lacks of some areas: this is to be painted on it now.
  std::vector<Area> TakeMissing(const std::vector<Area>& areas);

 private:
  bool Follow(const std::vector<OrderChange>& order);
  std::size_t FindBest(std::span<const Seen> all) const;

  Box m_picture;
  int m_top = 0;  // the rank of the first one that isn't on the page
  std::size_t m_count = 0;
  std::array<std::vector<int>, 8> m_changes;  // the lowest ranks that have changed in each tile, in the last frames
  std::size_t m_frame = 0;
  Damage m_missing;
};

}  // namespace engine

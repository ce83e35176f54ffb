#include "engine/card/SheetPages.h"

#include <set>

#include "engine/base/Log.h"

namespace engine {

std::shared_ptr<const SheetPlace> SheetPages::Take(int width, int height, const std::shared_ptr<const SheetPlace>& now,
                                                   Places& places) {
  std::erase_if(m_coming, [&](Coming& coming) {
    if (places.LoadsAhead() && coming.page.wait_for(std::chrono::seconds(0)) == std::future_status::timeout)
      return false;
    m_isFull |= !Guard("a page for sheets", [&] { Divide(coming.page.get(), coming); });
    return true;
  });
  const auto fits = [&](auto& place) {
    const int itsWidth = place->area.right - place->area.left, itsHeight = place->area.bottom - place->area.top;
    return (place.use_count() == 1 || place == now) && itsWidth >= width && itsHeight >= height &&
           itsWidth * itsHeight <= 2 * width * height;
  };
  if (auto free = std::ranges::find_if(m_places, fits); free != m_places.end()) return *free;

  constexpr int kStep = 32, kPage = 1024;  // those of one kind differ by some pixels
  width = (width + kStep - 1) / kStep * kStep, height = (height + kStep - 1) / kStep * kStep;
  const auto isSame = [&](const Coming& coming) { return coming.width == width && coming.height == height; };
  if (m_isFull || std::ranges::any_of(m_coming, isSame)) return nullptr;
  ForgetUnused();
  Coming coming{{}, std::max(kPage / width, 1), std::max(kPage / height, 1), width, height};
  const Room room = coming.GetRoom();
  coming.page = places.MakePageBeside(room.width, room.height);
  m_coming.push_back(std::move(coming));
  return nullptr;
}

void SheetPages::Divide(Page page, const Coming& kind) {
  for (int i = 0; i < kind.columns * kind.rows; ++i) {
    const int left = i % kind.columns * kind.width, top = i / kind.columns * kind.height;
    const Area area{left, top, left + kind.width, top + kind.height};
    m_places.push_back(std::make_shared<SheetPlace>(SheetPlace{page, kind.GetRoom(), area}));
  }
}

void SheetPages::ForgetUnused() {
  m_isFull = false;
  std::set<Page> kept, gone;
  for (auto& place : m_places) (place.use_count() > 1 ? kept : gone).insert(place->page);
  std::erase_if(gone, [&](Page page) { return kept.contains(page); });
  std::erase_if(m_places, [&](auto& place) { return gone.contains(place->page); });
  for (Page page : gone) DeletePage(page);
}

}  // namespace engine

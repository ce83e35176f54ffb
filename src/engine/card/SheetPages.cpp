/*
 * Hands out places on shared textures. Take first collects the pages that have arrived, then looks
 * for a free paper, and otherwise orders a page and returns null. A paper's reference count tells
 * whether somebody keeps it, as m_papers itself holds one.
 */
#include "engine/card/SheetPages.h"

#include <set>

#include "engine/base/Log.h"

namespace engine {

std::shared_ptr<const Paper> SheetPages::Take(int width, int height, const std::shared_ptr<const Paper>& now,
                                              CardTextures& textures) {
  std::erase_if(m_coming, [&](Coming& coming) {
    // A deferred future reports neither ready nor timeout, so it passes here and its page is made
    // in get().
    if (textures.LoadsAhead() && coming.page.wait_for(std::chrono::seconds(0)) == std::future_status::timeout)
      return false;
    // Once Guard returns false, no page is ordered until ForgetUnused is called from outside,
    // since Take stops before its own call.
    m_isFull |= !Guard("a page for sheets", [&] { Divide(coming.page.get(), coming); });
    return true;
  });
  const auto fits = [&](auto& paper) {
    const int itsWidth = paper->area.right - paper->area.left, itsHeight = paper->area.bottom - paper->area.top;
    // Limits waste: for 100 x 100, a paper of up to 20000 pixels will do.
    return (paper.use_count() == 1 || paper == now) && itsWidth >= width && itsHeight >= height &&
           itsWidth * itsHeight <= 2 * width * height;
  };
  if (auto free = std::ranges::find_if(m_papers, fits); free != m_papers.end()) return *free;

  constexpr int kStep = 32, kPage = 1024;  // those of one kind differ by some pixels
  width = (width + kStep - 1) / kStep * kStep, height = (height + kStep - 1) / kStep * kStep;
  const auto isSame = [&](const Coming& coming) { return coming.width == width && coming.height == height; };
  if (m_isFull || std::ranges::any_of(m_coming, isSame)) return nullptr;
  ForgetUnused();
  // A width of 100 was rounded up to 128, so 8 columns fit; one above 1024 still gets a column.
  Coming coming{{}, std::max(kPage / width, 1), std::max(kPage / height, 1), width, height};
  const PixelSize size = coming.GetPageSize();
  coming.page = textures.MakePageBeside(size.width, size.height);
  m_coming.push_back(std::move(coming));
  return nullptr;
}

void SheetPages::Divide(Page page, const Coming& kind) {
  for (int i = 0; i < kind.columns * kind.rows; ++i) {
    const int left = i % kind.columns * kind.width, top = i / kind.columns * kind.height;
    const Area area{left, top, left + kind.width, top + kind.height};
    m_papers.push_back(std::make_shared<Paper>(Paper{page, kind.GetPageSize(), area}));
  }
}

void SheetPages::ForgetUnused() {
  m_isFull = false;
  std::set<Page> kept, gone;
  for (auto& paper : m_papers) (paper.use_count() > 1 ? kept : gone).insert(paper->page);
  // A page goes only when none of its papers is kept. They leave m_papers before it is deleted, so
  // Take can't hand out a place on it.
  std::erase_if(gone, [&](Page page) { return kept.contains(page); });
  std::erase_if(m_papers, [&](auto& paper) { return gone.contains(paper->page); });
  for (Page page : gone) DeletePage(page);
}

}  // namespace engine

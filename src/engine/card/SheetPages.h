// Where the pictures of sheets lie. Those of one size share a page, so that they are one draw call.
#pragma once
#include <future>
#include <memory>
#include <vector>

#include "engine/card/CardTextures.h"

namespace engine {

struct Paper {
  Page page;
  PixelSize pageSize;
  Area area;  // may be a bit larger than the picture
};

class SheetPages {
 public:
  // Belongs to whoever keeps it; may be the one that he has now. None while its page is on the way: ask again in the
  // next frame.
  std::shared_ptr<const Paper> Take(int width, int height, const std::shared_ptr<const Paper>& now,
                                    CardTextures& textures);
  void ForgetUnused();  // the pages on which nobody keeps one

 private:
  struct Coming {
    std::future<Page> page;
    int columns, rows, width, height;  // of its papers
    PixelSize GetPageSize() const { return {AvoidPowerOfTwo(columns * width), AvoidPowerOfTwo(rows * height)}; }
  };
  void Divide(Page page, const Coming& kind);
  std::vector<std::shared_ptr<const Paper>> m_papers;
  std::vector<Coming> m_coming;
  bool m_isFull = false;  // the card's memory: what a screen that ends gives back may do for the next one
};

}  // namespace engine

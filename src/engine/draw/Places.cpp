/*
 * Gives textures a place on the card's pages: in a block of one shared page, or on a page of their
 * own. Find takes a loaded picture, picks a block and has the pixels copied by the page maker or
 * the calling thread; until that is done a future waits in m_coming, afterwards the place stands
 * in m_places. ForgetUnseen drops own pages that went unused, ForgetTooSmall what a larger screen
 * has outgrown. Textures are known by address, so one has to be forgotten here before it is
 * destroyed.
 */
#include "engine/draw/Places.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Shrink.h"
#include "engine/platform/Application.h"

namespace engine {

struct Places::Block {
  int x, y, height;
  std::vector<std::pair<int, int>> smaller;  // where its copies stand
};

namespace {

// The shared page has a block for letters, whose last rows are white, and two for pages of sprites: the lower one below
// it, the other to its right. Smaller copies of both fill the corner that is left. All this is for a whole screen, and
// in proportion for a smaller one.
constexpr int kBlock = 2048, kLowBlock = 1024, kWhiteRows = 4;
// The places suit copies that halve each time. Those of the low block are 1024 x 512, 512 x 256
// and 256 x 128 and end at the page's right edge; those of the high one fit to their left.
const Places::Block kBlocks[]{
    {0, 0, kBlock, {}},
    {0, kBlock, kLowBlock, {{3072, 2560}, {3584, 2304}, {3840, 2048}}},
    {kBlock, 0, kBlock, {{2048, 2048}, {3072, 2048}, {3584, 2048}}},
};
constexpr int kAsLargeAsScreens = 900'000;  // pixels

float CountTexels(const Pixels& pixels) { return float(pixels.width) * float(pixels.height); }

int GetSide() {
  constexpr int kStep = 8;  // so that the smallest copies begin on whole pixels, too
  return int(std::ceil(kBlock * GetPictureShare() / kStep)) * kStep;
}

// Because it was loaded for a smaller screen.
bool IsTooSmall(float texels, const Texture& texture) {
  // Areas are compared, so the share counts twice: at 0.75 a 2048 x 2048 page needs about 2.31
  // million texels, which 1536 x 1536 has and 1024 x 1024 hasn't.
  const float whole = float(texture.GetWidth()) * float(texture.GetHeight()), share = GetPictureShare();
  constexpr float kNearly = 0.98f;  // sides are whole numbers
  return texture.GetUse() != TextureUse::Letters && texels < kNearly * whole * share * share;
}

Places::SharedPage MakeSharedPage(int side) {
  const Places::SharedPage shared{MakePage(2 * side, side + side / 2), side};
  std::vector<std::uint32_t> letters(std::size_t(side) * std::size_t(side));  // none yet
  std::fill(letters.end() - side * kWhiteRows, letters.end(), 0xFFFFFFFF);
  PutPixels(shared.page, 0, 0, side, side, letters.data());
  return shared;
}

// The whole picture has to be put first: only the first call sets texels, by which IsTooSmall
// judges later.
void Put(Place& place, int pageWidth, int pageHeight, int x, int y, const Pixels& pixels) {
  PutPixels(place.page, x, y, pixels.width, pixels.height, pixels.argb.data());
  if (!place.levelCount) place.texels = CountTexels(pixels);
  Vec2 page{1 / float(pageWidth), 1 / float(pageHeight)};
  place.levels[place.levelCount++] = {Vec2{float(x), float(y)} * page,
                                      Vec2{float(pixels.width), float(pixels.height)} * page};
}

Place PutOnSharedPage(const PictureLevels& picture, const Places::SharedPage& shared, const Places::Block& block) {
  Place place{.page = shared.page, .isOpaque = picture.isOpaque};
  auto& levels = picture.levels;
  const int width = 2 * shared.side, height = shared.side + shared.side / 2;
  const auto put = [&](int x, int y, const Pixels& pixels) {
    Put(place, width, height, x * shared.side / kBlock, y * shared.side / kBlock, pixels);
  };
  put(block.x, block.y, levels.front());
  if (&block == kBlocks)  // letters come with the rows that are taken, not with all
    place.levels[0].uvSize = {float(kBlock) / float(width), float(kBlock - kWhiteRows) / float(height)};
  else
    place.opaque = std::make_shared<OpaqueTexels>(levels.front());
  for (std::size_t k = 0; k < block.smaller.size() && k + 1 < levels.size(); ++k)
    put(block.smaller[k].first, block.smaller[k].second, levels[k + 1]);
  return place;
}

Place PutOnOwnPage(const PictureLevels& picture) {
  Place place{.isOpaque = picture.isOpaque};
  auto& levels = picture.levels;
  const Pixels& pixels = levels.front();
  // What fills screens is never drawn much smaller.
  if (picture.isOpaque && pixels.width * pixels.height >= kAsLargeAsScreens) {
    place.page = MakePage(pixels.width, pixels.height);
    Put(place, pixels.width, pixels.height, 0, 0, pixels);
    return place;
  }
  // The smaller copies stand to its right, behind a repetition of its last column: one, and the others below it.
  int x = pixels.width + 1, y = 0, width = x + (pixels.width + 1) / 2;
  // A 100 x 60 picture gets a page 151 wide: its last column again at 100, the half copy at 101,
  // 0, the quarter at 101, 30 and the next at 126, 30.
  place.page = MakePage(width, pixels.height);
  Put(place, width, pixels.height, 0, 0, pixels);
  std::vector<std::uint32_t> column;
  for (std::size_t i = std::size_t(pixels.width); i <= pixels.argb.size(); i += std::size_t(pixels.width))
    column.push_back(pixels.argb[i - 1]);
  PutPixels(place.page, pixels.width, 0, 1, pixels.height, column.data());
  for (std::size_t level = 1; level < levels.size(); ++level) {
    Put(place, width, pixels.height, x, y, levels[level]);
    level == 1 ? y += levels[level].height : x += levels[level].width;
  }
  return place;
}

// A deferred future answers deferred, not timeout, so it doesn't count as coming: the caller goes
// on to get(), which runs the work right there. The future must be valid.
template <class T>
bool IsComing(const std::future<T>& future) {
  return future.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

}  // namespace

Room GetLetterRoom() { return {GetSide(), GetSide() - kWhiteRows}; }

void Places::WorkBeside() {
  if (!m_loadsAhead || std::exchange(m_isBeside, true)) return;
  Guard("the display", [this] {
    m_maker = std::make_unique<PageMaker>();
    if (!m_shared.page) m_sharedComing = m_maker->Run([side = GetSide()] { return MakeSharedPage(side); });
  });
}

std::future<Page> Places::MakePageBeside(int width, int height) {
  auto make = [=] { return MakePage(width, height); };
  return m_maker ? m_maker->Run(make) : std::async(std::launch::deferred, make);
}

// Also fetches the page from the maker, or makes one here. After a failure at 10.0 seconds nothing
// is tried before 11.0; get() has emptied the future by then, so the next try makes the page in
// this thread.
bool Places::HasSharedPage() {
  if (m_shared.page) return true;
  if (m_sharedComing.valid() && m_loadsAhead && IsComing(m_sharedComing)) return false;
  // Where the card has no room, the picture stays as it was, and is tried again.
  constexpr double kPause = 1;  // second
  if (RealTime() < m_pausedUntil) return false;
  if (Guard("a page", [&] { m_shared = m_sharedComing.valid() ? m_sharedComing.get() : MakeSharedPage(GetSide()); }))
    return true;
  m_pausedUntil = RealTime() + kPause;
  return false;
}

// A single point amid the white rows, for a side of 2048 at 1024, 2046 on the page, with two white
// rows above and two below. Its size is zero, so it can't reach into the letters.
Place Places::FindWhite() {
  if (!HasSharedPage()) return Wait();
  const float side = float(m_shared.side);
  return {m_shared.page, false, true, 0, 1, {{{0.25f, (side - kWhiteRows / 2.f) / (1.5f * side)}, {0, 0}}}};
}

// The block it returns belongs to the texture until Forget or ForgetSharedPage. The low one is
// tried first, which leaves the high one for taller pages; with a side of 1024 it takes up to 512
// rows. Null means a page of its own.
const Places::Block* Places::FindBlock(const Texture& texture, const Pixels& pixels) {
  const auto use = texture.GetUse();
  for (int i = use == TextureUse::Letters ? 0 : 1; i <= (use == TextureUse::Letters ? 0 : 2); ++i) {
    const Block& block = kBlocks[i];
    if (use == TextureUse::Alone || (m_owners[i] && m_owners[i] != &texture) || pixels.width > m_shared.side ||
        pixels.height > block.height * m_shared.side / kBlock)
      continue;
    m_owners[i] = &texture;
    return &block;
  }
  return nullptr;
}

Place Places::Find(const Texture& texture) {
  if (auto found = m_places.find(&texture); found != m_places.end()) {
    found->second.screen = m_screen;
    return found->second;
  }
  if (texture.IsFreed()) return {};
  auto& coming = m_coming[&texture];
  if (!coming.valid()) {
    if (m_loadsAhead) texture.LoadAhead();
    if (m_loadsAhead && !texture.IsReady()) return Wait();
    if (texture.GetUse() != TextureUse::Alone && !HasSharedPage()) return Wait();
    auto picture = std::make_shared<PictureLevels>();
    Guard("a picture", [&] {
      *picture = texture.Take();
      if (!picture->levels.empty() && IsTooSmall(CountTexels(picture->levels.front()), texture))
        *picture = texture.Take();  // the screen has grown meanwhile
    });
    // An empty place is remembered too, so that a picture without pixels isn't taken again at each
    // call; ForgetUnseen removes it for another try.
    if (picture->levels.empty()) return m_coming.erase(&texture), m_places[&texture] = {};
    auto put = [picture, shared = m_shared, block = FindBlock(texture, picture->levels.front())] {
      return block ? PutOnSharedPage(*picture, shared, *block) : PutOnOwnPage(*picture);
    };
    // Letters are put before this call returns: UpdateLetters writes to their block as soon as it
    // has an owner, and a whole copy that came later would overwrite newer letters.
    const bool isBeside = m_maker && texture.GetUse() != TextureUse::Letters;
    coming = isBeside ? m_maker->Run(put) : std::async(std::launch::deferred, put);
  }
  if (m_loadsAhead && IsComing(coming)) return Wait();
  Place place;
  Guard("a picture", [&] { place = coming.get(); });
  m_coming.erase(&texture);
  if (place.page && IsTooSmall(place.texels, texture)) return Drop(place), Find(texture);
  place.screen = m_screen;
  return m_places[&texture] = place;
}

void Places::Drop(const Place& place) {
  if (place.page && place.page != m_shared.page) DeletePage(place.page);
}

// A copy under way can't be called back, so its future is kept in m_unwanted until it is done and
// its page can be dropped. Each call also clears those that have finished since.
void Places::Forget(const Texture& texture) {
  if (auto coming = m_coming.extract(&texture); coming && coming.mapped().valid())
    m_unwanted.push_back(std::move(coming.mapped()));
  std::erase_if(m_unwanted, [&](auto& unwanted) {
    if (IsComing(unwanted)) return false;
    Guard("a picture", [&] { Drop(unwanted.get()); });
    return true;
  });
  if (auto gone = m_places.extract(&texture)) Drop(gone.mapped());
  for (auto& owner : m_owners)
    if (owner == &texture) owner = nullptr;
}

bool Places::Keep(const Texture& texture) {
  const auto found = m_places.find(&texture);
  if (found == m_places.end() || !found->second.page) return false;
  found->second.screen = m_screen;
  return true;
}

// An own page that was last used at screen 5 outlives the call that ends screen 5 and goes with
// the next one, unless it is in `seen`. Places on the shared page stay.
void Places::ForgetUnseen(const std::set<Page>& seen) {
  std::vector<const Texture*> gone;
  for (auto& [texture, place] : m_places) {
    if (seen.contains(place.page)) place.screen = m_screen;
    // What had no room may have it now.
    if (!place.page || (place.page != m_shared.page && place.screen < m_screen)) gone.push_back(texture);
  }
  ++m_screen;
  // Only now, since Forget takes entries out of m_places, which the loop above walks through.
  for (auto* texture : gone) Forget(*texture);
  if (!gone.empty()) Graphic::RebuildAll();  // what isn't drawn now may still remember its page
}

// Waits for work that may still write to the page, and deletes it last. Textures that may share
// but found no block lose their own pages as well; those that stand alone are left.
void Places::ForgetSharedPage() {
  // What is still being put there would otherwise go to a page that is gone.
  if (m_sharedComing.valid()) Guard("a page", [&] { m_shared = m_sharedComing.get(); });
  for (auto& unwanted : std::exchange(m_unwanted, {})) Guard("a picture", [&] { Drop(unwanted.get()); });
  const auto isShared = [](auto& known) { return known.first->GetUse() != TextureUse::Alone; };
  for (auto& known : m_coming)
    if (isShared(known) && known.second.valid()) Guard("a picture", [&] { Drop(known.second.get()); });
  std::erase_if(m_coming, isShared);
  for (auto& known : m_places)
    if (isShared(known)) Drop(known.second);
  std::erase_if(m_places, isShared);
  std::ranges::fill(m_owners, nullptr);
  if (m_shared.page) DeletePage(std::exchange(m_shared, {}).page);
}

// The shared page goes in any case, as its side follows the picture share. Own pages that are
// larger than needed stay.
void Places::ForgetTooSmall() {
  ForgetSharedPage();
  std::vector<const Texture*> gone;
  for (auto& [texture, place] : m_places)
    if (place.page && IsTooSmall(place.texels, *texture)) gone.push_back(texture);
  for (auto* texture : gone) Forget(*texture);
  Graphic::RebuildAll();
}

// x and y need no offset, as the block of letters begins at the page's corner.
void Places::UpdateLetters(const Texture& texture, int x, int y, const Pixels& part) {
  if (m_owners[0] != &texture) return;  // it is taken whole when it is first drawn
  PutPixels(m_shared.page, x, y, part.width, part.height, part.argb.data());
}

}  // namespace engine

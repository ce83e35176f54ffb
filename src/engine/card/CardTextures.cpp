/*
 * Puts textures on the card's pages and remembers where they lie: letters and one sheet of sprites
 * share a page, the others get their own. Find takes a texture from loading, through a job in
 * m_coming, to its place in m_known; until then the caller gets isComing and asks again. Jobs run
 * on m_maker once WorkBeside has made it, otherwise within Find. Entries carry the number of the
 * screen that last used them, by which ForgetUnseen clears up. Textures are known by their
 * address, so Forget has to come before one is destroyed.
 */
#include "engine/card/CardTextures.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/card/Rebuilding.h"
#include "engine/card/Shrink.h"
#include "engine/platform/Application.h"

namespace engine {

namespace {

// The shared page begins with the square of its sprites. Their smaller copies stand to its right, and the letters below
// these, whose last rows are white.
constexpr int kSide = 2048;  // for a whole screen; less for a smaller one
constexpr int kWhiteRows = 4;
// With a side of 2,048 the page is 3,584 wide: the square of sprites and a strip of 1,536. Letters
// get the strip's lower half without the white rows, 1,536 by 1,020.
constexpr PixelSize GetPageSize(int side) { return {side + side * 3 / 4, AvoidPowerOfTwo(side)}; }
constexpr PixelSize GetLetterRoom(int side) { return {side * 3 / 4, side / 2 - kWhiteRows}; }
static_assert(GetLetterRoom(kSide) == kMostLetterRoom);

float CountTexels(const Pixels& pixels) { return float(pixels.width) * float(pixels.height); }

// A share of 0.6 gives 1,228.8, which is rounded up to 1,232, or 77 steps. Halves and quarters of
// the side stay whole that way.
int GetSide() {
  constexpr int kStep = 16;  // so that all on it begins on whole pixels
  return int(std::ceil(kSide * GetPictureShare() / kStep)) * kStep;
}

// Because it was loaded for a smaller screen.
bool IsTooSmall(float texels, const Texture& texture) {
  // Compares areas: what was loaded as 500 by 250 is too small once the present share asks for
  // 1,000 by 500. Letters are exempt, since their room doesn't follow from their texture's size.
  const float share = GetPictureShare();
  return texture.GetUse() != TextureUse::Letters &&
         texels < float(ShrinkSide(texture.GetWidth(), share)) * float(ShrinkSide(texture.GetHeight(), share));
}

CardTextures::SharedPage MakeSharedPage(int side) {
  const PixelSize page = GetPageSize(side);
  const CardTextures::SharedPage shared{MakePage(page.width, page.height), side};
  const int width = GetLetterRoom(side).width, height = side / 2;
  std::vector<std::uint32_t> letters(std::size_t(width) * std::size_t(height));  // none yet
  std::fill(letters.end() - width * kWhiteRows, letters.end(), 0xFFFFFFFF);
  PutPixels(shared.page, side, side / 2, width, height, letters.data());
  return shared;
}

// Adds the next level, its place given as shares of the page. The first one also sets the texels
// that IsTooSmall compares later, so the largest has to come first.
void Put(CardTexture& onCard, PixelSize page, int x, int y, const Pixels& pixels) {
  PutPixels(onCard.page, x, y, pixels.width, pixels.height, pixels.argb.data());
  if (!onCard.levelCount) onCard.texels = CountTexels(pixels);
  const Vec2 texel{1 / float(page.width), 1 / float(page.height)};
  onCard.levels[onCard.levelCount++] = {Vec2{float(x), float(y)} * texel,
                                        Vec2{float(pixels.width), float(pixels.height)} * texel};
}

// The size in uv is that of the largest letter room even on a smaller page. So a letter 100 texels
// into the 1,536 still lies 100 pixels right of the corner.
CardTexture PutLetters(const PictureLevels& picture, const CardTextures::SharedPage& shared) {
  CardTexture onCard{.page = shared.page};
  const PixelSize page = GetPageSize(shared.side);
  Put(onCard, page, shared.side, shared.side / 2, picture.levels.front());
  // They come with the rows that are taken, not with all.
  onCard.levels[0].uvSize = {float(kMostLetterRoom.width) / float(page.width),
                             float(kMostLetterRoom.height) / float(page.height)};
  return onCard;
}

CardTexture PutOnSharedPage(const PictureLevels& picture, const CardTextures::SharedPage& shared) {
  CardTexture onCard{.page = shared.page,
                     .isOpaque = picture.isOpaque,
                     .opaque = std::make_shared<OpaqueTexels>(picture.levels.front())};
  const int side = shared.side;
  // One corner for each level, four at most. With a side of 2,048 they are at 0, at 2,048, at
  // 3,072, and at 3,072 again but 512 further down.
  const std::pair<int, int> corners[]{{0, 0}, {side, 0}, {side + side / 2, 0}, {side + side / 2, side / 4}};
  for (std::size_t level = 0; level < picture.levels.size(); ++level)
    Put(onCard, GetPageSize(side), corners[level].first, corners[level].second, picture.levels[level]);
  return onCard;
}

CardTexture PutOnOwnPage(const PictureLevels& picture) {
  CardTexture onCard{.isOpaque = picture.isOpaque};
  auto& levels = picture.levels;
  const Pixels& pixels = levels.front();
  if (levels.size() == 1) {
    onCard.page = MakePage(pixels.width, pixels.height);
    Put(onCard, {pixels.width, pixels.height}, 0, 0, pixels);
    return onCard;
  }
  // Right of the picture: its last column once more, the first smaller copy, and below that the others side by side.
  const int half = (pixels.width + 1) / 2;
  // A picture of 100 by 60 needs 100 + 1 + 50 = 151 columns. The repeated edge keeps a sampler
  // that blends neighbouring texels from mixing in a smaller copy or an unfilled row.
  const PixelSize page{AvoidPowerOfTwo(pixels.width + 1 + half), AvoidPowerOfTwo(pixels.height)};
  onCard.page = MakePage(page.width, page.height);
  if (!picture.isOpaque) onCard.opaque = std::make_shared<OpaqueTexels>(pixels);
  Put(onCard, page, 0, 0, pixels);
  std::vector<std::uint32_t> column;
  // Here i is one past the end of a row, so i - 1 is its last pixel.
  for (std::size_t i = std::size_t(pixels.width); i <= pixels.argb.size(); i += std::size_t(pixels.width))
    column.push_back(pixels.argb[i - 1]);
  if (page.height > pixels.height) {  // and above one of its last row
    column.push_back(column.back());
    PutPixels(onCard.page, 0, pixels.height, pixels.width, 1, &*(pixels.argb.end() - pixels.width));
  }
  PutPixels(onCard.page, pixels.width, 0, 1, int(column.size()), column.data());
  // If the page of that example is 151 wide, the first copy stands at 101, 0, the next at 101, 30,
  // and the one after it at 126, 30.
  int x = page.width - half, y = 0;
  for (std::size_t level = 1; level < levels.size(); ++level) {
    Put(onCard, page, x, y, levels[level]);
    level == 1 ? y += levels[level].height : x += levels[level].width;
  }
  return onCard;
}

// The future must be valid. A deferred job reports that it is deferred, not a timeout, so it
// counts as here, and get() then runs it on the calling thread.
template <class T>
bool IsComing(const std::future<T>& future) {
  return future.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

}  // namespace

PixelSize GetLetterRoom() { return GetLetterRoom(GetSide()); }

void CardTextures::WorkBeside() {
  // The exchange is reached only when loading ahead is on, so an earlier call doesn't use up the
  // one attempt.
  if (!m_loadsAhead || std::exchange(m_isBeside, true)) return;
  Guard("the display", [this] {
    m_maker = std::make_unique<PageMaker>();
    if (!m_shared.page) m_sharedComing = m_maker->Run([side = GetSide()] { return MakeSharedPage(side); });
  });
}

std::future<Page> CardTextures::MakePageBeside(int width, int height) {
  auto make = [=] { return MakePage(width, height); };
  return m_maker ? m_maker->Run(make) : std::async(std::launch::deferred, make);
}

bool CardTextures::HasSharedPage() {
  if (m_shared.page) return true;
  // Without loading ahead nobody asks again, so the code below waits for the page instead.
  if (m_sharedComing.valid() && m_loadsAhead && IsComing(m_sharedComing)) return false;
  // Where the card has no room, the picture stays as it was, and is tried again.
  constexpr double kPause = 1;  // second
  if (RealTime() < m_pausedUntil) return false;
  if (Guard("a page", [&] { m_shared = m_sharedComing.valid() ? m_sharedComing.get() : MakeSharedPage(GetSide()); }))
    return true;
  // A future that has failed is used up by get(), so the next attempt makes the page on this
  // thread.
  m_pausedUntil = RealTime() + kPause;
  return false;
}

CardTexture CardTextures::FindWhite() {
  if (!HasSharedPage()) return Wait();
  // The middle of the four white rows: 2 pixels above the end of the side. Across, 0.75 of the
  // page lies within the strip, and a uv size of zero makes each uv hit this same point.
  const float y = (float(m_shared.side) - kWhiteRows / 2.f) / float(GetPageSize(m_shared.side).height);
  return {m_shared.page, false, true, 0, 1, {{{0.75f, y}, {0, 0}}}};
}

// Also claims the square: the first sheet that fits holds it until it is forgotten, and other
// sheets go to pages of their own meanwhile.
bool CardTextures::TakesSharedPage(const Texture& texture, const Pixels& pixels) {
  if (texture.GetUse() != TextureUse::Sprites || (m_sprites && m_sprites != &texture) ||
      std::max(pixels.width, pixels.height) > m_shared.side)
    return false;
  m_sprites = &texture;
  return true;
}

CardTexture CardTextures::Find(const Texture& texture) {
  if (auto found = m_known.find(&texture); found != m_known.end()) {
    found->second.screen = m_screen;
    return found->second;
  }
  if (texture.IsFreed()) return {};
  // This leaves an empty future behind while the texture loads, so whoever walks through m_coming
  // has to ask valid() first.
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
    // A picture that couldn't be had is remembered without a page, so it isn't loaded again each
    // frame; ForgetUnseen removes the entry for another try.
    if (picture->levels.empty()) return m_coming.erase(&texture), m_known[&texture] = {};
    const bool isLetters = texture.GetUse() == TextureUse::Letters;
    // The job owns its picture and a copy of m_shared, so it can outlast the texture. Which page
    // it takes is settled now, on this thread, because TakesSharedPage changes m_sprites.
    auto put = [picture, shared = m_shared, isLetters, isShared = TakesSharedPage(texture, picture->levels.front())] {
      return isLetters  ? PutLetters(*picture, shared)
             : isShared ? PutOnSharedPage(*picture, shared)
                        : PutOnOwnPage(*picture);
    };
    const bool isBeside = m_maker && !isLetters;
    coming = isBeside ? m_maker->Run(put) : std::async(std::launch::deferred, put);
  }
  if (m_loadsAhead && IsComing(coming)) return Wait();
  CardTexture onCard;
  Guard("a picture", [&] { onCard = coming.get(); });
  m_coming.erase(&texture);
  // The screen may have grown while the job ran. The entry in m_coming is gone by now, so Find
  // starts afresh.
  if (onCard.page && IsTooSmall(onCard.texels, texture)) return Drop(onCard), Find(texture);
  onCard.screen = m_screen;
  return m_known[&texture] = onCard;
}

// The shared page outlives the textures on it; ForgetSharedPage alone deletes it.
void CardTextures::Drop(const CardTexture& onCard) {
  if (onCard.page && onCard.page != m_shared.page) DeletePage(onCard.page);
}

void CardTextures::Forget(const Texture& texture) {
  // A running job can't be called back, and its page would be lost with the future. It is set
  // aside, and this or a later call deletes the page once it has come.
  if (auto coming = m_coming.extract(&texture); coming && coming.mapped().valid())
    m_unwanted.push_back(std::move(coming.mapped()));
  std::erase_if(m_unwanted, [&](auto& unwanted) {
    if (IsComing(unwanted)) return false;
    Guard("a picture", [&] { Drop(unwanted.get()); });
    return true;
  });
  if (auto gone = m_known.extract(&texture)) Drop(gone.mapped());
  if (m_sprites == &texture) m_sprites = nullptr;
}

bool CardTextures::Keep(const Texture& texture) {
  const auto found = m_known.find(&texture);
  if (found == m_known.end() || !found->second.page) return false;
  found->second.screen = m_screen;
  return true;
}

void CardTextures::ForgetUnseen(const std::set<Page>& seen) {
  // Collected first, since Forget erases from the map that is walked here.
  std::vector<const Texture*> gone;
  for (auto& [texture, onCard] : m_known) {
    if (seen.contains(onCard.page)) onCard.screen = m_screen;
    // What had no room may have it now.
    if (!onCard.page || (onCard.page != m_shared.page && onCard.screen < m_screen)) gone.push_back(texture);
  }
  // On screen 5, what was drawn or kept carries a 5 and stays, while a 4 goes. From here on a 5 is
  // old, unless it is used again.
  ++m_screen;
  for (auto* texture : gone) Forget(*texture);
  if (!gone.empty()) RebuildAll();  // what isn't drawn now may still remember its page
}

// Waits for all jobs that may write to the shared page before it deletes it. Sprites that found no
// room there go as well, with their own pages.
void CardTextures::ForgetSharedPage() {
  // What is still being put there would otherwise go to a page that is gone.
  if (m_sharedComing.valid()) Guard("a page", [&] { m_shared = m_sharedComing.get(); });
  for (auto& unwanted : std::exchange(m_unwanted, {})) Guard("a picture", [&] { Drop(unwanted.get()); });
  const auto isShared = [](auto& known) { return known.first->GetUse() != TextureUse::Alone; };
  for (auto& known : m_coming)
    if (isShared(known) && known.second.valid()) Guard("a picture", [&] { Drop(known.second.get()); });
  std::erase_if(m_coming, isShared);
  // Drop knows the shared page by m_shared, so m_shared may be emptied only after this loop;
  // otherwise Drop would delete that page as if it were a texture's own.
  for (auto& known : m_known)
    if (isShared(known)) Drop(known.second);
  std::erase_if(m_known, isShared);
  m_sprites = nullptr;
  if (m_shared.page) DeletePage(std::exchange(m_shared, {}).page);
}

// The shared page goes in any case, since its side follows the screen; HasSharedPage makes it anew
// at the present size.
void CardTextures::ForgetTooSmall() {
  ForgetSharedPage();
  std::vector<const Texture*> gone;
  for (auto& [texture, onCard] : m_known)
    if (onCard.page && IsTooSmall(onCard.texels, *texture)) gone.push_back(texture);
  for (auto* texture : gone) Forget(*texture);
  RebuildAll();
}

void CardTextures::UpdateLetters(const Texture& texture, int x, int y, const Pixels& part) {
  const auto found = m_known.find(&texture);
  if (found == m_known.end() || !found->second.page) return;  // it is taken whole when it is first drawn
  // The part's place counts from the letters' corner: with a side of 2,048, 10, 20 becomes 2,058,
  // 1,044 on the page.
  PutPixels(m_shared.page, m_shared.side + x, m_shared.side / 2 + y, part.width, part.height, part.argb.data());
}

}  // namespace engine

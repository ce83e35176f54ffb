#include "engine/card/Texture.h"

#include <SDL_image.h>
#include <algorithm>
#include <condition_variable>
#include <future>
#include <mutex>
#include <utility>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "engine/base/Beside.h"
#include "engine/card/Rebuilding.h"
#include "engine/card/Shrink.h"

namespace engine {
namespace {

// Pictures on their way that nobody is going to show: who drops one doesn't wait for it.
std::vector<std::future<PictureLevels>> g_unwanted;

bool IsOver(const std::future<PictureLevels>& coming) {
  return coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// Each picture takes up to 20 MB until it is done, so only two are made at once.
class Turn {
 public:
  Turn() {
    std::unique_lock lock(s_mutex);
    s_isFree.wait(lock, [] { return s_free > 0; });
    --s_free;
  }
  ~Turn() {
    const std::scoped_lock lock(s_mutex);
    ++s_free;
    s_isFree.notify_one();
  }

 private:
  static inline std::mutex s_mutex;
  static inline std::condition_variable s_isFree;
  static inline int s_free = 2;
};

PictureLevels MakeLevels(Pixels picture, bool hasSmaller) {
  PictureLevels out;
  if (!picture.width) return out;
  out.isOpaque = std::ranges::all_of(picture.argb, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
  // What fills screens is never drawn much smaller.
  constexpr int kAsLargeAsScreens = 900'000;
  hasSmaller &= !out.isOpaque || picture.width * picture.height < kAsLargeAsScreens;
  out.levels.push_back(std::move(picture));
  constexpr std::size_t kLevels = 4;
  while (hasSmaller && out.levels.size() < kLevels && out.levels.back().width > 1 && out.levels.back().height > 1)
    out.levels.push_back(HalveSize(out.levels.back()));
  return out;
}
}  // namespace

std::shared_ptr<Texture> Texture::Decode(std::string bytes) {
  // Its pixels are taken at the first drawing; later ones decode again, which is rare.
  auto first = std::make_shared<Pixels>(DecodePicture(bytes));
  if (!first->width) return nullptr;
  return std::make_shared<Texture>(first->width, first->height, [first, bytes = std::move(bytes)] {
    return first->width ? std::exchange(*first, {}) : DecodePicture(bytes);
  });
}

std::shared_ptr<Texture> Texture::Open(std::string bytes) {
  const PixelSize size = ReadPictureSize(bytes);
  if (!size.width) return nullptr;
  return std::make_shared<Texture>(size.width, size.height,
                                   [bytes = std::move(bytes)] { return FitToScreen(DecodePicture(bytes)); });
}

Texture::Texture(int width, int height, std::function<Pixels()> load, TextureUse use)
    : m_width(width), m_height(height), m_load(std::move(load)), m_use(use) {}

Texture::~Texture() { Free(); }

TextureKeeper* Texture::s_keeper = nullptr;

struct Texture::Coming {
  std::future<PictureLevels> levels;
};

void Texture::LoadAhead() const {
  if (!m_load || m_coming || m_use == TextureUse::Letters) return;
  static const int s_decoders = [] {  // before several threads want them
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 1 << 18);  // else the system never gets back what was needed for pictures on their way
    mallopt(M_TRIM_THRESHOLD, 1 << 23);  // while a little is kept: fresh memory is slow
    mallopt(M_ARENA_MAX, 2);             // each keeps what its threads have given back
#endif
    return IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
  }();
  (void)s_decoders;
  m_coming = std::make_shared<Coming>(Coming{RunBeside([load = m_load] {
    const Turn turn;
    return MakeLevels(load(), true);
  })});
}

bool Texture::IsReady() const { return m_use == TextureUse::Letters || (m_coming && IsOver(m_coming->levels)); }

PictureLevels Texture::Take() const {
  if (auto coming = std::exchange(m_coming, nullptr)) return coming->levels.get();
  return m_load ? MakeLevels(m_load(), m_use != TextureUse::Letters) : PictureLevels();
}

void Texture::Free() {
  if (!std::exchange(m_load, nullptr)) return;
  std::erase_if(g_unwanted, IsOver);
  if (auto coming = std::exchange(m_coming, nullptr)) g_unwanted.push_back(std::move(coming->levels));
  if (s_keeper) s_keeper->Forget(*this);
  RebuildAll();
}

}  // namespace engine

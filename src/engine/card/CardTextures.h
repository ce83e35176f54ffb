// Where textures lie on the pages of the graphics card. Once there is a picture to look at, pages are filled beside the
// game's thread.
#pragma once
#include <future>
#include <memory>
#include <set>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/card/OpaqueTexels.h"
#include "engine/card/PageMaker.h"
#include "engine/card/Pages.h"
#include "engine/card/Texture.h"
#include "engine/scene/Geometry.h"

namespace engine {

// A texture, and its smaller copies: each half as large as the one before. What is drawn much smaller than it is takes
// one of them, since a card that skips pixels makes ragged edges.
struct CardTexture {
  struct Level {
    Vec2 uvOrigin, uvSize;
  };
  Page page = 0;          // none: nothing to draw
  bool isComing = false;  // ask again in the next frame
  bool isOpaque = false;
  float texels = 0;  // of the first level
  int levelCount = 0;
  Level levels[4];
  std::shared_ptr<const OpaqueTexels> opaque;  // none for letters, or where all is
  int screen = 0;                              // that has last drawn it
};

constexpr PixelSize kMostLetterRoom{1536, 1020};
PixelSize GetLetterRoom();  // on the shared page, which is smaller for small screens

class CardTextures : public TextureKeeper {
 public:
  struct SharedPage {
    Page page = 0;
    int side = 0;  // the width of its sprites
  };

  CardTexture Find(const Texture& texture);
  CardTexture FindWhite();            // a white point on the shared page
  bool Keep(const Texture& texture);  // for the next screen; false when it isn't here
  void Forget(const Texture& texture) override;
  // At the end of a screen, what it hasn't drawn and the next one hasn't asked to keep.
  void ForgetUnseen(const std::set<Page>& seen);
  void ForgetTooSmall();  // what was loaded for a smaller screen
  void UpdateLetters(const Texture& texture, int x, int y, const Pixels& part);

  void SetLoadsAhead(bool ahead) { m_loadsAhead = ahead; }
  bool LoadsAhead() const { return m_loadsAhead; }
  void WorkBeside();                                        // from now on, where textures are loaded ahead
  std::future<Page> MakePageBeside(int width, int height);  // for others; to be awaited before this ends
  // Whether a picture was missing since the last question.
  bool TakeWaiting() { return std::exchange(m_isWaiting, false); }

 private:
  CardTexture Wait() { return m_isWaiting = true, CardTexture{.isComing = true}; }
  bool HasSharedPage();  // false while it is on its way
  bool TakesSharedPage(const Texture& texture, const Pixels& pixels);
  void Drop(const CardTexture& onCard);
  void ForgetSharedPage();

  bool m_loadsAhead = false, m_isWaiting = false, m_isBeside = false;
  std::unique_ptr<PageMaker> m_maker;
  std::future<SharedPage> m_sharedComing;
  SharedPage m_shared;
  double m_pausedUntil = 0;
  int m_screen = 1;
  const Texture* m_sprites = nullptr;  // those on the shared page
  std::unordered_map<const Texture*, CardTexture> m_known;
  std::unordered_map<const Texture*, std::future<CardTexture>> m_coming;
  std::vector<std::future<CardTexture>> m_unwanted;  // of textures that went before they had come
};

}  // namespace engine

/*
 * Shows the picture and text of a power-up that fires, and flies reward icons to the cards. A
 * flight loads its icon, takes an image from the pool, moves it along a curve, calls the arrival
 * callback and gives the image back. Images move between the active and the available list and the
 * pool grows when none is free, so it ends up as large as the most flights there were at one time.
 */
#include "screens/round/powerups/LMCardObjectsAnimationController.h"

#include <algorithm>

#include "assets/VexoResourceManager.h"
#include "core/VexoTimer.h"

using engine::Vec3;

COMPONENT_FIELDS(LMCardObjectsAnimationController, m_SpriteAnimatableTemplate, m_PowerupAnimator, m_PowerupImage,
                 m_PowerupTitle)

namespace {

constexpr Vec3 kOffscreen{9999, 9999, 9999};
constexpr engine::Color kClear{1, 1, 1, 0};

}  // namespace

void LMCardObjectsAnimationController::SetArtAssetData(VexoResourceManager* resourceManager,
                                                       float powerupDispersalDelay) {
  m_resources = resourceManager;
  m_powerupDispersalDelay = powerupDispersalDelay;
}

// Without its picture there is nothing to present, but the cards still get what the power-up gives.
void LMCardObjectsAnimationController::OnPowerupActivated(const PowerupData& powerup) {
  if (!m_resources) return;
  // The power-up is captured by value, because the picture may arrive after the caller's reference
  // has gone.
  m_resources->LoadSprite(powerup.m_imagePath, engine::Bind(this, [this, powerup](bool success, engine::Sprite sprite) {
                            if (success) Present(powerup, std::move(sprite));
                            // The wait starts when the load has answered, whether it succeeded or
                            // not.
                            VexoTimer::SetTimeout(this, m_powerupDispersalDelay, [this] {
                              if (m_gameView) m_gameView->PowerupCelebrationsComplete();
                            });
                          }));
}

void LMCardObjectsAnimationController::Present(const PowerupData& powerup, engine::Sprite picture) {
  m_PowerupImage->SetSprite(std::move(picture));
  if (m_PowerupTitle) m_PowerupTitle->SetText(powerup.m_description, true);
  if (m_PowerupAnimator) m_PowerupAnimator->SetTrigger("ShowPowerup");
}

// ---------- flights

void LMCardObjectsAnimationController::AnimateFromPowerup(Reward reward, Vec3 endPosition, Arrival onComplete,
                                                          float delay, float duration) {
  VexoTimer::SetTimeout(this, delay, [=, this] {
    // The start is read after the delay, so the flight leaves from where the picture is by then.
    if (m_PowerupImage)
      AnimateSprite(reward, m_PowerupImage->GetObject().GetPosition(), endPosition, onComplete, duration);
  });
}

void LMCardObjectsAnimationController::AnimateSprite(const Reward& reward, Vec3 startPosition, Vec3 endPosition,
                                                     Arrival onComplete, float duration) {
  // Without a reward nothing flies and onComplete isn't called.
  if (!reward) return;
  // With no icon to load the flight still takes place with an empty sprite, since the caller waits
  // for onComplete.
  if (!m_resources || reward->m_IconPath.empty()) {
    return Fly({}, startPosition, endPosition, std::move(onComplete), duration);
  }
  m_resources->LoadSprite(reward->m_IconPath, engine::Bind(this, [=, this](bool success, engine::Sprite sprite) {
                            Fly(success ? sprite : engine::Sprite(), startPosition, endPosition, onComplete, duration);
                          }));
}

void LMCardObjectsAnimationController::Fly(engine::Sprite sprite, Vec3 startPosition, Vec3 endPosition,
                                           Arrival onComplete, float duration) {
  engine::Image* image = GetNextSprite();
  image->SetSprite(std::move(sprite));
  // One number shifts all three axes, so starts scatter along a diagonal: 4 moves the start by 4
  // in x, y and z.
  const float scatter = float(m_random.Int(-10, 10));
  auto& own = GetObject();
  // The images are children of this object, so the world places are turned into its local space.
  // The middle point has the x and y of the end, but a world depth of 0.
  VexoAnim::Get()->TranslatePathBezier(
      &image->GetObject(), own.ToLocal(startPosition + Vec3{scatter, scatter, scatter}),
      own.ToLocal({endPosition.x, endPosition.y, 0}), own.ToLocal(endPosition), duration,
      {.onComplete = engine::Bind(this,
                                  [this, image = engine::Handle(image), onComplete] {
                                    // The callback runs before the image is given back, so a
                                    // flight that it starts can't take this same image.
                                    if (onComplete) onComplete();
                                    RecycleSprite(image.Get());
                                  }),
       .curveType = VexoAnimEaseType::EaseInQuad});
}

// ---------- the flying images

engine::Image* LMCardObjectsAnimationController::GetNextSprite() {
  engine::Image* image;
  if (m_availableSprites.empty()) {
    image = engine::Object::Copy(*m_SpriteAnimatableTemplate, &GetObject(), true)->Get<engine::Image>();
  } else {
    image = m_availableSprites.front().Get();
    m_availableSprites.erase(m_availableSprites.begin());
    // Undoes the clear colour that RecycleSprite left on it.
    image->SetColor({});
  }
  m_activeSprites.push_back(image);
  return image;
}

void LMCardObjectsAnimationController::RecycleSprite(engine::Image* image) {
  // An image that isn't active, such as one given back already, is ignored. Otherwise it could be
  // listed twice as available and two flights would share it.
  if (!image || std::erase(m_activeSprites, engine::Handle(image)) == 0) return;
  image->SetColor(kClear);
  // A free image stays switched on, so it is kept out of sight by its clear colour and by this far
  // place.
  image->GetObject().SetPosition(kOffscreen);
  m_availableSprites.push_back(image);
}

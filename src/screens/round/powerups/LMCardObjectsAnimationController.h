// Presents a power-up that fires, and flies what it gives from there to the cards.
#pragma once
#include "bingo/rules/CardCellReward.h"
#include "bingo/rules/PowerupData.h"
#include "engine/base/Random.h"
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "screens/round/parts/IRoundView.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualViewBase.h"

class VexoResourceManager;

class LMCardObjectsAnimationController : public CasualViewItem {
  COMPONENT(LMCardObjectsAnimationController, CasualViewItem)
 public:
  using Reward = std::shared_ptr<const CardCellReward>;
  using Arrival = std::function<void()>;

  void Setup(IRoundView& gameView) { m_gameView = &gameView; }
  void SetArtAssetData(VexoResourceManager* resourceManager, float powerupDispersalDelay);

  void OnPowerupActivated(const PowerupData& powerup);
  // The reward's icon flies to a place in the world.
  void AnimateFromPowerup(Reward reward, engine::Vec3 endPosition, Arrival onComplete, float delay, float duration);
  void AnimateSprite(const Reward& reward, engine::Vec3 startPosition, engine::Vec3 endPosition, Arrival onComplete,
                     float duration);

  // ---------- the flying images; they are used again and again
  engine::Image* GetNextSprite();
  void RecycleSprite(engine::Image* image);
  std::size_t CountSprites() const { return m_activeSprites.size() + m_availableSprites.size(); }

 private:
  void Present(const PowerupData& powerup, engine::Sprite picture);
  void Fly(engine::Sprite sprite, engine::Vec3 startPosition, engine::Vec3 endPosition, Arrival onComplete,
           float duration);

  engine::Template m_SpriteAnimatableTemplate;
  engine::Handle<engine::Animator> m_PowerupAnimator;
  engine::Linked<engine::Image> m_PowerupImage;
  engine::Handle<LMText> m_PowerupTitle;

  std::vector<engine::Handle<engine::Image>> m_activeSprites, m_availableSprites;
  VexoResourceManager* m_resources = nullptr;
  IRoundView* m_gameView = nullptr;
  float m_powerupDispersalDelay = 0;
  engine::SeededRandom m_random{1};  // scatters where they start
};

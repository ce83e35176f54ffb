// What can be collected on a stage now. Of several events it shows one after the other.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"

class CollectionEvent;
class StageData;

class EventIconView : public engine::Component {
  COMPONENT(EventIconView, engine::Component)
 public:
  // Of the active events, it shows those of this stage; without one it switches itself off.
  void Initialize(const StageData& stageData, const std::vector<std::shared_ptr<CollectionEvent>>& activeEvents);

 protected:
  void OnFrame(float seconds) override;

 private:
  void Scale(bool grows, std::function<void()> onComplete = {});
  void ShowNext();

  engine::Linked<engine::Image> EventIconImage, EventIconShadowImage;
  float SecondsBetweenEventFlips = 3;
  float VarianceInFlipInterval = 0.1f;  // so that the tiles beside it don't flip at once
  float FlipDuration = 0.23f;
  std::vector<engine::Sprite> m_sprites;
  std::size_t m_shown = 0;
  float m_interval = 0, m_wait = 0;  // seconds
};

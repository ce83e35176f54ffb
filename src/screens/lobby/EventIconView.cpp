/*
 * Shows the collection picture of a stage and flips between several on a timer. Initialize
 * requests the sprites, and the first to arrive makes the object visible. From the second on,
 * OnFrame counts down and shrinks the picture, then ShowNext swaps the sprite and grows it again.
 */
#include "screens/lobby/EventIconView.h"

#include "assets/VexoResourceManager.h"
#include "core/CasualGame.h"
#include "engine/base/Random.h"
#include "events/collections/CollectionEvents.h"
#include "stages/StageData.h"
#include "ui/tweens/VexoAnim.h"

COMPONENT_FIELDS(EventIconView, EventIconImage, EventIconShadowImage, SecondsBetweenEventFlips, VarianceInFlipInterval,
                 FlipDuration)

void EventIconView::Initialize(const StageData& stageData,
                               const std::vector<std::shared_ptr<CollectionEvent>>& activeEvents) {
  const auto game = CasualGame::Get();
  // Drawn once and kept for all flips: with the defaults between 2.9 and 3.1 seconds.
  m_wait = m_interval =
      SecondsBetweenEventFlips + engine::TheRandom().Float(-VarianceInFlipInterval, VarianceInFlipInterval);
  GetObject().SetActive(false);
  for (auto& event : activeEvents) {
    const std::string& path = event->m_art->collectionItemImagePath;
    if (path.empty() || !event->IsActiveForMode(stageData.m_mode->reference, game->GetCurrentTime())) continue;
    game->Resources()->LoadSprite(path, engine::Bind(this, [this](bool success, engine::Sprite sprite) {
                                    if (!success) return;
                                    // The order is that of arrival, not of the events.
                                    m_sprites.push_back(sprite);
                                    if (m_sprites.size() > 1) return;
                                    EventIconImage->SetSprite(std::move(sprite));
                                    GetObject().SetActive(true);
                                  }));
  }
}

void EventIconView::OnFrame(float seconds) {
  // With fewer than two sprites the countdown stands still, so the first flip comes a full
  // interval after the second sprite.
  if (m_sprites.size() < 2 || (m_wait -= seconds) > 0) return;
  m_wait = m_interval;
  Scale(false, engine::Bind(this, [this] { ShowNext(); }));
}

void EventIconView::ShowNext() {
  // Three sprites go 0, 1, 2, 0. The list can't be empty here, as OnFrame asks for two and none
  // are removed.
  m_shown = (m_shown + 1) % m_sprites.size();
  EventIconImage->SetSprite(m_sprites[m_shown]);
  Scale(true);
}

void EventIconView::Scale(bool grows, std::function<void()> onComplete) {
  auto scale = [&](engine::Image& image, float small, std::function<void()> then) {
    const engine::Vec3 whole{1, 1, 1}, least = whole * small;
    VexoAnim::Get()->Scale(&image.GetObject(), grows ? least : whole, grows ? whole : least, FlipDuration,
                           {.onComplete = std::move(then), .curveType = VexoAnimEaseType::EaseInOutQuad});
  };
  scale(*EventIconImage, 0, std::move(onComplete));
  // The shadow shrinks to 0.3 rather than to nothing, and has no callback, so that ShowNext runs
  // once per flip.
  scale(*EventIconShadowImage, 0.3f, {});
}

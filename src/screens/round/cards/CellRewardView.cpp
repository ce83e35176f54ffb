/*
 * Shows a cell's rewards in one image, flipping between them, and removes them by kind with a
 * burst. m_cellRewards is the list behind it, and m_shown the index on display. While m_isBursting
 * is set, neither a new reward nor a flip loads a picture; ShowWhatIsLeft ends that and goes on
 * with the front of the list. The edge pulses separately, through m_pulses, as long as a reward
 * needs a bingo.
 */
#include "screens/round/cards/CellRewardView.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "engine/base/Log.h"
#include "ui/tweens/LMAnimationExtensions.h"
#include "ui/widgets/Picture.h"

using engine::Vec3;

COMPONENT_FIELDS(CellRewardView, m_RewardImage, m_BorderImage, m_scaleOfJackpot, m_scaleWhenDaubed,
                 m_borderScaleWhenBouncing, m_borderScaleInterval, m_rewardFlipTime)

void CellRewardView::AddReward(const Reward& reward) {
  m_cellRewards.push_back(reward);
  if (m_cellRewards.size() == 1 && !m_isBursting) {
    m_shown = 0;
    LoadIcon(reward);
  }
  if (reward->m_type == CardCellReward::JackpotTile) GetObject().SetScale({m_scaleOfJackpot, m_scaleOfJackpot, 1});
  if (!NeedsBingo()) return m_BorderImage->GetObject().SetActive(false);
  // Only the change from false to true starts the animation; otherwise a second loop would run
  // against the first.
  if (std::exchange(m_pulses, true)) return;
  m_BorderImage->GetObject().SetActive(true);
  VexoAnim::Get()->Scale(&m_BorderImage->GetObject(), {1, 1, 1}, Vec3{1, 1, 1} * m_borderScaleWhenBouncing,
                         m_borderScaleInterval, {.onComplete = engine::Bind(this, [this] { ShrinkBorder(); })});
}

bool CellRewardView::NeedsBingo() const {
  return std::ranges::any_of(m_cellRewards,
                             [](auto& reward) { return reward->m_ActivationType == ActivationType::AnyBingo; });
}

// Jumps up and shrinks, again and again.
void CellRewardView::ShrinkBorder() {
  if (!m_pulses) return;
  VexoAnim::Get()->Scale(&m_BorderImage->GetObject(), Vec3{1, 1, 1} * m_borderScaleWhenBouncing, {1, 1, 1},
                         m_borderScaleInterval, {.onComplete = engine::Bind(this, [this] { ShrinkBorder(); })});
}

void CellRewardView::LoadIcon(const Reward& reward) {
  const auto tint = [image = m_RewardImage, reward](bool success) {
    const auto& color = reward->m_defaultCellRewardColor;
    if (success) image->SetColor({color[0], color[1], color[2], color[3]});
  };
  ShowPicture(m_RewardImage, reward->m_IconPath, tint,
              [](auto& path) { engine::LogError("Error couldn't find {}", path); });
}

void CellRewardView::OnFrame(float seconds) {
  // Counts down, despite its name. It also runs while there is a single reward, so a second one
  // may flip in at once or only after nearly m_rewardFlipTime.
  if ((m_timeSinceRewardFlip -= seconds) > 0) return;
  m_timeSinceRewardFlip = m_rewardFlipTime;
  if (m_cellRewards.size() > 1 && !m_isBursting) SwapRewardImage();
}

void CellRewardView::SwapRewardImage() {
  m_shown = (m_shown + 1) % m_cellRewards.size();
  // The reward is captured by value because Collect may erase it from the list before the image
  // has narrowed. Closing and opening take kFlipTime each, 0.6 seconds together.
  auto open = engine::Bind(this, [this, next = m_cellRewards[m_shown]] {
    if (m_isBursting) return;
    LoadIcon(next);
    VexoAnim::Get()->Scale(&m_RewardImage->GetObject(), {0.01f, 1, 1}, {1, 1, 1}, kFlipTime);
  });
  VexoAnim::Get()->Scale(&m_RewardImage->GetObject(), {1, 1, 1}, {0.01f, 1, 1}, kFlipTime, {.onComplete = open});
}

engine::Sprite CellRewardView::Collect(ActivationType kind) {
  auto found = std::ranges::find(m_cellRewards, kind, [](auto& reward) { return reward->m_ActivationType; });
  if (found == m_cellRewards.end()) return {};
  LoadIcon(*found);
  // The picture has to be requested before this, since erasing invalidates the iterator.
  std::erase_if(m_cellRewards, [&](auto& reward) { return reward->m_ActivationType == kind; });
  m_isBursting = true;

  const BounceScaleOptions smooth{.UpCurveType = VexoAnimEaseType::EaseInOutQuad,
                                  .SettleCurveType = VexoAnimEaseType::EaseInOutQuad};
  auto burst = [&](engine::Image& image, float time, VexoAnimBase::Callback whenDone) {
    auto options = smooth;
    options.onComplete = std::move(whenDone);
    LMAnimationExtensions::BounceScale(*VexoAnim::Get(), &image.GetObject(), {1, 1, 1},
                                       Vec3{1, 1, 1} * m_scaleWhenDaubed, time, time, std::move(options));
  };
  burst(*m_RewardImage, kBurstTime, engine::Bind(this, [this] { ShowWhatIsLeft(); }));
  // The edge bursts only when the last reward that needs a bingo has gone, so that m_pulses turns
  // from true to false. The callback reads m_pulses anew: a bingo reward that came during the
  // burst keeps the edge visible.
  if (std::exchange(m_pulses, NeedsBingo()) && !m_pulses)
    burst(*m_BorderImage, kBorderBurstTime,
          engine::Bind(this, [this] { m_BorderImage->GetObject().SetActive(m_pulses); }));
  return m_RewardImage->GetSprite();
}

void CellRewardView::ShowWhatIsLeft() {
  m_isBursting = false;
  // Transparent until LoadIcon succeeds and sets the next reward's colour; with an empty list it
  // stays so.
  m_RewardImage->SetColor({1, 1, 1, 0});
  m_shown = 0;
  if (!m_cellRewards.empty()) LoadIcon(m_cellRewards.front());
}

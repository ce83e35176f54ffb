// The tile on a cell that shows what the cell gives: its rewards one after the other, with a pulsing edge when a bingo
// is needed for one of them. It bursts when they are collected.
#pragma once
#include "bingo/rules/CardCellReward.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"

class CellRewardView : public engine::Component {
  COMPONENT(CellRewardView, engine::Component)
 public:
  using Reward = std::shared_ptr<const CardCellReward>;
  using ActivationType = CardCellReward::ActivationType;

  void AddReward(const Reward& reward);
  // Bursts with the first reward of that kind, which then no longer shows, like all others of the kind. Answers its
  // picture; none when there was no such reward.
  engine::Sprite Collect(ActivationType kind);

 protected:
  void OnFrame(float seconds) override;

 private:
  static constexpr float kBurstTime = 0.3f, kBorderBurstTime = 0.32f, kFlipTime = 0.3f;
  void LoadIcon(const Reward& reward);
  void SwapRewardImage();
  void ShrinkBorder();
  void ShowWhatIsLeft();
  bool NeedsBingo() const;

  engine::Linked<engine::Image> m_RewardImage, m_BorderImage;
  float m_scaleOfJackpot = 1.25f;  // the most valuable one is the clearest
  float m_scaleWhenDaubed = 5, m_borderScaleWhenBouncing = 1.3f, m_borderScaleInterval = 0.7f, m_rewardFlipTime = 3;

  std::vector<Reward> m_cellRewards;  // in the order in which they came
  std::size_t m_shown = 0;
  float m_timeSinceRewardFlip = 0;
  bool m_pulses = false, m_isBursting = false;
};

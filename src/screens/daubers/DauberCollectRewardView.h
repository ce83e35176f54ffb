// What the levels of a set bring: each is paid once, and all of them are shown together.
#pragma once
#include <functional>
#include <optional>

#include "economy/daubers/DauberSets.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"
#include "ui/texts/LMText.h"

class DauberSetRewardItemView : public engine::Component {
  COMPONENT(DauberSetRewardItemView, engine::Component)
 public:
  void Setup(const Reward& reward);

 private:
  engine::Linked<engine::Image> m_RewardImage;
  engine::Linked<LMText> m_RewardAmountText;
};

// Fills a container with the things that a level brings, in place of what it held.
void ShowPrizes(const std::optional<RewardGroup>& prizes, const engine::Template& itemTemplate,
                engine::Object& container);

class DauberCollectRewardView : public engine::Component {
  COMPONENT(DauberCollectRewardView, engine::Component)
  HANDLERS(DauberCollectRewardView, OnCollectRewardsClicked)
 public:
  void Setup(const DauberSet& dauberSet, std::function<void()> onInventoryChanged);
  void Show(bool show) { GetObject().SetActive(show); }
  void OnCollectRewardsClicked();

 private:
  int GetLastLevel() const;  // whose prize waits

  engine::Template m_DauberSetRewardItemViewTemplate;
  engine::Linked<engine::Object> m_DauberSetRewardsContainer;
  std::optional<DauberSet> m_dauberSet;
  std::function<void()> m_onInventoryChanged;
};

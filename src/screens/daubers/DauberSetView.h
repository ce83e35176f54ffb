// One set: its daubers, what its next level brings, and the prizes that wait.
#pragma once
#include "screens/daubers/DauberCollectRewardView.h"

class DauberItemView : public engine::Component {
  COMPONENT(DauberItemView, engine::Component)
  HANDLERS(DauberItemView, OnDauberItemClicked)
 public:
  void Setup(std::shared_ptr<const Dauber> dauber, std::function<void()> onClick);
  void ShowActive(const std::string& activeDauberRef);  // whether it is the one in use
  void OnDauberItemClicked() { m_onClick(); }

 private:
  void ShowShape();

  std::vector<engine::Handle<engine::Image>> m_DauberImages;
  engine::Linked<engine::Image> m_missingImage;  // what there is to find, for who has no piece yet
  engine::Linked<engine::Slider> m_ProgressBar;
  engine::Linked<LMText> m_ProgressLabel, m_LevelLabel;
  engine::Linked<engine::Object> m_ContentLocked, m_ContentUnlocked, m_ContentMaxLevelCompleted;  // one at a time
  std::vector<engine::Handle<engine::Object>> m_activeMarks;
  std::shared_ptr<const Dauber> m_dauber;
  std::function<void()> m_onClick;
};

class DauberSetView : public engine::Component {
  COMPONENT(DauberSetView, engine::Component)
 public:
  using OnDauber = std::function<void(const std::shared_ptr<const Dauber>&)>;
  void Setup(OnDauber onDauberClicked, std::function<void()> onInventoryChanged);
  void ViewDauberSet(const DauberSet& dauberSet);
  void ShowActiveDauber(const std::string& reference);

 protected:
  void OnFrame(float seconds) override;

 private:
  // Tiles come at once as far as they are seen, and then one by one: a large set would hold up the game.
  static constexpr std::size_t kInSight = 9;
  void AddDauber();
  void ViewRewards(const DauberSet& dauberSet);

  engine::Template m_DauberItemViewTemplate, m_DauberSetRewardItemViewTemplate;
  engine::Linked<engine::Object> m_DauberListContainer, m_DauberSetRewardsContainer;
  engine::Linked<engine::Object> m_TitleTextArea_InProgress, m_TitleTextArea_SetComplete;
  engine::Linked<DauberCollectRewardView> m_CollectRewardArea;
  engine::Linked<LMText> m_InProgressText;
  std::vector<engine::Handle<LMText>> m_CurrentLevelText;  // on the hint, and on the prize in its place
  engine::Linked<engine::Object> m_hint;                   // that there are prizes
  std::vector<std::shared_ptr<const Dauber>> m_daubers;
  std::vector<engine::Handle<DauberItemView>> m_visibleDauberItems;  // of the first ones
  std::string m_activeDauberRef;
  OnDauber m_onDauberClicked;
  std::function<void()> m_onInventoryChanged;
};

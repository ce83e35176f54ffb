// A granted dauber with levels: what it does at its level, and how far the next one is.
#pragma once
#include "engine/ui/Slider.h"
#include "ui/popups/PopupView.h"
#include "ui/widgets/RewardVis.h"

class LevelledRewardVis : public BaseRewardVis {
  COMPONENT(LevelledRewardVis, BaseRewardVis)
 public:
  void SetupRewardVis(const Reward& reward, CasualGame& game) override;

 private:
  engine::Handle<LMText> m_LvlDescription;
  engine::Linked<LMText> m_LvlLevelText, m_ProgressBarText;
  engine::Linked<engine::Slider> m_ProgressFill;
};

// All that it shows lies in its template.
class LevelledRewardPopup : public PopupView {
  COMPONENT(LevelledRewardPopup, PopupView)
};

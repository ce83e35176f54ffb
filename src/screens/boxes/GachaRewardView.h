// Something that a box brought, on a card: a dauber with its level and its pieces, or so many of anything else.
#pragma once
#include "engine/ui/Slider.h"
#include "refdata/rewards/Reward.h"
#include "screens/boxes/RarityColors.h"
#include "ui/texts/LMText.h"

class Dauber;
class LumoraGame;

// Of a dauber: how many the player had before a card, and has with it. A box may deal several cards of one dauber.
struct DauberPieces {
  int before = 0, now = 0;
};

class GachaRewardView : public engine::Component {
  COMPONENT(GachaRewardView, engine::Component)
 public:
  virtual void SetupReward(const Reward& reward, DauberPieces pieces, LumoraGame& game);

 protected:
  void ShowDauber(const Dauber& dauber, DauberPieces pieces, LumoraGame& game);

 private:
  void ShowIcon(const std::string& picture);
  void ShowNews(const Dauber& dauber, DauberPieces pieces);

  engine::Linked<engine::Image> m_RewardIcon;
  engine::Linked<LMText> m_RewardLevel, m_RewardProgress, m_RarityTag;
  engine::Linked<LMText> m_dauberName;
  engine::Linked<engine::Object> m_levelWord;  // before the number
  engine::Linked<engine::Object> m_news;       // a dauber or a level that the player didn't have yet
  engine::Linked<LMText> m_newsText;
  engine::Linked<engine::Slider> m_RewardProgressBar;
  engine::Handle<LMText> m_LevelledItemEffect, m_TitleText, m_StandardItemName;
  engine::Handle<engine::Object> LevelledArea, StandardArea;  // one at a time
  engine::Linked<RarityColors> m_colors;
};

// The card that a box deals, which knows daubers only.
class FancyGachaRewardView : public GachaRewardView {
  COMPONENT(FancyGachaRewardView, GachaRewardView)
 public:
  void SetupReward(const Reward& reward, DauberPieces pieces, LumoraGame& game) override;
};

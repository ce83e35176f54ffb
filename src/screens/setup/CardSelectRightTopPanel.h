// What a round may bring beside bingos: the stage's jackpots or its best players, and mystery boxes on the cards.
#pragma once
#include <string>

#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "screens/leaderboard/LeaderboardPreviewItem.h"
#include "screens/setup/CardSelectJackpotView.h"

class CardSelectView;

// How many of something the chosen bet adds.
class CardSelectBonusItem : public engine::Component {
  COMPONENT(CardSelectBonusItem, engine::Component)
 public:
  void Setup(const std::string& iconPath, int number);
  void UpdateNumber(int number);

 private:
  engine::Linked<engine::Image> Icon;
  engine::Linked<LMText> Number;
  int m_number = -1;
};

class CardSelectRightTopPanel : public engine::Component {
  COMPONENT(CardSelectRightTopPanel, engine::Component)
 public:
  void Setup(CardSelectView& cardSelectView, const StageData& stageData);
  void OnBetChanged();

 private:
  engine::Linked<CardSelectJackpotView> JackpotView;
  engine::Linked<LeaderboardPreviewItem> LeaderboardView;  // in their place, on a stage without any
  engine::Linked<engine::Image> m_hero;                    // and where there is no board either
  engine::Linked<engine::Object> BonusItemContainer;
  engine::Linked<CardSelectBonusItem> BonusItemTemplate;
  engine::Handle<CardSelectBonusItem> m_MasteryTileView;  // none on a stage without mastery tiles
  engine::Handle<CardSelectView> m_cardSelectView;
};

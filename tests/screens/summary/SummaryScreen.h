// The summary of a round that a test makes up.
//
//   SummaryScreen screen;
//   screen.round->UpdateTotalBingos(0, 1);
//   screen.Show();
#pragma once
#include "bingo/round/BonusRoundSummaryData.h"
#include "kit/ScreenGame.h"
#include "screens/popups/LevelUpPopup.h"
#include "screens/summary/GameSummaryViewController.h"
#include "screens/topbar/HUDMenuView.h"

class SummaryScreen : public ScreenGame {
 public:
  explicit SummaryScreen(int cardOption = 0, const std::string& stage = "castle_dream") {
    Choose(stage);
    game->m_gameLogicConfig->SetRoundData(cardOption, 0);
    round = std::make_shared<LMGameSummaryData>(game->m_gameLogicConfig);
  }

  static std::shared_ptr<CardCellReward> Tile(const std::string& item, int count) {
    auto tile = std::make_shared<CardCellReward>(CardCellReward::PowerupTile);
    tile->m_rewards.AddReward(item, count);
    return tile;
  }
  const std::string& MasteryItem(int index) const {
    return game->m_gameLogicConfig->m_stage->m_stageMastery.m_masteryObjects.at(index).ItemReference;
  }

  // From the level before it.
  void WinALevel(int level) {
    ReachLevel(level - 1);
    const auto missing = ExpUtils::TotalExpForLevel(level) - ExpUtils::TotalExpForLevel(level - 1);
    round->AddCardCellRewards(0, {Tile("xp", int(missing))});
  }
  // Closes the windows of new levels. The answer is the last level that they told of, or nothing without any.
  std::string CloseNews() {
    std::string level;
    for (; auto* popup = PopupView::GetFrontMostPopup(); Pass(1)) {
      if (dynamic_cast<LevelUpPopup*>(popup)) level = popup->GetObject().FindChild("Level")->Get<LMText>()->GetText();
      popup->ClosePopup();
    }
    return level;
  }

  // Pays the round out as its screen does, and goes on to the summary. The panels need 0.4 s to arrive.
  void Show() {
    game->m_lastGameSummary = round;
    round->FinalizeRoundData();
    round->PayoutGameWinnings();
    game->m_sceneManager->LoadScene("GameSummary",
                                    engine::FindSprite(game->m_gameLogicConfig->m_stage->m_assets->stageBGPath));
    while (Scene() != "GameSummary") Pass(0.02f);
  }
  GameSummaryView& View() { return *Find("Summary")->Get<GameSummaryView>(); }

  std::shared_ptr<LMGameSummaryData> round;
};

// Where the player chooses cards and bet, sees what they cost and pay, and starts the round. What was chosen last on a
// stage is chosen again when the player comes back.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/motion/Animator.h"
#include "engine/ui/Slider.h"
#include "screens/setup/BetXPBarView.h"
#include "screens/setup/CardSelectRightTopPanel.h"
#include "screens/setup/NumCardsSelector.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/LMButton.h"

class GameSetupViewController;
class LumoraGame;
class StageData;
class StageEvent;

class CardSelectView : public CasualView {
  COMPONENT(CardSelectView, CasualView)
  HANDLERS(CardSelectView, StartGame, IncrementBet, DecrementBet, ShowBingoShapePopup)
 public:
  void Setup(LumoraGame& game, GameSetupViewController& parentViewController);

  void StartGame();
  void IncrementBet() { SetBetTier(m_CurrentBetTier + 1); }
  void DecrementBet() { SetBetTier(m_CurrentBetTier - 1); }
  void ShowBingoShapePopup();

  // False, and nothing changes, for what the stage doesn't have.
  bool SetCardIndex(int index);
  bool SetBetTier(int tier);

  int GetCardIndex() const { return m_iCurrentCardIndex; }
  int GetLastCardIndex() const;  // on the last visit
  int GetBetTier() const { return m_CurrentBetTier; }
  int GetNumberOfCardsSelected();
  int CurrentBetPerCard() const;
  int CurrentCost();  // of the round that the player would start now
  int MasteryTileCount() const;
  bool IsMegabingoUnlocked() const;
  bool IsBetLevelMax() const { return m_CurrentBetTier + 1 >= int(m_ValidBetTiers.size()); }
  const engine::Sprite& GetStageSprite() const { return m_StageSprite; }

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnShowFinished(Done onShowComplete) override;
  void OnHideStart(Done onHideComplete) override;
  void OnFrame(float seconds) override;

 private:
  std::string GetSettingKey(const char* suffix) const;
  void SetupAutoManualToggle();
  void ShowStage();
  void UpdateValidBets();
  bool HasCostChanged();  // since it was shown; shows the new one
  void OnBetValuesChanged();
  void UpdateGameConfig();
  void ShowHelp(std::vector<std::string> images);

  engine::Linked<LMText> m_betText, m_startText, m_CardCount, m_BetScaleText;
  engine::Linked<LMButton> m_IncrementBet, m_DecrementBet, m_playButton;
  engine::Handle<engine::Object> m_playButtonGradientEffect;
  std::vector<engine::Handle<LMText>> m_payoutTexts;  // by bingos, from one on
  engine::Linked<engine::Animator> m_MegaBingoAnim;   // shows the lock of the fourth
  engine::Linked<engine::Slider> m_masterySlider;
  engine::Linked<LMText> m_masteryText;
  engine::Linked<engine::Object> m_autoToggleLock;  // over the choice of cards
  engine::Linked<LMText> m_autoToggleLockText;
  engine::Linked<BetXPBarView> m_BetXpBar;
  engine::Linked<CardSelectRightTopPanel> RightTopPanel;
  engine::Linked<NumCardsSelector> m_NumCardSelector;
  engine::Handle<LMText> m_stageName;
  engine::Handle<engine::Image> m_stageIcon;
  engine::Handle<engine::Object> m_shapesButton;

  engine::Handle<LumoraGame> m_game;
  engine::Handle<GameSetupViewController> m_parentViewController;
  std::shared_ptr<StageData> m_stageData;
  std::shared_ptr<StageEvent> m_stageEvent;  // which opens the stage; none for one that is always open
  std::vector<int> m_ValidBetTiers;          // coins per card
  int m_CurrentBetTier = 0;
  int m_iCurrentCardIndex = 0;
  engine::Sprite m_StageSprite;
  float refreshTime = 0.5f;  // seconds until the next look at the stage's event
};

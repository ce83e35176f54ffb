// What the round has brought, counted up before the player's eyes. A tap skips the count.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/motion/Animator.h"
#include "engine/motion/ParticleSystem.h"
#include "screens/leaderboard/LeaderboardPreviewItem.h"
#include "screens/mastery/MasteryPieceSummary.h"
#include "screens/summary/ReplayButton.h"
#include "ui/tweens/VexoAnimBase.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/NumberSpinner.h"

class GameSummaryViewController;
class LMGameSummaryData;
class LMSoundController;
class LumoraGame;

class GameSummaryView : public CasualView {
  COMPONENT(GameSummaryView, CasualView)
  HANDLERS(GameSummaryView, SkipAnimation, OnBackButtonPressed, OnGoalToasterClicked, OnToasterOverlayClicked)
 public:
  void Setup(GameSummaryViewController& controller, LumoraGame& game);
  void SetupGoalsToaster(const std::vector<std::string>& completedGoals);  // by the names that players know

  void SkipAnimation();
  void OnBackButtonPressed();
  void OnPointerDown() { m_replay->OnPointerDown(); }
  void OnPointerUp() { m_replay->OnPointerUp(); }
  void OnGoalToasterClicked();
  void OnToasterOverlayClicked();

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnShowFinished(Done onShowComplete) override;
  void OnHideStart(Done onHideComplete) override;

 private:
  using Spinner = engine::Linked<NumberSpinner>;

  // ---------- what is filled in at once
  void SetupPayouts();
  void SetupCollection();
  void ShowTileIcons(bool withBonusGame);
  void SetupMastery();
  void ShowPiecesLeft(int count);  // in the box; none is no news
  void TryAnimateGoalsToaster();

  // ---------- the count
  void AnimateResult();
  void ScaleIn(engine::Object& object, float delay);
  void AnimateMasteryPieces(float delay, std::size_t index);
  void OpenMysteryBox(std::size_t index, bool isExtraPiece);
  void AnimatePopupAndTopBar();
  void ShowExtraCoins(bool rollsUp);  // no news, no tile
  int GetTotal() const { return m_bingoPayout + m_jackpotPayout + m_extraCoinValue; }

  std::vector<engine::Handle<LMText>> BingoTierCounts;
  std::vector<engine::Handle<NumberSpinner>> BingoTierPayouts;
  engine::Linked<engine::Object> JackpotPayoutPanel, GemPanel, CollectionPanel;
  engine::Linked<LMText> m_jackpotName;
  Spinner JackpotPayouts, TotalBingoPayouts, XPPayouts, CoinPayouts, GemPayouts, CollectionPayouts;
  engine::Linked<engine::Image> m_CoinIconTemplate;  // for the tiles that brought coins
  engine::Linked<engine::Image> CollectionIcon;

  engine::Linked<LMText> m_mysteryBoxText;  // pieces still to be opened
  std::vector<engine::Handle<engine::Image>> m_masteryTierImages;
  std::vector<engine::Handle<MasteryPieceSummary>> m_masterySummaries;
  engine::Linked<engine::Animator> m_MysteryBoxAnimator, m_MysteryRewardAnimator;
  engine::Linked<engine::Image> m_RewardImage;
  engine::Handle<engine::ParticleSystem> m_CoinParticles;

  engine::Handle<engine::Image> m_BGOverlay;
  engine::Handle<engine::Object> m_overlayGroup;  // stays in front
  engine::Linked<engine::Object> m_skipOverlay;
  engine::Handle<LMText> m_stageName;
  engine::Handle<engine::Image> m_stageImage, m_stageHero;

  engine::Linked<LeaderboardPreviewItem> m_Leaderboards;  // of the stage

  engine::Linked<ReplayButton> m_replay;

  engine::Linked<engine::Animator> m_GoalsToasterAnimator;
  engine::Linked<LMText> m_GoalsNameText;
  engine::Linked<engine::Object> m_toasterOverlay;

  engine::Handle<GameSummaryViewController> m_summaryViewController;
  engine::Handle<LumoraGame> m_game;
  engine::Handle<LMSoundController> m_audio;
  std::shared_ptr<LMGameSummaryData> m_SummaryData;  // none: there was no round
  bool m_hasCompletedGoals = false;

  bool m_readyToAnimate = false;
  bool m_isLeaving = false;
  bool m_animationSkipped = false;
  std::vector<VexoAnimPtr> m_animations;
  int m_animatedCount = 0, totalPiecesEarned = 0;
  int m_bingoPayout = 0, m_jackpotPayout = 0;
  int m_extraCoinValue = 0;  // coins from tiles, the bonus game and pieces without room
};

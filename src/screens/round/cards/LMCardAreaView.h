// The player's cards in a round. It hears what the round tells, and lets the answer to each call run over the cards
// from left to right.
//
//   cards.SetArtAssetData(config);
//   cards.Setup(round.m_bingoCards, config.m_callInterval, gameView, audio);
//   cards.PrepareCardArea(config.m_bEnableAutoDaub);
#pragma once
#include <span>

#include "screens/round/cards/LMCardGrid.h"
#include "screens/round/parts/IRoundView.h"
#include "screens/round/parts/LMManualTimer.h"
#include "ui/views/CasualViewBase.h"
#include "ui/widgets/NumberSpinner.h"

class LMGameLogicConfig;

class LMCardAreaView : public CasualViewItem {
  COMPONENT(LMCardAreaView, CasualViewItem)
  HANDLERS(LMCardAreaView, OnCoinRollUpStart, OnCoinRollUpEnd)
 public:
  // ---------- once a round, in this order
  void SetArtAssetData(const LMGameLogicConfig& gameConfig);
  void Setup(const std::vector<std::unique_ptr<CardData>>& cards, float callInterval, IRoundView& gameView,
             IHudMenuViewAudio* audio);
  void PrepareCardArea(bool autoDaub);
  void SetDauberSprite(const engine::Sprite& sprite);

  // ---------- from the round; all of it may come before there are cards
  void QueueCardHighlights();  // before a call, when cards daub by themselves
  void OnBallCalled(std::span<const BallData> balls);
  void OnCellStateChanged(CardCellData& cell);
  void OnCardStateChanged(CardData& card);
  void OnCellRewardAdded(CardCellData& cell);
  void OnJackpotWon(CardCellData& cell);
  void UpdateTotalWinText(int total);
  void ShowTotalWin(int total);  // at once
  void ClearTotalWin();
  void OnCallInterrupted();  // the player asked for the next call: nothing waits any longer
  void OnPowerupEntranceComplete(LMCardObjectsAnimationController& animations);
  void BeginEndRoundCelebration();
  void HideBanners();
  void AnimateWinningsBar();

  void OnCellTouched(CardCellData& cell) { m_gameView->OnCellTouched(cell); }
  void OnCoinRollUpStart();
  void OnCoinRollUpEnd();

  float GetDaubDelayByColumn(int n) const { return GetResponseTime() + m_perColumnDelay * float(n); }  // after a call
  LMBingoCellView* FindCellView(const CardCellData& cell) const;  // none on a card that isn't shown

 protected:
  void OnFrame(float seconds) override;

 private:
  // What is told to the cards later, or as soon as the player is in a hurry. An interrupt without anything pending
  // counts for the next one.
  struct Delivery {
    std::optional<LMManualTimer> delay;
    bool interrupt = false;
  };
  void Start(Delivery& delivery, void (LMCardAreaView::*deliver)());
  static void Step(Delivery& delivery, float seconds);
  void ShowCallGlow();
  void DeliverCells();
  void DeliverCards();
  void DeliverCard(CardData& card);

  float GetResponseTime() const { return m_CardResponseDelay + m_InitialDaubDelay * m_callInterval; }
  LMBingoCardView* FindCard(int cardIndex) const;
  void PlaySound(LMSoundEvents::EventKey key) const;

  engine::Template m_Cardtemplate, m_LargeCardtemplate, m_SmallCardtemplate, m_DeadCardtemplate;
  engine::Linked<LMCardGrid> m_ThreeByFiveGrid, m_TwoByTwoGrid;
  engine::Handle<NumberSpinner> m_TotalWinText;
  engine::Handle<engine::Animator> m_WinningsAnimation;
  engine::Handle<engine::Image> m_BottomBar;

  // Seconds
  float m_InitialDaubDelay = 0.1f;  // times the seconds between calls
  float m_powerupStagger = 0.2f, m_perBallDelay = 0.8f, m_perColumnDelay = 0.5f, m_CardResponseDelay = 2;
  float m_callInterval = 1;
  int m_ballCallCount = 1;

  std::vector<CardData*> m_cards;
  LMCardGrid::Cards m_BingoCardViews;
  engine::Handle<LMCardGrid> m_ActiveGrid;
  IRoundView* m_gameView = nullptr;
  IHudMenuViewAudio* m_audio = nullptr;
  bool m_autoDaub = false;

  Delivery m_daubDelay, m_highlightDelay, m_cardDataDelay;
  std::vector<CardCellData*> m_heldCellData;
  std::vector<CardData*> m_heldCardData;
  bool m_hasWinTimer = false;
  int m_currentWinTotal = 0;
};

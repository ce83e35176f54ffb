// The whole screen of a round. It lets the player see things in their order: a call, the daubs that follow it, the
// power-up after that, and in the end what was won.
#pragma once
#include <optional>
#include <span>

#include "screens/round/CountdownAnimationView.h"
#include "screens/round/EndOfRoundCelebrationController.h"
#include "screens/round/GameSceneJackpotView.h"
#include "screens/round/LMBonusGameMeterView.h"
#include "screens/round/LMCharacterAnimationView.h"
#include "screens/round/LMClickableBonusController.h"
#include "screens/round/LMPowerMeterView.h"
#include "screens/round/balls/LMCallBallView.h"
#include "screens/round/cards/LMCardAreaView.h"
#include "screens/round/parts/IRoundView.h"
#include "screens/round/parts/LMManualTimer.h"
#include "screens/round/powerups/LMCardObjectsAnimationController.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/LMButton.h"

class LMGameSceneController;
class LMGameViewController;

class LMGameView : public CasualView, public IRoundView {
  COMPONENT(LMGameView, CasualView)
  HANDLERS(LMGameView, OnAutoButtonTapped)
 public:
  using Cards = std::vector<std::unique_ptr<CardData>>;
  void Setup(const Cards& cards, LMGameViewController& viewController, const std::vector<GameJackpot>& jackpots,
             LMGameSceneController& sceneController);
  void OnGameCreatedComplete();
  // Hides it, unless it is hiding already. The call comes once it is out of sight, whoever has hidden it.
  void Leave(Done onHidden);

  // ---------- from the round
  void OnRoundStarting(float secondsUntilStart);  // on every frame of the countdown
  void OnRoundEnded(float secondsUntilQuit);      // on every frame after the last ball
  void OnBallCalled(std::span<const BallData> balls);
  void OnCellStateChanged(CardCellData& cell);
  void OnCardStateChanged(CardData& card);
  void OnCellRewardAdded(CardCellData& cell);
  void OnBingosChanged(int count);
  void OnPowerupsRolled(const std::vector<PowerupData>& powerups);
  void OnPowerupActivated(const PowerupData& powerup);
  void OnPowerupLevelChanged(const PowerupData& powerup);
  void OnBonusPointsChanged(float totalPoints);
  void OnJackpotWon(int winningIndex, const std::vector<std::shared_ptr<Jackpot>>& jackpots, CardCellData& cell);
  void StopReels();

  void SetGameTips(const std::string& text, const std::string& imagePath);
  void HideGameTips();
  void SetDauberSprite(const engine::Sprite& sprite);

  // ---------- from its parts
  void OnCellTouched(CardCellData& cell) override;
  void QueueUpClickableBonus(int bingoCount) override;
  void PowerupCelebrationsComplete() override;
  void OnInterruptCalls();  // the player wants the next ball now
  void OnAutoButtonTapped();

  engine::Object* FindCell(const CardCellData& cell) const;  // on its card; a card may have no place on the screen
  engine::Object* GetActiveJackpot() const;                  // the next one that can be won

 protected:
  void OnFrame(float seconds) override;
  void OnShowStart(Done onShowComplete) override;
  void OnHideStart(Done onHideComplete) override;
  void OnHideFinished(Done onHideComplete) override;

 private:
  using EventKey = LMSoundEvents::EventKey;
  bool HasLargeReels() const;  // above the cards, where there are few of them
  void SetupParts(const std::vector<GameJackpot>& jackpots);
  void SetupReels();
  void ShowBottomLeftArea();
  void DelayedPowerupActivated(const PowerupData& powerup);
  void ShowCelebration();
  void MakeRoomForCelebration();
  void UpdateWinnings();
  void RefreshAutoState(bool firstCall);
  void Fire(EventKey eventKey);
  void After(float seconds, void (LMGameView::*what)());  // at once without a delay; nothing once it is gone

  engine::Linked<LMCharacterAnimationView> m_character;
  engine::Linked<CountdownAnimationView> m_Countdown;
  engine::Linked<LMCardObjectsAnimationController> m_animations;
  engine::Linked<EndOfRoundCelebrationController> m_Celebrations;
  engine::Linked<LMClickableBonusController> m_ClickableController;
  engine::Linked<engine::CanvasGroup> m_ParticleEffect;  // the layer over the cards, where balloons rise
  engine::Linked<engine::Object> m_AutoReplayContainer;
  engine::Linked<engine::Image> m_AutoReplayToggle;
  engine::Linked<LMButton> m_autoReplayButton;
  engine::Linked<LMBonusGameMeterView> m_bonusMeter;
  engine::Linked<GameSceneJackpotView> m_JackpotView;
  engine::Linked<LMCallBallView> m_CallBall;
  engine::Linked<LMCardAreaView> m_Cards;
  engine::Linked<LMPowerMeterView> m_PowerupMeterView;

  engine::Handle<LMGameViewController> m_gameViewController;
  engine::Handle<LMGameSceneController> m_gameSceneController;
  float m_perBallDelay = 0, m_columnDaubDelay = 0;  // seconds
  bool m_autoDaub = false;
  int m_jackpotCount = 0, m_calls = 0;
  std::optional<LMManualTimer> m_powerupDelay;  // a power-up that the round has fired, and nobody has seen
  bool m_powerupInterruptTriggered = false;
  bool m_bOnRoundStarted = false, m_triggerEndRound = false;
  std::vector<Done> m_whenHidden;
};

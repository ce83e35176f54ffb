// What all layouts of a collection event have in common. The player adds his points; the layout fills for a while, up
// to the end of a mountain at most; then it shows what he has won, one window after the other, and he may add more.
#pragma once
#include "engine/motion/ParticleSystem.h"
#include "events/collections/CollectionEvent.h"
#include "screens/collection/CollectionProgressBar.h"
#include "ui/popups/RewardWindowQueue.h"
#include "ui/texts/CountDownTimer.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"

class CollectionViewController;

class CollectionView : public CasualView {
  COMPONENT(CollectionView, CasualView)
  HANDLERS(CollectionView, AddItems, OpenLeaderboard)
 public:
  enum class AnimState { Idle, MountainFilling, MountainCelebration, RewardScreenVisible };
  static constexpr float mountainFillTime = 3;  // seconds

  virtual void Setup(std::shared_ptr<CollectionEvent> event, CollectionViewController& controller);
  void AddItems();
  void OpenLeaderboard();
  void LeaveBy(std::function<void()> way);  // at once, or when the player has seen what he has just won

 protected:
  void OnFrame(float seconds) override;

  virtual void OnPointsChanged(int startingPoints, int endingPoints);
  virtual void OnRewardGranted(const std::vector<FinalizedReward>& rewards);
  virtual void UpdateText();
  virtual void SetMountainFillAmount(float /*percent*/) {}  // 0 to 1
  virtual bool IsMoving() const { return m_fillTimeLeft > 0; }
  virtual void FinishMoving() { m_fillTimeLeft = std::min(m_fillTimeLeft, 0.001f); }  // in the next frame
  virtual void OnMountainCelebrationComplete();
  virtual void SetEventComplete();

  static void Write(const engine::Handle<LMText>& text, const std::string& words);
  static void Switch(const engine::Handle<engine::Object>& object, bool on);

  std::shared_ptr<CollectionEvent> m_collectionEvent;
  engine::Handle<CollectionViewController> m_controller;

 private:
  void SetState(AnimState state);
  void UpdateButton();  // it waits for points
  void WriteOnButton();
  bool IsOver() const { return m_collectionEvent->GetIteration() < 0; }
  bool IsLastDay() const;           // no more points are won; those that were can still be added
  bool LeadsToLeaderboard() const;  // the button does, when no points will come any more
  void StopPromising();             // nobody can win the board's prizes any more
  void Fill(float seconds);
  void ShowRewards();

  engine::Handle<LMText> m_TimeRemaining;
  engine::Handle<LMText> m_PointsAvailableText, m_AddPointsText;
  engine::Handle<engine::Image> m_AddPointsIcon;  // what is collected
  engine::Handle<engine::Selectable> m_AddPointsButton;
  engine::Handle<engine::ParticleSystem> m_AddedPoints;  // what flies when some are added
  engine::Handle<LMText> m_mountainCountText, m_mountainPointText, m_TotalCollectionPointText;
  engine::Handle<CollectionProgressBar> m_progressBar;
  engine::Handle<engine::Object> m_MountainCompleteText, m_EventCompleteText;
  engine::Handle<engine::Object> m_Leaderboard;  // leads there
  engine::Handle<LMText> m_LeaderboardText;      // says why, until the other one does after the last prize
  engine::Handle<engine::Object> m_EventCompleteLeaderboardText;

  std::optional<EventCountDownTimer> m_timer;
  std::optional<LMRewardWindowQueue> m_rewardQueue;
  AnimState m_state = AnimState::Idle;
  std::function<void()> m_wayOn;  // once all has been shown
  bool m_leadsToLeaderboard = false;
  float m_fill = 0, m_fillFrom = 0, m_fillTo = 0;  // shares of the mountain
  float m_fillTimeLeft = 0;
};

// The tile of one stage. A tap enters it, unless it is locked, and fetches its art first where that is missing. The
// nearer it is to the middle, the larger it is.
#pragma once
#include <functional>
#include <memory>

#include "engine/draw/Canvas.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Slider.h"
#include "screens/leaderboard/StageLeader.h"
#include "screens/lobby/EventIconView.h"
#include "screens/lobby/LobbyJackpotView.h"
#include "screens/mastery/MasteryProgress.h"

class StageView : public engine::Component {
  COMPONENT(StageView, engine::Component)
  HANDLERS(StageView, OnStageSelect)
 public:
  // By a tap, or later by itself when its art had to be fetched for that.
  using OnChosen = std::function<void(const std::shared_ptr<StageData>& stageData, bool byItself)>;
  // A new stage stays locked until the player has been led to it.
  void Initialize(std::shared_ptr<StageData> stageData, OnChosen onChosen, bool isNew,
                  const std::vector<std::shared_ptr<CollectionEvent>>& activeEvents);
  void OnStageSelect();
  void PlayUnlockAnimation();
  float GetPlace() const;  // along the list; 0 is the middle of the screen

 protected:
  void OnFrame(float seconds) override;

 private:
  void StartStageBundleDownload(bool autoEnterOnComplete);
  void FollowDownload();
  void TellOfMissingArt();  // to who wanted to enter
  void ShowIcon();
  void UpdateStageLockAnimation();
  void ShowWhyLocked();

  engine::Linked<LMText> m_title, m_lockedTitle, m_lockText;
  engine::Linked<engine::Image> m_banner, m_icon;
  engine::Linked<engine::Image> m_colours;  // of the stage, until its picture is there
  engine::Linked<engine::Object> m_foil;    // sparkles on precious ones
  engine::Linked<engine::Animator> m_lock;
  engine::Linked<LobbyJackpotView> m_jackpot;
  engine::Linked<MasteryProgress> m_mastery;
  engine::Linked<StageLeader> m_leader;
  engine::Linked<EventIconView> m_events;
  engine::Linked<engine::Slider> m_loading;
  engine::Linked<LMText> m_loadingText;
  engine::Linked<engine::Button> m_button;
  engine::Linked<engine::Animator> m_motion;
  std::shared_ptr<StageData> m_stageData;
  OnChosen m_onChosen;
  bool m_isNew = false;
  bool m_bStageDownloading = false, m_bEnterStageOnDLComplete = false;
  float m_age = 0;  // seconds on the screen
};

// The tile of one stage. A tap enters it, unless it is locked. The nearer it is to the middle, the larger it is.
#pragma once
#include <memory>

#include "engine/draw/Canvas.h"
#include "engine/motion/Animator.h"
#include "screens/lobby/LobbyViewController.h"
#include "screens/lobby/StageJackpot.h"
#include "screens/mastery/MasteryProgress.h"

class StageView : public engine::Component {
  COMPONENT(StageView, engine::Component, m_title, m_banner, m_icon, m_look, m_lock, m_lockText, m_jackpot, m_mastery,
            m_button, m_motion)
  HANDLERS(StageView, OnStageSelect)
 public:
  void Initialize(std::shared_ptr<StageData> stageData, LobbyViewController& lobbyViewController);
  void OnStageSelect();
  float GetPlace() const;  // along the list; 0 is the middle of the screen

 protected:
  void OnFrame(float seconds) override;

 private:
  void ShowLock();

  engine::Linked<LMText> m_title, m_lockText;
  engine::Linked<engine::Image> m_banner, m_icon;
  engine::Linked<engine::CanvasGroup> m_look;  // all that a lock darkens
  engine::Linked<engine::Animator> m_lock;
  engine::Linked<StageJackpot> m_jackpot;
  engine::Linked<MasteryProgress> m_mastery;
  engine::Linked<engine::Button> m_button;
  engine::Linked<engine::Animator> m_motion;
  std::shared_ptr<StageData> m_stageData;
  engine::Handle<LobbyViewController> m_lobbyViewController;
  float m_age = 0;  // seconds on the screen
};

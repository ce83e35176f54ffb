// The tile of one stage. A tap enters it, unless it is locked.
#pragma once
#include <memory>

#include "engine/draw/Image.h"
#include "lobby/screen/LobbyViewController.h"
#include "ui/texts/LMText.h"

// Keeps its stage and asks it for the lock state again and again, instead of storing a copy.
class StageView : public engine::Component {
  COMPONENT(StageView, engine::Component, m_title, m_banner, m_icon, m_lock, m_lockText)
  HANDLERS(StageView, OnStageSelect)
 public:
  void Initialize(std::shared_ptr<StageData> stageData, LobbyViewController& lobbyViewController);
  void OnStageSelect();

 protected:
  void OnFrame(float seconds) override;

 private:
  // Cheap enough for every frame, since it returns early when nothing has changed.
  void ShowLock();

  engine::Linked<LMText> m_title, m_lockText;
  engine::Linked<engine::Image> m_banner, m_icon;
  engine::Linked<engine::Object> m_lock;
  // Null until Initialize; shared with whoever else holds the stage.
  std::shared_ptr<StageData> m_stageData;
  // Set by Initialize; receives the tap.
  engine::Handle<LobbyViewController> m_lobbyViewController;
};

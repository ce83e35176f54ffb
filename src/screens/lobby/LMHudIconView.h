// One event in a row of the lobby: its picture, the time that is left, and how much is new. A tap opens the event.
#pragma once
#include <memory>

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Selectable.h"
#include "refdata/records/LobbyRecords.h"

class GameEvent;
class LMHudIconViewController;
class VexoImageCacher;

class LMHudIconView : public engine::Component {
  COMPONENT(LMHudIconView, engine::Component)
  HANDLERS(LMHudIconView, OnClick)
 public:
  virtual void Initialize(std::shared_ptr<GameEvent> gameEvent, VexoImageCacher& imageCacher,
                          LMHudIconViewController& parentViewController);
  void OnClick();
  void Refresh();
  void SetInteractable(bool isLocked) { m_button->SetInteractable(!isLocked); }
  bool HasPicture() const { return m_spriteLoadComplete; }  // it isn't shown before

 protected:
  virtual void InitializeImage();
  virtual std::string GetTimerString();
  virtual std::string IconText();  // where no time is left
  virtual bool ShowsTimer();
  void SetupImage(HudIconType imageType, const std::string& imagePath);
  void ShowWithoutPicture() { m_spriteLoadComplete = true; }

  std::shared_ptr<GameEvent> m_resource;
  engine::Linked<engine::Image> m_iconImage;

 private:
  engine::Linked<engine::Selectable> m_button;
  engine::Handle<engine::Animator> m_animCntrl;
  engine::Handle<engine::Text> m_TimerText;
  engine::Handle<engine::Object> m_badge;
  engine::Handle<engine::Text> m_badgeText;
  bool m_spriteLoadComplete = false;
  VexoImageCacher* m_imageCacher = nullptr;
  engine::Handle<LMHudIconViewController> m_parentViewController;
};

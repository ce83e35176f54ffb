// The base of all popups. Each kind has a static Create that makes it from its template, fills it and mostly shows it.
#pragma once
#include <string>
#include <vector>

#include "ui/sound/LMSoundEvents.h"
#include "ui/views/CasualViewBase.h"

class CasualViewController;

class PopupView : public CasualViewBase {
  COMPONENT(PopupView, CasualViewBase)
  HANDLERS(PopupView, ClosePopup)
 public:
  // Not shown yet. None, with a line in the log, when there is no such template or it holds no popup.
  static PopupView* Create(const std::string& templatePath, CasualViewController* controller,
                           engine::Object* parentContainer);
  static PopupView* Create(const engine::Object& templatePopup, CasualViewController* controller,
                           engine::Object* parentContainer);
  template <class T>
  static T* Create(const std::string& templatePath, CasualViewController* controller, engine::Object* parentContainer) {
    return dynamic_cast<T*>(Create(templatePath, controller, parentContainer));
  }

  void Initialize(CasualViewController* parentController);
  virtual void ClosePopup() { Hide(); }  // by the back key or a cross; who waits for an answer gets the mildest one

  static PopupView* GetFrontMostPopup();  // of those that are shown and not on their way out

  CasualViewController* GetParentController() const;

 protected:
  void OnShow(Done onShowComplete) override;
  void OnHide(Done onHideComplete) override;
  void OnHideFinished(Done onHideComplete) override;

 private:
  void PlayPassing(LMSoundEvents::EventKey sound);

  static std::vector<engine::Handle<PopupView>> m_shownPopups;
  bool hasOwnSounds = false;  // and needs none for coming and going
  LMSoundEvents::EventKey showSound = LMSoundEvents::EventKey::OnWindowViewShow;
  engine::Handle<CasualViewController> m_parentController;
};

// Says that something takes its time. It stays until somebody hides it, or for the given seconds.
#pragma once
#include "engine/draw/Text.h"
#include "engine/scene/SceneFile.h"
#include "ui/popups/PopupView.h"

class NoButtonPopup : public PopupView {
  COMPONENT(NoButtonPopup, PopupView)
 public:
  static NoButtonPopup* Create(CasualViewController* controller, engine::Object* parent, const std::string& message,
                               const std::string& contentTemplate = "", float timeout = 0);
  void ClosePopup() override {}  // what it waits for goes on, and nothing below it may be touched meanwhile

 private:
  void Setup(const std::string& message, const std::string& contentTemplate, float timeout);

  engine::Handle<engine::Text> m_message;
  engine::Handle<engine::Object> m_container;
};

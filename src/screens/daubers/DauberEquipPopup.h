// What a dauber does for its player, now and at its next level, and whether to use it.
#pragma once
#include "economy/daubers/Dauber.h"
#include "ui/popups/PopupView.h"
#include "ui/widgets/LMButton.h"

class DauberEquipPopup : public PopupView {
  COMPONENT(DauberEquipPopup, PopupView)
  HANDLERS(DauberEquipPopup, OnEquipButtonPressed)
 public:
  static DauberEquipPopup* Create(CasualViewController* controller, engine::Object* parent, const Dauber& dauber,
                                  Done equipCallback);
  void OnEquipButtonPressed() { Hide(m_equipCallback); }

 private:
  void Setup(const Dauber& dauber, Done equipCallback);

  engine::Handle<engine::Image> m_dauberImage, m_effectImage;
  engine::Handle<LMText> m_titleText, m_currentEffectText, m_nextEffectText;
  engine::Handle<LMButton> m_equipButton;
  Done m_equipCallback;
};

// The social account belongs to another player than the one on this device: shows what each has, and asks which of them
// goes on here.
#pragma once
#include <functional>

#include "economy/wallet/PlayerSummary.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

class WhichPlayerPopup : public PopupView {
  COMPONENT(WhichPlayerPopup, PopupView)
  HANDLERS(WhichPlayerPopup, StayHere, GoOver)
 public:
  using OnChosen = std::function<void(bool goesOver)>;
  static WhichPlayerPopup* Create(CasualViewController* controller, engine::Object* parent, const PlayerSummary& own,
                                  const PlayerSummary& other, OnChosen onChosen);
  void StayHere() { Choose(false); }
  void GoOver() { Choose(true); }
  void ClosePopup() override { StayHere(); }

 private:
  void Choose(bool goesOver);

  engine::Linked<engine::Object> m_own, m_other;
  OnChosen m_onChosen;
};

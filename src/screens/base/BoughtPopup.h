// What a purchase has brought: its pictures in light, and how much of each.
#pragma once
#include "screens/base/LMCasualViewController.h"
#include "ui/popups/OkPopup.h"

class BoughtPopup : public OkPopup {
  COMPONENT(BoughtPopup, OkPopup)
 public:
  static BoughtPopup* Create(CasualViewController* controller, engine::Object* parent,
                             const std::vector<BoughtThing>& things, Done okCallback);

 private:
  engine::Linked<engine::Object> m_picture, m_amount;  // of one thing; the others are copies beside them
};

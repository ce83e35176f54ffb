// What a purchase has brought, or something else that pays: its pictures in light, and how much of each.
#pragma once
#include "screens/base/LMCasualViewController.h"
#include "ui/popups/OkPopup.h"

class BoughtPopup : public OkPopup {
  COMPONENT(BoughtPopup, OkPopup)
 public:
  struct Words {
    std::string title = "Transaction Successful";
    std::string text = "You will receive your items momentarily.";
    std::string badge = {};  // what the player has become by it; then the words are golden
  };
  static BoughtPopup* Create(CasualViewController* controller, engine::Object* parent,
                             const std::vector<BoughtThing>& things, Done okCallback) {
    return Create(controller, parent, things, Words(), std::move(okCallback));
  }
  static BoughtPopup* Create(CasualViewController* controller, engine::Object* parent,
                             const std::vector<BoughtThing>& things, const Words& words, Done okCallback,
                             const std::string& popupTemplate = "BoughtPopupTemplate");

 private:
  engine::Linked<engine::Object> m_picture, m_amount;  // of one thing; the others are copies beside them
  engine::Linked<LMText> m_words;
  engine::Handle<LMText> m_goldenWords;
  engine::Handle<engine::Image> m_badge;
  int m_mostIcons = 1;  // more amounts need the room for themselves
};

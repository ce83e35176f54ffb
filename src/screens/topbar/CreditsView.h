// Who made what the game is made of.
#pragma once
#include "ui/texts/LMText.h"
#include "ui/views/CasualViewItems.h"

struct CreditItem {
  std::string role;
  std::vector<std::string> names;
  JSON_RECORD(CreditItem, role, names)
};

class CreditsView : public LMFadeViewItem {
  COMPONENT(CreditsView, LMFadeViewItem)
 public:
  void Initialize(CasualViewBase& parentView) override;

 private:
  static constexpr const char* creditsDataPath = "credits";
  engine::Linked<engine::Object> m_container;
  engine::Linked<LMText> m_roleText, m_namesText;  // in the container, for one item each
};

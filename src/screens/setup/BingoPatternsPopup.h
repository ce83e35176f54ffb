// The patterns that win on a stage, each with its name.
#pragma once
#include "screens/setup/BingoPatternView.h"
#include "ui/popups/PopupView.h"

struct RDBingoPattern;

class BingoPatternsPopup : public PopupView {
  COMPONENT(BingoPatternsPopup, PopupView)
 public:
  using Patterns = std::vector<std::shared_ptr<const RDBingoPattern>>;
  static BingoPatternsPopup* Create(CasualViewController* controller, engine::Object* parent, const Patterns& patterns);

 private:
  engine::Linked<BingoPatternView> m_patternTemplate;
  engine::Linked<engine::Object> m_patterns;
};

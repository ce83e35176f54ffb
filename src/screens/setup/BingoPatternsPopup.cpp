#include "screens/setup/BingoPatternsPopup.h"

#include "engine/base/Log.h"
#include "refdata/records/PatternRecords.h"

COMPONENT_FIELDS(BingoPatternsPopup, m_patternTemplate, m_patterns)

BingoPatternsPopup* BingoPatternsPopup::Create(CasualViewController* controller, engine::Object* parent,
                                               const Patterns& patterns) {
  auto* popup = PopupView::Create<BingoPatternsPopup>("BingoPatternsPopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->m_patternTemplate->GetObject().SetActive(false);
  for (auto& pattern : patterns) {
    if (pattern->displayName.empty()) engine::LogError("No display name for pattern: {}", pattern->reference);
    auto* view = engine::Object::Copy(*popup->m_patternTemplate, popup->m_patterns.Get());
    view->SetPatterns(pattern->displayName, pattern->pattern);
    view->GetObject().SetActive(true);
  }
  popup->Show();
  return popup;
}

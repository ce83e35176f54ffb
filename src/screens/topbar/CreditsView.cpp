/*
 * Fills the credits once at the start: for each item of the JSON resource, in its order, one copy
 * of the role text and one of the names text go into the container.
 */
#include "screens/topbar/CreditsView.h"

#include <fmt/ranges.h>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(CreditsView, m_container, m_roleText, m_namesText)

void CreditsView::Initialize(CasualViewBase& parentView) {
  LMFadeViewItem::Initialize(parentView);
  const auto text = engine::ReadResource(creditsDataPath, {".json"});
  if (!text) return engine::LogError("Credits data not found");
  auto add = [this](const LMText& original, const std::string& words) {
    engine::Object::Copy(original, m_container.Get())->ShowWords(words);
  };
  for (auto& item : engine::FromJson<std::vector<CreditItem>>(*text)) {
    add(*m_roleText, Translate(item.role));
    // All names of an item share one text, a line for each; they aren't translated, unlike the
    // role.
    add(*m_namesText, fmt::format("{}", fmt::join(item.names, "\n")));
  }
  // The originals are only patterns, hidden after the copies have been taken from them.
  m_roleText->GetObject().SetActive(false);
  m_namesText->GetObject().SetActive(false);
}

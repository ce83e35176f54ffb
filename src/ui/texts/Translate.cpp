#include "ui/texts/Translate.h"

#include "core/CasualGame.h"
#include "core/TemplateText.h"
#include "ui/texts/Localizations.h"

std::string Translate(const std::string& text, std::initializer_list<std::string_view> values) {
  const auto game = CasualGame::Get();
  const std::string translated =
      game && game->m_localization ? game->m_localization->TranslateString(text, text) : text;
  if (values.size() == 0) return translated;
  if (auto filled = FillTemplate(translated, values)) return *filled;
  return FillTemplate(text, values).value_or(text);
}

/*
 * Looks up an English sentence and then fills in its values. Without a controller or a translation
 * the English text itself is used.
 */
#include "ui/texts/Translate.h"

#include "core/CasualGame.h"
#include "core/TemplateText.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/TextHelper.h"

std::string Translate(const std::string& text, std::initializer_list<std::string_view> values) {
  const auto game = CasualGame::Get();
  const std::string translated =
      game && game->m_localization ? game->m_localization->TranslateString(text, text) : text;
  if (values.size() == 0) return translated;
  // A translation that can't be filled gives way to the English text, and that one, if need be, to
  // its unfilled form.
  if (auto filled = FillTemplate(translated, values)) return *filled;
  return FillTemplate(text, values).value_or(text);
}

// Each language has its own ending, and most have one for all.
std::string TranslateRank(int rank) {
  const std::string text = TextHelper::GetRanking(rank);
  // 12 looks up "{0}th" and fills in "12"; only "1st" is looked up whole.
  return rank == 1 ? Translate(text) : Translate("{0}" + text.substr(text.size() - 2), {std::to_string(rank)});
}

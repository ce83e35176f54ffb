/*
 * Builds whole HTML pages as replies and looks up texts in the browser's language. BrowserTexts
 * settles on one language and loads the text table when it is constructed, so Translate needs
 * neither the database nor the call. The two halves meet only in the caller: a page with
 * translated texts is marked "en" unless GetLanguage() is passed to MakeWebPage.
 */
#include "services/WebPage.h"

#include <fmt/format.h>

#include "services/ReferenceTables.h"

namespace services {

// All three arguments go into the markup as they are, so the title has to be fit for HTML as well.
// Doubled braces in the style sheet are how fmt writes a single one.
Reply MakeWebPage(const std::string& title, const std::string& body, const std::string& language) {
  Reply reply(
      fmt::format("<!doctype html><html lang=\"{2}\"><meta charset=\"utf-8\">"
                  "<meta name=\"viewport\" content=\"width=device-width\"><title>Lumora: {0}</title>"
                  "<style>body {{ font: 1.2em/1.5 sans-serif; color: #14285a; max-width: 36em; margin: 2em auto; "
                  "padding: 0 1em }} code {{ display: block; padding: 0.6em 1em; border-radius: 1em; color: #fff; "
                  "background: #1f5fd0; user-select: all }}</style><h1>{0}</h1>{1}</html>",
                  title, body, language));
  reply.type = "text/html; charset=utf-8";
  return reply;
}

BrowserTexts::BrowserTexts(engine::Database& database, const Call& call) {
  // The order matters for "zh-TW" and "zh": both are found at the same place in "zh-TW", and the
  // earlier entry keeps it.
  static constexpr std::pair<const char*, const char*> kLanguages[] = {{"en", "English"},
                                                                       {"de", "German"},
                                                                       {"es", "Spanish"},
                                                                       {"fr", "French"},
                                                                       {"it", "Italian"},
                                                                       {"ja", "Japanese"},
                                                                       {"ko", "Korean"},
                                                                       {"pt", "PT"},
                                                                       {"ru", "Russian"},
                                                                       {"tr", "TR"},
                                                                       {"zh-TW", "TraditionalChinese"},
                                                                       {"zh", "SimplifiedChinese"}};
  const auto wanted = call.headers.find("Accept-Language");
  std::size_t first = std::string::npos;
  for (auto& [language, column] : kLanguages) {
    const std::size_t at = wanted == call.headers.end() ? std::string::npos : wanted->second.find(language);
    // The language named first in the header wins; its weights are not read. In
    // "de-DE,de;q=0.9,en;q=0.8" English is found at 15, then German at 0 replaces it. What is not
    // found is npos, which is never less than first, so without a match the defaults stay.
    if (at < first) first = at, m_language = language, m_column = column;
  }
  m_texts = ReferenceTables(database).Select({"Localizations_2_1"})["Localizations_2_1"]["entities"];
}

std::string BrowserTexts::Translate(const std::string& reference) const {
  for (auto& entity : m_texts) {
    auto& record = entity["document"];
    // The first row with this reference decides. The reference is also the fallback for a row
    // without a text in the chosen column.
    if (record["reference"] == reference) return record["translationData"].value(m_column, reference);
  }
  return reference;
}

}  // namespace services

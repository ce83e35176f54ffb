// What the services show to a browser.
#pragma once
#include "services/Server.h"

namespace services {

// The body is HTML: what comes from outside must not get there.
Reply MakeWebPage(const std::string& title, const std::string& body, const std::string& language = "en");

// Texts of the game's tables, in the first language that the browser asks for and the game has.
class BrowserTexts {
 public:
  BrowserTexts(engine::Database& database, const Call& call);
  std::string Translate(const std::string& reference) const;  // one that has no row stands for itself
  const std::string& GetLanguage() const { return m_language; }

 private:
  std::string m_language = "en", m_column = "English";
  engine::JsonValue m_texts;
};

}  // namespace services

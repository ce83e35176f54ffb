// Sentences in the player's language, with what changes in its places:
//
//   m_lockText->ShowWords(Translate("Unlock at Level {0}", {std::to_string(level)}));
//
// Translate whole sentences: in pieces they come in the wrong order.
#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

// The English text is its own reference in the table, and stands for what it lacks.
std::string Translate(const std::string& text, std::initializer_list<std::string_view> values = {});
std::string TranslateRank(int rank);  // "1st", "12th"

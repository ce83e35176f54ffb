#include "ui/texts/OthersWords.h"

#include "engine/base/Letters.h"

// As much of them as has room, in the letters that the text has now.
static std::string Shorten(LMText& text, std::string words, int lines) {
  const auto room = text.GetObject().GetRect()->GetSize();
  std::string shown = words;
  for (text.ShowWords(shown); words.size() > 4; text.ShowWords(shown = words + "...")) {
    const auto needed = text.GetPreferredSize();
    if (needed.x <= room.x && (lines == 1 || needed.y <= room.y)) break;
    auto length = size_t(float(words.size()) * std::min(1.f, room.x / needed.x) * 0.95f);
    while (length > 0 && !engine::BeginsLetter(words[length])) --length;  // no letter is cut apart
    words.resize(length);
  }
  return shown;
}

void ShowOthersWords(LMText& text, std::string words, int lines) {
  constexpr float kSmallest = 28;
  constexpr size_t kLongest = 200, kLongWord = 12;
  for (char& byte : words)
    if (static_cast<unsigned char>(byte) < ' ') byte = ' ';
  words = engine::FirstLetters(words, kLongest);
  const float size = text.GetSize();
  text.SetSize(std::min(kSmallest, size));
  // A line never ends within a word, so one that is longer would run into what stands beside the text.
  for (size_t begin = 0, end; lines > 1 && begin < words.size(); begin = end + 1) {
    end = std::min(words.find(' ', begin), words.size());
    if (end - begin <= kLongWord) continue;
    const auto word = Shorten(text, words.substr(begin, end - begin), lines);
    words.replace(begin, end - begin, word);
    end = begin + word.size();
  }
  Shorten(text, std::move(words), lines);
  text.SetSize(size);
}

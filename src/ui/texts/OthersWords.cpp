#include "ui/texts/OthersWords.h"

#include "engine/base/Letters.h"

void ShowOthersWords(LMText& text, std::string words, int lines) {
  constexpr float kSmallest = 28, kFilled = 0.9f;  // words end before their line does
  constexpr size_t kLongest = 200;
  for (char& byte : words)
    if (static_cast<unsigned char>(byte) < ' ') byte = ' ';
  const auto cut = [&](size_t length) {
    while (length > 0 && !engine::BeginsLetter(words[length])) --length;  // no letter is cut apart
    words.resize(length);
  };
  if (words.size() > kLongest) cut(kLongest);
  text.ShowWords(words);
  const float room = (lines > 1 ? kFilled * float(lines) : 1) * text.GetObject().GetRect()->GetWidth() *
                     text.GetSize() / std::min(kSmallest, text.GetSize());
  for (float width; (width = text.GetPreferredWidth()) > room && words.size() > 4; text.ShowWords(words + "..."))
    cut(size_t(float(words.size()) * room / width * 0.95f));
}

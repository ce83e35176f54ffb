#include "engine/letters/TextLayout.h"

#include <algorithm>
#include <numeric>

#include "engine/letters/RichText.h"

namespace engine {
namespace {

constexpr int kSpace = ' ', kNewLine = '\n';

bool IsIdeograph(char32_t code) {  // and the like: a line may end behind each
  return (code >= 0x2E80 && code < 0xA4D0) || (code >= 0xF900 && code < 0xFB00) || (code >= 0xFF00 && code < 0xFFF0) ||
         code >= 0x20000;
}
bool MustNotBegin(char32_t code) {
  return std::u32string_view(U"、。，．・：；？！ー」』）】〉》ぁぃぅぇぉっゃゅょァィゥェォッャュョ…々”’!?%)")
             .find(code) != std::u32string_view::npos;
}
bool MustNotEnd(char32_t code) {
  return std::u32string_view(U"「『（【〈《“‘(").find(code) != std::u32string_view::npos;
}

bool MayBreakBetween(char32_t before, char32_t after) {
  if (before == kSpace || before == '-') return after != kSpace;
  return (IsIdeograph(before) || IsIdeograph(after)) && !MustNotBegin(after) && !MustNotEnd(before);
}

bool IsHiragana(char32_t code) { return code > 0x3040 && code < 0x30A0; }
bool IsKatakana(char32_t code) { return code > 0x30A0 && code < 0x3100; }
bool IsKanji(char32_t code) { return (code >= 0x3400 && code < 0xA000) || code == U'々'; }

bool IsHonorific(char32_t code) { return code == U'お' || code == U'ご'; }

// Many Japanese words are two verbs in one, such as "受け取る" and "読み込み中", or have grown together like these.
bool IsJapaneseCompound(char32_t first, char32_t before, char32_t after) {
  static constexpr std::u32string_view kStemEnds = U"きぎびみりけげえべめれ";
  static constexpr std::u32string_view kGrown[]{U"う一", U"い合", U"ぎ話"};  // "もう一度", "問い合わせ", "おとぎ話"
  if (IsKanji(first) && IsKanji(after) && kStemEnds.find(before) != std::u32string_view::npos) return true;
  return std::ranges::any_of(kGrown, [&](auto seam) { return seam[0] == before && seam[1] == after; });
}

// Japanese writes no spaces. Its words begin with kanji, katakana or an honorific and end in hiragana, so most of their
// seams can be seen without a dictionary. This one would be in the middle of four letters.
bool IsWithinJapaneseWord(char32_t first, char32_t before, char32_t after, char32_t last) {
  if (std::u32string_view(U"、。！？」』）").find(before) != std::u32string_view::npos) return false;
  if (IsHonorific(after) && IsKanji(last)) return false;
  return IsHiragana(after) || (IsKatakana(before) && IsKatakana(after)) ||
         (IsKanji(after) && (IsKanji(before) || IsHonorific(before))) || IsJapaneseCompound(first, before, after);
}

}  // namespace

TextLayout::TextLayout(Wish wanted) : wish(std::move(wanted)), size(wish.size) {
  RichText rich = wish.isRich ? ReadRichText(wish.text) : RichText{wish.text, {}};
  m_shaped = ShapeText(rich.plain, wish.font);
  m_isJapanese =
      std::ranges::any_of(m_shaped, [](auto& letter) { return IsHiragana(letter.code) || IsKatakana(letter.code); });

  auto tryOut = [&](float tried) {
    size = tried;
    return BreakLines(wish.wraps ? wish.width / size : 0);
  };
  auto fits = [&](const std::vector<Line>& lines) {
    for (auto& line : lines)
      if (line.width * size > wish.width + 0.01f || line.tearsWord) return false;
    return float(lines.size()) * size * wish.lineHeight <= std::max(wish.height, size * wish.lineHeight) + 0.01f;
  };
  auto lines = tryOut(wish.size);
  if (wish.smallest > 0 && wish.width > 0 && !fits(lines)) {
    // Wholes only, so that few sizes need pictures of their letters.
    int low = int(wish.smallest), high = int(wish.size);
    while (low < high) {
      int middle = (low + high + 1) / 2;
      fits(tryOut(float(middle))) ? low = middle : high = middle - 1;
    }
    lines = tryOut(float(low));
  }
  Stand(wish.wraps ? Balance(std::move(lines)) : lines);
  if (!rich.marks.empty()) {
    for (auto& letter : letters) letter.color = rich.ColorAt(letter.byte), letter.byte = rich.ByteBefore(letter.byte);
    for (auto& stop : stops) stop.byte = &stop == &stops.back() ? int(wish.text.size()) : rich.ByteBefore(stop.byte);
  }
  m_shaped = {};
}

std::vector<TextLayout::Line> TextLayout::BreakLines(float widest) const {
  struct Seam {
    std::size_t at = 0;
    float width = 0, inked = 0;
  };
  std::vector<Line> lines;
  std::size_t begin = 0;
  Seam word, letters;  // the last places where this line may end; within a word only if it has no other
  float width = 0, inked = 0;
  for (std::size_t i = 0; i < m_shaped.size(); ++i) {
    auto& letter = m_shaped[i];
    if (letter.code == kNewLine) {
      lines.push_back({begin, i, inked});
      begin = i + 1;
      width = inked = 0;
      continue;
    }
    if (i > begin && MayBreakBetween(m_shaped[i - 1].code, letter.code)) {
      letters = {i, width, inked};
      const char32_t first = i > 1 ? m_shaped[i - 2].code : kSpace;
      const char32_t last = i + 1 < m_shaped.size() ? m_shaped[i + 1].code : kSpace;
      if (!m_isJapanese || !IsWithinJapaneseWord(first, m_shaped[i - 1].code, letter.code, last)) word = letters;
    }
    width += letter.advance;
    if (letter.code == kSpace) continue;
    inked = width;
    while (widest > 0 && inked > widest + 0.001f && letters.at > begin) {
      const bool tearsWord = word.at <= begin;
      const Seam seam = tearsWord ? letters : word;
      lines.push_back({begin, seam.at, seam.inked, tearsWord});
      begin = seam.at;
      width -= seam.width, inked = width;
      letters.width -= seam.width, letters.inked -= seam.width;
    }
  }
  lines.push_back({begin, m_shaped.size(), inked});
  return lines;
}

// Where lines may end behind each letter, a last line of one or two is torn from its word: then all are equally long.
std::vector<TextLayout::Line> TextLayout::Balance(std::vector<Line> lines) const {
  constexpr std::size_t kFewest = 3;
  if (lines.size() < 2 || lines.back().end - lines.back().begin >= kFewest) return lines;
  const std::size_t begin = lines.back().begin;
  if (m_shaped[begin - 1].code == kSpace || m_shaped[begin - 1].code == kNewLine) return lines;
  float narrow = 0, wide = wish.width / size;
  while (wide - narrow > 0.1f) {
    const float middle = (narrow + wide) / 2;
    auto tried = BreakLines(middle);
    if (tried.size() > lines.size() ||
        std::ranges::any_of(tried, [&](auto& line) { return line.width > middle + 0.01f || line.tearsWord; })) {
      narrow = middle;
    } else {
      wide = middle, lines = std::move(tried);
    }
  }
  return lines;
}

// Letters are stored as they are read. From the highest level down, what is read from the other side turns round.
std::vector<std::size_t> TextLayout::OrderFromLeft(std::size_t begin, std::size_t end) const {
  std::vector<std::size_t> order(end - begin);
  std::iota(order.begin(), order.end(), begin);
  int highest = 0;
  for (std::size_t at : order) highest = std::max(highest, m_shaped[at].level);
  for (int level = highest; level > 0; --level) {
    const auto isInside = [&](std::size_t at) { return m_shaped[at].level >= level; };
    for (auto first = std::ranges::find_if(order, isInside); first != order.end();) {
      const auto last = std::find_if_not(first, order.end(), isInside);
      std::reverse(first, last);
      first = std::find_if(last, order.end(), isInside);
    }
  }
  return order;
}

void TextLayout::Stand(const std::vector<Line>& lines) {
  for (auto& line : lines) room.x = std::max(room.x, line.width * size);
  float pitch = size * wish.lineHeight;
  room.y = pitch * float(lines.size());
  capitals = GetFirstFont(wish.font).GetCapitals() * size;
  float share = wish.align == TextAlign::left ? 0 : wish.align == TextAlign::center ? 0.5f : 1;
  std::vector<float> places(m_shaped.size());  // the left side of each letter
  for (std::size_t i = 0; i < lines.size(); ++i) {
    const auto [begin, end, width, ignored] = lines[i];
    const float left = (room.x - width * size) * share, y = pitch * (float(i) + 0.5f) + capitals / 2;
    auto inked = end;
    while (inked > begin && m_shaped[inked - 1].code == kSpace) --inked;
    float x = left;
    for (std::size_t at : OrderFromLeft(begin, inked)) {
      auto& letter = m_shaped[at];
      places[at] = x;
      letters.push_back({letter.font, letter.glyph, {x + letter.x * size, y - letter.y * size}, letter.byte, {}});
      x += letter.advance * size;
    }
    // A caret stands where the letter begins, and behind the last one where the text goes on.
    float caret = left;
    for (std::size_t at = begin; at < end; ++at) {
      auto& letter = m_shaped[at];
      const float advance = letter.advance * size;
      const bool isFromRight = letter.level % 2;
      if (at >= inked) places[at] = isFromRight ? caret - advance : caret;
      stops.push_back({letter.byte, {places[at] + (isFromRight ? advance : 0), y}});
      caret = places[at] + (isFromRight ? 0 : advance);
    }
    if (i + 1 == lines.size()) {
      stops.push_back({int(wish.text.size()), {caret, y}});
    } else if (end < lines[i + 1].begin) {
      stops.push_back({m_shaped[end].byte, {caret, y}});
    }
  }
}

}  // namespace engine

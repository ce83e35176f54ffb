/*
 * Parses the whole text up front into a tree and then moves a cursor through it. The constructor
 * mends and pads the text, lets the parser decode it in place and sets the cursor on the root.
 * Begin calls push a level, Next calls move the cursor to the next child and pop the level at the
 * end, and the value calls read what the cursor stands on. The same stack of levels yields the
 * place that an error names.
 */
#include "engine/base/JsonIn.h"

#include <charconv>
#include <cmath>
#include <fmt/format.h>
#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <vector>

namespace engine {
namespace {

constexpr std::size_t kDeepest = 100;  // outside data may not make us run out of stack
// Numbers arrive as raw text, so that RawNumber below decides their type. The iterative mode keeps
// deep nesting off the call stack while parsing.
constexpr unsigned kFlags = rapidjson::kParseTrailingCommasFlag | rapidjson::kParseValidateEncodingFlag |
                            rapidjson::kParseNumbersAsStringsFlag | rapidjson::kParseIterativeFlag |
                            rapidjson::kParseInsituFlag;

std::string_view TextOf(const rapidjson::Value& value) { return {value.GetString(), value.GetStringLength()}; }

// The number must fill the whole text: "12x" and an empty text are refused, and so is "1.5" when a
// whole number is asked for. The plus is cut off because from_chars doesn't take one.
template <class Number>
bool ParseNumber(std::string_view text, Number& number) {
  if (text.starts_with('+')) text.remove_prefix(1);
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}

// The parser's own way to exact numbers reads outside of its tables for some of the tiniest, so they are read here.
struct Document : rapidjson::Document {
  // The narrowest reading wins: 5 is kept as signed, 9223372036854775808 as unsigned, 1.0 and 1e3
  // as real. A tiny number such as 1e-999 leaves `real` at 0 and is kept as that, while 1e999
  // answers false, which ends the parse with an error.
  bool RawNumber(const char* bytes, rapidjson::SizeType length, bool /*copy*/) {
    const std::string_view text(bytes, length);
    std::int64_t whole = 0;
    std::uint64_t large = 0;
    double real = 0;
    if (ParseNumber(text, whole)) return Int64(whole);
    if (ParseNumber(text, large)) return Uint64(large);
    return (ParseNumber(text, real) || IsTiny(text)) && Double(real);
  }
  // Of a number that is out of range: whether it is too close to 0, and not too far from it.
  static bool IsTiny(std::string_view text) {
    const auto exponent = text.find_first_of("eE");
    // Without an exponent only a number that starts with "0." or "-0." can be too small; with one,
    // its minus sign tells.
    return exponent == text.npos ? text.find("0.") <= 1 : text[exponent + 1] == '-';
  }
};

// 1 or 2 when an escape stands there that is the first or second half of a letter.
int FindHalf(const std::string& text, std::size_t at) {
  constexpr std::size_t kLength = 6;  // \uD83D
  if (text.size() < at + kLength || text[at] != '\\' || text[at + 1] != 'u' || (text[at + 2] | 32) != 'd' ||
      text.find_first_not_of("0123456789abcdefABCDEF", at + 2) < at + kLength)
    return 0;
  const int digit = text[at + 3] | 32;
  return digit == '8' || digit == '9' || digit == 'a' || digit == 'b' ? 1 : digit >= 'c' && digit <= 'f' ? 2 : 0;
}

// Names come that were cut in the middle of an emoji. All others in the same text would be lost with them.
void MendHalfLetters(std::string& text) {
  for (std::size_t at = text.find('\\'); at != text.npos; at = text.find('\\', at + 2)) {
    const int half = FindHalf(text, at);
    if (half == 1 && FindHalf(text, at + 6) == 2)
      at += 6;
    else if (half)
      text.replace(at, 6, "\\uFFFD");
  }
}

}  // namespace

// It stays at one address when a JsonIn is moved, so the pointers from the tree into the text, and
// from the levels into the tree, remain valid.
struct JsonIn::Impl {
  // Either a list or an object that is being walked.
  struct Level {
    const rapidjson::Value* of;
    // The child to visit next, so the current one is at next - 1, and 0 means that none was
    // visited yet.
    std::size_t next = 0;
  };
  // The strings of the tree point into these bytes, so they may not change once they are parsed.
  std::string text;
  Mode mode;
  Document document;
  const rapidjson::Value* value = nullptr;
  std::vector<Level> levels;
};

JsonIn::JsonIn(std::string text, Mode mode) : m_impl(new Impl{std::move(text), mode}) {
  auto& document = m_impl->document;
  if (mode != Strict) MendHalfLetters(m_impl->text);
  m_impl->text.append(4, '\0');  // of a text that ends inside a character, the parser reads on behind the end
  // Made only after the padding, since append may move the bytes to another address.
  rapidjson::InsituStringStream stream(m_impl->text.data());
  rapidjson::Reader reader;
  // Populate hands over the plain base document. The derived one is passed instead, because
  // RawNumber isn't virtual and would otherwise not be reached.
  auto parse = [&](auto&) { return bool(reader.Parse<kFlags>(stream, document)); };
  document.Populate(parse);
  if (reader.HasParseError()) {
    throw JsonError(fmt::format("{} (at byte {})", rapidjson::GetParseError_En(reader.GetParseErrorCode()),
                                reader.GetErrorOffset()));
  }
  m_impl->value = &document;
}
JsonIn::~JsonIn() = default;
JsonIn::JsonIn(JsonIn&&) noexcept = default;

bool JsonIn::IsStrict() const { return m_impl->mode == Strict; }
// Nothing has to be moved on after a null: the next NextElement or NextMember does that.
bool JsonIn::TakeNull() { return m_impl->value->IsNull(); }
bool JsonIn::IsText() const { return m_impl->value->IsString(); }
bool JsonIn::IsNumber() const { return m_impl->value->IsNumber(); }
bool JsonIn::IsWhole() const { return m_impl->value->IsInt64(); }
bool JsonIn::IsBool() const { return m_impl->value->IsBool(); }
bool JsonIn::IsArray() const { return m_impl->value->IsArray(); }
bool JsonIn::IsObject() const { return m_impl->value->IsObject(); }

// A lenient number is true unless it is 0. Of texts only these four spellings count, so "1" is
// refused.
bool JsonIn::Bool() {
  auto& value = *m_impl->value;
  if (value.IsBool()) return value.GetBool();
  if (!IsStrict()) {
    if (value.IsNumber()) return value.GetDouble() != 0;
    if (value.IsString() && (TextOf(value) == "true" || TextOf(value) == "True")) return true;
    if (value.IsString() && (TextOf(value) == "false" || TextOf(value) == "False")) return false;
  }
  Fail("expected true or false");
}

std::int64_t JsonIn::Integer(std::int64_t min, std::int64_t max) {
  auto& value = *m_impl->value;
  std::int64_t number = 0;
  double real = 0;
  if (value.IsInt64()) {
    number = value.GetInt64();
  } else if (value.IsDouble() && !IsStrict() && std::abs(value.GetDouble()) < 9e18) {
    // The bound of 9e18 lies below 2^63, about 9.22e18, so the conversion can't overflow. Halves
    // go to the even neighbour in the default rounding mode: 2.5 becomes 2.
    number = std::int64_t(std::nearbyint(value.GetDouble()));
  } else if (value.IsString() && !IsStrict() && ParseNumber(TextOf(value), number)) {
  } else if (value.IsString() && !IsStrict() && ParseNumber(TextOf(value), real) && std::abs(real) < 9e18) {
    // Reached only by texts that are not plain whole numbers, such as "1e3". Those were read
    // exactly before, as a double would lose digits beyond 2^53.
    number = std::int64_t(std::nearbyint(real));
  } else {
    Fail("expected a whole number");
  }
  if (number < min || number > max) Fail(fmt::format("{} is out of range", number));
  return number;
}

double JsonIn::Real() {
  auto& value = *m_impl->value;
  double number = 0;
  if (value.IsNumber()) return value.GetDouble();
  // from_chars also accepts "inf" and "nan", which the check for a finite number turns away.
  if (value.IsString() && !IsStrict() && ParseNumber(TextOf(value), number) && std::isfinite(number)) return number;
  Fail("expected a number");
}

std::string JsonIn::Text() {
  auto& value = *m_impl->value;
  if (value.IsString()) return std::string(TextOf(value));
  if (!IsStrict()) {
    if (value.IsInt64()) return std::to_string(value.GetInt64());
    if (value.IsUint64()) return std::to_string(value.GetUint64());
    if (value.IsDouble()) return fmt::format("{}", value.GetDouble());
    // Bool takes these capitalised spellings back.
    if (value.IsBool()) return value.GetBool() ? "True" : "False";
  }
  Fail("expected a text");
}

// The cursor stays on the list until the first NextElement. Call that until it answers false,
// since only then is the level removed.
std::size_t JsonIn::BeginArray() {
  if (!IsArray()) Fail("expected a list");
  if (m_impl->levels.size() >= kDeepest) Fail("nested too deeply");
  m_impl->levels.push_back({m_impl->value});
  return m_impl->value->Size();
}

bool JsonIn::NextElement() {
  auto& level = m_impl->levels.back();
  if (level.next == level.of->Size()) {
    // Back on the list itself, so the level around it can go on with its own next child.
    m_impl->value = level.of;
    m_impl->levels.pop_back();
    return false;
  }
  m_impl->value = level.of->Begin() + level.next++;
  return true;
}

void JsonIn::BeginObject() {
  if (!IsObject()) Fail("expected an object");
  if (m_impl->levels.size() >= kDeepest) Fail("nested too deeply");
  m_impl->levels.push_back({m_impl->value});
}

// The key is a view into the parsed text and holds as long as this reader's data does. A name that
// occurs twice is handed out twice.
bool JsonIn::NextMember(std::string_view& key) {
  auto& level = m_impl->levels.back();
  if (level.next == level.of->MemberCount()) {
    m_impl->value = level.of;
    m_impl->levels.pop_back();
    return false;
  }
  auto member = level.of->MemberBegin() + level.next++;
  key = TextOf(member->name);
  m_impl->value = &member->value;
  return true;
}

std::optional<std::string> JsonIn::TakeOrSkip(const std::function<void()>& read) {
  const auto* value = m_impl->value;
  const std::size_t depth = m_impl->levels.size();
  try {
    read();
    return {};
  } catch (const JsonError& error) {
    if (IsStrict()) throw;
    // A refusal deep inside leaves the cursor and some levels behind. Both go back to where they
    // were, so the caller's loop continues with the next sibling. What `read` had stored by then
    // stays stored.
    m_impl->value = value;
    m_impl->levels.resize(depth);
    return error.what();
  }
}

// Joins the current child of each level: name "stages", then a list with next at 4, then name
// "bets" give "stages[3].bets". A level that was only begun adds nothing.
std::string JsonIn::Where() const {
  std::string path;
  for (auto& level : m_impl->levels) {
    if (level.next == 0) continue;
    if (level.of->IsArray()) {
      path += fmt::format("[{}]", level.next - 1);
    } else {
      if (!path.empty()) path += '.';
      path += TextOf((level.of->MemberBegin() + (level.next - 1))->name);
    }
  }
  return path;
}

void JsonIn::Fail(std::string_view what) const {
  std::string where = Where();
  throw JsonError(where.empty() ? std::string(what) : fmt::format("{}: {}", where, what));
}

}  // namespace engine

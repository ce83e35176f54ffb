/*
 * Turns the text of a scene into a tree of ObjectLine. ParseSceneText goes through the lines with
 * a stack of those still open, finds by the indent what a line belongs to, and has a LineReader
 * eat the line from the left. Values become JSON text on the spot, so whoever walks the tree has
 * one notation to read. What can't be read leaves as a SceneError with the line's number.
 */
#include "engine/scene/SceneText.h"

#include <algorithm>
#include <fmt/format.h>
#include <sstream>

#include "engine/base/Record.h"
#include "engine/base/Text.h"
#include "engine/scene/SceneFile.h"

namespace engine {
namespace {

bool IsNumber(std::string_view text) { return ReadNumber<double>(text).has_value(); }

// Empty parts are kept: "1,,2" gives "1", "" and "2", and an empty text gives one empty part.
std::vector<std::string> Split(std::string_view text, char by) {
  std::vector<std::string> parts;
  for (std::size_t from = 0, to = 0; to != std::string_view::npos; from = to + 1) {
    to = text.find(by, from);
    parts.emplace_back(text.substr(from, to == std::string_view::npos ? to : to - from));
  }
  return parts;
}

// One line, taken apart from the left.
class LineReader {
 public:
  // Only a view is held, so the line has to outlive its reader.
  LineReader(std::string_view text, int line) : m_text(text), m_line(line) {}

  // Skips blanks as well as asking. Call it before Word or Value, for Word stops at a leading
  // blank and gives an empty word.
  bool AtEnd() {
    m_text.remove_prefix(std::min(m_text.find_first_not_of(' '), m_text.size()));
    return m_text.empty();
  }
  // Up to a blank or one of the given characters.
  std::string Word(std::string_view ends = "") {
    // The character that ended the word stays in the text, so that the caller can ask for it with
    // Take.
    auto end = std::min(m_text.find_first_of(std::string(" ") + std::string(ends)), m_text.size());
    std::string word(m_text.substr(0, end));
    m_text.remove_prefix(end);
    return word;
  }
  bool Take(char wanted) {
    if (!m_text.starts_with(wanted)) return false;
    m_text.remove_prefix(1);
    return true;
  }
  // A value of any kind, as JSON.
  std::string Value() {
    if (m_text.starts_with('"')) return Quoted();
    if (m_text.starts_with('[')) {
      std::string list;
      Take('[');
      // Inside a list a comma ends a word, so [1, [2, 3]] comes out as [1,[2,3]], the inner list
      // through a call of Value itself. The comma may be missing: [a b] reads like [a, b].
      while (!AtEnd() && !m_text.starts_with(']')) {
        if (!list.empty()) list += ',';
        list += m_text.starts_with('"') || m_text.starts_with('[') ? Value() : WordToJson(Word(",]"));
        AtEnd();
        Take(',');
      }
      if (!Take(']')) Fail("a list has no end");
      return "[" + list + "]";
    }
    // Here a comma ends nothing, so 1,2,3 reaches WordToJson whole and becomes a list there.
    return WordToJson(Word());
  }
  [[noreturn]] void Fail(const std::string& what) const { throw SceneError(fmt::format("line {}: {}", m_line, what)); }

 private:
  std::string Quoted() {
    // Starts behind the opening quote. A backslash takes the next character with it, so \" doesn't
    // end the text; quotes and escapes stay in the value, which is JSON already.
    std::size_t end = 1;
    while (end < m_text.size() && m_text[end] != '"') end += m_text[end] == '\\' ? 2 : 1;
    if (end >= m_text.size()) Fail("a text has no end");
    std::string value(m_text.substr(0, end + 1));
    m_text.remove_prefix(end + 1);
    return value;
  }

  std::string_view m_text;
  int m_line;
};

using Fields = std::vector<std::pair<std::string, std::string>>;

// key=value, key (true) or !key (false)
std::pair<std::string, std::string> ReadField(LineReader& in) {
  bool no = in.Take('!');
  std::string name = in.Word("=");
  if (name.empty()) in.Fail("a field has no name");
  if (in.Take('=')) return {name, in.Value()};
  return {name, no ? "false" : "true"};
}

// `Buy = ui/button: bottom 0,60 text="Buy"` gives the name Buy, the template ui/button, the places
// "bottom" and "0,60" and the setting text.
ObjectLine ReadObject(std::string_view text, int line) {
  ObjectLine object{line};
  // The colon that ends the head stands before any value, so that none is looked for in texts.
  auto colon = text.find(':');
  std::string head(Trim(text.substr(0, colon)));
  if (auto equals = head.find('='); equals != std::string::npos) {
    object.templateName = Trim(std::string_view(head).substr(equals + 1));
    head = Trim(std::string_view(head).substr(0, equals));
    if (object.templateName.empty()) LineReader("", line).Fail("the template has no name");
  }
  object.isPart = head.starts_with('.');
  object.name = object.isPart ? head.substr(1) : head;
  if (object.name.empty()) LineReader("", line).Fail("the object has no name");
  if (colon == std::string_view::npos) return object;
  LineReader in(text.substr(colon + 1), line);
  while (!in.AtEnd()) {
    std::string word = in.Word("=");
    if (in.Take('=')) {
      object.settings.emplace_back(word, in.Value());
    } else {
      object.place.push_back(word);
    }
  }
  return object;
}

}  // namespace

// 12 stays 12, 1,2 becomes [1,2], while Title and 1,a become quoted texts. A value in quotes never
// gets here, so "12" remains a text.
std::string WordToJson(const std::string& word) {
  if (word == "true" || word == "false" || word == "null" || IsNumber(word)) return word;
  if (word.find(',') != std::string::npos) {
    auto parts = Split(word, ',');
    if (std::ranges::all_of(parts, IsNumber)) return "[" + word + "]";
  }
  std::string value;
  WriteJsonText(value, word);
  return value;
}

// What somebody has noted behind a line: from a # on that stands in no text and has a blank after it, as no colour has.
static void CutNote(std::string& line) {
  bool isInText = false;
  // Ends one short of the last character, since a # is judged by what follows it.
  for (std::size_t at = 0; at + 1 < line.size(); ++at) {
    if (line[at] == '"') isInText = !isInText;
    if (isInText && line[at] == '\\') ++at;
    if (!isInText && line[at] == '#' && line[at + 1] == ' ') return line.resize(at);
  }
}

std::vector<ObjectLine> ParseSceneText(const std::string& text) {
  // The pointers lead into vectors that grow. They hold because a line gets a new child only after
  // the entries of its earlier children have been popped.
  struct Open {
    int indent;
    ObjectLine* object;  // of the last line at this depth, or none for a component
    ComponentLine* component;
  };
  ObjectLine top;
  // The indent of -1 is below that of any line, so the top is never popped and there is always
  // something above.
  std::vector<Open> open{{-1, &top, nullptr}};
  std::istringstream lines(text);
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    auto indent = line.find_first_not_of(' ');
    // Left out before the stack is touched: empty lines and notes may stand at any indent without
    // closing anything.
    if (indent == std::string::npos || line[indent] == '#' || line[indent] == '\r') continue;
    if (line.back() == '\r') line.pop_back();
    CutNote(line);
    LineReader in(std::string_view(line).substr(indent), number);
    if (line[indent] == '\t') in.Fail("indent with blanks");
    while (open.back().indent >= int(indent)) open.pop_back();
    // The nearest line with a smaller indent. After lines at 0, 2 and 4, another at 2 pops the
    // last two and belongs to the one at 0.
    Open above = open.back();

    if (above.component) {  // more fields of the component above
      while (!in.AtEnd()) above.component->fields.push_back(ReadField(in));
      continue;
    }
    if (in.Take('+')) {
      if (above.object == &top) in.Fail("a component needs an object above it");
      auto& component = above.object->components.emplace_back(ComponentLine{number});
      in.AtEnd();
      component.name = in.Word();
      while (!in.AtEnd()) component.fields.push_back(ReadField(in));
      open.push_back({int(indent), nullptr, &component});
    } else {
      auto& object = above.object->children.emplace_back(ReadObject(std::string_view(line).substr(indent), number));
      open.push_back({int(indent), &object, nullptr});
    }
  }
  // A plain return would copy the whole tree, as a member of a local isn't moved by itself.
  return std::move(top.children);
}

}  // namespace engine

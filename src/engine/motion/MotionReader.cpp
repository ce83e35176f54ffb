/*
 * Turns the text of a motion into a Motion in which states, parameters and properties are found by
 * index instead of by name. The lines are gone through twice: the first pass collects parameters
 * and states, the second fills the states with tracks, calls and transitions, which may then point
 * to states further down. Properties get their index when a track first names them, so the track
 * lists are brought to one length only at the end. Whatever goes wrong on the way becomes a
 * SceneError with the line and the name of the block, to which the file's name is added last.
 */
#include <fmt/format.h>
#include <map>
#include <set>
#include <sstream>

#include "engine/motion/Motion.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneText.h"

namespace engine {
namespace {

class MotionReader {
 public:
  std::shared_ptr<const Motion> Read(const std::string& text, const std::string& file) {
    try {
      auto lines = Parse(text);
      for (auto& line : lines) NameLine(line);
      if (m_motion.states.empty()) throw SceneError("it has no state");
      for (auto& line : lines) ReadLine(line);
      // A property first named in a later state has no place yet in the earlier ones. If the first
      // state moves only scale (0) and the second alpha (1), the first ends with one track and
      // gets an empty second one here, so an index fits every state.
      for (auto& state : m_motion.states) state.tracks.resize(m_motion.properties.size());
    } catch (const SceneError& error) {
      throw SceneError(file + ": " + error.what());
    }
    // The result is moved out, so a reader serves for one text only.
    return std::make_shared<const Motion>(std::move(m_motion));
  }

 private:
  using Setting = std::pair<std::string, std::string>;

  // m_where must already name the block being read; Parse, NameLine and ReadLine set it before
  // they do anything that can fail.
  [[noreturn]] void Fail(int line, const std::string& what) const {
    throw SceneError(fmt::format("line {}: {}: {}", line, m_where, what));
  }
  // Takes what the readers of single values complain about.
  template <class Call>
  auto Reading(int line, const std::string& field, Call call) const {
    try {
      return call();
    } catch (const JsonError& error) {
      Fail(line, field + ": " + error.what());
    } catch (const std::invalid_argument& error) {
      Fail(line, field + ": " + error.what());
    }
  }

  // With the lines of the file whose states this one takes over, if any.
  std::vector<ObjectLine> Parse(const std::string& text) {
    auto lines = ParseSceneText(text);
    // An empty text passes through here and is refused in Read, because it has no state.
    if (lines.empty() || lines[0].templateName.empty()) return lines;
    m_where = lines[0].name;
    auto base = ReadResource("motion/" + lines[0].templateName, {".motion"});
    if (!base) Fail(lines[0].line, "there is no motion \"" + lines[0].templateName + "\"");
    auto all = ParseSceneText(*base);
    for (auto& line : all) m_taken.insert(line.name);
    // The other motion's lines come first, so its first state remains the starting one. The line
    // that named it is left out, having done its work. A motion that itself takes over a third is
    // refused: its own first line still carries the template name, which NameLine doesn't allow.
    all.insert(all.end(), lines.begin() + 1, lines.end());
    return all;
  }

  // All names first, since states and conditions refer to what stands further down.
  void NameLine(const ObjectLine& line) {
    m_where = line.name;
    if (line.isPart || !line.templateName.empty()) Fail(line.line, "only the first line takes over another motion");
    if (line.name == "Any") return;
    if (line.name == "Parameters") {
      for (auto& word : line.place) Fail(line.line, fmt::format("\"{0}\" needs a value, such as {0}=false", word));
      for (auto& setting : line.settings) m_motion.parameters.push_back(ReadParameter(line.line, setting));
      return;
    }
    // The same name may come a second time if it was taken over. With Idle in the other motion and
    // Idle here, the first adds the state, the second uses up the entry in m_taken, and a third
    // fails. Both lines then fill the same state in ReadLine.
    if (FindState(line.name) >= 0) {
      if (!m_taken.erase(line.name)) Fail(line.line, "there is such a state already");
      return;
    }
    m_motion.states.push_back({line.name, {}, {}, {}, {}});
  }

  void ReadLine(const ObjectLine& line) {
    m_where = line.name;
    int index = FindState(line.name);
    // The reference stays valid while the state is read, since no states are added in the second
    // pass.
    if (index >= 0) return ReadState(line, m_motion.states[std::size_t(index)]);
    for (auto& child : line.children) {
      // What isn't a state is Any or Parameters. Any takes nothing but transitions, and Parameters
      // has nothing below it.
      if (line.name != "Any" || !child.name.starts_with("->"))
        Fail(child.line, "\"" + child.name + "\" can't stand here");
      m_motion.fromAny.push_back(ReadTransition(child));
    }
  }

  // The look of the value decides the kind: 0.0 has a point and is a Float, 0 is an Int, false is
  // a Bool that starts at 0. So `Visible|IsVisible=false` becomes one Bool with two names, and
  // conditions may use either.
  Motion::Parameter ReadParameter(int line, const Setting& setting) const {
    auto& [name, value] = setting;
    std::vector<std::string> names;
    std::istringstream in(name);
    for (std::string part; std::getline(in, part, '|');) names.push_back(part);
    if (value == "\"trigger\"") return {names, Motion::Kind::Trigger, 0};
    if (value == "true" || value == "false") return {names, Motion::Kind::Bool, float(value == "true")};
    float number = Reading(line, name, [&] { return FromJson<float>(value, JsonIn::Strict); });
    return {names, value.find('.') == std::string::npos ? Motion::Kind::Int : Motion::Kind::Float, number};
  }

  // ---------- states

  void ReadState(const ObjectLine& line, Motion::State& state) {
    for (auto& word : line.place) {
      if (word != "loop") Fail(line.line, "\"" + word + "\" says nothing about a state");
      state.loops = true;
    }
    for (auto& [key, value] : line.settings) {
      if (key == "length") {
        // Read before the children, whose keys can only lengthen it: length=1.5 stays 1.5 with a
        // last key at 0.3, but becomes 2 with one at 2.
        state.length = Reading(line.line, key, [&] { return FromJson<float>(value, JsonIn::Strict); });
      } else if (key == "time") {
        state.timeParameter =
            FindParameter(line.line, Reading(line.line, key, [&] { return FromJson<std::string>(value); }));
      } else {
        Fail(line.line, "a state has no \"" + key + "\"");
      }
    }
    for (auto& hook : line.components) {
      auto make = FindStateHook(hook.name);
      if (!make) Fail(hook.line, "there is no hook \"" + hook.name + "\"");
      state.hooks.push_back(make);
    }
    for (auto& child : line.children) {
      if (child.name.starts_with("->")) {
        state.transitions.push_back(ReadTransition(child));
      } else if (child.name == "call") {
        for (auto& key : Reading(child.line, "call", [&] { return ParseKeys(child.place); })) {
          state.calls.push_back({key.value, key.at});
          state.length = std::max(state.length, key.at);
        }
      } else {
        ReadTrack(child, state);
      }
    }
    // Can be judged only now, when the keys and calls below have had their say about the length.
    if (state.loops && state.length <= 0) Fail(line.line, "nothing moves that could go round");
  }

  void ReadTrack(const ObjectLine& line, Motion::State& state) {
    std::size_t index = FindProperty(line);
    Movable kind = m_motion.properties[index].kind;
    // Grows but never shrinks; the tracks skipped on the way stay empty, which means rest. It has
    // to happen before the reference to the track is taken, because growing may move them all.
    state.tracks.resize(std::max(state.tracks.size(), index + 1));
    auto& track = state.tracks[index];
    // This also holds for a state that was taken over: new properties can be added to it, but a
    // track it already has can't be given again.
    if (!track.empty()) Fail(line.line, line.name + ": it is moved already");
    Reading(line.line, line.name, [&] {
      for (auto& key : ParseKeys(line.place)) {
        // Between two sprites, or between on and off, there is no middle, so their keys hold
        // whatever ease the file gives.
        bool jumps = kind == Movable::sprite || kind == Movable::active;
        track.push_back({ReadMotionValue(kind, key.value), key.at, jumps ? Hold : key.ease});
      }
    });
    if (state.loops && track.front().at > 0)
      Fail(line.line, line.name + ": what goes round needs a value to begin with");
    state.length = std::max(state.length, track.back().at);
  }

  // Gives the same index for the same property in whichever state it stands, and appends it when
  // it is new. Object, kind, component and field must all be equal.
  std::size_t FindProperty(const ObjectLine& line) {
    auto property = Reading(line.line, line.name, [&] { return ReadPropertyName(line.name); });
    auto& all = m_motion.properties;
    auto place = std::ranges::find(all, property);
    if (place == all.end()) place = all.insert(place, property);
    return std::size_t(place - all.begin());
  }

  // ---------- transitions

  Motion::Transition ReadTransition(const ObjectLine& line) const {
    // Cuts the arrow and the blanks after it: "-> Shown" becomes "Shown".
    std::string name = line.name.substr(line.name.find_first_not_of("-> "));
    Motion::Transition transition{FindState(name), false, 0, {}};
    if (transition.to < 0) Fail(line.line, "there is no state \"" + name + "\"");
    for (auto& word : line.place) {
      auto sign = word.find_first_of("<>");
      if (word == "done") {
        transition.whenDone = true;
      } else if (sign != std::string::npos) {
        transition.conditions.push_back(
            ReadCondition(line.line, word.substr(0, sign), word[sign], word.substr(sign + 1)));
      } else {
        // A bare name holds when the value isn't 0, and one with ! when it is 0. Switches and
        // triggers thereby need no comparison of their own.
        bool no = word.starts_with('!');
        transition.conditions.push_back(ReadCondition(line.line, word.substr(no), no ? '=' : '!', "0"));
      }
    }
    for (auto& [key, value] : line.settings) {
      if (key == "blend") {
        transition.blend = Reading(line.line, key, [&] { return FromJson<float>(value, JsonIn::Strict); });
      } else {  // the first half of <=, >= and != has stayed with the name
        // The line has been split at the equals sign, so `Coins<=3` arrives as "Coins<" with 3:
        // the last character is the sign, which turns into 'l', and the name is cut to Coins.
        // `Coins=3` has no sign at its end and means equality.
        char sign = key.find_first_of("<>!") == key.size() - 1 ? key.back() : '=';
        std::string parameter = sign == '=' ? key : key.substr(0, key.size() - 1);
        transition.conditions.push_back(ReadCondition(line.line, parameter,
                                                      sign == '<'   ? 'l'
                                                      : sign == '>' ? 'g'
                                                                    : sign,
                                                      value));
      }
    }
    // A blend alone isn't enough, as it says how to change over but not when.
    if (!transition.whenDone && transition.conditions.empty()) Fail(line.line, line.name + " needs a condition");
    return transition;
  }

  Motion::Condition ReadCondition(int line, const std::string& name, char sign, const std::string& limit) const {
    // 'l' and 'g' stand for <= and >=, since a key is a single character. The lambdas capture
    // nothing and so fit the plain function pointer in Condition. ReadTransition passes none but
    // these six signs, so at() finds each.
    static const std::map<char, bool (*)(float, float)> kSigns = {
        {'=', [](float a, float b) { return a == b; }}, {'!', [](float a, float b) { return a != b; }},
        {'<', [](float a, float b) { return a < b; }},  {'>', [](float a, float b) { return a > b; }},
        {'l', [](float a, float b) { return a <= b; }}, {'g', [](float a, float b) { return a >= b; }},
    };
    float number = Reading(line, name, [&] { return FromJson<float>(limit, JsonIn::Strict); });
    return {FindParameter(line, name), kSigns.at(sign), number};
  }

  // Gives -1 for an unknown name and leaves it to the caller whether that is an error, unlike
  // FindParameter, which fails.
  int FindState(const std::string& name) const {
    auto& all = m_motion.states;
    auto found = std::ranges::find(all, name, &Motion::State::name);
    return found == all.end() ? -1 : int(found - all.begin());
  }
  int FindParameter(int line, const std::string& name) const {
    auto& all = m_motion.parameters;
    auto found = std::ranges::find_if(all, [&](auto& parameter) { return parameter.IsCalled(name); });
    if (found == all.end()) Fail(line, "there is no parameter \"" + name + "\"");
    return int(found - all.begin());
  }

  Motion m_motion;
  std::string m_where;
  std::set<std::string> m_taken;  // states of the other motion that this one may still add to
};

}  // namespace

std::shared_ptr<const Motion> ReadMotion(const std::string& text, const std::string& file) {
  return MotionReader().Read(text, file);
}

}  // namespace engine

/*
 * Turns scene text into trees of objects, both for whole scenes and for the templates that scene
 * files copy from. The reader first gathers parameters, then makes and places the objects with
 * their components while it only notes down the fields, then sets those fields and at last checks
 * the links. A template is read on first use and kept; each copy sets again just the fields whose
 * parameters were given other values. The functions at the end look up objects and handlers by
 * name while a field is being read, starting from the object that SetField puts into the JSON
 * reader's context.
 */
#include "engine/scene/SceneFile.h"

#include <charconv>
#include <fmt/format.h>
#include <map>
#include <span>

#include "engine/base/Text.h"
#include "engine/platform/Files.h"
#include "engine/scene/Colors.h"
#include "engine/scene/Event.h"
#include "engine/scene/SceneText.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

using Settings = std::vector<std::pair<std::string, std::string>>;  // with their values as JSON

const std::string* Find(const Settings& settings, std::string_view name) {
  for (auto& [key, value] : settings)
    if (key == name) return &value;
  return nullptr;
}

// A field noted down to be set once all objects stand. The type is the name as written and serves
// the messages; the field itself is looked up in the component's real class, which may be an
// heir's.
struct FieldValue {
  Component* component;
  int line;
  std::string_view type;
  std::string name, value;
};

struct SceneData {
  std::vector<std::unique_ptr<Object>> roots;
  Settings parameters;           // with their defaults
  // Kept with their dollars unfilled. The component pointers lead into the roots above, so the two
  // must live and go together.
  std::vector<FieldValue> open;  // fields that a parameter has a say in
};
const SceneData& LoadTemplateFile(const std::string& name);

// Puts values in the place of parameters: "$text" as a whole, "$corner+5", "$palette.tab" as a part of a text.
template <class ValueOf>
std::string FillIn(std::string value, const ValueOf& valueOf) {
  // A name is made of letters alone, so a digit, a dot or a sign ends it.
  for (std::size_t at = 0; (at = value.find('$', at)) != std::string::npos;) {
    std::size_t end = at + 1;
    while (end < value.size() && std::isalpha(static_cast<unsigned char>(value[end]))) ++end;
    if (end == at + 1) {  // an amount of dollars
      ++at;
      continue;
    }
    std::string filled = valueOf(value.substr(at + 1, end - at - 1));
    // Sums are worked out one after the other: in "[$corner-5,0]" a corner of 20.5 gives
    // "[15.5,0]". If either side is no number, the sign stays as plain text.
    while (value[end] == '+' || value[end] == '-') {
      std::size_t last = value.find_first_not_of("0123456789.", end + 1);
      const auto number = ReadNumber<float>(filled), more = ReadNumber<float>(value.substr(end, last - end));
      if (!number || !more) break;
      filled = fmt::format("{}", *number + *more);
      end = last;
    }
    if (value[at - 1] == '"' && value[end] == '"') {
      // A parameter that fills a whole string replaces the quotes too, so "$size" in quotes with
      // the value 5 becomes a number, and a text doesn't end up quoted twice.
      --at, ++end;
    } else if (filled.starts_with('"')) {
      // As a part of a longer text the value must lose its own quotes, or they would end the
      // string early: a palette of "dark" turns "$palette.tab" into "dark.tab".
      filled = filled.substr(1, filled.size() - 2);
    }
    value.replace(at, end - at, filled);
    // Goes on behind what was filled in, so a dollar inside a value isn't filled by this call.
    // Make relies on it: a "$name" handed to a template stays in the field until SetField fills it
    // from this file's parameters.
    at += filled.size();
  }
  return value;
}

}  // namespace

// Makes the objects first and sets the fields then, so that a field may name what stands further down.
class SceneReader {
 public:
  static SceneData Read(const std::string& text, const std::string& file) {
    SceneReader reader;
    SceneData& made = reader.m_made;
    try {
      auto lines = ParseSceneText(text);
      // Just the lines of roots declare parameters. All are gathered before any field is set, so
      // it doesn't matter which root declares one.
      for (auto& line : lines)
        for (auto& [key, value] : line.settings)
          if (key.starts_with('$')) made.parameters.emplace_back(key.substr(1), value);
      for (auto& line : lines) {
        made.roots.push_back(Make(line, reader.m_fields));
        reader.Fill(*made.roots.back(), line);
      }
      // In the order noted: what a template's parameters set comes before the fields written out
      // below the same object, so the written ones win.
      for (auto& field : reader.m_fields) reader.SetField(field);
      for (auto& root : made.roots) CheckLinks(*root);
    } catch (const SceneError& error) {
      // Each file adds its name in front, so an error inside a template shows the chain of files
      // that led there.
      throw SceneError(file + ": " + error.what());
    }
    // A reference to a member isn't moved by itself on return, and the roots can't be copied.
    return std::move(made);
  }

 private:
  [[noreturn]] static void Fail(int line, const std::string& what) {
    throw SceneError(fmt::format("line {}: {}", line, what));
  }

  // A template's parameters are set with the fields of this file, whose objects they may name.
  static std::unique_ptr<Object> Make(const ObjectLine& line, std::vector<FieldValue>& fields) {
    // Fill deals with the parts among children itself, so a part gets here only as a root, where
    // there is no template to search.
    if (line.isPart) Fail(line.line, "\"" + line.name + "\" is part of no template here");
    if (line.templateName.empty()) {
      auto object = Object::MakeTemplate(line.name);
      // Decided before Place runs, since Place refuses anchors and sizes on an object without a
      // rectangle.
      if (std::ranges::find(line.place, "plain") == line.place.end()) object->MakeRect();
      return object;
    }
    if (!TemplateExists(line.templateName)) {
      Fail(line.line, fmt::format("{}: there is no template \"{}\"", line.name, line.templateName));
    }
    const SceneData& from = LoadTemplateFile(line.templateName);
    CopyMap copies;
    auto object = Object::CopyAsTemplate(*from.roots.front(), &copies);
    object->SetName(line.name);
    // Taken by value: the template's own list must stay as it is for the next copy.
    for (auto field : from.open) {
      bool changed = false;
      field.value = FillIn(field.value, [&](const std::string& name) {
        const std::string* given = Find(line.settings, name);
        changed |= given != nullptr;
        // The default is there: a field got onto the open list only after SetField had found each
        // of its parameters.
        return given ? *given : *Find(from.parameters, name);
      });
      // The copy already carries the values that the defaults gave the template.
      if (!changed) continue;
      // The noted pointer leads to the template's component. Without this step the template would
      // be changed instead of its copy.
      field.component = static_cast<Component*>(copies.at(field.component));
      field.line = line.line;
      fields.push_back(std::move(field));
    }
    return object;
  }

  // The one that is meant by a component's name. What a template brought may be of an heir's class: who writes
  // "+ Button click=Buy" needn't know which kind of button it is.
  static Component* FindOwn(const Object& object, const ComponentType& type, std::size_t brought) {
    // The exact class comes first, even if this file added it, so naming a component twice fills
    // the same one. Heirs count only among the first ones, those that the template brought.
    auto& all = object.GetComponents();
    for (auto& own : all)
      if (&own->GetType() == &type) return own.get();
    for (auto& own : std::span(all).first(brought))
      for (auto* base = own->GetType().base; base; base = base->base)
        if (base == &type) return own.get();
    return nullptr;
  }

  void Fill(Object& object, const ObjectLine& line) {
    Place(object, line);
    // Counted before anything is added, so that FindOwn can tell the template's components from
    // this file's.
    const std::size_t brought = object.GetComponents().size();
    for (auto& part : line.components) {
      auto* type = FindComponentType(part.name);
      if (!type || !type->make) Fail(part.line, fmt::format("{}: there is no component \"{}\"", line.name, part.name));
      Component* component = FindOwn(object, *type, brought);
      if (!component) component = object.Add(*type);
      for (auto& [name, value] : part.fields) m_fields.push_back({component, part.line, type->name, name, value});
    }
    for (auto& child : line.children) {
      if (child.isPart) {
        Object* part = object.FindChild(child.name);
        if (!part) Fail(child.line, fmt::format("{}: the template has no \"{}\"", line.name, child.name));
        Fill(*part, child);
      } else {
        Object* made = Object::AddToTemplate(object, Make(child, m_fields));
        Fill(*made, child);
      }
    }
  }

  // Goes through the words in order, then through the settings, so a later one can overrule an
  // earlier one.
  static void Place(Object& object, const ObjectLine& line) {
    struct Anchor {
      Vec2 min, max, pivot;
    };
    static const std::map<std::string, Anchor, std::less<>> kAnchors = {
        {"center", {{.5, .5}, {.5, .5}, {.5, .5}}}, {"top", {{.5, 1}, {.5, 1}, {.5, 1}}},
        {"bottom", {{.5, 0}, {.5, 0}, {.5, 0}}},    {"left", {{0, .5}, {0, .5}, {0, .5}}},
        {"right", {{1, .5}, {1, .5}, {1, .5}}},     {"top-left", {{0, 1}, {0, 1}, {0, 1}}},
        {"top-right", {{1, 1}, {1, 1}, {1, 1}}},    {"bottom-left", {{0, 0}, {0, 0}, {0, 0}}},
        {"bottom-right", {{1, 0}, {1, 0}, {1, 0}}}, {"fill", {{0, 0}, {1, 1}, {.5, .5}}},
        {"wide", {{0, .5}, {1, .5}, {.5, .5}}},     {"wide-top", {{0, 1}, {1, 1}, {.5, 1}}},
        {"wide-bottom", {{0, 0}, {1, 0}, {.5, 0}}}, {"tall", {{.5, 0}, {.5, 1}, {.5, .5}}},
        {"tall-left", {{0, 0}, {0, 1}, {0, .5}}},   {"tall-right", {{1, 0}, {1, 1}, {1, .5}}},
    };
    auto* rect = object.GetRect();
    auto complain = [&](const std::string& what) { Fail(line.line, line.name + ": " + what); };
    for (auto& word : line.place) {
      float x, y;
      // The whole word must be used up: "120x40" is a pair for 'x', "120x40px" is none. The
      // numbers count only if this returns true.
      auto isPair = [&](char between) {
        const char *begin = word.data(), *end = begin + word.size();
        auto [middle, error] = std::from_chars(begin, end, x);
        if (error != std::errc() || middle == end || *middle != between) return false;
        auto last = std::from_chars(middle + 1, end, y);
        return last.ec == std::errc() && last.ptr == end;
      };
      if (word == "plain") continue;
      if (word == "off") {
        object.SetActive(false);
      } else if (!rect) {
        complain("an object without a rectangle takes no \"" + word + "\"");
      } else if (auto anchor = kAnchors.find(word); anchor != kAnchors.end()) {
        rect->SetAnchors(anchor->second.min, anchor->second.max);
        rect->SetPivot(anchor->second.pivot);
        Vec2 stretch = anchor->second.max - anchor->second.min, size = rect->GetSizeDelta();
        // A stretched direction starts without extra size, the other keeps its own: a new
        // rectangle of 100 by 100 becomes 0 by 100 with "wide". A size for a stretched direction
        // must therefore stand after the anchor word.
        rect->SetSizeDelta({stretch.x > 0 ? 0 : size.x, stretch.y > 0 ? 0 : size.y});
      } else if (isPair(',')) {
        rect->SetAnchoredPosition({x, y});
      } else if (isPair('x')) {
        rect->SetSizeDelta({x, y});
      } else {
        complain("\"" + word + "\" says nothing about a place");
      }
    }
    const Settings* parameters = line.templateName.empty() ? nullptr : &LoadTemplateFile(line.templateName).parameters;
    for (auto& [key, value] : line.settings) {
      // Make has already used the template's parameters. One that is named like a setting of a
      // place, such as "scale", hides that setting here.
      if (key.starts_with('$') || (parameters && Find(*parameters, key))) continue;
      try {
        if (key == "scale") {
          auto scale = FromJson<Vec3>(value, JsonIn::Strict);
          object.SetScale(scale);
        } else if (key == "turn") {
          JsonIn in(value, JsonIn::Strict);
          // A single number turns about z; a list gives all three angles.
          object.SetRotation(in.IsArray() ? FromJson<Vec3>(value) : Vec3{0, 0, float(in.Real())});
        } else if (key == "at" || key == "z") {  // of objects without a rectangle, or the depth alone
          Vec3 was = object.GetLocalPosition();
          object.SetLocalPosition(key == "at" ? FromJson<Vec3>(value, JsonIn::Strict)
                                              : Vec3{was.x, was.y, FromJson<float>(value, JsonIn::Strict)});
        } else if (key == "pivot" && rect) {
          rect->SetPivot(FromJson<Vec2>(value, JsonIn::Strict));
        } else if (key == "anchors" && rect) {
          auto n = FromJson<std::vector<float>>(value, JsonIn::Strict);
          if (n.size() != 4) complain("anchors takes four numbers");
          rect->SetAnchors({n[0], n[1]}, {n[2], n[3]});
        } else {
          complain(parameters ? "neither the template nor a place has a \"" + key + "\""
                              : "there is no \"" + key + "\" of a place");
        }
      } catch (const JsonError& error) {
        complain(key + ": " + error.what());
      }
    }
  }

  void SetField(const FieldValue& set) {
    Component& component = *set.component;
    std::string where = fmt::format("{}: {}.{}", component.GetObject().GetName(), set.type, set.name);
    auto* field = component.GetType().FindField(set.name);
    if (!field) Fail(set.line, where + ": there is no such field");
    bool open = false;
    std::string value = FillIn(set.value, [&](const std::string& name) {
      const std::string* parameter = Find(m_made.parameters, name);
      if (!parameter) Fail(set.line, where + ": there is no parameter $" + name);
      open = true;
      return *parameter;
    });
    // Noted with its dollars, while the value with the defaults is set below. So the template is
    // complete in itself, and a copy can still fill in its own values.
    if (open) m_made.open.push_back(set);
    try {
      JsonIn in(value, JsonIn::Strict);
      // FindReferred and FindHandler start their search from this object.
      in.context = &component.GetObject();
      field->read(in, component);
    } catch (const JsonError& error) {
      Fail(set.line, where + ": " + error.what());
    } catch (const SceneError& error) {
      // Reading a field can load another template; its failure is told together with the field
      // that asked for it.
      Fail(set.line, where + ": " + error.what());
    }
  }

  // Must run after all fields are set. It climbs through the base classes, as each type is asked
  // for its own list of fields.
  static void CheckLinks(const Object& root) {
    root.Visit([](const Object& object) {
      for (auto& component : object.GetComponents())
        for (auto* type = &component->GetType(); type; type = type->base)
          for (auto& field : type->fields)
            if (field.isMissing(*component)) {
              throw SceneError(fmt::format("{}: {}.{} is missing", object.GetName(), type->name, field.name));
            }
    });
  }

  SceneData m_made;
  std::vector<FieldValue> m_fields;
};

std::vector<std::unique_ptr<Object>> ReadSceneText(const std::string& text, const std::string& file) {
  return SceneReader::Read(text, file).roots;
}

// ---------- files

namespace {

// A map keeps its entries in place when others are added, so references to one template last while
// further ones load.
std::map<std::string, SceneData>& Templates() {
  static std::map<std::string, SceneData> all;  // without a root while it is being loaded
  return all;
}

const SceneData& LoadTemplateFile(const std::string& name) {
  auto& all = Templates();
  if (auto found = all.find(name); found != all.end()) {
    // An entry without roots is still being read further up the call stack, so the template has
    // asked for itself.
    if (found->second.roots.empty()) throw SceneError("the template \"" + name + "\" holds itself");
    return found->second;
  }
  auto text = ReadResource("templates/" + name, {".scene"});
  if (!text) throw SceneError("there is no template \"" + name + "\"");
  // Entered before reading, as the mark by which a template that holds itself is noticed.
  auto place = all.try_emplace(name).first;
  try {
    SceneData made = SceneReader::Read(*text, "templates/" + name);
    if (made.roots.size() != 1) throw SceneError("templates/" + name + ": a template has one root");
    place->second = std::move(made);
  } catch (...) {
    // Otherwise the empty entry would stay and the next try would wrongly report that the template
    // holds itself.
    all.erase(place);
    throw;
  }
  return place->second;
}

}  // namespace

bool TemplateExists(const std::string& name) { return FindResource("templates/" + name, {".scene"}).has_value(); }

const Object& LoadTemplate(const std::string& name) { return *LoadTemplateFile(name).roots.front(); }

// Ends all references that LoadTemplate gave out; the next use reads the files anew.
void ForgetTemplates() {
  Templates().clear();
  ForgetColors();
}

bool SceneFileExists(const std::string& name) { return FindResource("scenes/" + name, {".scene"}).has_value(); }

namespace {

// Room for one scene read ahead; preparing another replaces it.
struct PreparedScene {
  std::string name;
  std::vector<std::unique_ptr<Object>> roots;
} g_prepared;

std::vector<std::unique_ptr<Object>> ReadSceneFile(const std::string& name) {
  auto text = ReadResource("scenes/" + name, {".scene"});
  if (!text) throw SceneError("there is no scene \"" + name + "\"");
  return ReadSceneText(*text, "scenes/" + name);
}

}  // namespace

const std::vector<std::unique_ptr<Object>>& PrepareSceneFile(const std::string& name) {
  g_prepared = {name, {}};
  try {
    // On a SceneError the roots stay empty, which makes LoadSceneFile read the file again and
    // throw then.
    g_prepared.roots = ReadSceneFile(name);
  } catch (const SceneError&) {  // which is told when it is loaded
  }
  return g_prepared.roots;
}

void LoadSceneFile(const std::string& name) {
  // Empties the store whatever it held; a scene prepared under another name is dropped.
  auto prepared = std::exchange(g_prepared, {});
  if (prepared.name != name || prepared.roots.empty()) prepared.roots = ReadSceneFile(name);
  // Begins only when the whole file has been read, so a faulty one leaves the active scene
  // untouched.
  for (auto& root : prepared.roots) Object::Enter(std::move(root));
}

// ---------- references

Object* FindInScope(const Object& from, std::string_view path) {
  std::string_view first = path.substr(0, path.find('/'));
  // Looks at the object itself and below it, then does the same from each parent up to the root.
  // For "Panel/Title" the Panel may lie anywhere below, but Title must be its direct child. If
  // that fails, the search goes one parent up, without trying a second Panel in the same scope.
  for (const Object* scope = &from; scope; scope = scope->GetParent()) {
    Object* found = scope->GetName() == first ? const_cast<Object*>(scope) : scope->FindChild(first);
    for (std::string_view rest = path; found && rest.find('/') != std::string_view::npos;) {
      rest.remove_prefix(rest.find('/') + 1);
      Object* next = nullptr;
      for (int i = 0; i < found->GetChildCount() && !next; ++i)
        if (found->GetChild(i)->GetName() == rest.substr(0, rest.find('/'))) next = found->GetChild(i);
      found = next;
    }
    if (found) return found;
  }
  return nullptr;
}

// What a template holds lies deeper than it seems to whoever writes a scene.
static std::string FindDeeper(const Object& from, std::string_view path) {
  // Keeps the first and last names and ignores those between. If "Panel/Title" fails but Title
  // lies in a Box, the message adds "Panel/Box/Title".
  const Object* top = FindInScope(from, path.substr(0, path.find('/')));
  const Object* found = top ? top->FindChild(path.substr(path.rfind('/') + 1)) : nullptr;
  if (!found) return "";
  std::string whole = found->GetName();
  while (found != top) found = found->GetParent(), whole = found->GetName() + "/" + whole;
  return ", but \"" + whole + "\"";
}

Object& FindReferred(JsonIn& in) {
  std::string path = in.Text();
  if (!in.context) in.Fail("only a scene file can refer to an object");
  const auto& from = *static_cast<const Object*>(in.context);
  if (Object* found = FindInScope(from, path)) return *found;
  in.Fail("there is no object \"" + path + "\"" + FindDeeper(from, path));
}

NamedHandler FindHandler(JsonIn& in) {
  std::string text = in.Text();
  auto* object = static_cast<const Object*>(in.context);
  if (!object) in.Fail("only a scene file can name a handler");
  // Without a dot, find gives npos, and adding one wraps to 0, so the name is the whole text.
  // "Shop.Buy" splits into the path "Shop" and the name "Buy".
  std::string name = text.substr(text.find('.') + 1);
  if (name.size() < text.size()) {
    object = FindInScope(*object, std::string_view(text).substr(0, text.size() - name.size() - 1));
    if (!object) in.Fail("there is no object for \"" + text + "\"");
  }
  // With a path only the object it names is asked; a bare name climbs through the parents until a
  // component handles it.
  for (; object; object = name.size() < text.size() ? nullptr : object->GetParent())
    for (auto& component : object->GetComponents())
      if (auto* handler = component->GetType().FindHandler(name)) return {component.get(), handler};
  in.Fail("nobody here handles \"" + text + "\"");
}

void JsonCodec<Template>::Read(JsonIn& in, Template& out) {
  // Null gives an empty template. A name loads the file at once, so a template with a field that
  // names itself fails here too.
  in.TakeNull() ? void(out = Template()) : void(out = Template(LoadTemplate(in.Text())));
}

}  // namespace engine

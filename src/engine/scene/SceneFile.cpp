#include "engine/scene/SceneFile.h"

#include <deque>
#include <fmt/format.h>
#include <map>

#include "engine/platform/Files.h"
#include "engine/scene/Event.h"
#include "engine/scene/SceneText.h"
#include "engine/scene/World.h"

namespace engine {

// Makes the objects first and sets the fields then, so that a field may name what stands further down.
class SceneReader {
 public:
  static std::vector<std::unique_ptr<Object>> Read(const std::string& text, const std::string& file) {
    SceneReader reader;
    std::vector<std::unique_ptr<Object>> roots;
    try {
      for (auto& line : ParseSceneText(text)) roots.push_back(reader.MakeRoot(line));
      for (auto& [component, line] : reader.m_components) SetFields(*component, *line);
      for (auto& root : roots) CheckLinks(*root);
    } catch (const SceneError& error) {
      throw SceneError(file + ": " + error.what());
    }
    return roots;
  }

 private:
  [[noreturn]] static void Fail(int line, const std::string& what) {
    throw SceneError(fmt::format("line {}: {}", line, what));
  }

  std::unique_ptr<Object> MakeRoot(const ObjectLine& line) {
    m_lines.push_back(line);  // the fields are set later from it
    const ObjectLine& kept = m_lines.back();
    auto object = Make(kept);
    Fill(*object, kept);
    return object;
  }

  static std::unique_ptr<Object> Make(const ObjectLine& line) {
    if (line.isPart) Fail(line.line, "\"" + line.name + "\" is part of no template here");
    if (line.templateName.empty()) {
      auto object = Object::MakeTemplate(line.name);
      if (std::ranges::find(line.place, "plain") == line.place.end()) object->MakeRect();
      return object;
    }
    if (!TemplateExists(line.templateName)) {
      Fail(line.line, fmt::format("{}: there is no template \"{}\"", line.name, line.templateName));
    }
    auto object = Object::CopyAsTemplate(LoadTemplate(line.templateName));
    object->SetName(line.name);
    return object;
  }

  void Fill(Object& object, const ObjectLine& line) {
    Place(object, line);
    for (auto& part : line.components) {
      auto* type = FindComponentType(part.name);
      if (!type || !type->make) Fail(part.line, fmt::format("{}: there is no component \"{}\"", line.name, part.name));
      Component* component = nullptr;
      for (auto& own : object.GetComponents())
        if (&own->GetType() == type) component = own.get();
      m_components.emplace_back(component ? component : object.Add(*type), &part);
    }
    for (auto& child : line.children) {
      if (child.isPart) {
        Object* part = object.FindChild(child.name);
        if (!part) Fail(child.line, fmt::format("{}: the template has no \"{}\"", line.name, child.name));
        Fill(*part, child);
      } else {
        Object* made = Object::AddToTemplate(object, Make(child));
        Fill(*made, child);
      }
    }
  }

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
      int end = 0;
      auto isPair = [&](const char* form) {
        return std::sscanf(word.c_str(), form, &x, &y, &end) == 2 && end == int(word.size());
      };
      if (word == "plain") continue;
      if (word == "off") {
        object.SetActive(false);
      } else if (!rect) {
        complain("an object without a rectangle takes no \"" + word + "\"");
      } else if (auto anchor = kAnchors.find(word); anchor != kAnchors.end()) {
        rect->SetAnchors(anchor->second.min, anchor->second.max);
        rect->SetPivot(anchor->second.pivot);
        if (word == "fill") rect->SetSizeDelta({0, 0});
      } else if (isPair("%f,%f%n")) {
        rect->SetAnchoredPosition({x, y});
      } else if (isPair("%fx%f%n")) {
        rect->SetSizeDelta({x, y});
      } else {
        complain("\"" + word + "\" says nothing about a place");
      }
    }
    for (auto& [key, value] : line.settings) {
      try {
        if (key == "scale") {
          auto scale = FromJson<Vec3>(value, JsonIn::Strict);
          object.SetScale(scale);
        } else if (key == "turn") {
          JsonIn in(value, JsonIn::Strict);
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
          complain("there is no \"" + key + "\" of a place");
        }
      } catch (const JsonError& error) {
        complain(key + ": " + error.what());
      }
    }
  }

  static void SetFields(Component& component, const ComponentLine& line) {
    for (auto& [name, value] : line.fields) {
      std::string where = fmt::format("{}: {}.{}", component.GetObject().GetName(), line.name, name);
      auto* field = component.GetType().FindField(name);
      if (!field) Fail(line.line, where + ": there is no such field");
      try {
        JsonIn in(value, JsonIn::Strict);
        in.context = &component.GetObject();
        field->read(in, component);
      } catch (const JsonError& error) {
        Fail(line.line, where + ": " + error.what());
      } catch (const SceneError& error) {
        Fail(line.line, where + ": " + error.what());
      }
    }
  }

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

  std::deque<ObjectLine> m_lines;
  std::vector<std::pair<Component*, const ComponentLine*>> m_components;
};

std::vector<std::unique_ptr<Object>> ReadSceneText(const std::string& text, const std::string& file) {
  return SceneReader::Read(text, file);
}

// ---------- files

namespace {

std::map<std::string, std::unique_ptr<Object>>& Templates() {
  static std::map<std::string, std::unique_ptr<Object>> all;  // none while it is being loaded
  return all;
}

}  // namespace

bool TemplateExists(const std::string& name) { return FindResource("templates/" + name, {".scene"}).has_value(); }

const Object& LoadTemplate(const std::string& name) {
  auto& all = Templates();
  if (auto found = all.find(name); found != all.end()) {
    if (!found->second) throw SceneError("the template \"" + name + "\" holds itself");
    return *found->second;
  }
  auto text = ReadResource("templates/" + name, {".scene"});
  if (!text) throw SceneError("there is no template \"" + name + "\"");
  auto place = all.emplace(name, nullptr).first;
  try {
    auto roots = ReadSceneText(*text, "templates/" + name);
    if (roots.size() != 1) throw SceneError("templates/" + name + ": a template has one root");
    place->second = std::move(roots.front());
  } catch (...) {
    all.erase(place);
    throw;
  }
  return *place->second;
}

void ForgetTemplates() { Templates().clear(); }

bool SceneFileExists(const std::string& name) { return FindResource("scenes/" + name, {".scene"}).has_value(); }

void LoadSceneFile(const std::string& name) {
  auto text = ReadResource("scenes/" + name, {".scene"});
  if (!text) throw SceneError("there is no scene \"" + name + "\"");
  for (auto& root : ReadSceneText(*text, "scenes/" + name)) Object::Enter(std::move(root));
}

// ---------- references

Object* FindInScope(const Object& from, std::string_view path) {
  std::string_view first = path.substr(0, path.find('/'));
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

Object& FindReferred(JsonIn& in) {
  std::string path = in.Text();
  if (!in.context) in.Fail("only a scene file can refer to an object");
  if (Object* found = FindInScope(*static_cast<const Object*>(in.context), path)) return *found;
  in.Fail("there is no object \"" + path + "\"");
}

NamedHandler FindHandler(JsonIn& in) {
  std::string text = in.Text();
  auto* object = static_cast<const Object*>(in.context);
  if (!object) in.Fail("only a scene file can name a handler");
  std::string name = text.substr(text.find('.') + 1);
  if (name.size() < text.size()) {
    object = FindInScope(*object, std::string_view(text).substr(0, text.size() - name.size() - 1));
    if (!object) in.Fail("there is no object for \"" + text + "\"");
  }
  for (; object; object = name.size() < text.size() ? nullptr : object->GetParent())
    for (auto& component : object->GetComponents())
      if (auto* handler = component->GetType().FindHandler(name)) return {component.get(), handler};
  in.Fail("nobody here handles \"" + text + "\"");
}

void JsonCodec<Template>::Read(JsonIn& in, Template& out) {
  in.TakeNull() ? void(out = Template()) : void(out = Template(LoadTemplate(in.Text())));
}

}  // namespace engine

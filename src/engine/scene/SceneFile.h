// Scenes and templates as files. One line is one object or one component; what is indented below belongs to it.
//
//   # The shop's front
//   Shop: fill
//     + ShopView title=Title                 # a component with its fields; a field may name an object or its component
//     Sky: fill
//       + Image sprite=stages/cove/background
//     Title: top 0,-40 900x120               # an anchor, a position (y points up) and a size
//       + Text text="Shop" size=72
//     Buy = ui/button: bottom 0,60 420x130   # a copy of a template, changed below
//       + Button click=Buy                   # a click calls the handler Buy of the nearest component that has one
//       .Label                               # the dot: a part that the template brought
//         + Text text="Buy"
//
// What a template leaves open it declares on its first line, with a default; who copies it may say otherwise there:
//
//   Button: 360x120 $text="" $palette=Blue $corner=28   # in templates/ui/button.scene
//     + Image color=$palette.base corner=$corner+5
//   Buy = ui/button: bottom 0,60 text="Buy" palette=Green
//
// After the colon: an anchor word (center is the default; top, left, bottom-right, fill, wide-top, tall-left ...), x,y
// and WxH, then, where needed: off, plain (an object without a rectangle), pivot=x,y scale=s turn=degrees z=n
// anchors=x0,y0,x1,y1. Values: a word, "a text", a number, 1,2,3, [a, b], #RRGGBB or a named colour (Colors.h);
// `field` alone is true, `!field` false. Fields that a file leaves out keep the default of the class or the template.
//
// What is misspelt, of a wrong type, or a link that is missing is refused with file, line, object and field.
#pragma once
#include <memory>
#include <stdexcept>
#include <string>

#include "engine/scene/Object.h"

namespace engine {

struct SceneError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The root of templates/<name>.scene, loaded once and shared. Copy it with Object::Copy.
const Object& LoadTemplate(const std::string& name);
bool TemplateExists(const std::string& name);
// Templates and named colours are read anew when they are next asked for.
void ForgetTemplates();

bool SceneFileExists(const std::string& name);
// Puts the objects of scenes/<name>.scene into the active scene.
void LoadSceneFile(const std::string& name);
// Makes them before they are needed, for a look at what they are going to show; none when the file is damaged.
const std::vector<std::unique_ptr<Object>>& PrepareSceneFile(const std::string& name);

// The same from a text; `file` is for the complaints.
std::vector<std::unique_ptr<Object>> ReadSceneText(const std::string& text, const std::string& file);

// A field that names a template.
class Template {
 public:
  Template() = default;
  Template(const Object& root) : m_root(&root) {}
  explicit operator bool() const { return m_root; }
  const Object& operator*() const { return *m_root; }
  const Object* operator->() const { return m_root; }

 private:
  const Object* m_root = nullptr;
};

// A handle that a scene file must set.
template <class T>
class Linked : public Handle<T> {
 public:
  using Handle<T>::Handle;
};
template <class T>
struct Relinker<Linked<T>> : Relinker<Handle<T>> {};
template <class T>
constexpr bool kMustBeLinked<Linked<T>> = true;

// ---------- how fields that refer to something are read
// Looks for a name as a reader of the file would: below the object first, then below its parent, and so on.
// "Panel/Title" is the Title right below the nearest Panel.
Object* FindInScope(const Object& from, std::string_view path);
Object& FindReferred(JsonIn& in);  // by the text that comes next; fails when there is none

template <class T>
struct JsonCodec<Handle<T>> {
  static void Read(JsonIn& in, Handle<T>& out) {
    if (in.TakeNull()) return void(out = nullptr);
    Object& object = FindReferred(in);
    if constexpr (std::is_same_v<T, Object>) {
      out = &object;
    } else {
      out = object.Get<T>();
      if (!out) in.Fail("\"" + object.GetName() + "\" has no such component");
    }
  }
};
template <class T>
struct JsonCodec<Linked<T>> : JsonCodec<Handle<T>> {};
template <>
struct JsonCodec<Template> {
  static void Read(JsonIn& in, Template& out);
};

}  // namespace engine

// What an object can do. A component lists its fields once, in its source file; scene files set them and copies take
// them over.
//
//   class Lamp : public engine::Component {
//     COMPONENT(Lamp, engine::Component)
//     HANDLERS(Lamp, Toggle)               // in a scene file: + Button click=Toggle
//    public:
//     void Toggle();
//    protected:
//     void OnWake() override;
//     engine::Color m_color;
//     engine::Handle<engine::Object> m_bulb;
//   };
//
//   COMPONENT_FIELDS(Lamp, m_color, m_bulb)   // in Lamp.cpp; in a scene file: + Lamp color=#FFCC00 bulb=Bulb
#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/ForEach.h"
#include "engine/base/Living.h"
#include "engine/base/Record.h"

namespace engine {

class Component;
class Object;

// From what was copied to its copy.
using CopyMap = std::unordered_map<const Living*, Living*>;

struct ComponentField {
  std::string name;
  void (*read)(JsonIn&, Component&);
  void (*copy)(const Component& from, Component& to);
  void (*relink)(Component&, const CopyMap&);  // lets references inside a copied tree point into the copy
  bool (*isMissing)(const Component&);         // a link that every scene file must set
  float* (*number)(Component&);                // for animators; none when the field is no float
};
struct ComponentHandler {
  std::string_view name;
  void (*call)(Component&);
};
struct ComponentType {
  std::string_view name;
  const ComponentType* base;
  std::unique_ptr<Component> (*make)();  // none when the class is abstract
  std::vector<ComponentField> fields;
  std::span<const ComponentHandler> handlers;
  unsigned frameHooks;  // bits by FrameHook

  const ComponentField* FindField(std::string_view wanted) const;  // its own, then those of its base
  const ComponentHandler* FindHandler(std::string_view wanted) const;
};

enum FrameHook : unsigned { kEarlyFrame = 1, kFrame = 2, kAnimate = 4, kLateFrame = 8 };

class Component : public Living {
 public:
  Object& GetObject() const { return *m_object; }
  Object* operator->() const { return m_object; }  // component->SetActive(false) reads like its object
  bool IsEnabled() const { return m_enabled; }     // its own switch
  void SetEnabled(bool enabled);
  bool IsRunning() const { return m_running; }  // woken, switched on, and so is every parent

  virtual const ComponentType& GetType() const = 0;

 protected:
  // Every hook is guarded: what one throws is logged and stops no other.
  virtual void OnWake() {}    // once, at the first switching-on; parents before children
  virtual void OnEnable() {}  // at every switching-on
  virtual void OnDisable() {}
  virtual void OnStart() {}                        // once, before the first frame hook
  virtual void OnEarlyFrame(float /*seconds*/) {}  // the game object's services, before everybody else
  virtual void OnFrame(float /*seconds*/) {}
  virtual void OnAnimate(float /*seconds*/) {}  // animators and particles
  virtual void OnLateFrame(float /*seconds*/) {}
  virtual void OnPause(bool /*paused*/) {}
  virtual void OnQuit() {}
  virtual void OnDestroy() {}  // only if it had woken

  static std::span<const ComponentHandler> StaticHandlers() { return {}; }

 private:
  friend class Object;
  friend class World;
  Object* m_object = nullptr;
  bool m_enabled = true, m_woken = false, m_running = false, m_started = false, m_listed = false;
};

// All that a scene file can name.
bool RegisterComponent(const ComponentType& (*type)());
const ComponentType* FindComponentType(std::string_view name);
std::vector<const ComponentType*> AllComponentTypes();

// How a field's references follow a copy. Most fields have none.
template <class T>
struct Relinker {
  static void Relink(T&, const CopyMap&) {}
};
template <class T>
constexpr bool kMustBeLinked = false;
template <class T>
struct Relinker<Handle<T>> {
  static void Relink(Handle<T>& handle, const CopyMap& map) {
    if (auto found = map.find(handle.Get()); found != map.end()) handle = static_cast<T*>(found->second);
  }
};
template <class T>
struct Relinker<std::vector<T>> {
  static void Relink(std::vector<T>& list, const CopyMap& map) {
    if constexpr (!std::is_same_v<T, bool>)
      for (T& element : list) Relinker<T>::Relink(element, map);
  }
};

template <class Self, auto Member>
ComponentField MakeComponentField(std::string_view name) {
  if (name.starts_with("m_")) name.remove_prefix(2);
  return {std::string(name),
          [](JsonIn& in, Component& to) { ReadJson(in, static_cast<Self&>(to).*Member); },
          [](const Component& from, Component& to) {
            static_cast<Self&>(to).*Member = static_cast<const Self&>(from).*Member;
          },
          [](Component& in, const CopyMap& map) {
            auto& field = static_cast<Self&>(in).*Member;
            Relinker<std::remove_reference_t<decltype(field)>>::Relink(field, map);
          },
          [](const Component& in) {
            auto& field = static_cast<const Self&>(in).*Member;
            if constexpr (kMustBeLinked<std::remove_cvref_t<decltype(field)>>) return !field;
            return false;
          },
          [](Component& in) -> float* {
            auto& field = static_cast<Self&>(in).*Member;
            if constexpr (std::is_same_v<std::remove_reference_t<decltype(field)>, float>) return &field;
            return nullptr;
          }};
}
template <class Self>
std::unique_ptr<Component> (*ComponentMaker())() {
  if constexpr (std::is_abstract_v<Self>) {
    return nullptr;
  } else {
    return [] { return std::unique_ptr<Component>(std::make_unique<Self>()); };
  }
}

#define COMPONENT_FIELD_(field) engine::MakeComponentField<Self, &Self::NAME_MEMBER(field)>(NAME_TEXT(field)),
#define COMPONENT_HOOK_(hook, bit) \
  (std::is_same_v<decltype(&Self::hook), void (engine::Component::*)(float)> ? 0u : bit)
#define COMPONENT_TYPE_(Type, ...)                                                                            \
  {                                                                                                           \
    using Self = Type;                                                                                        \
    static const engine::ComponentType type{                                                                  \
        #Type,                                                                                                \
        engine::BaseTypeOf<Self::ComponentBase>(),                                                            \
        engine::ComponentMaker<Self>(),                                                                       \
        {FOR_EACH(COMPONENT_FIELD_, __VA_ARGS__)},                                                            \
        Self::StaticHandlers(),                                                                               \
        COMPONENT_HOOK_(OnEarlyFrame, engine::kEarlyFrame) | COMPONENT_HOOK_(OnFrame, engine::kFrame) |       \
            COMPONENT_HOOK_(OnAnimate, engine::kAnimate) | COMPONENT_HOOK_(OnLateFrame, engine::kLateFrame)}; \
    return type;                                                                                              \
  }
#define COMPONENT(Type, Base)                                                          \
 public:                                                                               \
  using ComponentBase = Base;                                                          \
  static const engine::ComponentType& StaticType();                                    \
  const engine::ComponentType& GetType() const override { return Type::StaticType(); } \
                                                                                       \
 private:                                                                              \
  static const bool s_registered;
#define COMPONENT_FIELDS(Type, ...)                                                                                  \
  const engine::ComponentType& Type::StaticType() COMPONENT_TYPE_(Type, __VA_ARGS__) const bool Type::s_registered = \
      engine::RegisterComponent(&Type::StaticType);

// Both at once, for a class that stands in a single source file, as those of tests do.
#define COMPONENT_HERE(Type, Base, ...)                                                                            \
 public:                                                                                                           \
  using ComponentBase = Base;                                                                                      \
  static const engine::ComponentType& StaticType() COMPONENT_TYPE_(Type, __VA_ARGS__) const engine::ComponentType& \
  GetType() const override {                                                                                       \
    return StaticType();                                                                                           \
  }                                                                                                                \
                                                                                                                   \
 private:                                                                                                          \
  inline static const bool s_registered = engine::RegisterComponent(&StaticType);

#define COMPONENT_HANDLER_(handler) \
  engine::ComponentHandler{#handler, [](engine::Component& on) { static_cast<Self&>(on).handler(); }},
#define HANDLERS(Type, ...)                                                                                            \
 protected:                                                                                                            \
  static std::span<const engine::ComponentHandler> StaticHandlers() {                                                  \
    using Self = Type;                                                                                                 \
    static const auto handlers = std::to_array<engine::ComponentHandler>({FOR_EACH(COMPONENT_HANDLER_, __VA_ARGS__)}); \
    return handlers;                                                                                                   \
  }                                                                                                                    \
                                                                                                                       \
 private:

template <class Base>
const ComponentType* BaseTypeOf() {
  if constexpr (std::is_same_v<Base, Component>) {
    return nullptr;
  } else {
    return &Base::StaticType();
  }
}

}  // namespace engine

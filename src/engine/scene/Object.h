// The things of a scene: a tree of objects, each with a place, a switch and components. The parent owns; everybody else
// holds handles. A destroyed object reads as absent at once, its memory goes at the end of the frame.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Geometry.h"

namespace engine {

class RectTransform;
class Scene;
class World;

class Object final : public Living {
 public:
  // A new object in the active scene, or below a parent. Switched on.
  static Object* Make(std::string name, Object* parent = nullptr);
  // One that no scene holds: the root of a template. It never wakes.
  static std::unique_ptr<Object> MakeTemplate(std::string name);
  // A deep copy with its local place kept; references inside point into the copy. A switched-on copy below a running
  // parent wakes before this returns. Without a parent it goes to the active scene.
  static Object* Copy(const Object& original, Object* parent = nullptr, bool asFirstSibling = false);
  template <class T>
  static T* Copy(const T& original, Object* parent = nullptr) {  // of the whole object that carries the component
    return Copy(original.GetObject(), parent)->template Get<T>();
  }

  // For those who read scene files.
  static std::unique_ptr<Object> CopyAsTemplate(const Object& original, CopyMap* copies = nullptr);
  static Object* AddToTemplate(Object& parent, std::unique_ptr<Object> child);
  static Object* Enter(std::unique_ptr<Object> root);  // into the active scene

  // Destroys the whole subtree, at once or after some seconds of game time. Twice does no harm.
  void Destroy();
  void DestroyAfter(float seconds);

  const std::string& GetName() const { return m_name; }
  void SetName(std::string name) { m_name = std::move(name); }

  // ---------- the tree; later siblings are drawn over earlier ones and touched first
  Object* GetParent() const { return m_parent; }
  void SetParent(Object* parent, bool keepWorldPlace = false);  // as the last child; none: a root of its scene
  int GetChildCount() const { return int(m_children.size()); }
  Object* GetChild(int index) const { return m_children.at(index).get(); }
  int GetSiblingIndex() const;
  void SetSiblingIndex(int index);  // held within the siblings
  void MoveToFront() { SetSiblingIndex(1 << 30); }
  bool IsWithin(const Object* ancestor) const;
  Object* FindChild(std::string_view name) const;  // anywhere below, the nearest first
  Scene* GetScene() const;

  // ---------- the switch
  void SetActive(bool active);
  bool IsActive() const { return m_active; }    // its own switch
  bool IsRunning() const { return m_running; }  // and every parent's, in a running scene

  // ---------- components, also those of a class's heirs; none when there is none
  template <class T>
  T* Get() const {
    for (auto& component : m_components)
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
  }
  template <class T>
  T* GetInChildren() const {  // itself included, switched-off ones too
    if (T* found = Get<T>()) return found;
    for (auto& child : m_children)
      if (T* found = child->GetInChildren<T>()) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAllInChildren() const {
    std::vector<T*> all;
    Visit([&](const Object& object) {
      for (auto& component : object.m_components)
        if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
    });
    return all;
  }
  template <class T>
  T* GetInParents() const {  // itself included
    for (const Object* object = this; object; object = object->m_parent)
      if (T* found = object->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  T* Add() {
    return static_cast<T*>(Add(T::StaticType()));
  }
  Component* Add(const ComponentType& type);
  void Remove(Component* component);  // its memory too goes at the end of the frame
  const std::vector<std::unique_ptr<Component>>& GetComponents() const { return m_components; }

  // ---------- its place in space
  Vec3 GetLocalPosition() const;  // of the pivot, seen from the parent's pivot
  void SetLocalPosition(Vec3 position);
  Vec3 GetRotation() const { return m_rotation; }  // degrees, each from 0 to below 360
  void SetRotation(Vec3 degrees);
  Vec3 GetScale() const { return m_scale; }
  void SetScale(Vec3 scale);
  Vec3 GetPosition() const { return GetWorldMatrix().origin; }  // in the world
  void SetPosition(Vec3 world);
  const Matrix& GetWorldMatrix() const;
  Vec3 ToWorld(Vec3 local) const { return GetWorldMatrix() * local; }
  Vec3 ToLocal(Vec3 world) const { return GetWorldMatrix().Inverse() * world; }

  // For what takes more or less room than before; whoever arranges it and its neighbours does so again.
  void MarkForArranging() const;

  RectTransform* GetRect() const { return m_rect.get(); }  // none on an object that is not laid out
  RectTransform& MakeRect();

  template <class Call>
  void Visit(const Call& call) const {  // itself first, then its children
    call(*this);
    for (auto& child : m_children) child->Visit(call);
  }

 private:
  friend class Arranger;
  friend class Component;
  friend class RectTransform;
  friend class World;
  friend class Scene;
  explicit Object(std::string name) : m_name(std::move(name)) {}
  std::unique_ptr<Object> CopyTree(CopyMap& map) const;
  std::vector<std::unique_ptr<Object>>& Siblings() const;
  std::unique_ptr<Object> Detach();
  void Adopt(std::unique_ptr<Object> child, bool first);
  void UpdateRunning();  // wakes, enables or disables, after the switch or the parent changed
  void Run();
  void RunComponents();
  void Halt();
  void End();                              // destroy hooks and handles of the whole subtree
  void Moved(bool resized = false) const;  // what was worked out of its place no longer holds, down the tree

  std::string m_name;
  Object* m_parent = nullptr;
  Scene* m_scene = nullptr;  // of a root
  std::vector<std::unique_ptr<Object>> m_children;
  std::vector<std::unique_ptr<Component>> m_components;
  std::unique_ptr<RectTransform> m_rect;
  bool m_active = true, m_running = false, m_gone = false;
  int m_arrangers = 0;  // of its components

  Vec3 m_position, m_rotation, m_scale{1, 1, 1};
  mutable Matrix m_world;
  mutable bool m_worldKnown = false;
};

// The place of an object that is laid out on a screen: a rectangle held by anchors in its parent's.
class RectTransform {
 public:
  explicit RectTransform(Object& object) : m_object(object) {}

  // Shares of the parent's rectangle, from its lower left corner.
  Vec2 GetAnchorMin() const { return m_anchorMin; }
  Vec2 GetAnchorMax() const { return m_anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);
  void SetAnchorMax(Vec2 max) { SetAnchors(m_anchorMin, max); }
  Vec2 GetPivot() const { return m_pivot; }  // a share of its own rectangle
  void SetPivot(Vec2 pivot);
  Vec2 GetAnchoredPosition() const;  // of the pivot, seen from the anchors
  void SetAnchoredPosition(Vec2 position);
  Vec2 GetSizeDelta() const;  // what it is larger than the space between its anchors
  void SetSizeDelta(Vec2 delta);
  void SetSize(Vec2 size);  // whatever the anchors

  // Laid out first if need be; seen from its own pivot.
  engine::Rect GetRect() const;
  Vec2 GetSize() const;
  float GetWidth() const { return GetSize().x; }
  float GetHeight() const { return GetSize().y; }

 private:
  friend class Object;
  Vec2 PivotInParent() const;  // without the anchored position
  Object& m_object;
  Vec2 m_anchorMin{0.5f, 0.5f}, m_anchorMax{0.5f, 0.5f}, m_pivot{0.5f, 0.5f}, m_position, m_sizeDelta{100, 100};
  mutable Vec2 m_size;
  mutable bool m_sizeKnown = false;
};

}  // namespace engine

/*
 * Finds the object and component behind a property's name and moves the value there on top of its
 * rest. After each Move the value is read back and kept in m_written; if something else stands
 * there the next time, others have set it, and it becomes the new rest. Move, GetRest and Release
 * all rely on this comparison, so nothing may be written for the animator without going through
 * Move.
 */
#include "engine/motion/MovedProperty.h"

#include <stdexcept>

#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

MotionValue FromVec3(Vec3 v) { return {{v.x, v.y, v.z}, {}}; }

// Base types count too, so "Graphic" finds any component derived from it. With several that fit,
// the first in the object's order is taken.
Component* FindComponent(const Object& object, std::string_view name) {
  for (auto& component : object.GetComponents())
    for (auto* type = &component->GetType(); type; type = type->base)
      if (type->name == name) return component.get();
  throw std::invalid_argument("\"" + object.GetName() + "\" has no " + std::string(name));
}

}  // namespace

MovedProperty::MovedProperty(const Object& root, const PropertyName& name) : m_kind(name.kind) {
  const Object* object = name.object.empty() ? &root : root.FindChild(name.object);
  if (!object) throw std::invalid_argument("there is no \"" + name.object + "\" below \"" + root.GetName() + "\"");
  // The root comes as const so that Check can be used on objects that are merely looked at; Write
  // needs to change them.
  m_object = const_cast<Object*>(object);
  switch (m_kind) {
    case Movable::alpha:
      // May be none: alpha then reads as 1, and Write adds the group when it is first needed.
      m_component = object->Get<CanvasGroup>();
      break;
    case Movable::color:
      m_component = FindComponent(*object, "Graphic");
      break;
    case Movable::sprite:
      m_component = FindComponent(*object, "Image");
      break;
    case Movable::number: {
      m_component = FindComponent(*object, name.component);
      auto* field = m_component->GetType().FindField(name.field);
      // Points into the component itself, so it may be used only while m_component still exists.
      // The public methods ask Exists before they read it.
      if (field) m_number = field->number(*m_component);
      if (!m_number) throw std::invalid_argument(name.component + " has no number \"" + name.field + "\"");
      break;
    }
    default:
      break;
  }
}

bool MovedProperty::Exists() const {
  bool needsComponent = m_kind == Movable::color || m_kind == Movable::sprite || m_kind == Movable::number;
  return m_object && (m_component || !needsComponent);
}

MotionValue MovedProperty::Read() const {
  Component* component = m_component.Get();
  switch (m_kind) {
    case Movable::position:
      // Seen from its anchors, so that a parent of another size changes nothing.
      if (auto* rect = m_object->GetRect()) return {{rect->GetAnchoredPosition().x, rect->GetAnchoredPosition().y}, {}};
      return FromVec3(m_object->GetLocalPosition());
    case Movable::rotation:
      return FromVec3(m_object->GetRotation());
    case Movable::scale:
      return FromVec3(m_object->GetScale());
    case Movable::alpha:
      return {{component ? static_cast<CanvasGroup*>(component)->GetAlpha() : 1}, {}};
    case Movable::color: {
      Color color = static_cast<Graphic*>(component)->GetColor();
      return {{color.r, color.g, color.b, color.a}, {}};
    }
    case Movable::sprite:
      return {{}, static_cast<Image*>(component)->GetSprite()};
    case Movable::active:
      return {{float(m_object->IsActive())}, {}};
    case Movable::number:
      return {{*m_number}, {}};
  }
  return {};
}

void MovedProperty::Write(const MotionValue& value) {
  auto& n = value.numbers;
  switch (m_kind) {
    case Movable::position:
      if (auto* rect = m_object->GetRect()) return rect->SetAnchoredPosition({n[0], n[1]});
      return m_object->SetLocalPosition({n[0], n[1], n[2]});
    case Movable::rotation:
      return m_object->SetRotation({n[0], n[1], n[2]});
    case Movable::scale:
      return m_object->SetScale({n[0], n[1], n[2]});
    case Movable::alpha:
      // Full alpha looks the same without a group, so none is added for it.
      if (!m_component && n[0] == 1) return;
      if (!m_component) m_component = m_object->Add<CanvasGroup>();
      return static_cast<CanvasGroup*>(m_component.Get())->SetAlpha(n[0]);
    case Movable::color:
      return static_cast<Graphic*>(m_component.Get())->SetColor({n[0], n[1], n[2], n[3]});
    case Movable::sprite:
      return static_cast<Image*>(m_component.Get())->SetSprite(value.sprite);
    case Movable::active:
      return m_object->SetActive(n[0] >= 0.5f);
    case Movable::number:
      // An unchanged number causes no new painting. A changed one bypasses the component's
      // setters, so a graphic has to be marked here, and for other components the world is told.
      if (std::exchange(*m_number, n[0]) == n[0]) return;
      if (auto* graphic = dynamic_cast<Graphic*>(m_component.Get())) return graphic->MarkForRebuilding();
      return World::NoteChange();
  }
}

// Gives the value that changes nothing when passed to Move: 0 where it is added, 1 where it is
// multiplied. Where it replaces, that is the present value if others have set it, otherwise
// m_rest, because what stands there then is the animator's own.
MotionValue MovedProperty::GetRest() {
  if (Adds()) return {};
  if (Multiplies()) return {{1, 1, 1, 1}, {}};
  if (!Exists()) return {};
  if (auto now = Read(); !m_written || now != *m_written) return now;
  return m_rest;
}

void MovedProperty::Move(const MotionValue& value) {
  if (!Exists()) return;
  // Say scale was put at 2: Move(0.5) writes 1 and keeps 2 as the rest. The next Move(1) finds 1
  // as written and goes back to 2. Had someone set 3 meanwhile, 3 would be the rest and the
  // result.
  if (auto now = Read(); !m_written || now != *m_written) m_rest = now;
  MotionValue wanted = value;
  for (std::size_t i = 0; i < 4; ++i) {
    if (Adds()) wanted.numbers[i] += m_rest.numbers[i];
    if (Multiplies()) wanted.numbers[i] *= m_rest.numbers[i];
  }
  Write(wanted);
  // The comparison is exact: if the wanted number were kept instead, any rounding by the setter
  // would pass for a change by others and shift the rest with every Move.
  if (Exists()) m_written = Read();  // as it was taken, such as an angle within one turn
}

void MovedProperty::Release() {
  // What others have set since the last Move is left alone. Forgetting m_written makes the next
  // Move take its rest afresh.
  if (m_written && Exists() && Read() == *m_written) Write(m_rest);
  m_written.reset();
}

}  // namespace engine

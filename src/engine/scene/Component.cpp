/*
 * Keeps the registry of component types, finds types, fields and handlers by name, and switches
 * single components on and off. Registration stores a function only; the type behind it is built
 * when first asked for.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace engine {
namespace {
auto& TypeMakers() {
  static std::vector<const ComponentType& (*)()> makers;  // filled before main() starts
  return makers;
}
}  // namespace

bool RegisterComponent(const ComponentType& (*type)()) {
  TypeMakers().push_back(type);
  return true;
}

std::vector<const ComponentType*> AllComponentTypes() {
  std::vector<const ComponentType*> all;
  for (auto* make : TypeMakers()) all.push_back(&make());
  return all;
}

const ComponentType* FindComponentType(std::string_view name) {
  // Built once, at the first call: a type registered later is not found here. Of two types with
  // one name, the one registered last wins.
  static const auto byName = [] {
    std::unordered_map<std::string_view, const ComponentType*> map;
    for (auto* type : AllComponentTypes()) map[type->name] = type;
    return map;
  }();
  auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second;
}

const ComponentField* ComponentType::FindField(std::string_view wanted) const {
  for (auto* type = this; type; type = type->base)
    for (auto& field : type->fields)
      if (field.name == wanted) return &field;
  return nullptr;
}

const ComponentHandler* ComponentType::FindHandler(std::string_view wanted) const {
  for (auto* type = this; type; type = type->base)
    for (auto& handler : type->handlers)
      if (handler.name == wanted) return &handler;
  return nullptr;
}

void Component::SetEnabled(bool enabled) {
  if (m_enabled == enabled) return;
  m_enabled = enabled;
  World::NoteTreeChange();
  // Below an object that doesn't run this calls nothing; the object's Run picks the component up
  // later.
  if (enabled) {
    if (m_object->IsRunning()) m_object->RunComponents();
  } else if (std::exchange(m_running, false)) {
    // m_running is already false here, so the hook sees a stopped component and can't be called
    // twice.
    Guard(GetType().name, [&] { OnDisable(); });
  }
}

}  // namespace engine

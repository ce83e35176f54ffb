// The base of every service. A service never drives itself: the core calls it, one service after the other.
#pragma once
#include <string>
#include <typeinfo>

#include "engine/base/Living.h"

class VexoController : public engine::Living {
 public:
  virtual void Initialize() { m_bInitialized = true; }
  virtual bool LoadContent() { return true; }
  virtual void Update(float /*deltaTime*/) {}  // the frame's scaled time in seconds
  virtual void Cleanup() { m_bInitialized = false; }
  virtual void OnDataUpdated() {}

  bool m_bInitialized = false;
};

// The full name of an object's own type, namespaces joined by dots.
std::string TypeName(const std::type_info& type);
inline std::string TypeName(const VexoController& controller) { return TypeName(typeid(controller)); }

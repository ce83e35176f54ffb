// What a control tells: code listens with AddListener, a scene file names a handler ("click=Play").
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/SceneFile.h"

namespace engine {

// A handler that a scene file named, on the component that has it.
struct NamedHandler {
  Handle<Component> component;
  const ComponentHandler* handler = nullptr;
};
NamedHandler FindHandler(JsonIn& in);  // "Play", or "Screen.Play" to say on which object; fails when there is none

template <class... Args>
class Event {
 public:
  using Listener = std::function<void(Args...)>;

  // The number removes the listener again.
  int AddListener(Listener listener) {
    m_listeners.push_back({++m_last, std::move(listener)});
    return m_last;
  }
  void RemoveListener(int number) {
    std::erase_if(m_listeners, [&](auto& own) { return own.first == number; });
  }

  // A listener that fails is logged and stops no other; all that listened at the start are called.
  void Raise(Args... args) const {
    for (auto& [component, handler] : std::vector(m_named))
      if (component) Guard("event", [&] { handler->call(*component); });
    for (auto& [number, listener] : std::vector(m_listeners)) Guard("event", [&] { listener(args...); });
  }

 private:
  friend struct JsonCodec<Event>;
  friend struct Relinker<Event>;
  std::vector<NamedHandler> m_named;
  std::vector<std::pair<int, Listener>> m_listeners;
  int m_last = 0;
};

template <class... Args>
struct JsonCodec<Event<Args...>> {
  static void Read(JsonIn& in, Event<Args...>& out) {
    out.m_named.clear();
    if (in.TakeNull()) return;
    if (!in.IsArray()) return out.m_named.push_back(FindHandler(in));
    in.BeginArray();
    while (in.NextElement()) out.m_named.push_back(FindHandler(in));
  }
};
template <class... Args>
struct Relinker<Event<Args...>> {
  // What code listens to at the original does not belong to the copy.
  static void Relink(Event<Args...>& event, const CopyMap& map) {
    event.m_listeners.clear();
    for (auto& named : event.m_named) Relinker<Handle<Component>>::Relink(named.component, map);
  }
};

}  // namespace engine

// Components that write down what happens to them.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Event.h"
#include "engine/scene/World.h"

// Shared by all probes, so the order of its lines is the order of calls across objects.
inline std::vector<std::string> g_told;

class Probe : public engine::Component {
  COMPONENT_HERE(Probe, engine::Component, m_number, m_friend, m_other, m_list, m_color, m_pressed)
  HANDLERS(Probe, Press)
 public:
  // An empty one is skipped, since calling it would throw. Each runs after its probe has told the
  // event, so whatever it causes comes later in the list.
  std::function<void()> whenWoken, eachFrame, whenDestroyed;
  int m_number = 7;
  engine::Handle<engine::Object> m_friend;
  engine::Handle<Probe> m_other;
  std::vector<engine::Handle<Probe>> m_list;
  engine::Color m_color;
  engine::Event<> m_pressed;
  void Press() { Tell("press"); }

 protected:
  void OnWake() override {
    Tell("wake");
    if (whenWoken) whenWoken();
  }
  void OnEnable() override { Tell("enable"); }
  void OnDisable() override { Tell("disable"); }
  void OnStart() override { Tell("start"); }
  void OnFrame(float) override {
    Tell("frame");
    if (eachFrame) eachFrame();
  }
  void OnDestroy() override {
    Tell("destroy");
    if (whenDestroyed) whenDestroyed();
  }

 private:
  void Tell(const char* what) { g_told.push_back(GetObject().GetName() + " " + what); }
};

// Switches its own object off when it first wakes, as views do.
class ShyProbe : public Probe {
  COMPONENT_HERE(ShyProbe, Probe)
 protected:
  void OnWake() override {
    // Comes first so that "wake" is told, and whenWoken run, before the object is switched off.
    Probe::OnWake();
    GetObject().SetActive(false);
  }
};

class NeedsLink : public engine::Component {
  COMPONENT_HERE(NeedsLink, engine::Component, m_title)
 public:
  engine::Linked<Probe> m_title;
};

// Hands the list over and leaves it empty, so the next call returns only what was told since.
inline std::vector<std::string> TakeTold() { return std::exchange(g_told, {}); }

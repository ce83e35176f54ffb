// What one screen hands to the next.
#pragma once
#include <any>
#include <map>
#include <string>
#include <utility>

using SceneParameters = std::map<std::string, std::any>;

// The usual way to say in which state a screen is to open; it travels under "sceneState".
struct CasualSceneState {
  explicit CasualSceneState(int state, SceneParameters stateData = {})
      : m_state(state), m_stateData(std::move(stateData)) {}
  int m_state;  // the screens agree on its meaning
  SceneParameters m_stateData;
};

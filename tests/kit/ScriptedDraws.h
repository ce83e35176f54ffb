// The game's random draws, one after the other, for as long as this lives. A test may ask whether all were taken.
#pragma once
#include "engine/base/Random.h"

class ScriptedDraws {
 public:
  ScriptedDraws(std::initializer_list<double> draws) : m_draws(draws) { engine::SetTheRandom(&m_draws); }
  ~ScriptedDraws() { engine::SetTheRandom(nullptr); }
  ScriptedDraws(const ScriptedDraws&) = delete;
  ScriptedDraws& operator=(const ScriptedDraws&) = delete;
  std::size_t Left() const { return m_draws.Left(); }

 private:
  engine::ScriptedRandom m_draws;
};

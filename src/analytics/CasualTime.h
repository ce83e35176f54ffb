// The clock of the game's events: the server's time, as soon as it is known.
#pragma once
#include "analytics/delivery/Tallix.h"
#include "core/CasualGame.h"

class CasualTime : public Tallix::TallixTime {
 public:
  explicit CasualTime(engine::Handle<CasualGame> game) : m_game(std::move(game)) {}
  engine::DateTime GetDateTime() const override;
  bool IsTimeAccurate() const override;

 private:
  const engine::Handle<CasualGame> m_game;
};

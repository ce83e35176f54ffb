#pragma once
#include <memory>

#include "stages/jackpots/Jackpot.h"
#include "ui/colors/ColorHelper.h"

// A jackpot as one round sees it: worth what the highest bet would win, and out of reach below some bet.
class GameJackpot {
 public:
  GameJackpot(std::shared_ptr<Jackpot> source, bool isLocked, int maxBetPerRound)
      : m_source(std::move(source)), m_bIsLocked(isLocked), m_maxBetPerRound(maxBetPerRound) {}

  engine::Color Color() const { return ColorHelper::HexToRGB(m_source->m_jackpot->color); }
  int JackpotIndex() const { return m_source->JackpotIndex(); }
  const std::string& Name() const { return m_source->m_jackpot->name; }
  int GetCurrentValue() const { return m_source->GetCurrentJackpotValue(m_maxBetPerRound); }
  bool IsLocked() const { return m_bIsLocked; }

 private:
  std::shared_ptr<Jackpot> m_source;
  bool m_bIsLocked;
  int m_maxBetPerRound;
};

#pragma once
#include "economy/signals/Signal.h"

// A round is over and paid. Of its bonus game, only the pieces are told, by a signal of their own and without coins.
struct GameFinishedSignal : Signal {
  GameFinishedSignal(std::string stageCompleted, int coinsEarned, int commonMasteryEarned, int uncommonMasteryEarned,
                     int rareMasteryEarned, int epicMasteryEarned, int legendaryMasteryEarned)
      : m_stageCompleted(std::move(stageCompleted)),
        m_coinsEarned(coinsEarned),
        m_commonMasteryEarned(commonMasteryEarned),
        m_uncommonMasteryEarned(uncommonMasteryEarned),
        m_rareMasteryEarned(rareMasteryEarned),
        m_epicMasteryEarned(epicMasteryEarned),
        m_legendaryMasteryEarned(legendaryMasteryEarned) {}
  const std::string m_stageCompleted;
  const int m_coinsEarned;
  // Pieces of the stage's mastery, by their rarity.
  const int m_commonMasteryEarned, m_uncommonMasteryEarned, m_rareMasteryEarned, m_epicMasteryEarned,
      m_legendaryMasteryEarned;
};

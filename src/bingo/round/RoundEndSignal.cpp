/*
 * Sums up a whole round as one signal: its stage, its coins without those of the bonus game, and
 * its mastery pieces by rarity. The pieces come from the progress data that the payout fills, so
 * before it they are all 0. Unlike TellWinnings, it gives full totals and leaves the round
 * unchanged.
 */
#include "bingo/round/RoundEndSignal.h"

#include <array>

#include "bingo/round/LMGameSummaryData.h"

GameFinishedSignal MakeRoundEndSignal(const LMGameSummaryData& round) {
  std::array<int, 5> pieces{};  // from common to legendary
  for (auto& [item, progress] : round.m_masteryProgressData)
    if (const auto rarity = std::size_t(progress.rarity); rarity < pieces.size())
      pieces[rarity] += progress.totalPieces;
  return {round.m_lastGameConfig->m_sStageRef,
          round.GetTotalCoinsWon(),
          pieces[0],
          pieces[1],
          pieces[2],
          pieces[3],
          pieces[4]};
}

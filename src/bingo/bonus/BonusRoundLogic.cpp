/*
 * Runs a bonus game as a small state machine. StartRound only marks a round as running; the next
 * Update draws it through the subclass's DrawRound, adds the reward to the summary and reports the
 * result. After that either StartRound may begin another round, or PresentationFinished closes the
 * game.
 */
#include "bingo/bonus/BonusRoundLogic.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "refdata/rewards/Currencies.h"

BonusRoundLogic::BonusRoundLogic(Config config, Summary summary, OnRoundEnded onRoundEnded)
    : m_config(std::move(config)), m_summary(std::move(summary)), m_onRoundEnded(std::move(onRoundEnded)) {}

bool BonusRoundLogic::StartRound() {
  if (!IsReady()) return engine::LogError("Logic not ready to play"), false;
  m_currentState = BonusRoundState::RoundInProgress;
  return true;
}

void BonusRoundLogic::Update() {
  if (m_currentState != BonusRoundState::RoundInProgress) return;
  // Rounds count from 0. The number has moved on by the time m_onRoundEnded runs, so the callback
  // should use the round it is given.
  const int round = m_currentRound++;
  const BonusWin win = DrawRound(round);
  // With three rounds, a win in round 0 or 1 goes on, while round 2 is the last even if won.
  const bool goesOn = win.m_win && round < m_config->TotalRounds() - 1;
  m_currentState = goesOn ? BonusRoundState::RoundEndWaiting : BonusRoundState::BonusEndWaiting;
  if (win.m_item.empty())
    engine::LogError("Invalid reward item");
  else
    m_summary->AddReward(win.m_item, GetRewardValue(win));
  if (m_onRoundEnded) m_onRoundEnded(round, win);
}

void BonusRoundLogic::PresentationFinished() {
  if (m_currentState == BonusRoundState::BonusOver) return;
  if (m_currentState != BonusRoundState::BonusEndWaiting) return engine::LogError("Can't finish unplayed bonus");
  m_currentState = BonusRoundState::BonusOver;
}

float BonusRoundLogic::GetItemSpecificMultiplier(const std::string& item) const {
  return item == kSoftCurrency ? m_config->m_wagerAmount : 1;
}

int BonusRoundLogic::GetRewardValue(const BonusWin& win) const {
  // With a reward multiplier of 2, a bet of 5 and a value of 10, soft currency pays 100 and
  // another item 20.
  return engine::RoundToInt(m_config->m_rewardMultiplier * GetItemSpecificMultiplier(win.m_item) * win.m_value);
}

int BonusRoundLogic::GetTotalWeight() const {
  int total = 0;
  for (auto& prize : m_config->m_values) total += prize.m_nWeight;
  return total;
}

namespace {

BonusWin Pick(const std::vector<WeightedValue>& prizes, float drawn, bool isWon) {
  for (auto& prize : prizes)
    if ((drawn -= float(prize.m_nWeight)) <= 0) return {isWon, prize.m_fValue, prize.m_sItemRef};
  return {isWon, 0, {}};
}

}  // namespace

BonusWin LMPrizeWheelLogic::DrawRound(int) const {
  return Pick(GetConfig().m_values, engine::TheRandom().Float(0, float(GetTotalWeight())), true);
}

BonusWin LMFiftyFiftyLogic::DrawRound(int round) const {
  auto& chances = GetConfig().m_winOddsPerRound;
  // A round beyond the list of chances is lost. Winning doesn't influence which prize is drawn.
  const bool isWon = round < int(chances.size()) && engine::TheRandom().Float(0, 1) < chances[std::size_t(round)];
  return Pick(GetConfig().m_values, float(engine::TheRandom().Int(0, GetTotalWeight())), isWon);
}

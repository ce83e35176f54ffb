/*
 * Runs the rules of a minigame: what a round costs, whether it can be paid, and what is drawn. The
 * cost and scalar are set first; a start method then takes the payment, and only if that succeeds
 * does StartRound mark the round and tell the view. OnRoundStartComplete grants the reward it is
 * given. The draws at the end change no state of the minigame, so their results have to be passed
 * on by the caller.
 */
#include "spare/MinigameLogic.h"

#include "analytics/CasualTallix.h"
#include "analytics/records/EventRecords.h"
#include "core/CasualGame.h"
#include "core/scenes/CasualSceneController.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"

MinigameLogic::MinigameLogic(CasualGame& game, std::shared_ptr<const Minigame> minigame, IMinigameView& view,
                             CasualSceneController& parentSceneController)
    : m_game(game),
      m_minigame(std::move(minigame)),
      m_minigameView(view),
      m_parentSceneController(parentSceneController) {}

void MinigameLogic::SetCostAndScalar(float rewardScalar, int cost) {
  m_rewardScalar = Data().rewardScalar * rewardScalar;
  // At least 1, because Pay refuses a quantity of 0.
  m_cost = std::max(1, cost);
}

void MinigameLogic::SetCostAndScalarByTicket(const EventTicket& ticket) {
  // Stored first, since HeldTickets counts the tickets of this event. With 4 tickets at 0.5 each
  // the scalar is 2 and so is the cost.
  m_eventTicket = ticket;
  const float scalar = ticket.m_ticket->eventTicketScalar * float(HeldTickets());
  SetCostAndScalar(scalar, engine::RoundToInt(scalar));
}

int MinigameLogic::HeldTickets() const {
  return m_eventTicket ? m_game.m_inventory->QuantityOfItem(TicketReference()) : 0;
}

// Tickets come first. Rounds paid with them count towards the limit too, as StartRound counts both
// kinds.
bool MinigameLogic::CanPlayWithCurrency() const {
  return !CanPlayWithTickets() && m_numPlays < Data().maxPlaysPerTrigger;
}

// True only if the whole quantity was there and the transaction went through; nothing is taken
// otherwise.
bool MinigameLogic::Pay(const std::string& item, int quantity) {
  auto& inventory = *m_game.m_inventory;
  return quantity > 0 && inventory.QuantityOfItem(item) >= quantity &&
         inventory.Transaction(item, -quantity, "minigame", Data().reference);
}

void MinigameLogic::StartRoundWithCurrency() {
  if (m_isGameStarted) return engine::LogWarning("A game is already in progress!");
  Pay(Data().costType, m_cost) ? StartRound(true) : m_minigameView.ShowStore();
}

// Takes all tickets held, not m_cost. Without any the payment fails and the minigame closes.
void MinigameLogic::StartRoundWithTickets() {
  if (m_isGameStarted) return engine::LogWarning("A game is already in progress!");
  Pay(TicketReference(), HeldTickets()) ? StartRound(false) : ExitMinigame();
}

void MinigameLogic::StartRound(bool isPaidGame) {
  m_isGameStarted = true;
  m_isPaidGame = isPaidGame;
  ++m_numPlays;
  m_minigameView.OnRoundStarted();
}

std::vector<FinalizedReward> MinigameLogic::OnRoundStartComplete(const Reward& reward, int numActions) {
  auto granted = m_game.Transaction(RewardGroup(GrantMethod::All, {reward}), "minigame", Data().reference);
  m_game.m_tallixController->LogGenericEvent(
      "minigame", "minigame_played",
      CLogMinigamePlayed(Data().reference, numActions, m_cost, Data().costType, m_isPaidGame, TicketReference()));
  return granted;
}

void MinigameLogic::ExitMinigame() { m_parentSceneController.HandleBackButtonPress(); }

// Logs and leaves; it gives nothing back.
void MinigameLogic::CancelMinigame() {
  m_game.m_tallixController->LogGenericEvent(
      "minigame", "minigame_cancelled",
      CLogMinigameCancelled(Data().reference, m_cost, Data().costType, TicketReference()));
  ExitMinigame();
}

// ---------- the draws

bool MinigameLogic::RollIsJackpotPrize() const {
  if (!m_minigame->m_jackpots) return false;
  auto weigh = [](auto& group) {
    double sum = 0;
    for (auto& reward : group.Rewards) sum += reward.Weight;
    return sum;
  };
  const double rewards = weigh(m_minigame->m_rewards), jackpots = weigh(*m_minigame->m_jackpots);
  // With weights of 90 for the rewards and 10 for the jackpots, a draw below 0.1 is a jackpot. If
  // all weights are 0, it never is.
  return (rewards + jackpots) * engine::TheRandom().Unit() < jackpots;
}

// Draws by the group's own rules but returns a place: each copy carries its index as its quantity,
// so if the third is drawn, the result is 2. An empty draw gives 0.
int MinigameLogic::RollIndex(const RewardGroup& group) {
  RewardGroup places = group;  // what is drawn of it tells its own place
  for (std::size_t i = 0; i < places.Rewards.size(); ++i) places.Rewards[i].SetQuantity(int(i));
  const auto drawn = places.GetRewards();
  if (drawn.empty()) return engine::LogError("Error no rewards returned for Minigame Reward"), 0;
  if (drawn.size() > 1) engine::LogError("Error multiple rewards returned for Minigame Reward, using index 0");
  return drawn.front().QuantityMin;
}

std::vector<Reward> MinigameLogic::GetRewards() const {
  auto rewards = m_minigame->m_rewards.CreateScaledClone(m_rewardScalar).Rewards;
  for (auto& reward : rewards) {
    // A small scalar could bring a quantity down to 0; each reward stays worth at least 1.
    reward.QuantityMin = std::max(1, reward.QuantityMin);
    reward.QuantityMax = std::max(1, reward.QuantityMax);
  }
  return rewards;
}

// Unlike the rewards, these are not scaled.
std::vector<Reward> MinigameLogic::GetJackpotRewards() const {
  return m_minigame->m_jackpots ? m_minigame->m_jackpots->Rewards : std::vector<Reward>();
}

int MinigameLogic::RollNumberOfActions() const {
  const int min = Data().minActions, max = Data().maxActions, mode = Data().mostFrequentActions;
  // Without a proper range around it, the most frequent number is returned without a draw.
  if (min >= max || mode < min || mode > max) return mode;
  const float drawn = engine::TheRandom().Float(0, 1), range = float(max - min);
  // A triangular distribution, inverted on either side of its peak; step divides the range into
  // one equal part for each whole number. For 1 to 5 with a peak at 2, step is 0.8: a draw of 0.25
  // gives 1 + int(1 / 0.8) = 2, and 0.73 gives 5 - int(1.8 / 0.8) = 3.
  const float below = float(mode - min), above = float(max - mode), step = range / (range + 1);
  const int actions = drawn * range <= below ? min + int(std::sqrt(drawn * below * range) / step)
                                             : max - int(std::sqrt((1 - drawn) * above * range) / step);
  // A draw at the very end goes one too far: with the peak at 5, a draw of 1 gives 1 + int(4 /
  // 0.8) = 6.
  return std::clamp(actions, min, max);
}

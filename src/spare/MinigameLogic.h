// One visit to a mini-game, as its scene drives it:
//
//   MinigameLogic logic(game, minigame, view, sceneController);
//   logic.SetCostAndScalarByTicket(ticket);       // or SetCostAndScalar(1, 50)
//   logic.StartRoundWithTickets();                // pays for it, then the view's OnRoundStarted
//   auto& rewards = logic.RollIsJackpotPrize() ? ... : ...
//   logic.OnRoundStartComplete(reward, actions);  // grants what was drawn
//   logic.OnRoundEnded();                         // it may start again while CanPlayWithCurrency
//   logic.ExitMinigame();
#pragma once
#include "bingo/minigames/Minigames.h"
#include "economy/items/ItemView.h"

class CasualGame;
class CasualSceneController;

class IMinigameView {
 public:
  virtual ~IMinigameView() = default;
  virtual void OnRoundStarted() = 0;
  virtual void ShowStore() = 0;  // the player can't pay
};

class MinigameLogic {
 public:
  MinigameLogic(CasualGame& game, std::shared_ptr<const Minigame> minigame, IMinigameView& view,
                CasualSceneController& parentSceneController);

  void SetCostAndScalar(float rewardScalar, int cost);
  // All tickets that the player holds are played at once, and the rewards grow with their number.
  void SetCostAndScalarByTicket(const EventTicket& ticket);
  int GetCost() const { return m_cost; }
  bool CanPlayWithTickets() const { return HeldTickets() > 0; }
  bool CanPlayWithCurrency() const;

  void StartRoundWithCurrency();
  void StartRoundWithTickets();
  std::vector<FinalizedReward> OnRoundStartComplete(const Reward& reward, int numActions);
  void OnRoundEnded() { m_isGameStarted = false; }
  bool IsGameStarted() const { return m_isGameStarted; }
  void ExitMinigame();
  void CancelMinigame();

  // ---------- the draws
  bool RollIsJackpotPrize() const;
  int RollRewardIndex() const { return RollIndex(m_minigame->m_rewards); }  // in GetRewards
  int RollJackpotIndex() const { return RollIndex(*m_minigame->m_jackpots); }
  std::vector<Reward> GetRewards() const;
  std::vector<Reward> GetJackpotRewards() const;  // these don't grow
  int RollNumberOfActions() const;                // from the fewest to the most, often near the most frequent

 private:
  int HeldTickets() const;
  bool Pay(const std::string& item, int quantity);
  void StartRound(bool isPaidGame);
  static int RollIndex(const RewardGroup& group);
  const RDMinigame& Data() const { return *m_minigame->m_minigameData; }
  std::string TicketReference() const { return m_eventTicket ? m_eventTicket->m_ticket->reference : ""; }

  CasualGame& m_game;
  const std::shared_ptr<const Minigame> m_minigame;
  IMinigameView& m_minigameView;
  CasualSceneController& m_parentSceneController;
  float m_rewardScalar = 1;
  int m_cost = 1;
  std::optional<EventTicket> m_eventTicket;
  int m_numPlays = 0;
  bool m_isGameStarted = false;
  bool m_isPaidGame = false;  // with currency
};

/*
 * Carries game events, each a type with a whole number, from where they happen to whoever
 * registered for them. Listeners sit in two stores, one for every event and one by type, and stay
 * for the life of the controller.
 */
#pragma once
#include <functional>
#include <map>
#include <vector>

#include "core/VexoController.h"
#include "engine/base/OrderedMap.h"

class ScoreboardEventBusController : public VexoController {
 public:
  // Explicit values open the groups at 1, 20, 30, 40 and 100, and the rest count on from there. A
  // new entry in the middle of a group shifts those behind it; at the end of the first, after
  // PlayMaxBet at 10, it moves none.
  enum class EventType {
    CoinWinnings = 1,
    CollectionEventItems,
    PlayBingoRounds,
    SingleBingos,
    DoubleBingos,
    TripleBingos,
    MegaBingos,
    EarnXp,
    DaubNumbers,
    PlayMaxBet,
    DoubleDaubPowerups = 20,
    InstantBingoPowerups,
    CompleteStageMastery = 30,
    CommonMasteryPieces,
    UncommonMasteryPieces,
    RareMasteryPieces,
    EpicMasteryPieces,
    LegendaryMasteryPieces,
    CommonDaubers = 40,
    UncommonDaubers,
    RareDaubers,
    EpicDaubers,
    LegendaryDaubers,
    MasteryDaubers,
    DailyGoals = 100,
    WeeklyGoals,
    AllTimeGoals
  };
  using Events = engine::OrderedMap<EventType, int>;
  using Listener = std::function<void(EventType type, int value)>;

  void RegisterListener(Listener listener);  // hears every event, before those who asked for some
  void RegisterListener(const Listener& listener, const std::vector<EventType>& events);
  void DispatchEvent(EventType type, int value);
  void DispatchEvents(const Events& events);

 private:
  std::vector<Listener> m_eventBusGlobalListeners;
  std::map<EventType, std::vector<Listener>> m_eventBusListeners;
};

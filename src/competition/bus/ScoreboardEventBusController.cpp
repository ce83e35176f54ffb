/*
 * Passes each event straight on to its listeners, within the call that dispatches it. Those
 * registered for everything come first, then those for the event's own type, each group in the
 * order of registration.
 */
#include "competition/bus/ScoreboardEventBusController.h"

#include "engine/base/Log.h"

void ScoreboardEventBusController::RegisterListener(Listener listener) {
  m_eventBusGlobalListeners.push_back(std::move(listener));
}

void ScoreboardEventBusController::RegisterListener(const Listener& listener, const std::vector<EventType>& events) {
  for (EventType type : events) m_eventBusListeners[type].push_back(listener);
}

void ScoreboardEventBusController::DispatchEvent(EventType type, int value) {
  // Taken out first: a listener may register others.
  auto listeners = m_eventBusGlobalListeners;
  if (auto own = m_eventBusListeners.find(type); own != m_eventBusListeners.end())
    listeners.insert(listeners.end(), own->second.begin(), own->second.end());
  for (auto& listener : listeners) engine::Guard("scoreboard event", [&] { listener(type, value); });
}

void ScoreboardEventBusController::DispatchEvents(const Events& events) {
  for (auto& [type, value] : events) DispatchEvent(type, value);
}

/*
 * Joins each event to its modifier when it is created, and finds the event in force for a stage.
 */
#include "events/modifiers/GameModifierEvents.h"

#include "events/modifiers/GameModifiers.h"

std::shared_ptr<GameModifierEvent> GameModifierEvents::Create(const std::string& reference) {
  auto event = EventDepotController::Create(reference);
  // Until this is set, ActiveForStage answers false.
  if (event) event->m_gameModifier = m_gameModifiers->Get(event->m_eventData->gameModifier);
  return event;
}

std::shared_ptr<GameModifierEvent> GameModifierEvents::GetEventForStage(std::string_view stageReference) {
  for (auto& event : GetEvents())
    if (event->ActiveForStage(stageReference)) return event;
  return {};
}

#include "events/modifiers/GameModifierEvents.h"

#include "core/LumoraGame.h"
#include "events/modifiers/GameModifiers.h"

GameModifierEvent::GameModifierEvent(std::shared_ptr<const RDGameModifierEvent> record)
    : GameEvent(record),
      m_eventData(std::move(record)),
      m_gameModifier(LumoraGame::Get()->m_gameModifiers->Get(m_eventData->gameModifier)) {}

std::shared_ptr<GameModifierEvent> GameModifierEvents::GetEventForStage(std::string_view stageReference) {
  for (auto& event : GetEvents())
    if (event->ActiveForStage(stageReference)) return event;
  return {};
}

#pragma once
#include "events/live/EventDepotController.h"
#include "events/modifiers/GameModifier.h"

class GameModifiers;

// Puts a modifier in force while it is active.
class GameModifierEvent : public GameEvent {
 public:
  GameModifierEvent(CasualGame& game, std::shared_ptr<const RDGameModifierEvent> record)
      : GameEvent(game, record), m_eventData(std::move(record)) {}
  const std::shared_ptr<const RDGameModifierEvent> m_eventData;
  std::shared_ptr<const GameModifier> m_gameModifier;  // none when the record names none that there is
  bool ActiveForStage(std::string_view stageReference) {
    return m_gameModifier && m_gameModifier->ActiveForStage(stageReference) && IsResourceActive();
  }
};

class GameModifierEvents : public EventDepotController<RDGameModifierEvent, GameModifierEvent> {
 public:
  GameModifierEvents(CasualGame& game, CasualDataStoreController* dataStoreController, GameModifiers* gameModifiers)
      : EventDepotController(game, dataStoreController), m_gameModifiers(gameModifiers) {}
  // Of several active ones the first of the table.
  std::shared_ptr<GameModifierEvent> GetEventForStage(std::string_view stageReference);

 protected:
  std::shared_ptr<GameModifierEvent> Create(const std::string& reference) override;

 private:
  GameModifiers* const m_gameModifiers;
};

#pragma once
#include <memory>
#include <string>

#include "events/live/HudIcons.h"
#include "events/live/LobbyBanners.h"
#include "events/schedules/EventSchedule.h"
#include "refdata/records/GameEventRecord.h"

class CasualGame;

// Something that runs at its times, for the players it is meant for.
class GameEvent {
 public:
  template <class Record>
  GameEvent(CasualGame& game, std::shared_ptr<const Record> record)
      : GameEvent(game, record->reference, std::string(kRecordName<Record>), record) {}
  virtual ~GameEvent() = default;
  GameEvent(const GameEvent&) = delete;
  GameEvent& operator=(const GameEvent&) = delete;

  const std::string m_reference;
  const std::string& GetResourceType() const { return m_resourceType; }  // the class of its record
  std::shared_ptr<const HudIcon> m_hudIcon;                              // none: it has no icon in the lobby
  std::shared_ptr<const LobbyBanner> m_lobbyBanner;

  // Whether it runs for this player now. Its kind may be closed to him by a level gate.
  virtual bool IsResourceActive(bool ignoreLevelGate = false);
  virtual bool IsAvailableOffline() const { return false; }
  virtual bool IsDisabled() const { return false; }
  virtual bool IsUnlocked() const;  // no level gate closes its kind to this player
  bool PassesUserSegmentsCheck() const;

  bool IsScheduleValid() { return GetSchedule().IsValid(); }  // it runs, or will
  virtual engine::DateTime ResourceStartTime() { return GetSchedule().StartTime(); }
  virtual engine::DateTime ResourceEndTime() { return GetSchedule().EndTime(); }
  int GetIteration() { return GetSchedule().GetCurrentIteration(); }  // -1 while it doesn't run
  // Opens the event for a while, whatever its own schedule says.
  virtual void SetTemporarySchedule(engine::DateTime startTime, engine::DateTime endTime, bool allowExtension);

  virtual int GetNotificationCount() { return 0; }
  virtual std::string GetSpecialText() { return ""; }  // in place of its icon's words, once no time is left

 protected:
  // Told once for every iteration, by the first question about the time that notices it.
  virtual void OnIterationChanged(int /*newIteration*/, int /*lastIteration*/) {}
  EventSchedule& GetSchedule();
  CasualGame& m_game;

 private:
  GameEvent(CasualGame& game, std::string reference, std::string resourceType,
            std::shared_ptr<const IRDGameEvent> record);
  void SetIteration(int iteration);

  const std::string m_resourceType;
  const std::shared_ptr<const IRDGameEvent> m_gameEvent;
  const std::shared_ptr<EventSchedule> m_schedule;
  int m_lastScheduleIteration = -1;
};

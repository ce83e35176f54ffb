// Pictures that tell the player of something new, over the whole screen.
//
//   auto alert = CasualGame::Get()->m_alerts->Get(reference);
//   if (alert && alert->CanShowUser()) ...    whoever has shown it calls UpdateViewed
#pragma once
#include <memory>
#include <vector>

#include "refdata/DepotController.h"
#include "refdata/records/LobbyRecords.h"

class CasualGame;
class EventSchedule;
class UserSegment;

class Alert {
 public:
  Alert(CasualGame& game, std::shared_ptr<const RDAlert> record, std::shared_ptr<EventSchedule> schedule,
        std::vector<std::shared_ptr<UserSegment>> userSegments)
      : m_alertData(std::move(record)),
        m_game(game),
        m_scheduleData(std::move(schedule)),
        m_userSegments(std::move(userSegments)) {}
  const std::shared_ptr<const RDAlert> m_alertData;

  bool CanShowUser();  // once a run, and so many times in each iteration of its schedule
  void UpdateViewed();
  int GetShowCount();
  bool AtMaxViews();
  bool PassesUserSegmentsCheck() const;
  // For sorting: smaller priorities come first.
  static int CompareAlertPriority(const Alert* x, const Alert* y);

 private:
  void SetShowCount(int value);
  CasualGame& m_game;
  const std::shared_ptr<EventSchedule> m_scheduleData;
  const std::vector<std::shared_ptr<UserSegment>> m_userSegments;
  bool hasShownThisSession = false;
};

// Keeps its alerts for good, since they know what was shown in this run.
class Alerts : public TypedDepotController<RDAlert, Alert, ForGood> {
 public:
  Alerts(CasualGame& game, CasualDataStoreController* dataStoreController)
      : TypedDepotController(dataStoreController), m_game(game) {}

 protected:
  std::shared_ptr<Alert> Create(const std::string& reference) override;  // none when it names an unknown segment

 private:
  CasualGame& m_game;
};

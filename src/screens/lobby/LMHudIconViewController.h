// A row of the lobby with the events that run now, the most important first:
//
//   m_topHudIcons->Initialize(LMHudIconLocation::LobbyTop, 20, 1);
#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "engine/ui/ScrollView.h"
#include "events/live/HudIcons.h"
#include "screens/lobby/LMHudIconView.h"
#include "ui/widgets/LMButton.h"

class LMHudIconViewController : public engine::Component {
  COMPONENT(LMHudIconViewController, engine::Component)
  HANDLERS(LMHudIconViewController, ScrollLeft, ScrollRight)
 public:
  // Events that come with fresh data later are seen when the lobby is set up again.
  void Initialize(LMHudIconLocation location, int maxIcons, float refreshInterval);
  void Refresh();
  void OnHudIconClicked(const std::shared_ptr<GameEvent>& gameEvent);
  void ScrollLeft() { ScrollContent(true); }
  void ScrollRight() { ScrollContent(false); }

 protected:
  virtual void OnViewRefreshed(int /*activeHudIcons*/) {}
  virtual bool ShouldShow(const GameEvent& gameEvent) const;
  virtual int GetEventPriority(const GameEvent& gameEvent) const;  // smaller ones come first
  void OnFrame(float seconds) override;

  engine::Linked<engine::ScrollView> m_scrollRect;

 private:
  void AskEvents(std::size_t count);
  void RefreshEvents();
  void RefreshViews();
  LMHudIconView* CreateHudIconView(const std::shared_ptr<GameEvent>& gameEvent, int position);
  void ScrollContent(bool isLeft);
  void ToggleScrollButtons(bool showButtons);
  void ToggleHudButtonsLock(bool shouldLock);
  void RefreshArrows();  // grey at the last page that way

  engine::Handle<LMButton> m_leftArrowButton, m_rightArrowButton;
  bool m_isScrolling = false;
  engine::Template m_hudIconTemplate;

  LMHudIconLocation m_location = LMHudIconLocation::LobbyTop;
  int m_maxIcons = 0;
  float m_refreshInterval = 1, m_timeToNextRefresh = 1;  // seconds
  int activeIcons = 0;
  std::vector<std::shared_ptr<GameEvent>> m_allEvents, m_sortedEvents;
  std::vector<bool> m_areActive;  // of all events, when they were asked last
  std::size_t m_nextToAsk = 0;
  std::map<std::shared_ptr<GameEvent>, engine::Handle<LMHudIconView>> m_hudIconViews;  // names may come twice
};

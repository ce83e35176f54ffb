/*
 * Keeps a row of icons in step with the events that are running. Initialize collects the
 * candidates, AskEvents notes which are active, RefreshEvents filters and sorts those, and
 * RefreshViews creates, hides or destroys views to match; the steps must run in that order.
 * OnFrame spreads the asking over the frames and rebuilds the row once per interval. The arrows
 * scroll by pages, and icons and arrows are locked meanwhile.
 */
#include "screens/lobby/LMHudIconViewController.h"

#include <algorithm>
#include <cmath>

#include "core/LumoraGame.h"
#include "events/live/EventDepotController.h"
#include "screens/lobby/EventNavigationController.h"
#include "ui/tweens/VexoAnim.h"

COMPONENT_FIELDS(LMHudIconViewController, m_scrollRect, m_leftArrowButton, m_rightArrowButton, m_hudIconTemplate)

static constexpr int kIconsPerPage = 3;

void LMHudIconViewController::Initialize(LMHudIconLocation location, int maxIcons, float refreshInterval) {
  m_location = location;
  m_maxIcons = maxIcons;
  m_refreshInterval = refreshInterval;
  m_allEvents.clear();
  for (auto* depot : CasualGame::Get()->GetEventDepots())
    for (auto& event : depot->GetAllGameEvents())
      if (ShouldShow(*event)) m_allEvents.push_back(event);
  // One flag per event at the same index, so it must be resized with the list before AskEvents
  // writes to it.
  m_areActive.assign(m_allEvents.size(), false);
  ToggleScrollButtons(false);
  Refresh();
}

void LMHudIconViewController::Refresh() {
  // Asks about all events at once, so that the row is right immediately and not only after an
  // interval.
  AskEvents(m_allEvents.size());
  RefreshEvents();
  RefreshViews();
}

void LMHudIconViewController::OnFrame(float seconds) {
  // Also skips the frames before Initialize, when the maximum is still 0.
  if (m_maxIcons == 0) return;
  RefreshArrows();
  const float share = std::min(1.f, seconds / m_refreshInterval);
  // Goes through the whole list about once per interval. With 1000 events, an interval of 1 and a
  // frame of 1/64 second, 15.625 rounds up to 16; rounding up keeps short lists moving.
  AskEvents(std::size_t(std::ceil(share * float(m_allEvents.size()))));
  if ((m_timeToNextRefresh -= seconds) > 0) return;
  m_timeToNextRefresh = m_refreshInterval;
  RefreshEvents();
  RefreshViews();
}

// The next ones in turn: years leave thousands of events, too many for one frame.
void LMHudIconViewController::AskEvents(std::size_t count) {
  for (; count > 0 && !m_allEvents.empty(); --count) {
    // Steps before asking: with three events it goes 1, 2, 0. The remainder also brings an index
    // left from a longer list back into range.
    m_nextToAsk = (m_nextToAsk + 1) % m_allEvents.size();
    m_areActive[m_nextToAsk] = m_allEvents[m_nextToAsk]->IsResourceActive();
  }
}

bool LMHudIconViewController::ShouldShow(const GameEvent& gameEvent) const {
  return gameEvent.m_hudIcon && gameEvent.m_hudIcon->ShouldShow(m_location);
}

int LMHudIconViewController::GetEventPriority(const GameEvent& gameEvent) const {
  return gameEvent.m_hudIcon->m_hudIconData->DisplayPriority;
}

void LMHudIconViewController::RefreshEvents() {
  m_sortedEvents.clear();
  // Events noted as active are asked once more, so one that has just ended drops out now. One that
  // has just begun waits for its turn in AskEvents.
  for (std::size_t i = 0; i < m_allEvents.size(); ++i)
    if (m_areActive[i] && m_allEvents[i]->IsResourceActive()) m_sortedEvents.push_back(m_allEvents[i]);
  // Of equal ones that which ends sooner comes first.
  std::ranges::stable_sort(m_sortedEvents, {}, [this](auto& event) {
    // Priority 1 ending at 500 comes before priority 1 ending at 900, and both before priority 2
    // ending at 100. Full ties keep their order in the list, so icons don't swap places between
    // refreshes.
    return std::pair(GetEventPriority(*event), event->ResourceEndTime().ToUnix());
  });
}

void LMHudIconViewController::RefreshViews() {
  std::erase_if(m_hudIconViews, [this](auto& known) {
    auto& [event, view] = known;
    if (std::ranges::find(m_sortedEvents, event) != m_sortedEvents.end()) return false;
    // The view may be gone already, but its entry is removed either way.
    if (view) view->GetObject().Destroy();
    return true;
  });
  const int before = std::exchange(activeIcons, 0);
  for (int position = 0; position < int(m_sortedEvents.size()); ++position) {
    auto& event = m_sortedEvents[std::size_t(position)];
    // A new event gets an empty handle here, which the next line fills.
    auto& view = m_hudIconViews[event];
    if (!view) view = CreateHudIconView(event, position);
    // An icon without its picture stays hidden and takes up no place. With room for two and the
    // second of three still loading, the first and third are shown.
    const bool isShown = activeIcons < m_maxIcons && view->HasPicture();
    view->GetObject().SetActive(isShown);
    if (!isShown) continue;
    view->Refresh();
    ++activeIcons;
  }
  // The arrows appear from the fourth icon on, and are touched only when the number has changed.
  if (activeIcons != before) ToggleScrollButtons(activeIcons > kIconsPerPage);
  OnViewRefreshed(activeIcons);
}

LMHudIconView* LMHudIconViewController::CreateHudIconView(const std::shared_ptr<GameEvent>& gameEvent, int position) {
  auto* view = engine::Object::Copy(*m_hudIconTemplate, m_scrollRect->GetContent())->Get<LMHudIconView>();
  view->GetObject().SetSiblingIndex(position);
  view->Initialize(gameEvent, LumoraGame::Get()->m_eventNavigation->GetImageCacher(), *this);
  return view;
}

void LMHudIconViewController::OnHudIconClicked(const std::shared_ptr<GameEvent>& gameEvent) {
  LumoraGame::Get()->m_eventNavigation->OpenEvent(gameEvent, LumoraGame::GetSceneName(Scenes::Lobby));
}

void LMHudIconViewController::ToggleScrollButtons(bool showButtons) {
  for (auto& arrow : {m_leftArrowButton, m_rightArrowButton})
    if (arrow) arrow->GetObject().SetActive(showButtons);
}

void LMHudIconViewController::ToggleHudButtonsLock(bool shouldLock) {
  // RefreshArrows reads this flag each frame, so the arrows are locked along with the icons.
  m_isScrolling = shouldLock;
  for (auto& [event, view] : m_hudIconViews)
    if (view) view->SetInteractable(shouldLock);
}

void LMHudIconViewController::RefreshArrows() {
  constexpr float kTolerance = 1;
  // The content moves to negative x as it scrolls. Content of 900 in a view of 300 hides 600: at x
  // = -300 both arrows lead somewhere, at -600 only the left one.
  const float hidden =
      m_scrollRect->GetContent()->GetRect()->GetWidth() - m_scrollRect->GetViewport()->GetRect()->GetWidth();
  const float before = -m_scrollRect->GetContent()->GetRect()->GetAnchoredPosition().x;
  for (auto& [arrow, leads] :
       {std::pair(m_leftArrowButton, before > kTolerance), std::pair(m_rightArrowButton, before < hidden - kTolerance)})
    if (arrow)
      arrow->SetState(leads && !m_isScrolling,
                      leads ? LMColorPallettes::LMButton_Blue : LMColorPallettes::LMButton_Gray);
}

// Scrolls to the next page on that side. A page is as wide as the view, and no icon stands across two of them.
void LMHudIconViewController::ScrollContent(bool isLeft) {
  auto& content = *m_scrollRect->GetContent();
  const float page = m_scrollRect->GetViewport()->GetRect()->GetWidth();
  const float hidden = content.GetRect()->GetWidth() - page;
  if (m_location != LMHudIconLocation::LobbyTop || hidden <= 0) return;

  constexpr float SCROLL_TOLERANCE = 0.01f, SCROLL_ANIM_TIME_IN_SECONDS = 0.25f;
  engine::Vec2 place = content.GetRect()->GetAnchoredPosition();
  const float pages = -place.x / page;
  // With a page of 300 and x = -450 the view is at page 1.5, so left goes to 1 and right to 2. The
  // tolerance treats 1.005 as page 1, so that left goes to 0 instead of barely moving.
  const float target = isLeft ? std::ceil(pages - SCROLL_TOLERANCE) - 1 : std::floor(pages + SCROLL_TOLERANCE) + 1;
  // Stops at both ends, so the last step may be shorter than a page.
  place.x = -std::clamp(target * page, 0.f, hidden);
  // Held until the animation ends, since a second scroll would reckon from a place halfway.
  ToggleHudButtonsLock(true);
  VexoAnim::Get()->AnchoredTranslate(&content, place, SCROLL_ANIM_TIME_IN_SECONDS,
                                     {.onComplete = engine::Bind(this, [this] { ToggleHudButtonsLock(false); })});
}

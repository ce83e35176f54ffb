/*
 * Keeps one active view and replaces it with the next or the previous one. ShowNext and ShowPrev
 * choose a view and pass it to Leave, which hides the active one first if asked. ActivateView then
 * initializes the chosen view, makes it active and shows it. Initialize has to run before this, as
 * it supplies the scene controller that Game reads.
 */
#include "ui/views/CasualViewController.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "engine/base/Log.h"

COMPONENT_FIELDS(CasualViewController, previousSceneBackground, m_startingView)

void CasualViewController::Initialize(CasualSceneController& parentController) {
  m_sceneController = &parentController;
  m_sceneState = parentController.GetSceneState();
  m_bInitialized = true;
  if (m_startingView) ShowNext(true);
}

CasualGame* CasualViewController::Game() const { return m_sceneController->m_ActiveGame.Get(); }

CasualView* CasualViewController::TakeNextView() {
  // Emptied as it is taken, so the starting view comes up only once.
  if (m_startingView) return std::exchange(m_startingView, nullptr).Get();
  // The active view's successor goes ahead of the queue; queued views wait until there is none.
  if (m_activeView && m_activeView->GetNextView()) return m_activeView->GetNextView();
  if (!m_queuedViews.empty()) {
    auto first = m_queuedViews.front();
    m_queuedViews.pop_front();
    return first.Get();
  }
  return m_activeView ? m_activeView->GetPreviousView() : nullptr;
}

void CasualViewController::ShowNext(bool hideCurrent) { Leave(TakeNextView(), hideCurrent, true); }

bool CasualViewController::ShowPrev(bool hideCurrent) {
  if (!m_activeView || !m_activeView->GetPreviousView()) return false;
  // False keeps the older view's own link. After A, B and C, going back to B leaves B pointing to
  // A, so the next ShowPrev reaches A. With true, B and C would point to each other.
  Leave(m_activeView->GetPreviousView(), hideCurrent, false);
  return true;
}

void CasualViewController::Leave(CasualView* next, bool hideCurrent, bool setPrevious) {
  if (!m_activeView || !hideCurrent) return ActivateView(next, setPrevious);
  // The next view is held by a handle until the hide is over; if there is none by then,
  // ActivateView returns without a change.
  m_activeView->Hide(
      engine::Bind(this, [this, next = engine::Handle(next), setPrevious] { ActivateView(next.Get(), setPrevious); }));
}

void CasualViewController::ActivateView(CasualView* nextView, bool setPrevious) {
  if (!m_bInitialized) engine::LogError("Error CasualViewController not initialized! {}", GetObject().GetName());
  if (!nextView) return;
  // Comes before m_activeView changes, because the old active view is handed over as the previous
  // one, and before Show, which refuses a view that isn't initialized.
  nextView->Initialize(this, m_activeView.Get(), setPrevious);
  m_activeView = nextView;
  nextView->Show();
}

bool CasualViewController::CloseFrontMost(CasualViewBase* popup) const {
  const auto views = GetObject().GetAllInChildren<CasualView>();
  // Goes from the last child to the first and stops at the first view that closed something, so
  // one call closes things in one view at most.
  return std::any_of(views.rbegin(), views.rend(),
                     [&](CasualView* view) { return view->GetObject().IsRunning() && view->CloseFrontMost(popup); });
}

engine::Sprite CasualViewController::GetActiveViewBackground() const {
  if (m_activeView && m_activeView->GetBackground()) return m_activeView->GetBackground()->GetSprite();
  return previousSceneBackground ? previousSceneBackground->GetSprite() : engine::Sprite();
}

void CasualViewController::SetPreviousViewBackground(engine::Sprite sprite) {
  // An empty sprite leaves the present picture in place.
  if (!previousSceneBackground || !sprite) return;
  previousSceneBackground->SetSprite(std::move(sprite));
  previousSceneBackground->SetColor({});
}

/*
 * Runs a view's show and hide as chains of steps that pass the completion along. Show and Hide
 * call Begin, which sets the state and raises m_turn, and then start OnShowStart or OnHideStart.
 * Later and Animate remember the turn they were made in, which is how they recognise work that was
 * overtaken. Initialize has to come before Show, because it settles VisiblePosition, the place to
 * which a show moves and from which a hide leaves.
 */
#include "ui/views/CasualViewBase.h"

#include "engine/base/Log.h"

COMPONENT_FIELDS(CasualViewBase, StartPosition, HidePosition, ShowAnimationDuration, HideAnimationDuration, OnShowDelay,
                 OnHideDelay, ShowAnimationEaseType, HideAnimationEaseType, m_childItems, m_offsetScript)
COMPONENT_FIELDS(CasualViewItem)

namespace {

engine::Vec2 PlaceOf(const engine::Object& object) { return object.GetLocalPosition().Flat(); }

}  // namespace

void CasualViewBase::OnWake() {
  // Show can come before the object wakes. Without this check, waking would switch the view off in
  // the middle of its show.
  if (bStartedFromShow) return;
  m_currentState = ViewState::Inactive;
  GetObject().SetActive(false);
}

// A view that is destroyed while it hides counts as hidden, so that nobody waits for it for ever.
void CasualViewBase::OnDestroy() {
  if (m_currentState == ViewState::Hiding && m_whenHidden) m_whenHidden();
}

void CasualViewBase::Initialize() {
  const engine::Vec2 place = PlaceOf(GetObject());
  // While it moves, or waits at its start, its place isn't the one at which it is to be seen.
  const bool isMoving = m_currentState == ViewState::Showing || m_currentState == ViewState::Hiding;
  const bool isParked = StartPosition && place == PlaceOf(*StartPosition);
  // With a start at (0, -500) and a visible place at (0, 0), a second Initialize before Show finds
  // the view at (0, -500) and keeps (0, 0). Otherwise the start would become the visible place and
  // the show would have no way to go.
  if (!bInitialized || !(isMoving || isParked)) VisiblePosition = place;
  Place(StartPosition ? PlaceOf(*StartPosition) : VisiblePosition);
  for (auto& item : m_childItems)
    if (item) item->Initialize(*this);
  // Set before OnInitialized, so that an override can already call Show.
  bInitialized = true;
  OnInitialized();
}

void CasualViewBase::AddChildItem(CasualViewItem& item) { m_childItems.push_back(&item); }

void CasualViewBase::Show(Done onShowComplete) {
  if (!bInitialized) return engine::LogError("Error CasualView was not initialized: {}", GetObject().GetName());
  bStartedFromShow = true;
  OnShowStart(Begin(ViewState::Showing, std::move(onShowComplete)));
}

void CasualViewBase::Hide(Done onHideComplete) {
  if (m_currentState == ViewState::Hiding) return;
  // Kept for OnDestroy. The hide's steps hold copies of the same function, and whichever calls it
  // first uses it up.
  m_whenHidden = Begin(ViewState::Hiding, std::move(onHideComplete));
  OnHideStart(m_whenHidden);
}

CasualViewBase::Done CasualViewBase::Begin(ViewState state, Done done) {
  m_currentState = state;
  ++m_turn;
  // Copies of this function share one cell. It is emptied before the call, so the completion runs
  // at most once, even if it leads back here.
  return [once = std::make_shared<Done>(std::move(done))] {
    if (auto call = std::exchange(*once, {})) call();
  };
}

CasualViewBase::Done CasualViewBase::Later(Step step, Done done) {
  return [view = engine::Handle(this), turn = m_turn, state = m_currentState, step, done = std::move(done)] {
    // If a show raises the turn from 4 to 5 during a hide, that hide's step no longer matches. The
    // state is compared too, so a step that is reported twice isn't taken again after
    // OnHideFinished has set Inactive.
    if (view && view->m_turn == turn && view->m_currentState == state) return (*view.*step)(done);
    // When the view is gone, a hide still reports its end, while the completion of a show is
    // dropped.
    if (done && (view || state == ViewState::Hiding)) done();
  };
}

void CasualViewBase::Animate(float duration, float delay, VexoAnimEaseType curve, std::function<void(float)> onUpdate,
                             Done onComplete) {
  auto update = engine::Bind(this, [this, turn = m_turn, onUpdate = std::move(onUpdate)](float share) {
    // Keeps an overtaken animation from moving the view against the newer one.
    if (m_turn == turn) onUpdate(share);
  });
  auto end = [update, onComplete = std::move(onComplete)]() mutable {
    // Reaches the end value before the completion, even if no frame reported 1 or there is no
    // VexoAnim.
    update(1.f);
    onComplete();
  };
  auto* anim = VexoAnim::Get();
  if (!anim) return end();  // the game is on its way out
  anim->AnimateFloat(0, 1, duration, update, {.onComplete = end, .startDelay = delay, .curveType = curve});
}

void CasualViewBase::Move(engine::Vec2 from, engine::Vec2 to, float duration, float delay, VexoAnimEaseType curve,
                          Done onComplete) {
  // Lets the view wait at its first place while the delay runs.
  Place(from);
  Animate(
      duration, delay, curve, [this, from, to](float share) { Place(engine::Lerp(from, to, share)); },
      std::move(onComplete));
}

void CasualViewBase::OnShow(Done onShowComplete) {
  const engine::Vec2 from = StartPosition ? PlaceOf(*StartPosition) : VisiblePosition;
  // Placed before it is switched on, so that it doesn't appear at its old place.
  Place(from);
  GetObject().SetActive(true);
  Move(from, VisiblePosition, ShowAnimationDuration, OnShowDelay, ShowAnimationEaseType,
       LaterOnShowFinished(std::move(onShowComplete)));
}

void CasualViewBase::OnShowFinished(Done onShowComplete) {
  m_currentState = ViewState::Visible;
  // Loops over a copy, because a call to AddChildItem during Show could move the vector's storage.
  for (auto& item : std::vector(m_childItems))
    if (item) item->Show();
  if (onShowComplete) onShowComplete();
}

void CasualViewBase::OnHideStart(Done onHideComplete) {
  // Starts at 1, not 0: an item that hides at once must not end the wait before the others were told to.
  auto open = std::make_shared<int>(1);
  auto oneLess = [open, next = Later(&CasualViewBase::OnHide, std::move(onHideComplete))] {
    if (--*open == 0) next();
  };
  for (auto& item : std::vector(m_childItems)) {
    // Hide on an item that is already hiding would never call oneLess, and the count would not
    // reach 0.
    if (!item || item->GetState() == ViewState::Hiding) continue;
    ++*open;
    item->Hide(oneLess);
  }
  // Gives back the starting 1. With two items still hiding the count goes from 3 to 2; with none
  // it goes from 1 to 0 and OnHide follows at once.
  oneLess();
}

void CasualViewBase::OnHide(Done onHideComplete) {
  const engine::Vec2 to = HidePosition ? PlaceOf(*HidePosition) : VisiblePosition;
  // With no way to go, the hide ends within this call and OnHideDelay isn't waited for.
  if (to == VisiblePosition) return OnHideFinished(std::move(onHideComplete));
  Move(VisiblePosition, to, HideAnimationDuration, OnHideDelay, HideAnimationEaseType,
       LaterOnHideFinished(std::move(onHideComplete)));
}

void CasualViewBase::OnHideFinished(Done onHideComplete) {
  // Left at its hide place, the view would have that taken as the visible one by the next
  // Initialize.
  Place(VisiblePosition);
  GetObject().SetActive(false);
  // Set before the completion, so that the completion finds the view hidden and can show it again.
  m_currentState = ViewState::Inactive;
  if (onHideComplete) onHideComplete();
}

void CasualViewItem::Initialize(CasualViewBase&) {
  if (m_offsetScript) m_offsetScript->Setup(*this);
  CasualViewBase::Initialize();
}

// What every screen and every piece of a screen is: something that shows itself, hides itself and knows which of the
// two it is doing.
//
//   view->Initialize();                       // takes its place on the screen as the one where it is visible
//   view->Show([] { ... });                   // moves there, then shows its child items
//   view->Hide([] { ... });                   // hides its child items, then moves away and is switched off
//
// A view may be asked at any moment. The newest show or hide wins: one that was overtaken changes nothing more, but its
// completion is still called.
#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "engine/scene/SceneFile.h"
#include "ui/tweens/VexoAnim.h"
#include "ui/views/CasualOffsetObject.h"

class CasualViewItem;

class CasualViewBase : public engine::Component {
  COMPONENT(CasualViewBase, engine::Component)
 public:
  using Done = std::function<void()>;
  enum class ViewState { Inactive, Showing, Visible, Hiding };

  void Initialize();
  void Show(Done onShowComplete = {});
  void Hide(Done onHideComplete = {});  // nothing, not even the completion, while it is hiding already

  ViewState GetState() const { return m_currentState; }
  bool IsInitialized() const { return bInitialized; }
  const std::vector<engine::Handle<CasualViewItem>>& GetChildItems() const { return m_childItems; }
  void AddChildItem(CasualViewItem& item);

 protected:
  // ---------- the steps. Each hands the completion on to the one that ends the show or hide.
  virtual void OnInitialized() {}
  virtual void OnShowStart(Done onShowComplete) { OnShow(std::move(onShowComplete)); }
  virtual void OnShow(Done onShowComplete);
  virtual void OnShowFinished(Done onShowComplete);
  virtual void OnHideStart(Done onHideComplete);
  virtual void OnHide(Done onHideComplete);
  virtual void OnHideFinished(Done onHideComplete);

  void OnWake() override;
  void OnDestroy() override;

  // For a step that is taken later: does it if this show or hide is still the newest one. Otherwise only the completion
  // is called.
  using Step = void (CasualViewBase::*)(Done);
  Done Later(Step step, Done done);
  Done LaterOnShowFinished(Done done) { return Later(&CasualViewBase::OnShowFinished, std::move(done)); }
  Done LaterOnHideFinished(Done done) { return Later(&CasualViewBase::OnHideFinished, std::move(done)); }
  // Reports a share from 0 to 1 in every frame until this show or hide is over or overtaken.
  void Animate(float duration, float delay, VexoAnimEaseType curve, std::function<void(float)> onUpdate,
               Done onComplete);

  void Place(engine::Vec2 position) { GetObject().SetLocalPosition({position.x, position.y, 0}); }

  engine::Handle<engine::Object> StartPosition, HidePosition;
  float ShowAnimationDuration = 1, HideAnimationDuration = 0.5f;
  float OnShowDelay = 0, OnHideDelay = 0;
  VexoAnimEaseType ShowAnimationEaseType = VexoAnimEaseType::EaseOutQuad;
  VexoAnimEaseType HideAnimationEaseType = VexoAnimEaseType::EaseInQuad;
  std::vector<engine::Handle<CasualViewItem>> m_childItems;
  engine::Handle<CasualOffsetObject> m_offsetScript;
  ViewState m_currentState = ViewState::Inactive;
  engine::Vec2 VisiblePosition;

 private:
  void Move(engine::Vec2 from, engine::Vec2 to, float duration, float delay, VexoAnimEaseType curve, Done onComplete);
  Done Begin(ViewState state, Done done);

  bool bStartedFromShow = false, bInitialized = false;
  int m_turn = 0;     // grows with every show and hide
  Done m_whenHidden;  // of the hide that is running
};

// A piece of a view, shown and hidden with it.
class CasualViewItem : public CasualViewBase {
  COMPONENT(CasualViewItem, CasualViewBase)
 public:
  virtual void Initialize(CasualViewBase& parentView);  // by the view to which it belongs
};

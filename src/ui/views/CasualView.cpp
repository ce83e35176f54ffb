/*
 * Ties a view to its controller and to the view before it, and passes its background on when it
 * hides. The overrides call the base steps, which carry the completion on.
 */
#include "ui/views/CasualView.h"

#include "engine/base/Log.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(CasualView, Background, m_nextView)

void CasualView::Initialize(CasualViewController* parentController, CasualView* previousView, bool setPreviousView) {
  m_parentController = parentController;
  if (setPreviousView) m_previousView = previousView;
  // Must come before the base's Initialize, which reads the object's place as the visible one.
  if (m_offsetScript) m_offsetScript->Setup(*this);
  CasualViewBase::Initialize();
}

CasualViewController* CasualView::GetParentController() const { return m_parentController.Get(); }

void CasualView::OnShowFinished(Done onShowComplete) {
  CasualViewBase::OnShowFinished(std::move(onShowComplete));
  // By now the base step has set the state to Visible and called the completion.
  HandleSceneState();
}

void CasualView::OnHideStart(Done onHideComplete) {
  if (m_parentController) {
    m_parentController->SetPreviousViewBackground(m_parentController->GetActiveViewBackground());
  } else {
    engine::LogInfo("Null parent controller");
  }
  CasualViewBase::OnHideStart(std::move(onHideComplete));
}

void CasualView::OnHideFinished(Done onHideComplete) {
  CasualViewBase::OnHideFinished(std::move(onHideComplete));
  if (!m_parentController) engine::LogInfo("No parent controller");
}

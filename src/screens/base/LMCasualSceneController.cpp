#include "screens/base/LMCasualSceneController.h"

#include "ui/popups/PopupView.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(LMCasualSceneController)

void LMCasualSceneController::HandleBackButtonPress() {
  auto* popup = PopupView::GetFrontMostPopup();
  auto* views = dynamic_cast<CasualViewController*>(m_uiController.Get());
  if (views && views->CloseFrontMost(popup)) return;
  popup ? popup->ClosePopup() : OnBackKey();
}

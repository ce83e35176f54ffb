#include "screens/base/LMCasualSceneController.h"

#include "engine/platform/Settings.h"
#include "engine/scene/World.h"
#include "screens/base/LMCasualViewController.h"
#include "ui/popups/PopupView.h"

COMPONENT_FIELDS(LMCasualSceneController)

static constexpr const char* kOpenScreen = "last_sceneview";

void LMCasualSceneController::Initialize() {
  if (auto* views = dynamic_cast<LMCasualViewController*>(m_uiController.Get()))
    views->SetPreviousScene(engine::DeviceSettings().GetText(kOpenScreen));
  CasualSceneController::Initialize();
}

void LMCasualSceneController::OnSceneLoaded() {
  CasualSceneController::OnSceneLoaded();
  engine::DeviceSettings().SetText(kOpenScreen, GetReportedName());
}

std::string LMCasualSceneController::GetReportedName() const { return GetObject().GetScene()->GetName(); }

void LMCasualSceneController::HandleBackButtonPress() {
  auto* popup = PopupView::GetFrontMostPopup();
  auto* views = dynamic_cast<CasualViewController*>(m_uiController.Get());
  if (views && views->CloseFrontMost(popup)) return;
  popup ? popup->ClosePopup() : OnBackKey();
}

void LMCasualSceneController::OnBackKey() {
  if (auto* views = dynamic_cast<LMCasualViewController*>(m_uiController.Get())) views->OnMenuBack();
}

const std::string* LMCasualSceneController::FindParameter(const char* name) const {
  if (!m_parameters || !m_parameters->contains(name)) return nullptr;
  return std::any_cast<std::string>(&m_parameters->at(name));
}

#include "ui/popups/PopupView.h"

#include "core/LumoraGame.h"
#include "engine/base/Log.h"
#include "ui/sound/LMSoundController.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(PopupView, hasOwnSounds, showSound)

std::vector<engine::Handle<PopupView>> PopupView::m_shownPopups;

PopupView* PopupView::Create(const std::string& templatePath, CasualViewController* controller,
                             engine::Object* parentContainer) {
  if (engine::TemplateExists(templatePath))
    return Create(engine::LoadTemplate(templatePath), controller, parentContainer);
  engine::LogError("Popup template not found");
  return nullptr;
}

PopupView* PopupView::Create(const engine::Object& templatePopup, CasualViewController* controller,
                             engine::Object* parentContainer) {
  if (!templatePopup.Get<PopupView>()) {
    engine::LogError("Popup template does not have Popup component");
    return nullptr;
  }
  auto* popup = engine::Object::Copy(templatePopup, parentContainer)->Get<PopupView>();
  popup->Initialize(controller);
  if (popup->GetChildItems().empty())
    engine::LogWarning("{} has no childItems, so nothing of it may be seen", popup->GetType().name);
  return popup;
}

void PopupView::Initialize(CasualViewController* parentController) {
  m_parentController = parentController;
  CasualViewBase::Initialize();
}

CasualViewController* PopupView::GetParentController() const { return m_parentController.Get(); }

// Popups may come up in different parts of a screen, so what counts is the order in which all of it is drawn.
PopupView* PopupView::GetFrontMostPopup() {
  std::erase_if(m_shownPopups, [](auto& popup) { return !popup; });
  auto place = [](const engine::Object* object) {
    std::vector<int> path;
    for (; object; object = object->GetParent()) path.insert(path.begin(), object->GetSiblingIndex());
    return path;
  };
  PopupView* front = nullptr;
  for (auto& popup : m_shownPopups) {
    if (!popup->GetObject().IsRunning()) continue;  // its screen is away
    if (!front || place(&popup->GetObject()) > place(&front->GetObject())) front = popup.Get();
  }
  return front;
}

void PopupView::PlayPassing(LMSoundEvents::EventKey sound) {
  auto game = LumoraGame::Get();
  if (!hasOwnSounds && game && game->audioController) game->audioController->FireSoundEvent(sound);
}

void PopupView::OnShow(Done onShowComplete) {
  PlayPassing(showSound);
  m_shownPopups.push_back(this);
  CasualViewBase::OnShow(std::move(onShowComplete));
}

void PopupView::OnHide(Done onHideComplete) {
  PlayPassing(LMSoundEvents::EventKey::OnWindowViewHide);
  std::erase(m_shownPopups, this);
  CasualViewBase::OnHide(std::move(onHideComplete));
}

void PopupView::OnHideFinished(Done onHideComplete) {
  engine::Handle self = this;
  CasualViewBase::OnHideFinished(std::move(onHideComplete));
  if (self) GetObject().Destroy();
}

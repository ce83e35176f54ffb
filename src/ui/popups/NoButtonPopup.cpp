#include "ui/popups/NoButtonPopup.h"

#include "core/VexoTimer.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(NoButtonPopup, m_message, m_container)

NoButtonPopup* NoButtonPopup::Create(CasualViewController* controller, engine::Object* parent,
                                     const std::string& message, const std::string& contentTemplate, float timeout) {
  auto* popup = PopupView::Create<NoButtonPopup>("NoButtonPopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->Setup(message, contentTemplate, timeout);
  popup->Show();
  return popup;
}

void NoButtonPopup::Setup(const std::string& message, const std::string& contentTemplate, float timeout) {
  if (m_message) m_message->SetText(Translate(message));
  if (const auto* content = FindPopupContent(contentTemplate); content && m_container)
    engine::Object::Copy(*content, m_container.Get());
  if (timeout > 0) VexoTimer::SetTimeout(this, timeout, [this] { Hide(); });
}

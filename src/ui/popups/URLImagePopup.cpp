#include "ui/popups/URLImagePopup.h"

COMPONENT_FIELDS(URLImagePopup, m_image, m_waiting, m_failed, m_title, m_text, fadeInLength)

URLImagePopup* URLImagePopup::Create(CasualViewController* controller, engine::Object* parent, const std::string& url,
                                     Done closeCallback, bool manualShow) {
  auto* popup = PopupView::Create<URLImagePopup>("URLImagePopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->Setup(url, std::move(closeCallback));
  if (!manualShow) popup->Show();
  return popup;
}

void URLImagePopup::Say(const std::string& title, const std::string& text) {
  m_title->SetText(title, true);
  m_text->SetText(text, true);
}

void URLImagePopup::Setup(const std::string& url, Done closeCallback) {
  m_closeCallback = std::move(closeCallback);
  if (!m_image || m_image->GetObject().GetRect()->GetWidth() <= 0) return;
  m_webImage.DownloadImage(url, engine::Bind(this, [this](bool success, engine::Sprite sprite) {
                             m_waiting->SetActive(false);
                             m_failed->SetActive(!success);
                             if (!success || !m_image) return;
                             m_image->SetSprite(std::move(sprite));
                             m_image->SetColor({1, 1, 1, 0});
                             VexoAnim::Get()->ChangeColor(m_image, engine::Color(), fadeInLength);
                           }));
}

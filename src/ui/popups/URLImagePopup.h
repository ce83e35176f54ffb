// Shows a picture from the network. It fades in when it has come, and a word tells when it can't be had.
#pragma once
#include "assets/VexoImageCacher.h"
#include "engine/draw/Image.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

class URLImagePopup : public PopupView {
  COMPONENT(URLImagePopup, PopupView)
  HANDLERS(URLImagePopup, ClosePopup)
 public:
  static URLImagePopup* Create(CasualViewController* controller, engine::Object* parent, const std::string& url,
                               Done closeCallback, bool manualShow);
  void Say(const std::string& title, const std::string& text);  // below the picture, in the player's language
  ~URLImagePopup() override { m_webImage.Dispose(); }
  void ClosePopup() override { Hide(std::exchange(m_closeCallback, {})); }

 private:
  void Setup(const std::string& url, Done closeCallback);

  engine::Handle<engine::Image> m_image;
  engine::Linked<engine::Object> m_waiting, m_failed;
  engine::Linked<LMText> m_title, m_text;
  float fadeInLength = 0.5f;
  Done m_closeCallback;
  VexoImageCacher m_webImage;
};

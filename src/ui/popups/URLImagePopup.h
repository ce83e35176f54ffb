// Shows a picture from the network. It fades in when it has come.
#pragma once
#include "assets/VexoImageCacher.h"
#include "engine/draw/Image.h"
#include "ui/popups/PopupView.h"

class URLImagePopup : public PopupView {
  COMPONENT(URLImagePopup, PopupView, m_image, fadeInLength)
  HANDLERS(URLImagePopup, ClosePopup)
 public:
  static URLImagePopup* Create(CasualViewController* controller, engine::Object* parent, const std::string& url,
                               Done closeCallback, bool manualShow);
  ~URLImagePopup() override { m_webImage.Dispose(); }
  void ClosePopup() override { Hide(std::exchange(m_closeCallback, {})); }

 private:
  void Setup(const std::string& url, Done closeCallback);

  engine::Handle<engine::Image> m_image;
  float fadeInLength = 0.5f;
  Done m_closeCallback;
  VexoImageCacher m_webImage;
};

// Pictures to page through, with a dot for each. Below a picture stands the text that has the picture's path as its
// reference, if there is one.
#pragma once
#include "engine/draw/Image.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

class CarouselPopup : public PopupView {
  COMPONENT(CarouselPopup, PopupView)
  HANDLERS(CarouselPopup, GoToNext, GoToPrev, ClosePopup)
 public:
  static CarouselPopup* Create(CasualViewController* controller, engine::Object* parentContainer,
                               std::vector<std::string> imagePaths, Done closeCallback = {});  // not shown yet
  void ClosePopup() override { Hide(m_closeCallback); }
  void GoToNext() { SetCarousel(m_currentIndex + 1 < int(m_items.size()) ? m_currentIndex + 1 : 0); }
  void GoToPrev() { SetCarousel(m_currentIndex > 0 ? m_currentIndex - 1 : int(m_items.size()) - 1); }
  int GetPage() const { return m_currentIndex; }

 private:
  void LoadNext(std::vector<std::string> paths);
  void OnAllImagesLoaded();
  void SetCarousel(int index);

  engine::Handle<engine::Image> m_carouselImage;
  engine::Handle<engine::Object> m_nextButton, m_prevButton;
  engine::Handle<engine::Object> m_dotContainer, m_activeDot, m_inactiveDotTemplate;
  engine::Handle<LMText> m_caption;

  struct Page {
    engine::Sprite picture;
    std::string caption;
  };
  std::vector<Page> m_items;
  std::vector<engine::Handle<engine::Object>> m_dots;
  int m_currentIndex = 0;
  Done m_closeCallback;
};

#include "ui/popups/CarouselPopup.h"

#include "assets/VexoResourceManager.h"
#include "core/CasualGame.h"
#include "engine/base/Log.h"
#include "ui/texts/Localizations.h"

COMPONENT_FIELDS(CarouselPopup, m_carouselImage, m_nextButton, m_prevButton, m_dotContainer, m_activeDot,
                 m_inactiveDotTemplate, m_caption)

CarouselPopup* CarouselPopup::Create(CasualViewController* controller, engine::Object* parentContainer,
                                     std::vector<std::string> imagePaths, Done closeCallback) {
  auto* popup = PopupView::Create<CarouselPopup>("CarouselPopupTemplate", controller, parentContainer);
  if (!popup) return nullptr;
  popup->m_closeCallback = std::move(closeCallback);
  popup->LoadNext(std::move(imagePaths));
  return popup;
}

// One after another, so that the pages stand in the order of the paths. What can't be loaded has no page.
void CarouselPopup::LoadNext(std::vector<std::string> paths) {
  if (paths.empty()) return OnAllImagesLoaded();
  const std::string path = std::move(paths.front());
  paths.erase(paths.begin());
  CasualGame::Get()->Resources()->LoadSprite(
      path, engine::Bind(this, [this, path, paths = std::move(paths)](bool success, engine::Sprite sprite) {
        if (success && sprite)
          m_items.push_back({std::move(sprite), CasualGame::Get()->m_localization->TranslateString(path)});
        LoadNext(paths);
      }));
}

void CarouselPopup::OnAllImagesLoaded() {
  if (m_dotContainer && m_inactiveDotTemplate) {
    for (size_t i = 0; i < m_items.size(); ++i)
      m_dots.push_back(engine::Object::Copy(*m_inactiveDotTemplate, m_dotContainer.Get()));
    m_inactiveDotTemplate->SetActive(false);
  }
  if (m_items.size() <= 1)
    for (auto& part : {m_dotContainer, m_nextButton, m_prevButton})
      if (part) part->SetActive(false);
  SetCarousel(0);
}

void CarouselPopup::SetCarousel(int index) {
  if (index < 0 || index >= int(m_items.size()))
    return engine::LogInfo("CarouselPopup: Sprite not found for index {}", index);
  if (!m_dots.empty()) m_dots[size_t(m_currentIndex)]->SetActive(true);
  m_currentIndex = index;
  if (m_carouselImage) m_carouselImage->SetSprite(m_items[size_t(index)].picture);
  if (m_caption) m_caption->ShowWords(m_items[size_t(index)].caption);
  if (m_dots.empty()) return;
  // The lit dot stands in the place of the page's own one.
  auto& dot = m_dots[size_t(index)];
  if (m_activeDot) m_activeDot->SetSiblingIndex(dot->GetSiblingIndex());
  dot->SetActive(false);
}

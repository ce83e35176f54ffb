#include "screens/daubers/DauberEquipPopup.h"

#include "core/CasualGame.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(DauberEquipPopup, m_dauberImage, m_effectImage, m_currentEffectText, m_nextEffectText, m_equipButton,
                 m_titleText)

DauberEquipPopup* DauberEquipPopup::Create(CasualViewController* controller, engine::Object* parent,
                                           const Dauber& dauber, Done equipCallback) {
  auto* popup = PopupView::Create<DauberEquipPopup>("DauberEquipPopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->Setup(dauber, std::move(equipCallback));
  popup->Show();
  return popup;
}

void DauberEquipPopup::Setup(const Dauber& dauber, Done equipCallback) {
  m_equipCallback = std::move(equipCallback);
  const bool isOwned = dauber.GetQuantity() > 0;
  if (m_titleText) m_titleText->SetText(isOwned ? "Your Dauber" : "Still to Find", true);
  auto& texts = *CasualGame::Get()->m_localization;
  const std::string description = texts.TranslateString(dauber.GetModifierDescriptionKey());
  if (m_dauberImage) ShowPicture(m_dauberImage, dauber.image_large());
  if (m_effectImage) {
    m_effectImage->SetColor({1, 1, 1, 0});
    const std::string picture = texts.TranslateString(dauber.GetModifierImageKey());
    if (!picture.empty()) {
      ShowPicture(m_effectImage, picture, [image = m_effectImage](bool success) {
        if (success && image) image->SetColor({});
      });
    }
  }
  const int level = isOwned ? dauber.GetLevel() : dauber.GetNextLevel();  // what it will do, instead of "+0%"
  if (m_currentEffectText)
    m_currentEffectText->ShowWords(Translate(dauber.GetModifierDescriptionForLevel(level, description)));
  if (m_nextEffectText) {
    m_nextEffectText->GetObject().SetActive(isOwned && level != dauber.GetMaxLevel());
    m_nextEffectText->ShowWords(Translate(dauber.GetModifierDescriptionForLevel(dauber.GetNextLevel(), description)));
  }
  if (m_equipButton)
    m_equipButton->SetState(isOwned, isOwned ? LMColorPallettes::LMButton_Blue : LMColorPallettes::LMButton_Gray);
}

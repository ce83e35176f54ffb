#include "screens/base/BoughtPopup.h"

#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(BoughtPopup, m_picture, m_amount, m_words, m_goldenWords, m_badge, m_mostIcons)

static constexpr float kAmountOfTwo = 84, kSmallAmount = 64;  // of more
static constexpr float kWordsRoom = 60;                       // is the amounts' where there are no words

BoughtPopup* BoughtPopup::Create(CasualViewController* controller, engine::Object* parent,
                                 const std::vector<BoughtThing>& things, const Words& words, Done okCallback,
                                 const std::string& popupTemplate) {
  auto* popup = PopupView::Create<BoughtPopup>(popupTemplate, controller, parent);
  if (!popup) return nullptr;
  for (auto& thing : things) {
    auto* picture = engine::Object::Copy(*popup->m_picture, popup->m_picture->GetParent());
    ShowPicture(picture->Get<engine::Image>(), thing.picture);
    auto* amount = engine::Object::Copy(*popup->m_amount, popup->m_amount->GetParent());
    auto* number = amount->GetInChildren<LMText>();
    number->ShowNumber(thing.amount);
    if (things.size() > 1) number->SetSize(things.size() > 2 ? kSmallAmount : kAmountOfTwo);
    auto* icon = amount->GetInChildren<engine::Image>();
    icon->GetObject().SetActive(std::ssize(things) <= popup->m_mostIcons && !thing.icon.empty());
    if (icon->GetObject().IsActive()) ShowPicture(icon, thing.icon);
  }
  for (auto& original : {popup->m_picture, popup->m_amount}) original->SetActive(false);
  const bool isGolden = !words.badge.empty() && popup->m_badge && popup->m_goldenWords;
  (isGolden ? popup->m_goldenWords.Get() : popup->m_words.Get())->SetText(words.text, true);
  if (isGolden) ShowPicture(popup->m_badge, words.badge);
  if (popup->m_badge) popup->m_badge->GetObject().SetActive(isGolden);
  if (words.text.empty()) {
    auto& amounts = *popup->m_amount->GetParent()->GetRect();
    amounts.SetAnchoredPosition(amounts.GetAnchoredPosition() - engine::Vec2{0, kWordsRoom / 2});
  }
  popup->Setup(words.title, nullptr, std::move(okCallback), {});
  popup->Show();
  return popup;
}

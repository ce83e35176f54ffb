// The window of the local store, which stands in for that of the phone's system: it names what is bought and its price,
// and takes no money.
#pragma once
#include "store/purchases/LocalStore.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

class LocalStoreWindow : public PopupView {
  COMPONENT(LocalStoreWindow, PopupView)
  HANDLERS(LocalStoreWindow, Buy, PayLater, Decline, ClosePopup)
 public:
  using Answer = LocalStore::Answer;
  using OnAnswer = std::function<void(Answer)>;
  static void Ask(const PlatformStore::Product& product, OnAnswer onAnswer);  // over whatever is on the screen

  void Buy() { End(Answer::Buy); }
  void PayLater() { End(Answer::PayLater); }
  void Decline() { End(Answer::Decline); }
  void ClosePopup() override { End(Answer::Cancel); }

 protected:
  void OnDestroy() override;

 private:
  void End(Answer answer);

  engine::Linked<LMText> m_productText, m_priceText;
  OnAnswer m_onAnswer;
};

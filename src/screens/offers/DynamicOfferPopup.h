// An offer over the screen. It counts down and goes when its time is over, but never while the player buys. What it
// looks like is up to its subclass.
#pragma once
#include "assets/VexoImageCacher.h"
#include "events/offers/DynamicOfferSets.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/LMButton.h"

class LMCasualViewController;

class DynamicOfferPopup : public PopupView {
  COMPONENT(DynamicOfferPopup, PopupView, m_timerTextTop, m_timerTextBottom, m_purchaseButton)
  HANDLERS(DynamicOfferPopup, OnBuyButtonClick, ClosePopup)
 public:
  // None when the template is no such popup, and when the set has one already that is open or waits.
  static DynamicOfferPopup* Create(const std::shared_ptr<DynamicOfferSet>& dynamicOfferSet,
                                   LMCasualViewController& parentController);
  ~DynamicOfferPopup() override { m_imageCacher.Dispose(); }
  // Comes up when it has its picture, in its turn, and over nothing else. Without the picture it never does.
  void DownloadAndShow();
  void OnBuyButtonClick();
  void ClosePopup() override;

 protected:
  virtual void OnReadyToShowSale(engine::Sprite background) = 0;  // is laid out, and shows itself
  void OnShow(Done onShowComplete) override;
  void OnFrame(float seconds) override;
  void UpdateTimerText();

  std::shared_ptr<DynamicOfferSet> m_dynamicOfferSet;
  DynamicOfferSet::SalePtr m_sale;
  VexoImageCacher m_imageCacher;

 private:
  void ShowInTurn(engine::Sprite background);
  LMCasualViewController& GetScreen() const;

  static constexpr float REFRESH_INTERVAL = 1;                    // seconds
  static std::vector<engine::Handle<DynamicOfferPopup>> m_queue;  // the first is open, or opens next
  engine::Linked<LMText> m_timerTextTop, m_timerTextBottom;
  engine::Linked<LMButton> m_purchaseButton;
  std::function<void(const std::string& action, const std::string& purchaseResult)> m_logAction;
  float m_timeToNextRefresh = REFRESH_INTERVAL;
  bool m_isBuying = false;
};

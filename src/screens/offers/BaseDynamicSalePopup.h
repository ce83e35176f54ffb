// Sells something over a screen. It counts down and goes when its time is over, but never while the player buys.
#pragma once
#include "assets/VexoImageCacher.h"
#include "refdata/records/VexoPaymentProduct.h"
#include "screens/base/LMCasualViewController.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/LMButton.h"

class BaseDynamicSalePopup : public PopupView {
  COMPONENT(BaseDynamicSalePopup, PopupView)
  HANDLERS(BaseDynamicSalePopup, OnBuyButtonClick, ClosePopup)
 public:
  ~BaseDynamicSalePopup() override { m_imageCacher.Dispose(); }
  void OnBuyButtonClick();
  void ClosePopup() override;

 protected:
  using OnPurchased = std::function<void(VexoPurchaseResult result)>;
  virtual bool IsOnSale() const = 0;
  virtual void RecordView() = 0;
  virtual void UpdateTimerText() = 0;
  virtual void Purchase(OnPurchased onComplete) = 0;
  virtual std::vector<BoughtThing> GetThings() const;   // that are for sale, to show them when they are bought
  virtual bool AsksForMoney() const { return true; }    // in the platform's store
  virtual StorePurchaseResult GetReasonToFail() const;  // as far as it is known before

  void OnShow(Done onShowComplete) override;
  void OnFrame(float seconds) override;
  LMCasualViewController& GetScreen() const;

  VexoImageCacher m_imageCacher;
  std::function<void(const std::string& action, const std::string& purchaseResult)> m_logAction;
  engine::Linked<LMText> m_timerTextTop, m_timerTextBottom;

 private:
  static constexpr float REFRESH_INTERVAL = 1;  // seconds
  engine::Linked<LMButton> m_purchaseButton;
  float m_timeToNextRefresh = REFRESH_INTERVAL;
  bool m_isBuying = false;
};

#include "screens/offers/BaseDynamicSalePopup.h"

#include "screens/base/BoughtPopup.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/offers/LMSaleViewParent.h"
#include "store/catalogue/Stores.h"
#include "ui/popups/NoButtonPopup.h"

using Result = VexoPurchaseResult;

COMPONENT_FIELDS(BaseDynamicSalePopup, m_timerTextTop, m_timerTextBottom, m_purchaseButton)

LMCasualViewController& BaseDynamicSalePopup::GetScreen() const {
  return dynamic_cast<LMCasualViewController&>(*GetParentController());
}

void BaseDynamicSalePopup::OnShow(Done onShowComplete) {
  PopupView::OnShow(std::move(onShowComplete));
  RecordView();
  m_logAction("open", "");
}

void BaseDynamicSalePopup::OnFrame(float seconds) {
  if ((m_timeToNextRefresh -= seconds) > 0) return;
  m_timeToNextRefresh = REFRESH_INTERVAL;
  IsOnSale() || m_isBuying ? UpdateTimerText() : ClosePopup();
}

void BaseDynamicSalePopup::ClosePopup() {
  if (!m_isBuying) Hide();
}

StorePurchaseResult BaseDynamicSalePopup::GetReasonToFail() const { return StorePurchaseResult::Failed; }
std::vector<BoughtThing> BaseDynamicSalePopup::GetThings() const { return {}; }

void BaseDynamicSalePopup::OnBuyButtonClick() {
  m_purchaseButton->SetState(false, LMColorPallettes::LMButton_Gray);
  auto& screen = GetScreen();
  if (m_isBuying || !screen.CheckGameStatus()) return;
  m_isBuying = true;
  auto* waiting = AsksForMoney()
                      ? NoButtonPopup::Create(&screen, &screen.GetObject(), "Please wait while we contact the store.")
                      : nullptr;
  m_logAction("purchase_start", "");
  // The purchase comes to its end whether or not this popup, or its screen, is still there.
  Purchase([popup = engine::Handle(this), screen = engine::Handle(&screen), waiting = engine::Handle(waiting),
            log = m_logAction, reasonToFail = GetReasonToFail(), things = GetThings()](Result result) {
    log("purchase_complete", std::string(engine::EnumName(result)));
    if (waiting) waiting->Hide();
    if (popup) popup->Hide();
    if (!screen) return;
    if (result == Result::Success) {
      screen->ShowPurchaseResultPopup(
          StorePurchaseResult::Success,
          [screen] {
            if (auto* parent = dynamic_cast<LMSaleViewParent*>(screen.Get())) parent->OnSaleComplete();
          },
          things);
    } else if (result != Result::Cancelled) {
      screen->ShowPurchaseResultPopup(result == Result::Failed ? reasonToFail : ToStoreResult(result));
    }
  });
}

#include "screens/offers/DynamicOfferPopup.h"

#include <algorithm>

#include "analytics/CasualTallix.h"
#include "analytics/records/StoreRecords.h"
#include "assets/VexoResourceManager.h"
#include "core/LumoraGame.h"
#include "core/VexoMath.h"
#include "core/VexoTimer.h"
#include "core/web/VexoTimeController.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/offers/LMSaleViewParent.h"
#include "store/catalogue/Stores.h"
#include "ui/popups/NoButtonPopup.h"

using engine::TimeSpan;
using Result = VexoPurchaseResult;

std::vector<engine::Handle<DynamicOfferPopup>> DynamicOfferPopup::m_queue;

DynamicOfferPopup* DynamicOfferPopup::Create(const std::shared_ptr<DynamicOfferSet>& dynamicOfferSet,
                                             LMCasualViewController& parentController) {
  for (auto* other : parentController.GetObject().GetAllInChildren<DynamicOfferPopup>())
    if (other->m_dynamicOfferSet == dynamicOfferSet) return nullptr;
  const auto offer = dynamicOfferSet->GetCurrentOffer();
  const auto sale = dynamicOfferSet->GetCurrentSale();
  auto* popup = offer && sale ? PopupView::Create<DynamicOfferPopup>(dynamicOfferSet->GetData().prefabPath,
                                                                     &parentController, &parentController.GetObject())
                              : nullptr;
  if (!popup) return nullptr;
  popup->m_dynamicOfferSet = dynamicOfferSet;
  popup->m_sale = sale;
  const int duration = VexoMath::ToInt(std::int64_t(offer->ViewDurationInMinutes()) * 60);
  popup->m_logAction = [set = dynamicOfferSet, sale, duration](auto& action, auto& purchaseResult) {
    CasualGame::Get()->m_tallixController->LogGenericEvent(
        "limited_offer", action,
        LMLogLTOAction(set->m_reference, purchaseResult, sale->GetIAPPrice(), duration, sale->GetItems()));
  };
  return popup;
}

LMCasualViewController& DynamicOfferPopup::GetScreen() const {
  return dynamic_cast<LMCasualViewController&>(*GetParentController());
}

// ---------- coming up

void DynamicOfferPopup::DownloadAndShow() {
  auto& data = m_dynamicOfferSet->GetData();
  auto onLoaded = engine::Bind(this, [this](bool success, engine::Sprite background) {
    success ? ShowInTurn(std::move(background)) : GetObject().Destroy();
  });
  if (data.backgroundPath.empty()) return ShowInTurn({});
  if (data.backgroundType == RDDynamicOfferSet::ImageSourceType::URL)
    return m_imageCacher.DownloadImage(data.backgroundPath, onLoaded);
  if (data.backgroundType == RDDynamicOfferSet::ImageSourceType::Sprite)
    return CasualGame::Get()->Resources()->LoadSprite(data.backgroundPath, onLoaded);
  ShowInTurn({});
}

void DynamicOfferPopup::ShowInTurn(engine::Sprite background) {
  if (GetScreen().IsLeaving() || !m_dynamicOfferSet->IsVisible()) return GetObject().Destroy();
  std::erase_if(m_queue, [](auto& popup) { return !popup; });
  if (std::ranges::count(m_queue, engine::Handle(this)) == 0) m_queue.push_back(this);
  if (m_queue.front() == this && !PopupView::GetFrontMostPopup()) return OnReadyToShowSale(std::move(background));
  constexpr float kLookAgain = 0.25f;
  VexoTimer::SetTimeout(this, kLookAgain, [this, background] { ShowInTurn(background); });
}

void DynamicOfferPopup::OnShow(Done onShowComplete) {
  PopupView::OnShow(std::move(onShowComplete));
  m_dynamicOfferSet->RecordView();
  m_logAction("open", "");
}

// ---------- its time

void DynamicOfferPopup::OnFrame(float seconds) {
  if ((m_timeToNextRefresh -= seconds) > 0) return;
  m_timeToNextRefresh = REFRESH_INTERVAL;
  m_dynamicOfferSet->IsVisible() || m_isBuying ? UpdateTimerText() : ClosePopup();
}

void DynamicOfferPopup::UpdateTimerText() {
  const auto& time = *CasualGame::Get()->m_time;
  const auto left = TimeSpan::Seconds(std::max(0, m_dynamicOfferSet->GetTimeRemaining()));
  m_timerTextTop->SetText(m_dynamicOfferSet->GetData().timerDescription, true);
  m_timerTextBottom->SetText(left > TimeSpan::Hours(48)  ? time.TimeSpanToDaysHoursString(left)
                             : left > TimeSpan::Hours(1) ? time.TimeSpanToHoursMinutesSecondsString(left)
                                                         : time.TimeSpanToMinutesSecondsString(left),
                             false);
}

void DynamicOfferPopup::ClosePopup() {
  if (!m_isBuying) Hide();
}

// ---------- buying

void DynamicOfferPopup::OnBuyButtonClick() {
  m_purchaseButton->SetState(false, LMColorPallettes::LMButton_Gray);
  auto& screen = GetScreen();
  if (m_isBuying || !screen.CheckGameStatus()) return;
  m_isBuying = true;
  auto* waiting = m_sale->IsIAPPurchase()
                      ? NoButtonPopup::Create(&screen, &screen.GetObject(), "Please wait while we contact the store.")
                      : nullptr;
  m_logAction("purchase_start", "");
  // The purchase comes to its end whether or not this popup, or its screen, is still there.
  m_dynamicOfferSet->Purchase(
      *m_sale, [popup = engine::Handle(this), screen = engine::Handle(&screen), waiting = engine::Handle(waiting),
                log = m_logAction, isAffordable = m_sale->IsAffordable()](Result result, auto) {
        log("purchase_complete", std::string(engine::EnumName(result)));
        if (waiting) waiting->Hide();
        if (popup) popup->Hide();
        if (!screen) return;
        if (result == Result::Success)
          screen->ShowPurchaseResultPopup(StorePurchaseResult::Success, [screen] {
            if (auto* parent = dynamic_cast<LMSaleViewParent*>(screen.Get())) parent->OnSaleComplete();
          });
        if (result == Result::Failed)
          screen->ShowPurchaseResultPopup(isAffordable ? StorePurchaseResult::Failed
                                                       : StorePurchaseResult::NotEnoughCurrency);
      });
}

// How a screen buys something for real money.
#include <algorithm>

#include "core/LumoraGame.h"
#include "economy/items/ItemController.h"
#include "economy/vip/VIPController.h"
#include "events/tickets/EventTickets.h"
#include "screens/base/AlertPopup.h"
#include "screens/base/BoughtPopup.h"
#include "screens/base/LMCasualViewController.h"
#include "store/catalogue/Stores.h"
#include "ui/popups/NoButtonPopup.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/Translate.h"

using Result = StorePurchaseResult;

void LMCasualViewController::StartPurchaseFlow(const StoreItem& storeItem,
                                               std::function<void(bool, StorePurchaseResult)> onComplete,
                                               std::function<void()> onResultRead) {
  if (!CheckGameStatus()) return;
  // What the store promises now: the purchase may raise the player's VIP tier, and with it all amounts.
  std::vector<BoughtThing> things;
  if (const auto rewards = m_Lumora->m_stores->GetRewards(storeItem); rewards && !rewards->Rewards.empty()) {
    const auto& reward = rewards->Rewards.front();
    things.push_back({storeItem.m_storeItemData->imagePath, m_Lumora->m_items->Get(reward.ItemName)->SmallImage(),
                      reward.GetQuantity()});
  }
  auto* waiting = NoButtonPopup::Create(this, &GetObject(), "Please wait while we contact the store.");
  m_Lumora->m_stores->Purchase(storeItem, [screen = engine::Handle(this), waiting = engine::Handle(waiting),
                                           things = std::move(things), onComplete = std::move(onComplete),
                                           onResultRead = std::move(onResultRead)](bool success, Result result) {
    if (waiting) waiting->Hide();
    if (onComplete) onComplete(success, result);
    if (screen) screen->ShowPurchaseResultPopup(result, onResultRead, things);
  });
}

void LMCasualViewController::ShowPurchaseResultPopup(Result result, std::function<void()> onResultRead,
                                                     const std::vector<BoughtThing>& things) {
  struct Message {
    const char *text, *content;
  };
  static constexpr const char *kSuccess = "PopupContents/SuccessContent", *kError = "PopupContents/ErrorContent";
  const Message message = [&]() -> Message {
    switch (result) {
      case Result::Success:
        return {"Transaction Successful. You will receive your items momentarily.", kSuccess};
      case Result::NotEnoughCurrency:
        return {"You don't seem to have enough items for the purchase.", kError};
      case Result::ConnectionRequired:
        return {"You need an internet connection to access this feature.", "PopupContents/NetworkErrorContent"};
      case Result::Cancelled:
        return {"Purchase was cancelled.", ""};
      case Result::StoreNotAvailable:
        return {
            "Error connecting to the store. Please ensure you are signed into a valid Google account and restart "
            "the app.",
            kError};
      case Result::NotDeliverable:
        return {"Your purchase can't be delivered right now, so nothing was charged. Please try again in a moment.",
                "PopupContents/NetworkErrorContent"};
      case Result::OnItsWay:
        return {"Your purchase is on its way. Open the store again a little later to get it.", kSuccess};
      default:
        return {"Something went wrong. Please try again later.", ""};
    }
  }();
  const auto onRead = engine::Bind(this, [this, onResultRead = std::move(onResultRead)] {
    if (onResultRead) onResultRead();
    CheckEventTickets();
  });
  if (result == Result::Success && !things.empty()) {
    BoughtPopup::Words words;
    if (const auto tier = FindNewVIPTier()) {
      words.text = Translate("You are VIP {0} now!", {Translate(tier->TierName)});
      words.badge = tier->LargeIconPath;
    }
    return void(BoughtPopup::Create(this, &GetObject(), things, words, onRead));
  }
  OkPopup::CreateWithOk(this, &GetObject(), message.text, message.content, onRead, "OK");
}

std::shared_ptr<const RDVIPTier> LMCasualViewController::FindNewVIPTier() {
  const auto tier = m_Lumora ? m_Lumora->m_vipController->GetCurrentVIPTier(false) : nullptr;
  const int before = std::exchange(m_vipTier, tier ? tier->Tier : 0);
  if (before == 0 || m_vipTier <= before) return {};
  return tier;
}

// Something that was bought may have opened an event.
void LMCasualViewController::CheckEventTickets() {
  if (!m_Lumora->IsOnlineAndTimeValid()) return;
  std::vector<std::shared_ptr<Alert>> alerts;
  for (auto& ticket : m_Lumora->m_eventTickets->GetActiveTickets())
    if (auto alert = m_Lumora->m_alerts->Get(ticket.m_ticket->alertRef); alert && alert->CanShowUser())
      alerts.push_back(std::move(alert));
  std::ranges::stable_sort(alerts, {}, [](auto& alert) { return alert->m_alertData->priority; });
  for (auto& alert : alerts) MakeAlertPopup(*this, alert, false);
}

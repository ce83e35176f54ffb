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

// Things that aren't visible are left out, so the list can be empty although something was
// granted. ShowPurchaseResultPopup then falls back to its plain message.
std::vector<BoughtThing> ListBoughtThings(const std::vector<FinalizedReward>& granted) {
  std::vector<BoughtThing> things;
  for (auto& [name, quantity] : GetGrantedItems(granted))
    if (const auto item = LumoraGame::Get()->m_items->Get(name); item->IsVisible())
      things.push_back({item->GetProductImage(), item->SmallImage(), quantity});
  return things;
}

// When CheckGameStatus says no, neither callback is called. Otherwise onComplete comes with the
// store's answer, and onResultRead is handed on to the popup that tells the result.
void LMCasualViewController::StartPurchaseFlow(const StoreItem& storeItem, const RewardGroup& rewards,
                                               std::function<void(bool, StorePurchaseResult)> onComplete,
                                               std::function<void()> onResultRead) {
  if (!CheckGameStatus()) return;
  auto* waiting = NoButtonPopup::Create(this, &GetObject(), "Please wait while we contact the store.");
  // The screen and the waiting popup may be gone when the answer comes, so both are held as
  // handles and tested before use. The picture is captured by itself because storeItem is only a
  // reference to the caller's object.
  m_Lumora->m_stores->Purchase(
      storeItem, rewards,
      [screen = engine::Handle(this), waiting = engine::Handle(waiting), picture = storeItem.m_storeItemData->imagePath,
       onComplete = std::move(onComplete),
       onResultRead = std::move(onResultRead)](bool success, Result result, const Stores::Rewards& granted) {
        if (waiting) waiting->Hide();
        // This runs before the look at the screen, so it is called even when the screen has gone
        // and mustn't count on it. The result popup, and with it onResultRead, needs the screen.
        if (onComplete) onComplete(success, result);
        if (!screen) return;
        auto things = ListBoughtThings(granted);
        // A single thing is shown with the picture of the store item; of two or more, each keeps
        // its own product image.
        if (things.size() == 1 && !picture.empty()) things[0].picture = picture;
        screen->ShowPurchaseResultPopup(result, onResultRead, things);
      });
}

// Picks the words by the result, then one of two popups: BoughtPopup for a success with things to
// show, OkPopup for the rest. Both get the same onRead.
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
      case Result::PurseFull:
        return {"Your purse is too full for this purchase, so nothing was charged. Spend a little and try again.", ""};
      // This borrows the content of a success, but as the result isn't Success it still goes to
      // OkPopup, without a list of things.
      case Result::OnItsWay:
        return {"Your purchase is on its way. Open the store again a little later to get it.", kSuccess};
      case Result::EarlierUnpaid:
        return {"An earlier purchase at this price is still being paid.", ""};
      case Result::Unanswered:
        return {"The store hasn't answered. If you have paid, your purchase is on its way.",
                "PopupContents/NetworkErrorContent"};
      default:
        return {"Something went wrong. Please try again later.", ""};
    }
  }();
  // The caller's step runs before the event alerts are made. Both follow after a failure, too.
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

// Compares the tier with the one kept in m_vipTier and keeps the new one at once, so the same rise
// isn't told twice. Going from 2 to 3 gives the tier; going from 3 to 2, or starting from 0, gives
// none.
std::shared_ptr<const RDVIPTier> LMCasualViewController::FindNewVIPTier() {
  const auto tier = m_Lumora ? m_Lumora->m_vipController->GetCurrentVIPTier(false) : nullptr;
  const int before = std::exchange(m_vipTier, tier ? tier->Tier : 0);
  if (before == 0 || m_vipTier <= before) return {};
  // Here m_Lumora is set: without it m_vipTier would have become 0, and the line above would have
  // returned.
  return m_Lumora->m_vipController->GetCurrentVIPTier(true);  // with what an event lends, as the store shows it
}

// Something that was bought may have opened an event.
void LMCasualViewController::CheckEventTickets() {
  if (!m_Lumora->IsOnlineAndTimeValid()) return;
  std::vector<std::shared_ptr<Alert>> alerts;
  for (auto& ticket : m_Lumora->m_eventTickets->GetActiveTickets())
    if (auto alert = m_Lumora->m_alerts->Get(ticket.m_ticket->alertRef); alert && alert->CanShowUser())
      alerts.push_back(std::move(alert));
  // Lower numbers come first, and equal ones keep the order of their tickets: priorities 2, 1, 1
  // become 1, 1, 2.
  std::ranges::stable_sort(alerts, {}, [](auto& alert) { return alert->m_alertData->priority; });
  for (auto& alert : alerts) MakeAlertPopup(*this, alert, false);
}

/*
 * Ties the message list to the top bar and to a queue of reward windows. The list reports what has
 * been paid; the bar is refreshed at once, and visible items other than coins, gems and experience
 * are queued to be shown in turn.
 */
#include "screens/inbox/InboxViewController.h"

#include <set>

#include "core/LumoraGame.h"
#include "economy/items/ItemController.h"
#include "refdata/rewards/Currencies.h"
#include "ui/popups/ToasterManager.h"

COMPONENT_FIELDS(InboxSceneController)
COMPONENT_FIELDS(InboxViewController, m_HUDMenuView, m_inboxView)

void InboxViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  const auto goBack = engine::Bind(this, [this] { OnMenuBack(); });
  if (m_HUDMenuView) m_HUDMenuView->ShowWithBackButton(*this, goBack);
  m_inboxView->Setup(*m_Lumora, engine::Bind(this, [this](auto& items) { OnPaid(items); }));
  LMCasualViewController::Initialize(parentController);
  if (CheckGameStatus()) SetViewAsOnlineOnly(goBack);
}

// Coins, gems and experience are seen to arrive in the top bar; all else needs a window, or it would come in silence.
void InboxViewController::OnPaid(const InboxMessageView::Items& items) {
  if (m_HUDMenuView) m_HUDMenuView->RefreshInventoryData();
  const std::set<std::string> counted{kSoftCurrency, kHardCurrency, kExperience};
  for (auto& [name, quantity] : items) {
    const auto item = m_Lumora->m_items->Get(name);
    // An item that isn't visible gets no window either.
    if (counted.contains(name) || !item->IsVisible()) continue;
    RewardGroup itself;
    itself.AddReward(name, quantity);
    m_rewards.AddReward({item, quantity, {{RewardSource::Generic, std::move(itself)}}}, "inbox", "", 1);
  }
  // While the queue is running, the callback in ShowNextReward goes on to what was just added, so
  // a second start would be one too many.
  if (!m_rewards.IsRunning()) ShowNextReward();
}

// Calls itself from the callback of each window until the queue has stopped running.
void InboxViewController::ShowNextReward() {
  m_rewards.ShowNext(engine::Bind(this, [this] {
    if (m_rewards.IsRunning()) ShowNextReward();
  }));
}

void InboxViewController::OnMenuBack() {
  m_Lumora->m_toasterManager->Forget(ToasterNotification::Way::Inbox);
  LeaveFor(Scenes::Lobby);
}

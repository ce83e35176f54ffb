/*
 * Brings the platform's messages into a scrolling list, a little at a time. Every frame moves
 * newly answered messages into a queue, chooses the panel that fits the state, and makes at most
 * one row, as long as less than a screenful waits below. Pressing a row takes it off the count and
 * claims its gift or its rewards; the answer is told to the callback from Setup, and a failure
 * puts the message back in line. Setup has to run before the first frame, since each step reads
 * the game it stores.
 */
#include "screens/inbox/InboxMessageView.h"

#include <algorithm>

#include "accounts/inbox/MessageData.h"
#include "core/LumoraGame.h"
#include "engine/base/Log.h"
#include "screens/base/LMCasualViewController.h"

COMPONENT_FIELDS(InboxMessageView, m_inboxItemTemplate, m_rewardItemTemplate, m_boardPrizeTemplate,
                 m_medalPrizeTemplate, m_list, m_messageDisplay, m_noMessageDisplay, m_waiting, m_missing, m_fade)

void InboxMessageView::Setup(LumoraGame& game, OnPaid onPaid) {
  m_game = &game;
  m_onPaid = std::move(onPaid);
  // A query that is answered or under way isn't sent again.
  if (!game.m_platformInbox->IsComplete() && !game.m_platformInbox->IsAsking()) OnRetryClicked();
  OnFrame(0);
}

void InboxMessageView::OnRetryClicked() { m_game->m_platformInbox->QueryData(); }

void InboxMessageView::TakeMessages() {
  const auto& inbox = *m_game->m_platformInbox;
  // One answer is gone through once. A failed opening sets m_takenQuery to 0 so that the same
  // answer is read again.
  if (!inbox.IsComplete() || m_takenQuery == inbox.GetShownQuery()) return;
  m_takenQuery = inbox.GetShownQuery();
  std::set<std::string> ids;
  for (auto& message : m_game->m_gifts->GetMessagesToOpen()) {
    const std::string& id = message->msgData.id;
    // The local set finds an ID that comes twice in one answer; m_listed finds those known from
    // earlier ones. After A, B a new answer A, B, C queues only C.
    if (!ids.insert(id).second) {
      engine::LogError("Invalid message ID: {}", id);
    } else if (m_listed.insert(id).second) {
      m_messages.push_back(message);
    }
  }
}

void InboxMessageView::OnFrame(float /*seconds*/) {
  TakeMessages();
  ShowState();
  const float below = GetHeightBelow(), fade = m_fade->GetObject().GetRect()->GetHeight();
  m_fade->SetAlpha(std::clamp(below / fade, 0.f, 1.f));
  // There is always a screenful of rows below what can be seen. One a frame is faster than anybody scrolls; the list
  // is as high as its rows only once they have been laid out.
  if (m_messages.empty() || below >= m_list->GetViewport()->GetRect()->GetHeight()) return;
  AddRow(m_messages.front());
  m_messages.pop_front();
}

float InboxMessageView::GetHeightBelow() const {
  // Rows 1000 high, moved up by 300 in a viewport of 500, leave 200. The result is negative while
  // the rows don't fill the viewport.
  const auto& rows = *m_list->GetContent()->GetRect();
  return rows.GetHeight() - rows.GetAnchoredPosition().y - m_list->GetViewport()->GetRect()->GetHeight();
}

void InboxMessageView::AddRow(const Message& message) {
  std::vector<std::pair<std::string, int>> rewards;
  const int level = m_game->m_inventory->GetUserLevel();
  if (const auto gift = m_game->m_gifts->GetOf(*message)) {
    const auto group = gift->GetScaledRewardGroup(level);
    // Only a group that grants everything is listed. Any other leaves the rewards empty, and the
    // row takes the plain form.
    if (group && group->grantMethod == GrantMethod::All)
      for (auto& reward : group->Rewards) rewards.emplace_back(reward.ItemName, reward.QuantityMax);
  } else {
    for (auto& [item, quantity] : m_game->m_messageRewards->GetRewards(*message)) rewards.emplace_back(item, quantity);
  }
  const auto prize = rewards.empty() ? std::nullopt : BoardPrizeView::Find(*m_game, *message);
  const auto& form = rewards.empty()     ? m_inboxItemTemplate
                     : !prize            ? m_rewardItemTemplate
                     : prize->HasMedal() ? m_medalPrizeTemplate
                                         : m_boardPrizeTemplate;
  auto* row = engine::Object::Copy(*form, m_list->GetContent())->Get<InboxListItem>();
  if (prize) row->GetObject().Get<BoardPrizeView>()->Show(*prize);
  // The message is captured by value, since OnFrame drops it from the queue right after this call.
  row->Setup(*message, rewards,
             engine::Bind(this, [=, this, row = engine::Handle(row)] { OnMessageDismiss(message, level, row); }));
  ++m_rows;
}

void InboxMessageView::OnMessageDismiss(const Message& message, int shownLevel, engine::Handle<InboxListItem> row) {
  RewardGroup prize;
  for (auto& [item, quantity] : m_game->m_messageRewards->GetRewards(*message)) prize.AddReward(item, quantity);
  // Nothing has changed yet, so the row stays and can be pressed again once there is room.
  if (!GetObject().GetInParents<LMCasualViewController>()->CheckRoomFor(prize)) return;
  row->Leave();
  --m_rows;
  ++m_opening;
  // The answer may come when this screen is long gone. What couldn't be opened joins the list again.
  const auto finish = [tell = m_onPaid, view = engine::Handle(this), id = message->msgData.id](bool isPaid,
                                                                                               const Items& items) {
    if (view) --view->m_opening;
    // The forgotten ID is the one that passes m_listed when the answer is read again, if the
    // message is still to be opened.
    if (!isPaid && view) view->m_listed.erase(id), view->m_takenQuery = 0;
    tell(isPaid ? items : Items());
  };
  if (const auto gift = m_game->m_gifts->GetOf(*message)) {
    gift->Claim(*message, shownLevel,
                [finish](bool isPaid, auto& rewards) { finish(isPaid, GetGrantedItems(rewards)); });
  } else {
    // The rewards are looked up before the message is opened and travel with the callback.
    m_game->m_messageRewards->Open(*message, [finish, items = m_game->m_messageRewards->GetRewards(*message)](
                                                 bool isPaid, auto&) { finish(isPaid, items); });
  }
  if (message->msgData.type == ClubInviteMessageData::dataType)
    GetObject().GetInParents<LMCasualViewController>()->LeaveFor(
        Scenes::UserProfile, {}, SceneParameters{{LumoraGame::PARAM_PROFILE_TAB, std::string("Club")}});
}

void InboxMessageView::ShowState() {
  const auto& inbox = *m_game->m_platformInbox;
  // When the last row is pressed, m_rows is 0 and m_opening 1: that counts as waiting, so the
  // empty panel doesn't flash up before the answer.
  const bool hasLetters = m_rows > 0 || !m_messages.empty();
  const bool isWaiting = !hasLetters && (m_opening > 0 || inbox.IsAsking());
  const bool isEmpty = !hasLetters && !isWaiting && inbox.IsComplete();
  m_waiting->SetActive(isWaiting);
  m_missing->SetActive(!hasLetters && !isWaiting && !isEmpty);
  m_noMessageDisplay->SetActive(isEmpty);
  m_messageDisplay->SetActive(!isEmpty);
}

// The list of messages. Those that come while it stands open join it below; more rows are made as the player scrolls
// down.
#pragma once
#include <deque>
#include <set>

#include "bonuses/gifts/Gifts.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "screens/inbox/BoardPrizeView.h"
#include "ui/views/CasualView.h"

class LumoraGame;

class InboxMessageView : public CasualView {
  COMPONENT(InboxMessageView, CasualView)
  HANDLERS(InboxMessageView, OnRetryClicked)
 public:
  using Items = engine::OrderedMap<std::string, int>;
  using OnPaid = std::function<void(const Items& items)>;
  void Setup(LumoraGame& game, OnPaid onPaid);
  void OnRetryClicked();

 protected:
  void OnFrame(float seconds) override;

 private:
  using Message = PlatformInbox::Message;
  void TakeMessages();           // once for each answer of the service, and when one couldn't be opened
  float GetHeightBelow() const;  // of the rows that are yet to be scrolled to
  void AddRow(const Message& message);
  // A gift pays what its row has said, also when the player has reached a new level since.
  void OnMessageDismiss(const Message& message, int shownLevel, engine::Handle<InboxListItem> row);
  void ShowState();

  engine::Template m_inboxItemTemplate, m_rewardItemTemplate;   // the second for what brings something
  engine::Template m_boardPrizeTemplate, m_medalPrizeTemplate;  // what a rank has won; the second for the first three
  engine::Linked<engine::ScrollView> m_list;
  engine::Linked<engine::Object> m_messageDisplay, m_noMessageDisplay;  // one at a time
  engine::Linked<engine::Object> m_waiting, m_missing;  // while there is no row: for an answer; none came
  engine::Linked<engine::CanvasGroup> m_fade;           // in which the list ends that goes on below
  std::deque<Message> m_messages;                       // without a row yet
  std::set<std::string> m_listed;                       // those with a row, too
  int m_takenQuery = 0;                                 // 0: they are to be taken anew
  int m_rows = 0;
  int m_opening = 0;  // messages without a row, until the service has answered
  engine::Handle<LumoraGame> m_game;
  OnPaid m_onPaid;
};

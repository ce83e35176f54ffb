// The player's friends, who can get a gift each day, and the way to more of them.
#pragma once
#include "screens/friends/FriendList.h"
#include "screens/friends/InvitationView.h"
#include "ui/views/CasualView.h"

class LumoraGame;

class FriendsView : public CasualView {
  COMPONENT(FriendsView, CasualView)
  HANDLERS(FriendsView, OnConnectClicked, OnRetryClicked)
 public:
  void Setup(LumoraGame& game);
  void OnConnectClicked();
  void OnRetryClicked() { AskForFriends(); }

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnFrame(float seconds) override;

 private:
  void AskForFriends();
  void ShowPage();
  void BeginDay();
  void ShowGifts();
  void Send(const std::string& facebookId);
  void Fly(FriendCard& card);
  void Say(const std::string& message);

  engine::Linked<engine::Object> m_left;  // all but the invitation
  engine::Linked<engine::Object> m_known, m_alone, m_waiting;
  engine::Linked<FriendList> m_list;
  engine::Linked<engine::Object> m_gifts;  // what a gift brings, and how many are left
  engine::Linked<engine::Object> m_brings;
  engine::Linked<engine::Image> m_thing;  // in it; how many of it a friend gets depends on his own level
  engine::Linked<engine::Object> m_giftsLeft;
  engine::Linked<LMText> m_giftsLeftCount, m_nextGifts;
  engine::Linked<LMText> m_words;
  engine::Linked<LMButton> m_connect, m_retry;
  engine::Linked<InvitationView> m_invitation;
  engine::Linked<engine::Object> m_flyingGift;

  engine::Handle<LumoraGame> m_game;
  enum class Answer { None, Waiting, Failed, Known } m_answer = Answer::None;  // to who the friends are
  FriendList::People m_friends;
  std::string m_ownName;
  int m_nextDay = 0;  // Unix seconds: when there are new gifts
};

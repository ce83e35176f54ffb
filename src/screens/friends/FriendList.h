// All friends, in rows that scroll. There are only as many cards as can be seen: those that leave at one end come back
// at the other as somebody else.
#pragma once
#include "engine/ui/ScrollView.h"
#include "screens/friends/FriendCard.h"

class FriendList : public engine::Component {
  COMPONENT(FriendList, engine::Component)
 public:
  using People = std::vector<Casual::FacebookUserData>;
  void Setup(People people, FriendCard::OnSend onSend);
  void ShowGifts(std::shared_ptr<const Gift> gift);
  FriendCard* Find(const std::string& facebookId) const;  // none while he is out of sight

 protected:
  void OnFrame(float seconds) override;

 private:
  void Arrange();

  engine::Linked<engine::ScrollView> m_scroll;
  engine::Template m_cardTemplate;
  float m_spacing = 16;

  People m_people;
  FriendCard::OnSend m_onSend;
  std::shared_ptr<const Gift> m_gift;
  struct Place {
    engine::Handle<FriendCard> card;
    int person = -1;  // by his place in the list
  };
  std::vector<Place> m_places;
};

#include "screens/friends/FriendList.h"

#include <algorithm>
#include <cmath>

#include "bonuses/gifts/Gifts.h"

COMPONENT_FIELDS(FriendList, m_scroll, m_cardTemplate, m_spacing)

void FriendList::Setup(People people, FriendCard::OnSend onSend) {
  m_people = std::move(people);
  m_onSend = std::move(onSend);
  for (auto& place : m_places) place.person = -1;
  auto* content = m_scroll->GetContent()->GetRect();
  content->SetAnchoredPosition({content->GetAnchoredPosition().x, 0});
  Arrange();
}

void FriendList::ShowGifts(std::shared_ptr<const Gift> gift) {
  m_gift = std::move(gift);
  for (auto& place : m_places) place.card->ShowGift(m_gift.get());
}

FriendCard* FriendList::Find(const std::string& facebookId) const {
  for (auto& place : m_places)
    if (place.person >= 0 && place.card->GetFacebookId() == facebookId) return place.card.Get();
  return nullptr;
}

void FriendList::OnFrame(float /*seconds*/) { Arrange(); }

void FriendList::Arrange() {
  constexpr float kReadable = 2500;  // units a second; faces that fly past needn't be asked for
  auto& content = *m_scroll->GetContent();
  const engine::Vec2 room = m_scroll->GetObject().GetRect()->GetSize();
  const engine::Vec2 step = m_cardTemplate->GetRect()->GetSize() + engine::Vec2{m_spacing, m_spacing};
  const int columns = std::max(1, int((room.x + m_spacing) / step.x));
  const int rows = (int(m_people.size()) + columns - 1) / columns;
  content.GetRect()->SetSize({room.x, std::max(0.f, float(rows) * step.y - m_spacing)});

  const auto cards = std::size_t(columns) * std::size_t(std::ceil(room.y / step.y) + 1);
  while (m_places.size() < cards)
    m_places.push_back({engine::Object::Copy(*m_cardTemplate, &content)->Get<FriendCard>()});
  const int firstRow = std::max(0, int(content.GetRect()->GetAnchoredPosition().y / step.y));
  for (int i = 0; i < int(m_places.size()); ++i) {
    const int person = firstRow * columns + i;
    auto& place = m_places[std::size_t(person) % m_places.size()];
    const bool isThere = person < int(m_people.size());
    place.card->GetObject().SetActive(isThere);
    if (!isThere) place.person = -1;
    if (!isThere) continue;
    if (std::exchange(place.person, person) != person) {
      place.card->Setup(m_people[std::size_t(person)], m_onSend);
      place.card->ShowGift(m_gift.get());
    }
    place.card->GetObject().GetRect()->SetAnchoredPosition(
        {float(person % columns) * step.x, -float(person / columns) * step.y});
    if (std::abs(m_scroll->GetVelocity().y) < kReadable) place.card->LoadFace();
  }
}

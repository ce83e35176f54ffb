#include "screens/friends/FriendCard.h"

#include "accounts/social/FacebookGraph.h"
#include "bonuses/gifts/Gifts.h"
#include "core/LumoraGame.h"
#include "ui/texts/OthersWords.h"

COMPONENT_FIELDS(FriendCard, m_name, m_face, m_motion, m_send, m_sent)

void FriendCard::Setup(const Casual::FacebookUserData& person, OnSend onSend) {
  m_facebookId = person.id;
  m_onSend = std::move(onSend);
  m_needsFace = true;
  m_face->Show({});
  ShowOthersWords(*m_name,
                  FacebookUserData{.m_firstName = person.first_name, .m_lastName = person.last_name}.ShortName("."));
}

void FriendCard::ShowGift(const Gift* gift) {
  const bool isSent = gift && gift->WasSentTo(m_facebookId), isOnTheWay = gift && gift->IsOnTheWay(m_facebookId);
  const bool canSend = gift && gift->CanSendGift(m_facebookId);
  m_sent->SetActive(isSent);
  m_send->GetObject().SetActive(!isSent && (canSend || isOnTheWay));
  m_send->SetInteractable(canSend);
}

void FriendCard::LoadFace() {
  if (std::exchange(m_needsFace, false)) m_face->Show(m_facebookId);
}

#include "screens/friends/FriendCard.h"

#include "accounts/social/FacebookGraph.h"
#include "bonuses/gifts/Gifts.h"
#include "core/LumoraGame.h"
#include "ui/texts/OthersWords.h"

COMPONENT_FIELDS(FriendCard, m_name, m_animal, m_face, m_motion, m_send, m_sent)

void FriendCard::Setup(const Casual::FacebookUserData& person, OnSend onSend) {
  m_facebookId = person.id;
  m_onSend = std::move(onSend);
  m_needsFace = true;
  ShowFace(false);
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

void FriendCard::ShowFace(bool hasCome) {
  m_face->GetObject().SetActive(hasCome);
  m_animal->SetActive(!hasCome);
}

void FriendCard::LoadFace() {
  if (!std::exchange(m_needsFace, false)) return;
  LumoraGame::Get()->m_facebookGraph->DownloadFacebookProfileImage(
      m_facebookId, engine::Bind(this, [this, id = m_facebookId](bool success, engine::Sprite face) {
        if (!success || id != m_facebookId) return;  // the card shows somebody else by now
        m_face->SetSprite(std::move(face));
        ShowFace(true);
      }));
}

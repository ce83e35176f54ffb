// One friend, with the button that sends him a gift until he has one.
#pragma once
#include "accounts/social/FacebookRecords.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/Face.h"
#include "ui/widgets/LMButton.h"

class Gift;

class FriendCard : public engine::Component {
  COMPONENT(FriendCard, engine::Component)
  HANDLERS(FriendCard, OnSendClicked)
 public:
  using OnSend = std::function<void(const std::string& facebookId)>;

  void Setup(const Casual::FacebookUserData& person, OnSend onSend);
  void ShowGift(const Gift* gift);               // none: there are no gifts
  void LoadFace();                               // asks for his picture, once
  void Jump() { m_motion->SetTrigger("Jump"); }  // his gift has arrived
  void OnSendClicked() { m_onSend(m_facebookId); }

  const std::string& GetFacebookId() const { return m_facebookId; }
  engine::Vec3 GetFacePosition() const { return m_face->GetObject().GetPosition(); }

 private:
  engine::Linked<LMText> m_name;
  engine::Linked<Face> m_face;
  engine::Linked<engine::Animator> m_motion;
  engine::Linked<LMButton> m_send;
  engine::Linked<engine::Object> m_sent;
  std::string m_facebookId;
  OnSend m_onSend;
  bool m_needsFace = false;
};

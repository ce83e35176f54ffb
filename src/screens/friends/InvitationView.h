// What an invitation brings to both, how many guests have come far enough, and the button that shares the link.
#pragma once
#include "engine/motion/Animator.h"
#include "engine/ui/Slider.h"
#include "screens/friends/GiftAmount.h"
#include "ui/widgets/LMButton.h"

class LumoraGame;

class InvitationView : public engine::Component {
  COMPONENT(InvitationView, engine::Component)
  HANDLERS(InvitationView, OnInviteClicked)
 public:
  // False, and out of sight: the player wins nothing by inviting. The button breathes if it is the screen's main one.
  bool Show(LumoraGame& game, bool isFocus);
  void OnInviteClicked();

 private:
  void ShowCount(int guests);
  void Share();

  engine::Linked<engine::Object> m_own, m_theirs;  // rows of rewards
  engine::Template m_rewardTemplate;
  engine::Linked<LMText> m_when, m_count;
  engine::Linked<engine::Slider> m_bar;
  engine::Linked<LMButton> m_invite;
  engine::Handle<LumoraGame> m_game;
  bool m_isSharing = false;
};

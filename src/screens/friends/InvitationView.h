// What an invitation brings to both, how many guests have come far enough, and the button that shares the link.
#pragma once
#include "engine/motion/Animator.h"
#include "engine/ui/Slider.h"
#include "refdata/rewards/RewardGroup.h"
#include "ui/widgets/Face.h"
#include "ui/widgets/LMButton.h"
#include "ui/widgets/RewardAmount.h"

class LumoraGame;

class InvitationView : public engine::Component {
  COMPONENT(InvitationView, engine::Component)
  HANDLERS(InvitationView, OnInviteClicked)
 public:
  void CountGuests(LumoraGame& game);  // first
  // False, and out of sight: the player wins nothing by inviting. The button breathes if it is the screen's main one.
  bool Show(bool isFocus);
  void OnInviteClicked();

 private:
  void ShowGuests();
  void Share();

  engine::Linked<engine::Object> m_own, m_theirs;  // rows of rewards
  engine::Linked<Face> m_face;                     // the player's
  engine::Template m_rewardTemplate;
  engine::Linked<LMText> m_when, m_count;
  engine::Linked<engine::Slider> m_bar;
  engine::Linked<LMButton> m_invite;
  engine::Handle<LumoraGame> m_game;
  int m_guests = 0;  // who have come far enough
  bool m_isSharing = false;
};

// The player's own pages, as tabs.
#pragma once
#include "screens/club/ClubView.h"
#include "screens/daubers/DauberInventoryView.h"
#include "screens/friends/FriendsView.h"
#include "screens/profile/UserStatsView.h"
#include "ui/views/CasualTabbedView.h"
#include "ui/widgets/LMButton.h"

class UserProfileViewController;

class UserProfileView : public CasualTabbedView<LMTabButton> {
  COMPONENT(UserProfileView, CasualView)
  HANDLERS(UserProfileView, OnStatsTabClicked, OnInventoryTabClicked, OnFriendTabClicked, OnClubTabClicked)
 public:
  void Setup(LumoraGame& game, UserProfileViewController& controller);
  void RefreshProfileBadge();  // "!" while a set of daubers has a prize
  bool CloseDauberSet() { return m_dauberView->CloseSet(); }
  bool CloseClubInvitations() { return m_clubView->CloseInvitations(); }
  void OnStatsTabClicked() { SwitchPanel("Profile"); }
  void OnInventoryTabClicked() { SwitchPanel("Dauber"); }
  void OnFriendTabClicked() { SwitchPanel("Friends"); }
  void OnClubTabClicked() { SwitchPanel("Club"); }

 protected:
  void OnFrame(float seconds) override;

 private:
  void OnDauberSelected(const Dauber& dauber);
  void EquipDauber(const std::string& dauberRef);

  engine::Linked<LMTabButton> m_statsTab, m_dauberTab, m_friendTab, m_clubTab;
  engine::Linked<UserStatsView> m_statsView;
  engine::Linked<DauberInventoryView> m_dauberView;
  engine::Linked<FriendsView> m_friendsView;
  engine::Linked<ClubView> m_clubView;
  engine::Linked<LMBadge> m_clubBadge;
  engine::Handle<UserProfileViewController> m_userProfileViewController;
  engine::Handle<LumoraGame> m_game;
};

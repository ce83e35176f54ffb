#pragma once
#include "screens/base/LMCasualViewController.h"
#include "screens/profile/UserProfileView.h"
#include "screens/topbar/HUDMenuView.h"

class UserProfileViewController : public LMCasualViewController {
  COMPONENT(UserProfileViewController, LMCasualViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void ShowPage(const std::string& name) { m_profileView->SwitchPanel(name); }
  void OnMenuBack() override;                           // to all sets, or to where the player came from
  void OnDauberSelected(const std::string& dauberRef);  // puts it to use
  void OnInventoryChanged();
  void GoToLeague();

 private:
  engine::Handle<HUDMenuView> m_HUDMenuView;
  engine::Linked<UserProfileView> m_profileView;
};

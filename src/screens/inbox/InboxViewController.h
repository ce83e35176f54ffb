#pragma once
#include "screens/base/LMCasualViewController.h"
#include "screens/inbox/InboxMessageView.h"
#include "screens/topbar/HUDMenuView.h"

class InboxViewController : public LMCasualViewController {
  COMPONENT(InboxViewController, LMCasualViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnMenuBack();

 private:
  engine::Handle<HUDMenuView> m_HUDMenuView;
  engine::Linked<InboxMessageView> m_inboxView;
};

/*
 * Declares the inbox screen: the message list calls back with what was paid, and the controller
 * passes it on to the top bar and the reward windows.
 */
#pragma once
#include "screens/base/LMCasualSceneController.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/inbox/InboxMessageView.h"
#include "screens/topbar/HUDMenuView.h"
#include "ui/popups/RewardWindowQueue.h"

class InboxSceneController : public LMCasualSceneController {
  COMPONENT(InboxSceneController, LMCasualSceneController)
};

class InboxViewController : public LMCasualViewController {
  COMPONENT(InboxViewController, LMCasualViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnMenuBack() override;

 private:
  void OnPaid(const InboxMessageView::Items& items);
  void ShowNextReward();

  /* May be absent, so it is checked before each use. */
  engine::Handle<HUDMenuView> m_HUDMenuView;
  engine::Linked<InboxMessageView> m_inboxView;
  /* Shared by all messages of the screen. */
  LMRewardWindowQueue m_rewards{this};
};

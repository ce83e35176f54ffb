// The player's club, or the way to one. Whoever was removed meanwhile learns it here.
#pragma once
#include "screens/club/ClubFinder.h"
#include "screens/club/OwnClub.h"
#include "ui/views/CasualView.h"

class ClubView : public CasualView {
  COMPONENT(ClubView, CasualView)
  HANDLERS(ClubView, OnRetryClicked)
 public:
  void Setup(LumoraGame& game, std::function<void()> onInventoryChanged, std::function<void()> onLeague);
  bool CloseInvitations() { return m_home->CloseInvitations(); }
  void OnRetryClicked() { AskForClub(); }

 protected:
  void OnShowStart(Done onShowComplete) override;

 private:
  void AskForClub();
  void ShowClub();
  std::function<void()> m_onNewsChanged;

  engine::Linked<OwnClub> m_home;
  engine::Linked<ClubFinder> m_finder;
  engine::Linked<engine::Object> m_waiting, m_retry;
  engine::Handle<LumoraGame> m_game;
};
